using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Events.Loot;
using Ostrel.Game.Ui.Shop;
using Ostrel.Game.Ui.Shop.Pennies;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Tools.Bot;
using Sections = Ostrel.Frame.Ui.ObjectNames.MainFrame;
using Window = Ostrel.Frame.Ui.KXUiConfig.Window;

namespace Ostrel.Tools.Month;

/// <summary>Plays an hour a day as somebody with such habits would, without any help but the computer's in battle.</summary>
/// <param name="habits">Whose.</param>
/// <param name="clock">The day's.</param>
/// <param name="givesUp">Hears what he wanted to do and could not.</param>
public sealed class MonthPlayer(Habits habits, DrivenClock clock, Action<string> givesUp)
{
    /// <summary>Where he fights.</summary>
    public const string Map = "map";
    public const string Arena = "arena";

    /// <summary>Seconds until something that does not come is left alone. The server's answers take real time.</summary>
    private const double Patience = 4;

    /// <summary>Somebody who can pay for everything has nothing to look forward to.</summary>
    private const int GemsKept = 60;
    private const int CoinsKept = 500;

    /// <summary>Levels that a card may be behind and still get its turn after a defeat.</summary>
    private const double NearlyAsGood = 1.5;

    /// <summary>So many levels must the deck have gained until a mission that was too hard is worth another try on the same day.</summary>
    private const int ToTryAgain = 3;

    /// <summary>Lost so often on end, a mission has to wait until the cards are better.</summary>
    private const int DefeatsInARow = 2;

    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    private readonly Random mood = new();

    private int defeats;

    /// <summary>How good his cards were when he was beaten.</summary>
    private int beatenWith;

    /// <summary>The mission that he tried last; where it still waits, he was beaten.</summary>
    private string? lastTried;

    /// <summary>The day's, in their order.</summary>
    public List<(string Place, bool Won)> Battles { get; } = [];

    /// <summary>All that pocket money has brought him so far.</summary>
    public int GemsForPennies { get; private set; }

    private static IUser User => TestBot.User;

    private static long Now => Root.Instance.Stage.Clock.UnixMilliseconds;

    private static bool IsMapOpen
    {
        get
        {
            var map = User.Campaign;
            return !TestBot.IsEndOfMap && !(TestBot.IsEndOfLeague && !map.IsPortalOpen(User.Progress.MapLeague, User.GetCurrentLeagueIndex(User.MainArena)));
        }
    }

    /// <summary>The level of a common card that is as good as this one.</summary>
    public static int LevelOf(CardInfo card) => DBUtils.GetCommonLevel(card.Level, User.Data.Units[card.Id].Rarity);

    public IEnumerable<Command> Day(TestBot bot)
    {
        var end = clock.GetUtcNow() + Hour;
        Battles.Clear();
        defeats = 0;
        for (var turn = 0; clock.GetUtcNow() < end; turn++)
        {
            if (turn % habits.BattlesBetweenLooks == 0)
            {
                foreach (var step in LookAround(bot)) yield return step;
            }

            foreach (var step in Battle(bot, turn)) yield return step;
            clock.Pass(TimeSpan.FromMinutes(habits.Thinks));
        }

        foreach (var step in LookAround(bot)) yield return step;
    }

    private static bool IsOpen(Requirement requirement) => User.Data.Utils.FulFillRequirements(requirement, User);

    /// <summary>Leaves alone what cannot be done soon, and tells it.</summary>
    private Command Try(Command command)
    {
        var waiting = new Waiting(Root.Instance.Stage.Clock);
        return command with
        {
            Perform = () =>
            {
                if (command.Perform()) return true;
                if (waiting.Seconds < Patience) return false;
                givesUp(command.Name);
                return true;
            },
        };
    }

    /// <summary>Presses on in a window. What closes that too early, such as a present that has flown off, makes him open it anew.</summary>
    private static Command Inside(Command open, Command press) =>
        press with { Perform = () => press.Perform() || (Root.Instance.UiManager.WindowManager.GetVisibleWindowsCount() == 0 && open.Perform() && false) };

    // Battles

    private IEnumerable<Command> Battle(TestBot bot, int turn)
    {
        var victories = Victories();
        var isArenaOpen = User.IsArenaUnlocked;
        var goesToArena = isArenaOpen && (turn % 5 < habits.ArenaInFive || defeats >= DefeatsInARow || !IsMapOpen);
        if (!goesToArena && !IsMapOpen) yield break;
        if (goesToArena)
        {
            yield return bot.GoHome();
            yield return bot.Open(Sections.YVArena);
            yield return bot.Press(ObjectNames.Home.FightButton);
            yield return bot.BeginBattle();
            yield return bot.Fight();
        }
        else
        {
            while (TestBot.IsEndOfLeague) yield return bot.ClickPortalOnTheMap();
            if (TestBot.IsEndOfMap) yield break;
            if (User.Campaign.GetLastUnlockedMainPathMissionId() == lastTried)
            {
                yield return bot.ChangeOpponent();
                yield return bot.TakeCourage();
            }

            lastTried = User.Campaign.GetLastUnlockedMainPathMissionId();
            foreach (var step in Scenarios.All["campaign"](bot)) yield return step;
        }

        yield return bot.GoHome();
        var hasWon = Victories() > victories;
        Battles.Add((goesToArena ? Arena : Map, hasWon));
        if (!goesToArena) (defeats, beatenWith) = (hasWon ? 0 : defeats + 1, BestLevels());

        static int Victories() => User.Progress.PvpBattlesWon + User.Progress.PveBattlesWon;
    }

    // Everything else

    private IEnumerable<Command> LookAround(TestBot bot)
    {
        yield return bot.GoHome();
        IEnumerable<Command>[] visits =
        [
            habits.Visits.HasFlag(Visits.Quests) && IsOpen(User.Data.Globals.QuestsLockedLevelOrMission) ? ClaimQuests(bot) : [],
            habits.Visits.HasFlag(Visits.Quests) && User.IsArenaUnlocked ? ClaimLeagueQuests(bot) : [],
            habits.Visits.HasFlag(Visits.Chests) && User.IsArenaUnlocked ? OpenChests(bot) : [],
            habits.Visits.HasFlag(Visits.Shop) && IsOpen(User.Data.Globals.ShopLockedLevelOrMission) ? TakeGifts(bot) : [],
            habits.Visits.HasFlag(Visits.Shop) && IsOpen(User.Data.Globals.ShopLockedLevelOrMission) ? SpendPennies(bot) : [],
            habits.Visits.HasFlag(Visits.Clan) && IsOpen(User.Data.Globals.ClanLockedLevelOrMission) ? JoinClan(bot) : [],
            habits.Visits.HasFlag(Visits.Events) && !EventWindowOpener.IsLocked ? TakePart(bot) : [],
            habits.Visits.HasFlag(Visits.Events) && !EventWindowOpener.IsLocked ? DrawPrize(bot) : [],
            habits.Visits.HasFlag(Visits.Spending) && IsOpen(User.Data.Globals.ShopLockedLevelOrMission) ? BuyCoins(bot) : [],
            habits.Visits.HasFlag(Visits.Cards) && IsOpen(User.Data.Globals.PartyLockedLevelOrMission) ? RaiseCards(bot) : [],
            habits.Visits.HasFlag(Visits.Spending) && IsOpen(User.Data.Globals.ShopLockedLevelOrMission) ? BuyCards(bot) : [],
        ];
        foreach (var step in visits.SelectMany(static visit => visit)) yield return step;
    }

    private IEnumerable<Command> ClaimQuests(TestBot bot)
    {
        for (var count = User.GetCompletedQuestsCount(); count > 0; count--)
        {
            var isMain = User.IsQuestTypeCompleted(QuestDefinition.Main);
            yield return bot.GoHome();
            yield return bot.OpenQuests();
            yield return TestBot.WaitForWindow(Window.QuestsLandingWindow);
            yield return Try(bot.Press(isMain ? "TabMain" : "TabDaily"));
            yield return Try(bot.PressFirst("BtnClaim_"));
            yield return bot.GoHome();
        }
    }

    private IEnumerable<Command> ClaimLeagueQuests(TestBot bot)
    {
        for (var count = User.GetCompletedLeagueQuestsCount(); count > 0; count--)
        {
            yield return bot.GoHome();
            yield return bot.Open(Sections.YVArena);
            yield return Try(bot.Press("arenaInfoButton"));
            yield return Try(bot.PressFirst("BtnClaim_"));
            yield return bot.GoHome();
        }
    }

    private IEnumerable<Command> OpenChests(TestBot bot)
    {
        if (TestBot.Chests == 0) yield break;
        yield return bot.Open(Sections.YVArena);
        while (Has(ChestSlotState.Open))
        {
            var chests = Count(ChestSlotState.Open);
            yield return Try(bot.Press<ChestSlotController>("the open chest", static slot => slot.Data.State == ChestSlotState.Open));
            yield return Try(TestBot.WaitFor("its content", () => Count(ChestSlotState.Open) < chests));
            if (Count(ChestSlotState.Open) == chests) yield break;
        }

        if (Has(ChestSlotState.Locked))
        {
            yield return Try(bot.Press<ChestSlotController>("a locked chest", static slot => slot.Data.State == ChestSlotState.Locked));
            yield return Try(bot.Press("actionButton"));
            yield return bot.CloseWindows();
        }

        while (habits.Visits.HasFlag(Visits.Spending) && Has(ChestSlotState.Unlocking) && User.HardCurrency > GemsKept)
        {
            var chests = TestBot.Chests;
            yield return Try(bot.Press<ChestSlotController>("a chest that takes time", static slot => slot.Data.State == ChestSlotState.Unlocking));
            yield return Try(bot.PressUntil("actionButton", () => TestBot.Chests < chests));
            yield return bot.CloseWindows();
            if (TestBot.Chests == chests || !Has(ChestSlotState.Locked)) break;
            yield return Try(bot.Press<ChestSlotController>("the next chest", static slot => slot.Data.State == ChestSlotState.Locked));
            yield return Try(bot.Press("actionButton"));
            yield return bot.CloseWindows();
        }

        yield return bot.GoHome();

        static bool Has(ChestSlotState state) => Count(state) > 0;

        static int Count(ChestSlotState state) => Enumerable.Range(0, ChestSlot.Places).Count(place => YVChestSlotData.Of(User, place, Now).State == state);
    }

    private IEnumerable<Command> TakeGifts(TestBot bot)
    {
        if (!UiHelper.IsShopFreeItemReady()) yield break;
        yield return bot.Open(Sections.Shop);
        for (var ready = UiHelper.ShopFreeItemsReadyCount(); ready > 0; ready--)
        {
            var before = Locks();
            yield return Try(Inside(bot.ChooseGift(), bot.PressUntil("BtnClaim", () => Locks() != before)));
            yield return bot.CloseWindows();
            if (Locks() == before) break;
        }

        yield return bot.GoHome();

        // What has been taken is locked until the next one is due.
        static long Locks() => User.TimedLocks.Sum(static locked => locked.LastsUntil.Ticks / TimeSpan.TicksPerSecond);
    }

    /// <summary>All pocket money becomes gems: he saves for the hen, who lays the most, and then buys packs.</summary>
    private IEnumerable<Command> SpendPennies(TestBot bot)
    {
        var hen = Hen.Now;
        if (PennyStore.Current.Counter is not null && (hen.IsHere ? hen.LaysAgain > 0 && Pack() is null : !CanPay(hen.Package!.ID))) yield break;
        yield return bot.Open(Sections.Shop);
        yield return Try(TestBot.WaitFor("the store", static () => PennyStore.Current.Counter is { } counter && (counter.Letter is null || Root.Instance.UiManager.WindowManager.IsOpen(nameof(PocketMoneyWindow)))));
        yield return bot.CloseWindows();
        var gems = User.HardCurrency;
        hen = Hen.Now;
        if (hen.IsHere ? hen.LaysAgain == 0 : CanPay(hen.Package!.ID))
        {
            yield return new Command("Meet the hen", static () => VipSubscriptionWindow.Open() is not null);
            yield return Try(bot.PressOne("BtnSubscribe", "BtnCollect"));
            if (!hen.IsHere) yield return Try(bot.Press("BtnBuy"));
            yield return Try(TestBot.WaitFor("her gems", () => User.HardCurrency > gems));
            yield return bot.CloseWindows();
        }

        if (Hen.Now.IsHere && Pack() is { } pack)
        {
            yield return Try(bot.Buy(ShopItemData.ItemType.GEM, ware => ware.ID == pack));
            yield return bot.CloseWindows();
        }

        GemsForPennies += User.HardCurrency - gems;
        yield return bot.GoHome();

        static bool CanPay(string ware) => PennyStore.Current.Counter is { } counter && counter.Wares[ware].Pennies <= counter.Pennies;

        static string? Pack() => ShopStock.Now.Gems.FindLast(static ware => CanPay(ware.ID))?.ID;
    }

    /// <summary>Gems that he can spare buy coins, while cards of his deck wait for some.</summary>
    private IEnumerable<Command> BuyCoins(TestBot bot)
    {
        if (!CanPay() || !User.Cards.Values.Any(static card => card.CanRise && CouldFight(card) && card.NextLevelUpCost > User.SoftCurrency)) yield break;
        yield return bot.Open(Sections.Shop);
        yield return Try(bot.Buy(ShopItemData.ItemType.COIN, static ware => IsCheap(ware.Price.Cost)));
        yield return bot.GoHome();

        static bool CanPay() => User.Data.StoreItems["CoinShop"].Exists(static item => IsCheap(new Cost { Hard = item.HC }));

        static bool IsCheap(Cost price) => price.Hard > 0 && price.Hard <= User.HardCurrency - GemsKept;
    }

    /// <summary>What is left after the cards have risen buys new copies.</summary>
    private IEnumerable<Command> BuyCards(TestBot bot)
    {
        if (User.SoftCurrency < 2 * CoinsKept || User.Cards.Values.Any(static card => card.CanRise && CouldFight(card))) yield break;
        yield return bot.Open(Sections.Shop);
        for (var coins = -1; User.SoftCurrency > CoinsKept && User.SoftCurrency != coins;)
        {
            coins = User.SoftCurrency;
            yield return Try(bot.Buy(ShopItemData.ItemType.HERO, static ware => ware.Price.Cost is { Hard: 0, Soft: > 0 }));
            yield return bot.CloseWindows();
        }

        yield return bot.GoHome();
    }

    private IEnumerable<Command> JoinClan(TestBot bot)
    {
        if (!string.IsNullOrEmpty(User.ClanKey)) yield break;
        yield return bot.Open(Sections.Clans);
        yield return Try(bot.PressFirst("BtnJoin_"));
        foreach (var step in bot.SayName(habits.Name)) yield return Try(step);
        yield return Try(TestBot.WaitFor("the clan", static () => !string.IsNullOrEmpty(User.ClanKey)));
        yield return bot.GoHome();
    }

    /// <summary>A battle in an event, if one is on that still lets him.</summary>
    private static IEnumerable<Command> TakePart(TestBot bot)
    {
        if (TestBot.EventToFight is not { } id) yield break;
        yield return bot.OpenFromHome(id);
        yield return bot.PressOne("startButton", "nextButton");
        yield return bot.BeginBattle();
        yield return bot.Fight();
        yield return bot.GoHome();
    }

    /// <summary>Where nobody fights, prizes are drawn for a price that rises. He stops when it costs gems.</summary>
    private IEnumerable<Command> DrawPrize(TestBot bot)
    {
        if (User.LiveOpsEvents.FirstOrDefault(CanDraw) is not { Id: var id }) yield break;
        yield return bot.OpenFromHome(id);
        yield return bot.PressOne("startButton", "nextButton");
        var drawn = Drawn();
        yield return Try(bot.PressUntil("BtnLoot", () => Drawn() > drawn));
        yield return bot.GoHome();

        int Drawn() => User.LiveOpsEvents.FirstOrDefault(active => active.Id == id)?.Progress ?? 0;

        static bool CanDraw(ActiveLiveOpsEvent active) =>
            User.Data.LiveOpsEvents.GetValueOrDefault(active.Id) is { EventType: LiveOpsEvent.DungeonLoot } definition
            && (EventIntroductionWindow.ModeOf(active, Now) == EventIntroductionWindow.Modes.Start || definition.GetLootStage(active, Now) == LootStages.Open)
            && definition.GetLootPrice(active.Progress) is { Hard: 0 } price && User.CanPay(price);
    }

    /// <summary>The cards rise as far as copies and coins go. Much better ones bring him back to the mission that beat him.</summary>
    private IEnumerable<Command> RaiseCards(TestBot bot)
    {
        yield return bot.Open(Sections.Cards);
        yield return bot.WaitForCards();
        for (var levels = -1; bot.ExistsCardForLevelUp(IsWorthCoins) && Levels() > levels;)
        {
            levels = Levels();
            yield return Try(Inside(bot.OpenCardDetailForLeveledUpUnit(IsWorthCoins), bot.PressUntil("BtnUpgrade", () => Levels() > levels)));
            yield return bot.CloseWindows();
        }

        if (BestLevels() >= beatenWith + ToTryAgain) defeats = 0;
        ChooseDeck();

        yield return bot.GoHome();

        static int Levels() => User.Cards.Values.Sum(static card => card.Level);
    }

    private static int BestLevels() => User.Cards.Values.Select(LevelOf).OrderDescending().Take(CardTeams.MaxInTeam).Sum();

    /// <summary>Coins are for the cards that fight, or could; the others rise while none of these has its copies.</summary>
    private static bool IsWorthCoins(CardInfo card) => CouldFight(card) || !User.Cards.Values.Any(static other => other.CanRise && CouldFight(other));

    /// <summary>Whether its copies can lift it to the weakest card of the deck.</summary>
    private static bool CouldFight(CardInfo card)
    {
        var (level, copies, rarity) = (card.Level, card.Count, User.Data.Units[card.Id].Rarity);
        while (level < card.MaxLevel && copies >= User.Data.Utils.GetLevelUpCount(level, rarity)) copies -= User.Data.Utils.GetLevelUpCount(level++, rarity);
        return DBUtils.GetCommonLevel(level, rarity) >= User.GetTeam(User.Teams.CurrentTeam).OfType<CardInfo>().Select(LevelOf).DefaultIfEmpty().Min();
    }

    /// <summary>
    /// The highest cards fight, one spell among them, and a hunter while there is a hunt. Whoever was beaten tries others that
    /// are nearly as high.
    /// </summary>
    private void ChooseDeck()
    {
        if (Root.Instance.UiManager.MainFrame?.MiddleContent<CardsContentController>() is not { } screen) return;
        var data = User.Data;
        var patience = !TestBot.IsEndOfMap && User.Campaign.GetLastUnlockedMainPathMissionId() == lastTried ? NearlyAsGood : 0;
        var best = User.Cards.Values.OrderByDescending(card => LevelOf(card) + patience * mood.NextDouble()).ThenByDescending(card => data.Utils.CalculateUnitPowerOrsk(card.Id, card.Level)).Select(static card => card.Id).ToList();
        var places = screen.Deck.Slots.Count;
        var deck = best.Where(id => !IsSpell(id) && data.Units[id].MovementSpeed > 0).Take(places - 1).Concat(best.Where(IsSpell).Take(1)).Concat(best).Distinct().Take(places).ToList();
        var hunters = User.LiveOpsEvents.SelectMany(static active => User.HuntersOf(active.Id)).ToList();
        if (best.Find(hunters.Contains) is { } hunter && !deck.Exists(hunters.Contains)) deck[places - 2] = hunter;
        foreach (var card in deck.Except(screen.Deck.Slots.OfType<string>()).ToList())
        {
            var place = screen.Deck.Slots.ToList().FindIndex(id => id is null || !deck.Contains(id));
            if (place >= 0) screen.Deck.Place(card, place);
        }

        bool IsSpell(string id) => data.Units[id].IsSpell;
    }
}
