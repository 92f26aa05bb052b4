/*
 * Sorts each tap into a corner of the screen, remembers the latest ones and runs the first cheat
 * whose corners appear among them. OnUpdate drives this: PressedCorner names the place,
 * MatchingCode tries the cheats in the order of their list through ContainsMatch, and the
 * CheatCode it finds holds the action. The remembered taps last from frame to frame until a code
 * is run, which empties them.
 */
using Ostrel.Game.Battle;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Tools.Bot;
using Raylib_cs;

namespace Ostrel.Tools;

/// <summary>Shortcuts through the game for whoever taps the corners of the screen in the right order.</summary>
public sealed class CheatEngine : Component
{
    /// <summary>
    /// Must not fall below the length of a code; those listed here have three corners.
    /// </summary>
    private const int Remembered = 10;

    private readonly List<Corner> currentPresses = [];

    /// <summary>
    /// Other is remembered too, so a stray tap breaks a code: top left, Other, top right, bottom
    /// right does not win.
    /// </summary>
    public enum Corner
    {
        TopLeft,
        TopRight,
        BottomLeft,
        BottomRight,
        Other,
    }

    /// <summary>The first that fits is done, so none may begin like one after it.</summary>
    public List<CheatCode> Cheats { get; init; } =
    [
        new("win", InBattle(static battle => battle.WinGame()), Corner.TopLeft, Corner.TopRight, Corner.BottomRight),
        new("fell all units", InBattle(static battle => battle.KillAllUnits()), Corner.TopLeft, Corner.BottomLeft, Corner.BottomRight),
        new("fell the opponent's units", InBattle(static battle => battle.KillAllTeamUnits(player: false)), Corner.TopLeft, Corner.BottomLeft, Corner.TopLeft),
        new("live longer", InBattle(static battle => battle.GiveMoreHp()), Corner.BottomLeft, Corner.BottomLeft, Corner.TopLeft),
        new("let the opponent live longer", InBattle(static battle => battle.GiveEnemyMoreHp()), Corner.BottomRight, Corner.BottomRight, Corner.TopRight),
        new("begin anew", Restart, Corner.TopRight, Corner.TopRight, Corner.TopLeft),
        new("let the computer play on", static () => TestManager.PlayOn(Root.Instance.Stage), Corner.BottomLeft, Corner.BottomRight, Corner.BottomLeft),
        new("take over a new world", static () => Root.Instance.Session.FireWorldUpdate(""), Corner.TopRight, Corner.BottomLeft, Corner.TopRight),
    ];

    /// <param name="tap">From the lower left of the screen.</param>
    /// <param name="screen">Its size.</param>
    public static Corner PressedCorner(Vector2 tap, Vector2 screen)
    {
        // On a screen of 1920 x 1080 a corner is 192 wide and 135 high: X below 192 or above 1728,
        // Y below 135 or, as Y grows upwards, above 945.
        var (isLeft, isRight) = (tap.X < screen.X / 10, tap.X > screen.X - screen.X / 10);
        var (isTop, isBottom) = (tap.Y > screen.Y - 0.125f * screen.Y, tap.Y < 0.125f * screen.Y);
        return (isTop, isBottom, isLeft, isRight) switch
        {
            (true, _, true, _) => Corner.TopLeft,
            (true, _, _, true) => Corner.TopRight,
            (_, true, true, _) => Corner.BottomLeft,
            (_, true, _, true) => Corner.BottomRight,
            _ => Corner.Other,
        };
    }

    public CheatCode? MatchingCode(IReadOnlyList<Corner> presses) => Cheats.Find(code => ContainsMatch(presses, code.Presses));

    /// <summary>Whether the code stands in one piece from where its first corner was tapped first.</summary>
    public static bool ContainsMatch(IReadOnlyList<Corner> containingList, IReadOnlyList<Corner> containedList) =>
        containedList.Count > 0 && containingList.SkipWhile(corner => corner != containedList[0]).Take(containedList.Count).SequenceEqual(containedList);

    protected override void OnUpdate()
    {
        var controls = Stage.Controls;
        // The keys need no tap, so they are asked before the return below. InBattle only builds
        // the action; the last brackets run it.
        if (controls.IsDown(KeyboardKey.LeftControl) && controls.WasPressed(KeyboardKey.X)) InBattle(static battle => battle.KillAllTeamUnits(player: true))();
        if (!controls.PointerWentDown) return;
        currentPresses.Add(PressedCorner(controls.Pointer, Stage.ScreenSize));
        if (MatchingCode(currentPresses) is { Allowed: true } code)
        {
            // Emptied first: even if the event throws, the next tap does not run the same code
            // again.
            currentPresses.Clear();
            code.CodeEvent();
        }

        // The search begins at the first fitting corner, so dropping the oldest tap also lets a
        // code count that followed a false start.
        if (currentPresses.Count > Remembered) currentPresses.RemoveAt(0);
    }

    /// <summary>Only while there is one.</summary>
    private static Action InBattle(Action<BattleLogic> cheat) => () =>
    {
        // Looked up when the cheat runs, not when the list is built. Without a session, without
        // its logic or after the end of the game nothing happens.
        if (Root.Instance.Stage.Find<BattleSession>() is { BattleLogic: { GameOver: false } battle }) cheat(battle);
    };

    private static void Restart() => UiMessageBox.OpenMessage("", "You have already restarted.", Root.Instance.Restart);

    /// <param name="Name">What it does.</param>
    /// <param name="CodeEvent">Does it.</param>
    /// <param name="Presses">The corners in their order.</param>
    public sealed record CheatCode(string Name, Action CodeEvent, params Corner[] Presses)
    {
        public bool Allowed { get; init; } = true;
    }
}
