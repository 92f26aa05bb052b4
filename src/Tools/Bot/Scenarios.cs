using System.Collections.Frozen;
using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Shop.Pennies;
using Ostrel.Logic.Definitions.Campaign;
using Sections = Ostrel.Frame.Ui.ObjectNames.MainFrame;
using Window = Ostrel.Frame.Ui.KXUiConfig.Window;

namespace Ostrel.Tools.Bot;

/// <summary>
/// What the bot can play. A scenario begins in the menu and is led back there when it is over; it reads like what a tester
/// would be told to do.
/// </summary>
public static class Scenarios
{
    public static FrozenDictionary<string, Func<TestBot, IEnumerable<Command>>> All { get; } = new Dictionary<string, Func<TestBot, IEnumerable<Command>>>
    {
        ["home"] = static _ => [],
        ["campaign"] = Campaign,
        ["win"] = Win,
        ["hand"] = ByHand,
        ["skip"] = Skip,
        ["arena"] = Arena,
        ["climb"] = Climb,
        ["chest"] = Chest,
        ["shop"] = Shop,
        ["cards"] = Cards,
        ["quests"] = Quests,
        ["clan"] = Clan,
        ["event"] = Event,
        ["reset"] = Reset,
        ["random"] = Anything,
        ["tour"] = Tour,
    }.ToFrozenDictionary();

    /// <summary>The next battle, with all that a new player is told on the way.</summary>
    private static IEnumerable<Command> Campaign(TestBot bot) => GoToBattle(bot).Append(bot.Fight());

    /// <summary>The same for whoever only wants to see it all: each battle is won after a while, however weak the team.</summary>
    private static IEnumerable<Command> Win(TestBot bot) => GoToBattle(bot).Concat([bot.WinTheBattle(after: 12), bot.Fight()]);

    private static IEnumerable<Command> GoToBattle(TestBot bot)
    {
        while (TestBot.IsEndOfLeague) yield return bot.ClickPortalOnTheMap();
        yield return TestBot.Assert("a battle is left", static () => !TestBot.IsEndOfMap);
        yield return bot.FindBattle();
    }

    /// <summary>The next battle, in which the bot presses the cards itself.</summary>
    private static IEnumerable<Command> ByHand(TestBot bot)
    {
        yield return bot.FindBattle();
        while (bot.IsFighting) yield return bot.SpawnUnit();
    }

    /// <summary>The next battle is won on the server without being fought: the quickest way to any place of the campaign.</summary>
    private static IEnumerable<Command> Skip(TestBot bot)
    {
        yield return TestBot.AssertCheats();

        // The server knows of one battle at a time, and lessons begin their own.
        if (TestBot.IsLessonNext)
        {
            yield return bot.FindBattle();
            yield return bot.Fight();
            yield return TestBot.KnowLessons();
        }

        while (TestBot.IsEndOfLeague)
        {
            while (!TestBot.IsPortalOpen)
            {
                foreach (var step in Climb(bot)) yield return step;
            }

            yield return TestBot.MoveToNextLeague();
        }

        yield return TestBot.Assert("a battle is left", static () => !TestBot.IsEndOfMap);
        var mission = TestBot.User.Data.Missions[Root.User.Campaign.GetLastUnlockedMainPathMissionId()!];
        var health = mission.EnemyTeam?.Health ?? 0;
        if (mission.MissionType == MissionTypes.MapPvp) yield return TestBot.NetGetPvpCandidate(found => health = found, mission.Id);
        yield return TestBot.NetStartBattle(mission);
        yield return bot.NetWinBattle(mission, health);
    }

    /// <summary>The same in the arena, up through its leagues.</summary>
    private static IEnumerable<Command> Climb(TestBot bot)
    {
        yield return TestBot.AssertCheats();
        var (battle, health) = (0L, 0);
        yield return TestBot.NetGetPvpCandidate(found => health = found);
        yield return TestBot.NetStartArenaBattle(begun => battle = begun);
        yield return bot.NetWinArenaBattle(battle, health);
        yield return bot.PrintPlayerLeagueStatus();
    }

    private static IEnumerable<Command> Arena(TestBot bot)
    {
        foreach (var step in KnowEverything(bot)) yield return step;
        yield return bot.Open(Sections.YVArena);
        yield return bot.Press(ObjectNames.Home.FightButton);
        yield return bot.BeginBattle();
        yield return bot.WinTheBattle();
        yield return bot.Fight();
        yield return bot.PrintPlayerLeagueStatus();
        yield return bot.GoHome();
        yield return TestBot.Assert("a chest was won", static () => TestBot.Chests > 0);
    }

    /// <summary>The gems for a locksmith in a hurry are there.</summary>
    private static IEnumerable<Command> Chest(TestBot bot)
    {
        foreach (var step in Arena(bot)) yield return step;
        yield return bot.Open(Sections.YVArena);
        var chests = TestBot.Chests;
        yield return bot.Press<ChestSlotController>("the chest", static slot => slot.Data.State == ChestSlotState.Locked);
        yield return bot.Press("actionButton");
        yield return bot.Press<ChestSlotController>("the chest again", static slot => slot.Data.State == ChestSlotState.Unlocking);
        yield return bot.Press("actionButton");
        yield return TestBot.WaitFor("what is in it", () => TestBot.Chests < chests);
    }

    /// <summary>The player gives up all that he has, and begins anew.</summary>
    private static IEnumerable<Command> Reset(TestBot bot)
    {
        yield return TestBot.AssertCheats();
        yield return bot.Open(Sections.Options);
        yield return bot.Press("BtnReset");
        var restart = TestBot.WaitForRestart();
        yield return bot.Press("BtnOK");
        yield return restart;
        yield return TestBot.WaitFor("the new player", static () => Root.Instance.BootFinished);
    }

    private static IEnumerable<Command> Shop(TestBot bot)
    {
        foreach (var step in KnowEverything(bot)) yield return step;
        yield return bot.Open(Sections.Shop);

        // The first pocket money comes with a letter.
        yield return TestBot.WaitFor("the store", static () => PennyStore.Current.Counter is { } counter && (counter.Letter is null || Root.Instance.UiManager.WindowManager.IsOpen(nameof(PocketMoneyWindow))));
        yield return bot.CloseWindows();
        var gems = TestBot.User.HardCurrency;
        yield return bot.PressFirst(ObjectNames.Shop.BtnBuy);
        yield return TestBot.WaitFor("the free gems", () => TestBot.User.HardCurrency > gems);
        yield return bot.PressOne("BtnOK", "BtnBack", "BtnContinue");
        var purse = (TestBot.User.SoftCurrency, TestBot.User.HardCurrency);
        yield return bot.ChooseWare();
        yield return bot.Press("BtnBuy");
        yield return TestBot.WaitFor("the purchase", () => (TestBot.User.SoftCurrency, TestBot.User.HardCurrency) != purse);
    }

    /// <summary>Lets a card rise, if there are copies and coins for one.</summary>
    private static IEnumerable<Command> Cards(TestBot bot)
    {
        yield return bot.Open(Sections.Cards);
        yield return bot.WaitForCards();
        if (!bot.ExistsCardForLevelUp()) yield break;
        var levels = Levels();
        yield return bot.OpenCardDetailForLeveledUpUnit();

        // A star is told of before it counts, with a button of its own.
        yield return bot.PressUntil("BtnUpgrade", () => Levels() > levels);

        static int Levels() => TestBot.User.Cards.Values.Sum(static card => card.Level);
    }

    private static IEnumerable<Command> Quests(TestBot bot)
    {
        foreach (var step in KnowEverything(bot)) yield return step;
        yield return bot.OpenQuests();
        yield return TestBot.WaitForWindow(Window.QuestsLandingWindow);
        var claimed = TestBot.User.QuestProgress.Claimed.Count;
        yield return bot.PressUntil("BtnClaim_", () => TestBot.User.QuestProgress.Claimed.Count > claimed);
    }

    /// <summary>Founds one, calls into the empty room and leaves it.</summary>
    private static IEnumerable<Command> Clan(TestBot bot)
    {
        foreach (var step in KnowEverything(bot)) yield return step;
        yield return bot.Open(Sections.Clans);
        yield return bot.Press("BtnCreateClan");
        yield return bot.WriteToInputField("ClanNameInputField", $"Robots {Random.Shared.Next(10_000)}");
        yield return bot.Press("BtnCreateClan");
        foreach (var step in bot.SayName("Robot")) yield return step;
        yield return bot.Press("BtnChat");
        yield return bot.WriteToInputField("ChatInputField", "Is anybody there?");
        yield return bot.Press("ChatBtn");
        yield return bot.WaitForChat("Is anybody there?");
        yield return bot.Press("BtnMembers");
        yield return bot.Press("LeaveBtn");
        yield return bot.Press("BtnOK");
        yield return TestBot.WaitFor("the farewell", () => string.IsNullOrEmpty(TestBot.User.ClanKey));
    }

    /// <summary>A battle of an event that is on.</summary>
    private static IEnumerable<Command> Event(TestBot bot)
    {
        foreach (var step in KnowEverything(bot)) yield return step;
        yield return TestBot.WaitFor("an event", static () => TestBot.EventToFight is not null);
        yield return bot.OpenFromHome(TestBot.EventToFight!);
        yield return bot.PressOne("startButton", "nextButton");
        yield return bot.BeginBattle();
        yield return bot.WinTheBattle();
        yield return bot.Fight();
    }

    /// <summary>Through all parts of the game, with some curious presses in each, and a battle. Again and again it shows what grows.</summary>
    private static IEnumerable<Command> Tour(TestBot bot)
    {
        const int presses = 6;
        foreach (var step in KnowEverything(bot)) yield return step;
        foreach (var section in (string[])[Sections.Shop, Sections.Cards, Sections.Clans, Sections.YVArena, Sections.Options])
        {
            yield return bot.Open(section);
            for (var i = 0; i < presses; i++) yield return bot.PressAnything();
            yield return bot.GoHome();
        }

        foreach (var step in Arena(bot)) yield return step;
        if (TestBot.EventToFight is not null)
        {
            foreach (var step in Event(bot)) yield return step;
        }

        yield return bot.GoHome();
    }

    /// <summary>One press on whatever is there. Nobody foresees what a curious player does.</summary>
    private static IEnumerable<Command> Anything(TestBot bot)
    {
        yield return bot.PressAnything();
    }

    /// <summary>Half of the game opens to a player only after weeks: testers have buttons for that. Letters and news wait.</summary>
    private static IEnumerable<Command> KnowEverything(TestBot bot)
    {
        yield return TestBot.Hush();
        yield return bot.GoHome();
        if (TestBot.User.Data.Utils.FulFillRequirements(TestBot.User.Data.Globals.ClanLockedLevelOrMission, TestBot.User)) yield break;
        yield return TestBot.AssertCheats();
        yield return bot.Open(Sections.Options);
        yield return bot.Press("BtnCash");
        yield return bot.Press("BtnUnlock");
        yield return TestBot.WaitForRestart();
        yield return TestBot.Hush();
        yield return bot.GoHome();
    }
}
