/*
 * Turns each kind of battle into a VersusScreenModel and passes it to Open, the one place that
 * decides between the window and a message. The fields set here, above all IsPvp, Arena and
 * EventId, later steer what VersusWindowDataLoader offers.
 */
using Ostrel.Game.Battle;

namespace Ostrel.Game.Ui.Versus;

/// <summary>Opens the last screen before a battle, for every kind of battle.</summary>
public static class VersusWindowLauncher
{
    public static void LaunchForPveBattle(string missionId) => Open(new VersusScreenModel { MissionId = missionId });

    /// <summary>A mission of the map that is fought against another player.</summary>
    public static void LaunchForMapPvpBattle(string missionId, UserInfo? opponent) => Open(new VersusScreenModel
    {
        MissionId = missionId,
        Opponent = opponent,
        Arena = Root.User.Data.Globals.MapArena,
        IsPvp = true,
        IsFromSnake = true,
    });

    /// <summary>
    /// Since Arena is the main arena, OfferAnotherOpponent keeps its panel hidden for these
    /// battles.
    /// </summary>
    public static void LaunchForArenaBattle(UserInfo? opponent) => Open(new VersusScreenModel
    {
        Opponent = opponent,
        Arena = Root.User.MainArena,
        IsPvp = true,
    });

    public static void LaunchForEventBattle(string eventId, string missionId) =>
        Open(new VersusScreenModel { EventId = eventId, MissionId = missionId, Arena = Globals.EVENT });

    /// <summary>
    /// IsPvp follows from the opponent, so a null one opens the window and does not lead to the
    /// message in Open.
    /// </summary>
    public static void LaunchForEventBattle(string eventId, UserInfo? opponent) =>
        Open(new VersusScreenModel { EventId = eventId, Opponent = opponent, IsPvp = opponent is not null, Arena = Globals.EVENT });

    public static void Open(VersusScreenModel screen)
    {
        if (screen is { IsPvp: true, Opponent: null }) UiMessageBox.Say("STR_NO_OPPONENT");
        else VersusWindowController.Open(screen, name: KXUiConfig.Window.VersusWindow);
    }
}
