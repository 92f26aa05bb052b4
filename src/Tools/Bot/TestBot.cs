using Ostrel.Engine.Input;
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Game.Ui.Home.Settings;
using Raylib_cs;
using Hand = Ostrel.Game.Lessons.Staging.Pointer;

namespace Ostrel.Tools.Bot;

/// <summary>
/// Plays the running program in place of a person. By itself it ends messages and rewards, agrees to reports, does what lessons
/// show and lets the computer fight on the player's side; what it is after, a scenario tells it.
/// </summary>
public sealed partial class TestBot
{
    /// <summary>How many times as fast as for a person a battle runs.</summary>
    public const int BattleSpeed = 4;

    /// <summary>Frames without a way on, after which the back key may help.</summary>
    private const int Patience = 240;

    /// <summary>Frames in which whatever opens by itself has come.</summary>
    private const int Glance = 60;

    /// <summary>What ends a message, a reward or a result. The first that can be touched is pressed.</summary>
    private static readonly string[] WaysOut =
    [
        ObjectNames.Windows.BtnMessageOk,
        ObjectNames.Windows.BtnAgree,
        ObjectNames.Rewards.NextButton,
        ObjectNames.Rewards.TakeAllButton,
        ObjectNames.Rewards.ChestButton,
        ObjectNames.Rewards.BtnContinue,
        "BtnMap",
        "okButton",
        "btnOk",
        KXUiConfig.Window.LeagueIntroWindow,
        KXUiConfig.Window.TutorialNarrator,
        KXUiConfig.Window.TutorialNarratorDown,
        "BtnChooseMale",
        "BtnTurnPage",
        "playButton",
        "BtnClaim",
    ];

    private readonly Stage stage;
    private readonly Robot robot;
    private readonly IInputDevice? person;
    private readonly Action<string> tell;
    private BattleSession? battle;
    private bool isSaving;

    /// <param name="stage">What is played.</param>
    /// <param name="tell">Hears of everything that is done.</param>
    public TestBot(Stage stage, Action<string> tell)
    {
        this.stage = stage;
        this.tell = tell;
        robot = new Robot(stage);
        person = stage.Controls.Device;
        TakeOver();
    }

    /// <summary>Hears of every message before it is closed; null when nobody knows what it says.</summary>
    public event Action<MessageController?>? MessageDismissed;

    public bool IsFighting => battle is not null;

    /// <summary>So many frames of a person's pass in one of this stage: waits need fewer of them.</summary>
    public int Haste
    {
        set => robot.Haste = value;
    }

    /// <summary>Letters come one after the other.</summary>
    private static bool HasPost => ExistsWindow(KXUiConfig.Window.InboxMessageWindow) || ExistsWindow(KXUiConfig.Window.GiftMessageWindow);

    /// <summary>A tale is worth something only to those who stay to its end.</summary>
    private bool IsListening => stage.Find<TaleWindow>() is { IsTold: false };

    /// <summary>One may also come between a battle and its rewards.</summary>
    private bool HasHeard => stage.Find<TaleWindow>() is { IsTold: true };

    /// <summary>From there the back key leads out of the game.</summary>
    private bool IsInMenu => SectionButton(UiManager.HomeSection) is not null;

    /// <summary>Whoever watches has taken mouse and keyboard himself.</summary>
    public bool IsAway { get; private set; }

    /// <summary>F2 hands mouse and keyboard to whoever watches, and back to the bot.</summary>
    public void WatchForPerson()
    {
        // Nobody else reads what he does while the bot plays.
        if (!IsAway) person?.Read();
        if (person?.WasPressed(KeyboardKey.F2) != true) return;
        tell(IsAway ? "plays on" : "lets somebody else play");
        if (IsAway) TakeOver();
        else GiveBack();
    }

    public void TakeOver() => (IsAway, stage.Controls.Device) = (false, robot);

    /// <summary>Mouse and keyboard, and a battle at its usual speed.</summary>
    public void GiveBack()
    {
        (IsAway, stage.Controls.Device) = (true, person);
        stage.Clock.Scale = 1;
        if (!battle.Alive()) return;
        battle.SetAutoplay(false);
        battle.SetBattleSpeed(null);
        battle = null;
    }

    /// <summary>One frame of a scenario; true when its command is done.</summary>
    public bool Step(Command command)
    {
        FollowBattle();
        if (!robot.IsFree || Root.IsQuitting) return false;
        if (stage.Find<ConsentSettingsWindow>() is { Setting2.On: false } question) Press(question.Setting2.Object);
        else if (FirstTouchable(WaysOut) is { } end) End(end);
        else if (stage.FindAll<Hand>().Find(static hand => hand.Place is not null) is { } hand) Follow(hand);
        else if (command.Perform()) return true;
        else if (robot.Idle >= (HasPost ? Patience / 4 : Patience) && (HasHeard || (!IsFighting && !command.Waits)) && !IsInMenu && !IsListening) GoBack();
        return false;
    }

    private void GoBack()
    {
        robot.GoBack();
        tell("goes back");
    }

    private void End(SceneObject way)
    {
        if (!Press(way) || way.Name != ObjectNames.Windows.BtnMessageOk) return;
        var message = stage.Find<MessageController>();
        if (message is not null) tell($"has read \"{message.Message}\"");
        MessageDismissed?.Invoke(message);
    }

    /// <summary>Does what the hand of a lesson shows.</summary>
    private void Follow(Hand hand)
    {
        if (hand.Movement == "Zoom") robot.Turn(-1);
        else if (robot.Press(hand.Place!.Value, hand.Goal is { } goal ? (goal - hand.Place.Value) / Robot.Way : hand.Movement == "Swipe" ? new Vector2(-60, 0) : default)) tell("presses where the hand points");
    }

    private bool Press(SceneObject thing)
    {
        if (!robot.Press(thing)) return false;
        tell($"presses {thing.Name}");
        return true;
    }

    private void FollowBattle()
    {
        if (battle.Alive())
        {
            // A lesson that has stopped or slowed the battle lets it go on at the usual speed.
            if (battle is { IsPaused: false, BattleSpeedCoef: >= 1 and < BattleSpeed }) battle.SetBattleSpeed(BattleSpeed);

            // Where a lesson saves energy for one card, a person could not play the others either.
            if (stage.FindAll<BattleButtonController>().Count(static card => card.IsLocked) > 1 == isSaving) return;
            isSaving = !isSaving;
            battle.SetAutoplay(!isSaving);
            return;
        }

        if (battle is not null)
        {
            battle = null;
            tell("has left the battle");
        }

        if (stage.Find<BattleSession>() is not { BattleLogic: not null } running || running.BattleScheduler.BattleElapsedTime() == 0) return;
        battle = running;
        isSaving = false;
        battle.SetAutoplay(true);
        tell($"fights {battle.CurrentMission.Id}");
    }

    private SceneObject? FirstTouchable(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
        {
            if (Touchable(stage.Find(name)) is { } way) return way;
        }

        return null;
    }

    /// <summary>A button of that name which can be pressed now; several may bear it.</summary>
    private SceneObject? Touchable(Predicate<string> name) =>
        stage.FindAll<Button>().Select(static button => button.Object).FirstOrDefault(thing => name(thing.Name) && Touchable(thing) is not null);

    /// <summary>The object, when it is there and nothing lies over its middle.</summary>
    private SceneObject? Touchable(SceneObject? thing)
    {
        if (thing is not { IsActive: true } || thing.Get<Button>() is { Interactable: false } || !stage.Pointers.Allows(thing) || stage.Pointers.PlaceOf(thing) is not { } place) return null;
        if (Vector2.Clamp(place, Vector2.Zero, stage.ScreenSize) != place) return null;
        return stage.Pointers.HitsAt(place) is [var top, ..] && top.Object.IsWithin(thing) ? thing : null;
    }
}
