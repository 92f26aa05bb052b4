using System.Numerics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Map;
using Raylib_cs;
using Hand = Ostrel.Game.Lessons.Staging.Pointer;

namespace Ostrel.Game.Tools;

/// <summary>
/// Plays the running program in place of a person: does what lessons show, presses whatever leads on, by its name, and lets
/// the computer fight on the player's side.
/// </summary>
public sealed class AutoPlayer : IInputDevice
{
    /// <summary>Frames between two presses, and how long one is held.</summary>
    private const int Pause = 24;
    private const int Press = 4;

    /// <summary>Frames without a way on, after which the back key may help.</summary>
    private const int Patience = 240;

    /// <summary>How many times as fast as for a person a battle runs.</summary>
    public const int BattleSpeed = 4;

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
        KXUiConfig.Window.TutorialNarrator,
        KXUiConfig.Window.TutorialNarratorDown,
        "BtnChooseMale",
        "BtnTurnPage",
    ];

    private static readonly string[] WaysHome = [ObjectNames.Versus.BtnBack, ObjectNames.Home.BackToLanding];

    private readonly Stage stage;
    private readonly Action<string> tell;
    private BattleSession? battle;
    private int frame;
    private bool goesBack;

    /// <summary>Where the pointer goes in each frame while it is held down.</summary>
    private Vector2 drag;

    /// <param name="stage">What is played.</param>
    /// <param name="tell">Hears of everything the player does.</param>
    public AutoPlayer(Stage stage, Action<string> tell)
    {
        this.stage = stage;
        this.tell = tell;
        stage.Controls.Device = this;
    }

    public int BattlesFought { get; private set; }

    /// <summary>Enough fought: back to the menu.</summary>
    public bool GoesHome { get; set; }

    public bool IsFighting => battle is not null;

    /// <summary>Standing in the menu with nothing left to collect.</summary>
    public bool IsHome => !IsFighting && stage.SceneName == KXUiConfig.Scene.Map && Touchable(ObjectNames.Home.BtnLandingFirst) is not null;

    public Vector2 Pointer { get; private set; }

    public bool IsPointerDown { get; private set; }

    public float Wheel { get; private set; }

    public bool HasFocus => true;

    public string Typed => "";

    public bool IsDown(KeyboardKey key) => false;

    public bool WasPressed(KeyboardKey key) => key == KeyboardKey.Escape && goesBack;

    public void Copy(string text)
    {
    }

    public void Read()
    {
        FollowBattle();
        frame++;
        (Wheel, goesBack) = (0, false);
        if (IsPointerDown) Pointer += drag;
        if (IsPointerDown && frame >= Press) (IsPointerDown, frame) = (false, 0);
        if (IsPointerDown || frame < Pause) return;
        if (FirstTouchable(WaysOut) is { } end) GoTo(stage.Pointers.PlaceOf(end)!.Value, end.Name);
        else if (stage.FindAll<Hand>().Find(static hand => hand.Place is not null) is { } hand) Follow(hand);
        else if (NextWay() is { } way) GoTo(stage.Pointers.PlaceOf(way)!.Value, way.Name);
        else if (frame >= Patience && !IsFighting) (goesBack, frame) = (true, 0);
    }

    /// <summary>Does what the hand of a lesson shows.</summary>
    private void Follow(Hand hand)
    {
        if (hand.Movement == "Zoom") Wheel = -1;
        else GoTo(hand.Place!.Value, "where the hand points", hand.Movement == "Swipe" ? new Vector2(-60, 0) : default);
    }

    private void GoTo(Vector2 place, string name, Vector2 way = default)
    {
        if (Pointer != place)
        {
            // A pointer comes before it presses.
            Pointer = place;
            return;
        }

        tell($"presses {name}");
        (IsPointerDown, frame, drag) = (true, 0, way);
    }

    private void FollowBattle()
    {
        if (battle.Alive())
        {
            // A lesson that has stopped the battle lets it go on at its own speed.
            if (battle is { IsPaused: false, BattleSpeedCoef: < BattleSpeed }) battle.SetBattleSpeed(BattleSpeed);
            return;
        }

        if (battle is not null)
        {
            battle = null;
            BattlesFought++;
            tell("has left the battle");
        }

        if (stage.Find<BattleSession>() is not { BattleLogic: not null } running || running.BattleScheduler.BattleElapsedTime() == 0) return;
        battle = running;
        battle.SetAutoplay(true);
        tell($"fights {battle.CurrentMission.Id}");
    }

    private SceneObject? NextWay()
    {
        if (IsFighting || !Root.Instance.BootFinished) return null;
        if (GoesHome) return FirstTouchable(WaysHome);
        if (Touchable(ObjectNames.Versus.BattleButton) is { } fight) return fight;
        if (stage.SceneName != KXUiConfig.Scene.Map) return null;
        return Touchable(ObjectNames.Map.Mission + WorldMapUtils.Current.GetLastUnlockedMainPathMissionId())
            ?? Touchable(ObjectNames.Home.BtnLandingFirst)
            ?? Touchable(stage.Find(ObjectNames.MainFrame.Buttons)?.Child(ObjectNames.MainFrame.Landing));
    }

    private SceneObject? FirstTouchable(string[] names)
    {
        foreach (var name in names)
        {
            if (Touchable(name) is { } way) return way;
        }

        return null;
    }

    private SceneObject? Touchable(string name) => Touchable(stage.Find(name));

    /// <summary>The object, when it is there and nothing lies over its middle.</summary>
    private SceneObject? Touchable(SceneObject? thing)
    {
        if (thing is not { IsActive: true } || thing.Get<Button>() is { Interactable: false } || !stage.Pointers.Allows(thing) || stage.Pointers.PlaceOf(thing) is not { } place) return null;
        if (stage.Pointers.HitsAt(place) is not [var top, ..]) return null;
        for (var at = top.Object; at is not null; at = at.Parent)
        {
            if (at == thing) return thing;
        }

        return null;
    }
}
