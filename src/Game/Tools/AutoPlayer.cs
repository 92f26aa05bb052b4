using System.Numerics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Battle;
using Ostrel.Game.Core;
using Ostrel.Game.Map;
using Ostrel.Game.Ui.Framework;
using Raylib_cs;

namespace Ostrel.Game.Tools;

/// <summary>
/// Plays the running program in place of a person: presses whatever leads on, by its name, and lets the computer fight
/// on the player's side.
/// </summary>
public sealed class AutoPlayer : IInputDevice
{
    /// <summary>Frames between two presses, and how long one is held.</summary>
    private const int Pause = 24;
    private const int Press = 4;

    /// <summary>How many times as fast as for a person a battle runs.</summary>
    private const float BattleSpeed = 4;

    /// <summary>What ends a message, a reward or a result. The first that can be touched is pressed.</summary>
    private static readonly string[] WaysOut =
    [
        ObjectNames.Windows.BtnMessageOk,
        ObjectNames.Rewards.NextButton,
        ObjectNames.Rewards.TakeAllButton,
        ObjectNames.Rewards.ChestButton,
        ObjectNames.Rewards.BtnContinue,
    ];

    private static readonly string[] WaysHome = [ObjectNames.Versus.BtnBack, ObjectNames.Home.BackToLanding];

    private readonly Stage stage;
    private readonly Action<string> tell;
    private BattleSession? battle;
    private int frame;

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

    public float Wheel => 0;

    public bool HasFocus => true;

    public string Typed => "";

    public bool IsDown(KeyboardKey key) => false;

    public bool WasPressed(KeyboardKey key) => false;

    public void Read()
    {
        FollowBattle();
        frame++;
        if (IsPointerDown && frame >= Press) (IsPointerDown, frame) = (false, 0);
        if (IsPointerDown || frame < Pause || NextWay() is not { } way) return;
        var place = stage.Pointers.PlaceOf(way)!.Value;
        if (Pointer != place)
        {
            // A pointer comes before it presses.
            Pointer = place;
            return;
        }

        tell($"presses {way.Name}");
        (IsPointerDown, frame) = (true, 0);
    }

    private void FollowBattle()
    {
        if (battle.Alive()) return;
        if (battle is not null)
        {
            battle = null;
            BattlesFought++;
            tell("has left the battle");
        }

        if (stage.Find<BattleSession>() is not { BattleLogic: not null } running || running.BattleScheduler.BattleElapsedTime() == 0) return;
        battle = running;
        battle.SetAutoplay(true);
        battle.SetBattleSpeed(BattleSpeed);
        tell($"fights {battle.CurrentMission.Id}");
    }

    private SceneObject? NextWay()
    {
        if (FirstTouchable(WaysOut) is { } way) return way;
        if (IsFighting || !Root.Instance.BootFinished) return null;
        if (GoesHome) return FirstTouchable(WaysHome);
        if (Touchable(ObjectNames.Versus.BattleButton) is { } fight) return fight;
        if (stage.SceneName != KXUiConfig.Scene.Map) return null;
        return Touchable(ObjectNames.Map.Mission + WorldMapUtils.Current.GetLastUnlockedMainPathMissionId())
            ?? Touchable(ObjectNames.Home.BtnLandingFirst);
    }

    private SceneObject? FirstTouchable(string[] names)
    {
        foreach (var name in names)
        {
            if (Touchable(name) is { } way) return way;
        }

        return null;
    }

    /// <summary>The active object of that name, when nothing lies over its middle.</summary>
    private SceneObject? Touchable(string name)
    {
        if (stage.Find(name) is not { } thing || stage.Pointers.PlaceOf(thing) is not { } place) return null;
        if (stage.Pointers.HitsAt(place) is not [var top, ..]) return null;
        for (var at = top.Object; at is not null; at = at.Parent)
        {
            if (at == thing) return thing;
        }

        return null;
    }
}
