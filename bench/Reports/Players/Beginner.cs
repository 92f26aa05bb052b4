using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Lessons;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Game.Ui.Shop;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Tools;
using Ostrel.Tools.Bot;

namespace Ostrel.Reports.Players;

/// <summary>Somebody who plays for the first time. No two are alike: the number says who it is.</summary>
internal sealed class Beginner
{
    private const double MinutesInAll = 120;

    /// <summary>A battle ends in the same way however fast it is looked at, but the first ones teach.</summary>
    private const float BattleSpeed = 8;
    private const int Lessons = 5;
    private const double TaleSeconds = 15;
    private const double SecondsToRaise = 6;
    private const int CoinsKept = 4;
    private const int GemsKept = 50;

    /// <summary>Seconds for which somebody looks at what he has won and at the map, beyond the clicks that it takes.</summary>
    private const double LongestLook = 50;

    /// <summary>Who knows the arena goes there before one in so many missions.</summary>
    private const int MissionsToArena = 4;

    /// <summary>Seconds of a battle for which somebody is either in it or wonders what to do.</summary>
    private const double Thought = 12;

    private readonly Random luck;
    private readonly FastClock clock;
    private double thoughtEnds;
    private int defeats;

    public Beginner(int number, FastClock clock)
    {
        (luck, this.clock) = (new Random(number), clock);
        Skill = 0.3 + 0.7 * luck.NextDouble();
        Patience = luck.Next(2, 7);
        Care = luck.Next(10) switch { < 2 => Care.WhenStuck, < 6 => Care.AfterDefeats, _ => Care.Always };
        IsCurious = luck.Next(2) == 0;
        Event.Register(OnEvent);
    }

    /// <summary>The part of a battle in which he does what is best.</summary>
    public double Skill { get; }

    /// <summary>So many defeats in a row, and he never comes back.</summary>
    public int Patience { get; }

    public Care Care { get; }

    /// <summary>He buys cards, goes to the arena, and hears a tale that gives courage after a defeat.</summary>
    public bool IsCurious { get; }

    public int Victories { get; private set; }

    public int Defeats { get; private set; }

    /// <summary>Why he has stopped.</summary>
    public string End { get; private set; } = "did not get on";

    public double Minutes => clock.Passed.TotalMinutes;

    public IEnumerable<Command> Play(TestBot bot)
    {
        while (defeats < Patience)
        {
            if (Minutes > MinutesInAll)
            {
                End = "played for two hours";
                yield break;
            }

            // Nobody tidies up while he is taught, nor before he has seen how a card rises.
            if (defeats >= (int)Care && Tutorial.Running is { } lessons && lessons.IsTutorialPartFinished(KXTutorial.UpgradeUnit) && lessons.GetActualTutorialStep().Length == 0)
            {
                yield return TakeGifts();
                yield return RaiseCards();
                yield return ChooseDeck();
                if (IsCurious) yield return BuyCards();
            }

            if (IsCurious && IsArenaOpen && (defeats > 0 ? defeats % 2 == 0 : luck.Next(MissionsToArena) == 0))
            {
                yield return bot.GoHome();
                yield return bot.Open(ObjectNames.MainFrame.YVArena);
                yield return bot.Press(ObjectNames.Home.FightButton);
                yield return bot.FindBattle();
                yield return bot.Fight();
            }

            if (IsCurious && defeats > 0) HearTale();
            clock.Pass(LongestLook * luck.NextDouble());
            yield return bot.FindBattle();
            yield return bot.Fight();
        }

        End = $"lost {Patience} times";
    }

    /// <summary>Once in each frame.</summary>
    public void Fight(BattleSession battle)
    {
        if (!battle.IsPaused && Victories >= Lessons) battle.SetBattleSpeed(BattleSpeed);
        if (battle.BattleLogic.PlayTime / 1000.0 is var now && now < thoughtEnds && now > thoughtEnds - 2 * Thought) return;
        thoughtEnds = now + Thought * (0.5 + luck.NextDouble());
        battle.SetAutoplay(luck.NextDouble() < Skill);
    }

    private static bool IsArenaOpen => TestBot.User.Data.Utils.FulFillRequirements(TestBot.User.Data.Globals.ArenaLockedLevelOrMission, TestBot.User);

    /// <summary>The one that is offered before a battle.</summary>
    private void HearTale()
    {
        clock.Pass(TaleSeconds);
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.StatsForBattleImproved, true);
    }

    /// <summary>What lessons have shown him: gifts of the shop, prizes of quests, and chests whose time has come. Gems that are left open one at once.</summary>
    private static Command TakeGifts() => AtOnce("takes what waits for him", static user =>
    {
        foreach (var gift in ShopStock.Now.Free.Where(static item => item.IsFree)) FreeItems.Claim(gift, static _ => { });
        foreach (var quest in user.QuestProgress.Progress.Where(quest => user.IsQuestCompleted(quest.Id))) user.Actions.ClaimQuestReward(quest.Id);
        var chests = user.ChestSlots.FindAll(static slot => !string.IsNullOrEmpty(slot.ChestId));
        var now = Root.Instance.Stage.Clock.UnixMilliseconds;
        var ready = chests.FindAll(slot => slot.ChestStatus != ChestSlot.Status.Locked && slot.AvailableFrom <= now);
        foreach (var chest in ready) user.Actions.OpenChest(chest.SlotId, pay: false);
        if (chests.Except(ready).ToList() is not [var next, ..] waiting) return;
        if (user.HardCurrency > GemsKept) user.Actions.OpenChest(next.SlotId, pay: true);
        else if (waiting.TrueForAll(static slot => slot.ChestStatus == ChestSlot.Status.Locked)) user.Actions.StartUnlockingChest(next.SlotId);
    });

    /// <summary>Copies of his cards, as long as coins are left to raise them.</summary>
    private static Command BuyCards() => AtOnce("buys cards", static user =>
    {
        var coins = user.SoftCurrency;
        foreach (var (place, offer) in user.Offers.CardOffers.Index())
        {
            if (offer.BaseSCCost == 0 || coins < CoinsKept * offer.BaseSCCost || user.Offers.CardOfferPurchases.ElementAtOrDefault(place) > 0) continue;
            coins -= offer.BaseSCCost;
            user.Actions.BuyCardsOffer(offer.PrototypeId, place);
        }
    });

    /// <summary>Whatever has its copies rises as far as the coins go. For cards of his team he saves them.</summary>
    private Command RaiseCards() => new("raises his cards", () =>
    {
        if (!Root.Instance.Session.Queue.IsIdle) return false;
        var user = TestBot.User;
        var team = user.GetTeam(user.Teams.CurrentTeam);
        var next = user.Cards.Values.Where(static card => card.CanRise).OrderByDescending(team.Contains).ThenBy(static card => card.NextLevelUpCost).FirstOrDefault();
        if (next is null || next.NextLevelUpCost > user.SoftCurrency) return true;
        user.Actions.LevelUpUnit(next.Id);
        clock.Pass(SecondsToRaise);
        return false;
    }) { TimeOut = 60 * MinutesInAll };

    /// <summary>The strongest cards play, one spell at most.</summary>
    private static Command ChooseDeck() => AtOnce("chooses his team", static user =>
    {
        var best = user.Cards.Values.OrderByDescending(static card => DBUtils.GetCommonLevel(card.Level, card.Definition.Rarity)).ThenByDescending(card => user.Data.Utils.CalculateUnitPowerOrsk(card.DefinitionId, card.Level)).ToList();
        var deck = best.Where(static card => !card.Definition.IsSpell).Take(CardTeams.MaxInTeam - 1).Concat(best.Where(static card => card.Definition.IsSpell).Take(1)).ToList();
        if (deck.Count == CardTeams.MaxInTeam) user.Actions.UpdateTeam([[.. deck.Select(static card => card.Id)]], 0);
    });

    /// <summary>Done when the server has answered.</summary>
    private static Command AtOnce(string name, Action<IUser> act)
    {
        var hasActed = false;
        return new Command(name, () =>
        {
            if (!Root.Instance.Session.Queue.IsIdle) return false;
            if (hasActed) return true;
            act(TestBot.User);
            hasActed = true;
            return false;
        });
    }

    private void OnEvent(Event happening)
    {
        if (happening.Type != Types.BattleFinished) return;
        var hasWon = happening.Param == "Won";
        defeats = hasWon ? 0 : defeats + 1;
        if (hasWon) Victories++;
        else Defeats++;
    }
}

/// <summary>After so many defeats in a row somebody looks after his cards, apart from what lessons ask of him. The hint after a defeat leads there.</summary>
internal enum Care { Always, AfterDefeats, WhenStuck }
