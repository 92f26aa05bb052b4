using Ostrel.Engine.Ui;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Home.Landing;
using Ostrel.Game.Ui.Shop;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Tools.Bot;

/// <content>What scenarios are made of.</content>
public sealed partial class TestBot
{
    private const double LongestBattle = 400;

    /// <summary>Lead out of the game, to the browser or the mail program.</summary>
    private static readonly string[] Exits = ["BtnQuitApp", "BtnQuit", "BtnPrivacy", "BtnTerms", "BtnHelp", "BtnSendInvite", "BtnReadOn", "poster", "BtnReset"];

    /// <summary>Always with the same seed, so that a fault can be found again.</summary>
    private readonly Random random = new(1);

    /// <summary>Only the server knows of the last victories: the screens show them when the game has begun anew.</summary>
    private bool hasWonUnseen;

    public static IUser User => Root.Instance.Session.User!;

    /// <summary>Standing in the menu with nothing left to collect.</summary>
    public bool IsHome => !IsFighting && stage.SceneName == KXUiConfig.Scene.Map && (UiManager.HomeSection == ObjectNames.MainFrame.Landing
        ? Touchable(static name => name.StartsWith(ObjectNames.Home.BtnLanding, StringComparison.Ordinal)) is not null
        : IsInMenu && Root.Instance.UiManager.MainFrame?.GetActiveButtonId() == UiManager.HomeSection);

    /// <summary>The chapter is won, and its portal waits.</summary>
    public static bool IsEndOfLeague => User.Campaign.CanFinishLeague(User.Progress.MapLeague);

    /// <summary>The arena has heard enough of the player to let him out of his chapter.</summary>
    public static bool IsPortalOpen => User.Campaign.IsPortalOpen(User.Progress.MapLeague, User.GetCurrentLeagueIndex(User.MainArena));

    /// <summary>The last chapter is behind the player: no battle of the campaign is left.</summary>
    public static bool IsEndOfMap => User.Progress.LeaguesFinished >= User.Data.MapProgress.Count;

    /// <summary>Whether one of the player's cards on the screen can rise now.</summary>
    public bool ExistsCardForLevelUp(Predicate<CardInfo>? wanted = null) => CardForLevelUp(wanted) is not null;

    /// <summary>An event in which a battle can be fought now. The calendar always has one; who has fought enough finds none.</summary>
    public static string? EventToFight
    {
        get
        {
            var models = EventModelFactory.CreateEventModels(ActiveLiveOpsEvent.Statuses.ONGOING, ActiveLiveOpsEvent.Statuses.CLOSING, ActiveLiveOpsEvent.Statuses.READY);
            models.ForEach(static model => model.Release());
            return models.Find(static model => model.Data.EventType != LiveOpsEvent.DungeonLoot && User.HasTeamFor(model.Id) && CanFight(model))?.Id;

            static bool CanFight(EventModel model) => EventIntroductionWindow.ModeOf(model.Active, Root.Instance.Stage.Clock.UnixMilliseconds) switch
            {
                EventIntroductionWindow.Modes.Start => true,
                EventIntroductionWindow.Modes.Next => model.State.CanFight && model.GetCurrentStamina() > 0,
                _ => false,
            };
        }
    }

    /// <summary>Chests on the arena's fence.</summary>
    public static int Chests => User.ChestSlots.Count(static slot => !string.IsNullOrEmpty(slot.ChestId));

    public static bool ExistsWindow(string name) => Root.Instance.UiManager.WindowManager.IsOpen(name);

    /// <summary>Whether a button of that name can be pressed now.</summary>
    public bool IsButtonActive(string name) => Touchable(name.Equals) is not null;

    /// <summary>Presses the button of that name as soon as it can be touched.</summary>
    public Command Press(string name) => PressAny(name, name.Equals);

    /// <summary>Presses the first button whose name begins like that.</summary>
    public Command PressFirst(string beginning) => PressAny($"{beginning}…", name => name.StartsWith(beginning, StringComparison.Ordinal));

    public Command PressOne(params string[] names) => PressAny(string.Join(" or ", names), names.Contains);

    /// <summary>Presses the buttons whose names begin like that until it has worked.</summary>
    public Command PressUntil(string beginning, Func<bool> hasWorked) =>
        PressUntil($"PressUntil {beginning}…", hasWorked, () => Touchable(name => name.StartsWith(beginning, StringComparison.Ordinal)));

    /// <summary>Back to the screen below all windows.</summary>
    public Command CloseWindows() => new("CloseWindows", () =>
    {
        if (Root.Instance.UiManager.WindowManager.GetVisibleWindowsCount() == 0) return true;
        if (robot.Idle > Glance) GoBack();
        return false;
    });

    /// <summary>Presses the first part of the screen that is as wanted.</summary>
    public Command Press<T>(string what, Func<T, bool> wanted) where T : Component =>
        new($"Press {what}", () => stage.FindAll<T>().Find(part => wanted(part) && Touchable(part.Object) is not null) is { } found && Press(found.Object));

    /// <summary>Presses some button, in battles too.</summary>
    public Command PressAnything()
    {
        SceneObject? chosen = null;
        return new("PressAnything", () =>
        {
            if (Touchable(chosen) is null)
            {
                var buttons = stage.FindAll<Button>().Select(static button => button.Object).Where(thing => !Exits.Contains(thing.Name) && Touchable(thing) is not null).ToList();
                chosen = buttons.Count > 0 ? buttons[random.Next(buttons.Count)] : null;
            }

            return chosen is not null && Press(chosen);
        });
    }

    /// <summary>Walks along the shelves to something that costs coins or gems.</summary>
    public Command ChooseWare() => ChooseWare("ChooseWare", static ware => ware is { Data.FreeItem: null, prices.Object.IsActive: true });

    /// <summary>Walks along the shelves to something that costs nothing today.</summary>
    public Command ChooseGift() => ChooseWare("ChooseGift", static ware => ware.Data is { IsFree: true });

    /// <summary>Walks along the shelves to something that is worth its price, and buys it. What leaves the shop meanwhile makes him choose anew.</summary>
    public Command Buy(ShopItemData.ItemType kind, Predicate<ShopItemData> isWorthIt)
    {
        var purse = (User.SoftCurrency, User.HardCurrency);
        var (buy, choose) = (Press("BtnBuy"), ChooseWare($"Choose {kind}", ware =>
            ware is { Data.FreeItem: null, prices.Object.IsActive: true } && ware.Data.Type == kind && isWorthIt(ware.Data) && User.CanPay(ware.Data.Price.Cost)));
        return new($"Buy {kind}", () => (User.SoftCurrency, User.HardCurrency) != purse || ((Root.Instance.UiManager.WindowManager.GetVisibleWindowsCount() > 0 ? buy : choose).Perform() && false));
    }

    /// <summary>Opens a section of the main frame. A letter that comes at that moment takes the press: then he tries again.</summary>
    public Command Open(string section) => PressUntil($"Open {section}", () => Root.Instance.UiManager.MainFrame?.GetActiveButtonId() == section, () => SectionButton(section));

    /// <summary>Opens the board on the map of the player's chapter.</summary>
    public Command OpenQuests() => PressUntil("OpenQuests", static () => ExistsWindow(KXUiConfig.Window.QuestsLandingWindow), () => OnMap(ObjectNames.MainFrame.BtnNewQuests));

    /// <summary>Opens an event from its card on the home screen, wherever on the strip that lies.</summary>
    public Command OpenFromHome(string id) => PressUntil($"OpenFromHome {id}", static () => ExistsWindow(nameof(EventIntroductionWindow)), () => OnHome(id));

    /// <summary>A message that opens over them is closed meanwhile.</summary>
    public Command WaitForCards() => WaitFor("the cards", () => stage.FindAll<CardController>().Exists(card => Touchable(card.View.CardButton.Object) is not null)) with { Waits = false };

    /// <summary>Opens the first card that can rise, wherever in the collection it is.</summary>
    public Command OpenCardDetailForLeveledUpUnit(Predicate<CardInfo>? wanted = null) => new("OpenCardDetailForLeveledUpUnit", () =>
    {
        if (CardForLevelUp(wanted) is not { } card) return false;
        if (Touchable(card.View.CardButton.Object) is { } found) return Press(found);
        Root.Instance.UiManager.MainFrame?.MiddleContent<CardsContentController>()?.ScrollToCard(card);
        return false;
    });

    /// <summary>Leaves a chapter that is won for the next one.</summary>
    public Command ClickPortalOnTheMap()
    {
        var league = User.Progress.MapLeague;
        var arena = User.Campaign.GetArenaLeagueForPortal(league);
        return new("ClickPortalOnTheMap", () =>
        {
            if (User.GetCurrentLeagueIndex(User.MainArena) < arena) throw new CommandFailedException($"The portal waits for league {arena} of the arena.");
            if (User.Campaign.IsLeagueFinished(league)) return true;
            if (OnMap(ObjectNames.Map.FinishButton) is { } way) Press(way);
            return false;
        });
    }

    public Command WriteToInputField(string name, string text)
    {
        var hasPressed = false;
        return new($"WriteToInputField {name}", () =>
        {
            if (!hasPressed)
            {
                if (stage.FindAll<TextInput>().Find(field => field.Object.Name.Contains(name, StringComparison.Ordinal) && Touchable(field.Object) is not null) is { } field) hasPressed = Press(field.Object);
                return false;
            }

            robot.Type(text);
            return true;
        });
    }

    /// <summary>At the door of a clan whoever has no name yet is asked for it.</summary>
    public IEnumerable<Command> SayName(string name)
    {
        if (User.Name.Length > 0) yield break;
        yield return WaitForWindow(KXUiConfig.Window.PlayerNameWindow);
        yield return WriteToInputField("InputNameField", name);
        yield return PressUntil("BtnContinue", static () => User.Name.Length > 0);
    }

    /// <summary>Until the clan's chat shows what was written: it comes from the server.</summary>
    public Command WaitForChat(string text) => WaitFor("the message", () => stage.FindAll<TextMessage>().Exists(message => message.messageTxt.Text == text));

    public static Command WaitFor(string what, Func<bool> holds) => new($"WaitFor {what}", holds) { Waits = true };

    /// <summary>Does nothing for so many seconds, like somebody who reads.</summary>
    public Command Pause(int seconds)
    {
        double? end = null;
        return new($"Pause {seconds} s", () => stage.Clock.RealTime >= (end ??= stage.Clock.RealTime + seconds)) { Waits = true, TimeOut = 2 * seconds + 1 };
    }

    public static Command WaitForWindow(string name) => WaitFor(name, () => ExistsWindow(name));

    /// <summary>Asks for another opponent in the next battle of the campaign, where there is a choice.</summary>
    public Command ChangeOpponent() => new("ChangeOpponent", () =>
    {
        if (IsFighting || !User.CanPay(User.Data.Utils.GetDirectCumulativeCost(User, DBUtils.GetReplacePurchase(onMap: true)))) return true;
        if (NextWay() is not { } way) return false;
        if (way.Name != ObjectNames.Versus.BattleButton) Press(way);
        else if (stage.Find("ChangeOpponentPanel")?.AllInChildren<Button>().Find(button => Touchable(button.Object) is not null) is { } other) return Press(other.Object);
        else return robot.Idle > Glance;
        return false;
    });

    /// <summary>Until the game has begun anew.</summary>
    public static Command WaitForRestart()
    {
        var before = Root.Instance;
        return WaitFor("the restart", () => Root.Instance != before);
    }

    /// <summary>The next battle is not on the map yet.</summary>
    public static bool IsLessonNext => Root.Setup.Features.BeginsInBattle(Root.Instance);

    /// <summary>The player needs no more lessons.</summary>
    public static Command KnowLessons() => new("KnowLessons", static () =>
    {
        if (Root.Instance.UiManager.Tutorial is not { } lessons) return false;
        lessons.FinishTutorial();
        return true;
    });

    /// <summary>Nobody opens a window by himself from now on.</summary>
    public static Command Hush() => new("Hush", static () =>
    {
        Root.Instance.UiManager.Turns.Hold();
        return true;
    });

    /// <summary>Ends the scenario when that does not hold at this moment.</summary>
    public static Command Assert(string what, Func<bool> holds) => new($"Assert {what}", () => holds() ? true : throw new CommandFailedException("Failed on Assert condition"));

    /// <summary>Victories without a battle are for servers that let testers cheat.</summary>
    public static Command AssertCheats() => Assert("the server lets testers cheat", static () => Root.Instance.Experimentation.Passes(Experimentation.CheatEnabled));

    /// <summary>From wherever the player is into his next battle of the campaign.</summary>
    public Command FindBattle() => new("FindBattle", () =>
    {
        if (IsFighting) return true;
        if (Root.Instance.BootFinished && NextWay() is { } way) Press(way);
        return false;
    });

    /// <summary>Listens to the tale that makes the team stronger in the next battle of the campaign, if one is told.</summary>
    public Command TakeCourage() => new("TakeCourage", () =>
    {
        if (IsFighting || Root.Instance.DataSaver.GetBool(KXUiConfig.DataKey.StatsForBattleImproved)) return true;
        if ((FirstTouchable("BtnClose") ?? NextWay()) is not { } way) return false;
        if (way.Name != ObjectNames.Versus.BattleButton) Press(way);
        else if (Touchable(stage.Find<IncreaseStatsForNextBattle>()?.watchAdContainer.button.Object) is { } tale) Press(tale);
        else return robot.Idle > Glance;
        return false;
    });

    /// <summary>Accepts the battle, also without a free place for its chest, and waits until it runs. In an event what was won comes first.</summary>
    public Command BeginBattle() => PressUntil("BeginBattle", () => IsFighting, () => Touchable(static name => name is ObjectNames.Versus.BattleButton or "BtnOK" or "fightButton" or "claimButton"));

    /// <summary>Until the player is out of the battle again.</summary>
    public Command Fight() => new("Fight", () => !IsFighting) { TimeOut = LongestBattle, Waits = true };

    /// <summary>Plays the first card of the hand that can be played, without the computer's help. What needs a place stays where it is.</summary>
    public Command SpawnUnit() => new("SpawnUnit", () =>
    {
        if (battle is null) return true;
        battle.SetAutoplay(false);
        return stage.FindAll<BattleButtonController>().Find(IsPlayableUnit) is { } card && Press(card.Object);

        bool IsPlayableUnit(BattleButtonController card) => card.Params is not null && card.CanUse && battle.BattleLogic.Lookup.Stats[card.Model.Entity] is { EffectOnly: false, Placeable: false };
    }) { TimeOut = LongestBattle, Waits = true };

    /// <summary>Asks the server where the player stands in his league of the arena, and tells it.</summary>
    public Command PrintPlayerLeagueStatus()
    {
        var (arena, league) = (User.MainArena, User.LeagueIndexes[User.MainArena]);
        return Ask("PrintPlayerLeagueStatus", server => server.GetLeagueLeaderboard(arena, league, reply =>
            tell($"League:{league} trophies:{User.Trophies[arena]}  {reply.Records.FindIndex(static record => record.Id == User.Id) + 1}/{reply.Records.Count}")));
    }

    /// <summary>Through the portal without a look at it.</summary>
    public static Command MoveToNextLeague() => Ask("MoveToNextLeague", static server => server.FinishMapLeague());

    /// <summary>Begins a battle of the campaign on the server only.</summary>
    public static Command NetStartBattle(Mission mission) =>
        Ask($"NetStartBattle {mission.Id}", server => server.StartMission(mission.Id, mission.MissionType != MissionTypes.MapPvp, User.Teams.CurrentTeam));

    /// <param name="mission">Has been begun.</param>
    /// <param name="health">Of the opponent.</param>
    public Command NetWinBattle(Mission mission, int health) => Ask($"NetWinBattle {mission.Id}", server =>
        server.FinishMission(mission.Id, mission.MissionType != MissionTypes.MapPvp, BattleCheats.RecordVictory(health), _ => NoteVictory(mission.Id)));

    /// <summary>Asks for an opponent in the arena, or on the map.</summary>
    /// <param name="found">Hears how much health he has.</param>
    /// <param name="mission">The place on the map.</param>
    public static Command NetGetPvpCandidate(Action<int> found, string? mission = null)
    {
        var arena = mission is null ? User.MainArena : User.Data.Globals.MapArena;
        var rules = User.Data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Pvp, arena, mission));
        return Ask("NetGetPvpCandidate", server => server.GetPvpCandidate(arena, refresh: false, mission ?? "", map: mission is not null, adWatched: false, reply =>
            found(reply.Candidate is { } opponent ? User.Data.Utils.GetAvatarHealth(opponent.LastKnownLevel, rules) : 0)));
    }

    /// <param name="begun">Hears the battle's number.</param>
    public static Command NetStartArenaBattle(Action<long> begun) =>
        Ask("NetStartArenaBattle", server => server.StartPvpMission(User.MainArena, User.Teams.CurrentTeam, reply => begun(reply.PvpMissionId)));

    public Command NetWinArenaBattle(long battle, int health) =>
        Ask("NetWinArenaBattle", server => server.FinishPvpMission(User.MainArena, battle, BattleCheats.RecordVictory(health), _ => NoteVictory("in the arena")));

    /// <summary>Fights for some seconds of the battle, then lets the opponent fall.</summary>
    public Command WinTheBattle(float after = 8) => new("WinTheBattle", () =>
    {
        if (battle is null) return false;
        if (battle.BattleLogic.PlayTime < after * 1000) return false;
        battle.BattleLogic.WinGame();
        return true;
    }) { Waits = true };

    public Command GoHome() => new("GoHome", () =>
    {
        if (hasWonUnseen)
        {
            hasWonUnseen = false;
            Root.Instance.Restart();
            return false;
        }

        if (IsHome) return true;
        if (IsFighting || !Root.Instance.BootFinished) return false;
        if (FirstTouchable(ObjectNames.Versus.BtnBack, ObjectNames.Home.BackToLanding) is { } back) Press(back);
        else if (robot.Idle > Glance && Root.Instance.UiManager.WindowManager.GetVisibleWindowsCount() > 0) GoBack();
        else if (SectionButton(UiManager.HomeSection) is { } home && robot.Idle > Glance) Press(home);
        return false;
    });

    /// <summary>Asks the server once and waits for its answer.</summary>
    private static Command Ask(string name, Func<INetActions, SentRequest> question)
    {
        SentRequest? request = null;
        return new(name, () => (request ??= question(User.Actions)).End switch
        {
            null => false,
            RequestEnd.Answered => true,
            _ => throw new CommandFailedException("The server does not do it."),
        }) { Waits = true };
    }

    private void NoteVictory(string where)
    {
        hasWonUnseen = true;
        tell($"has won {where}");
    }

    private Command ChooseWare(string name, Func<ShopCardController, bool> wanted) => new(name, () =>
    {
        var wares = stage.FindAll<ShopCardController>();
        if (wares.Find(ware => wanted(ware) && Touchable(ware.BtnBuy.Object) is not null) is { } found) return Press(found.BtnBuy.Object);
        if (Root.Instance.UiManager.WindowManager.GetVisibleWindowsCount() == 0) robot.Turn(-3, over: wares.Find(ware => Touchable(ware.Object) is not null)?.Object);
        return false;
    });

    private Command PressUntil(string title, Func<bool> hasWorked, Func<SceneObject?> find) => new(title, () =>
    {
        if (hasWorked()) return true;
        if (find() is { } button) Press(button);
        return false;
    });

    private Command PressAny(string what, Predicate<string> name) => new($"Press {what}", () => Touchable(name) is { } button && Press(button));

    private SceneObject? SectionButton(string section) => Touchable(stage.Find(ObjectNames.MainFrame.Buttons)?.Child(section));

    private SceneObject? NextWay()
    {
        if (FirstTouchable(ObjectNames.Versus.BattleButton) is { } fight) return fight;
        return stage.SceneName == KXUiConfig.Scene.Map ? OnMap(ObjectNames.Map.Mission + User.Campaign.GetLastUnlockedMainPathMissionId()) : null;
    }

    /// <summary>Something on the campaign's map, or the way there.</summary>
    private SceneObject? OnMap(string name)
    {
        if (FirstTouchable(name) is { } found) return found;
        if (Root.Instance.UiManager.MainFrame?.MiddleContent<LandingController>() is not null) return OnHome($"{User.Progress.MapLeague}");

        // The map may still be on its way there.
        return robot.Idle > Glance ? SectionButton(UiManager.HomeSection) : null;
    }

    /// <summary>A card of the home screen. The strip is moved until it is in sight.</summary>
    private SceneObject? OnHome(string id)
    {
        if (stage.Find(ObjectNames.Home.BtnLanding + id) is not { } card || stage.Find<ScrollRectSnap>() is not { } strip) return null;
        if (Touchable(card) is { } found) return found;
        if (IsHome) robot.Turn(card.Transform.Position.X < strip.Transform.Position.X ? 1 : -1, over: strip.Object);
        return null;
    }

    private CardController? CardForLevelUp(Predicate<CardInfo>? wanted) => stage.FindAll<CardController>().Find(card =>
        card is { Owned: true, SelectAction: not null, Info: { CanRise: true } info } && User.CanPay(new Cost { Soft = info.NextLevelUpCost }) && wanted?.Invoke(info) != false);
}
