using Ostrel.Game.Map.Missions;

namespace Ostrel.Game.Map.Sequences;

/// <summary>How the player's flag gets from one mission to another.</summary>
public static class FlagMoves
{
    private const float FlightTime = 0.6f;

    /// <summary>It sets off slowly and arrives fast.</summary>
    private static readonly Curve Flight = new(new CurveKey(0, 0, 0, 0.2f), new CurveKey(1, 1, 1.8f, 0));

    /// <summary>After a battle: it leaves the mission that was won and lands on the one that is open now. Either may lie in another region.</summary>
    public static IEnumerator<Wait> MissionUnlock(BaseMission? fromMission, BaseMission? toMission, IReadOnlyList<BaseMission> missions)
    {
        Place(fromMission, missions);
        if (fromMission is not null)
        {
            // The star that it was won for is seen first.
            fromMission.PlayIntroducePopupAnim();
            yield return Wait.Seconds(0.8f);
            fromMission.PlayFlagCloseAnim(instant: false);
            yield return Wait.Seconds(0.3f);
            fromMission.IsFlagShown = false;
        }

        if (toMission is null) yield break;
        if (fromMission is not null) yield return Wait.For(fromMission.StartTask(SendLight(fromMission, toMission)));
        toMission.IsFlagShown = true;
        toMission.PlayFlagOpenAnim(instant: false);
        toMission.SetMapIconShown(false);
    }

    /// <summary>After a tap: it goes to the chosen mission, unless it stands there already.</summary>
    public static IEnumerator<Wait> SelectNewMission(BaseMission? missionToSelect, IReadOnlyList<BaseMission> missions)
    {
        var missionWithFlag = missions.FirstOrDefault(static mission => mission.IsFlagShown);
        if (missionToSelect is null || missionWithFlag == missionToSelect) yield break;
        if (missionWithFlag is not null)
        {
            missionWithFlag.PlayFlagCloseAnim(instant: false);
            yield return Wait.Seconds(0.3f);
            missionWithFlag.IsFlagShown = false;
        }

        missionToSelect.SetMapIconShown(false);
        missionToSelect.IsFlagShown = true;
        missionToSelect.PlayFlagOpenAnim(instant: false);
        yield return Wait.Seconds(0.3f);
    }

    /// <summary>The light of the victory shows where the road goes on.</summary>
    private static IEnumerator<Wait> SendLight(BaseMission from, BaseMission to)
    {
        var light = Root.Instance.Res.LoadTemplate("Prefabs/Map/NextLight")!.Make(from.Object.Parent).Get<LinearPathTracer>()!;
        light.Init(from.Transform.Position, to.Transform.Position);
        yield return Wait.For(light.StartTask(light.Trace(FlightTime, Flight, place => light.Transform.Position = place)));
        light.Object.Destroy();
    }

    /// <summary>Puts it there at once; on no mission with null.</summary>
    public static void Place(BaseMission? holder, IReadOnlyList<BaseMission> missions)
    {
        foreach (var mission in missions)
        {
            mission.IsFlagShown = mission == holder;
            mission.SetMapIconShown(true);
            if (mission == holder) mission.PlayFlagOpenAnim(instant: true);
            else mission.PlayFlagCloseAnim(instant: true);
        }
    }
}
