using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;
using Ostrel.Game.Ui.Battle.Versus;
using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Ui.Framework.Windows;
using Ostrel.Game.Visuals;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using static Ostrel.Game.Ui.Framework.KXUiConfig;

namespace Ostrel.Game.Map;

/// <summary>Opens battles, the profile and the way out of a chapter when the player taps on the map.</summary>
public sealed class MapHandler : Component, IMapHandler
{
    private bool missionsEnabled = true;

    public IMap Map { get; set; } = null!;

    private static UiManager Ui => Root.Instance.UiManager;

    private static IUser User => Ui.Context.User;

    public bool CanProcessTouchOnTheMap() => Map.Active && !Utils.IsPointerOverUIObject(Stage) && Ui.WindowManager.GetActualWindow() is null;

    public void OnMissionClick(string missionId)
    {
        if (!missionsEnabled) return;
        Event.Send(Types.Click, missionId);
        if (CanProcessTouchOnTheMap()) StartTask(Map.SelectNewMissionAnim(missionId, () => StartMission(missionId)));
    }

    public void OnPortraitClick()
    {
        if (missionsEnabled && CanProcessTouchOnTheMap()) Ui.WindowManager.OpenWindow(Window.PlayerProfileWindow);
    }

    public void OnRegionSwipedAway(IMapRegionController region, int direction)
    {
        if (direction > 0) Map.ShowPreviousRegion();
        else if (direction < 0) Map.ShowNextRegion();
    }

    public void OnRegionSwipeStarted() => missionsEnabled = false;

    public void OnRegionSwipeFinished() => missionsEnabled = true;

    /// <summary>Opens the last screen before the battle. Against a player the server finds an opponent first.</summary>
    public void StartMission(string missionId)
    {
        if (User.Data.Missions[missionId].MissionType != MissionTypes.MapPvp)
        {
            VersusWindowLauncher.LaunchForPveBattle(missionId);
            return;
        }

        const string owner = "StartPvpMission";
        Ui.ShowNetActionLoading(owner: owner);
        User.Actions
            .GetPvpCandidate(User.Data.Globals.MapArena, refresh: false, missionId, map: true, adWatched: false, reply =>
                VersusWindowLauncher.LaunchForMapPvpBattle(missionId, reply.Candidate))
            .Finally(() => Ui.HideNetActionLoading(owner));
    }
}
