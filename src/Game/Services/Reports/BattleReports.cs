using Ostrel.Game.Battle;

namespace Ostrel.Game.Services.Reports;

/// <summary>Reports each battle: how long it took to load, how it was begun and ended, how smoothly it ran and what was seen of it.</summary>
public sealed class BattleReports : BehaviourBase
{
    private bool isRetried;
    private string? lastMission;
    private double loadStarted;
    private BattleSession? session;
    private LevelData? level;
    private bool isEndDue;
    private FrameRateMonitor frameRate = null!;

    /// <summary>Null until the battle's introduction is over.</summary>
    private ZoomDataCollector? zoom;

    /// <summary>The server has answered to the end of the battle. A battle is told of once.</summary>
    public void ReportEnd()
    {
        if (!isEndDue) return;
        isEndDue = false;
        level!.ReportEnd();
        level = null;
    }

    protected override void OnCreated()
    {
        frameRate = new FrameRateMonitor(Clock);
        Event.Register(OnEvent);
        Get<Root>()!.OnLeaving += Leave;
    }

    protected override void OnUpdate()
    {
        if (session is null) return;
        if (session.Alive()) zoom?.Sample(Clock.Time, session.BattleVisual.Context.BattleEnv.BattleCamera.OrthographicSize);
        else Leave();
    }

    protected override void OnDestroyed() => Event.Unregister(OnEvent);

    private void OnEvent(Event happening)
    {
        switch (happening)
        {
            case { Type: Types.Click, Param: "BtnRetry" }:
                // The way there leads over the map.
                isRetried = true;
                break;
            case { Type: Types.BattleLoadStarted }:
                Leave();
                loadStarted = Clock.Time;
                break;
            case { Type: Types.BattleLoaded }:
                Begin();
                break;
            case { Type: Types.BattleIntroFinished }:
                zoom = new ZoomDataCollector();
                break;
            case { Type: Types.BattleFinished }:
                Finish(happening.Param switch { "Won" => "passed", "Lost" => "failed", _ => "draw" });
                break;
            case { Type: Types.MissionWon }:
                // Also without an end, when the opponent of a live battle has gone.
                Finish("passed");
                break;
            case { Type: Types.BattleQuit }:
                Leave();
                break;
        }
    }

    private void Begin()
    {
        session = Stage.Find<BattleSession>();
        if (session is null) return;
        AnalyticsManager.Track(AnalyticsEvent.battle_load_time, ("mission", session.CurrentMission.Id), ("duration", (float)(Clock.Time - loadStarted)));
        frameRate.StartTracking();
        if (session.BattleMode == BattleModes.Hotseat) return;
        level = new LevelData(session, isRetried && session.CurrentMission.Id == lastMission ? "restart" : "map");
        (isRetried, lastMission) = (false, session.CurrentMission.Id);
        level.ReportStart();
    }

    /// <summary>Nobody comes back to this battle, whether it was over or not, and nobody waits for the server's answer any more.</summary>
    private void Leave()
    {
        Finish("not finished");
        ReportEnd();
    }

    private void Finish(string result)
    {
        if (session is null) return;
        if (level?.Finish(result) == true) isEndDue = true;
        if (session.BattleMode == BattleModes.Sync && result is "passed" or "failed") AnalyticsManager.Track(AnalyticsEvent.sync_pvp_finish);
        if (frameRate.StopTracking() is { } measured)
            AnalyticsManager.Track(AnalyticsEvent.battle_performance, ("mission", session.CurrentMission.Id), ("fps", measured.AverageFps));
        if (zoom?.Finish() is var (mean, deviation)) AnalyticsManager.Track(AnalyticsEvent.zoom_data, ("mean", mean), ("standard_deviation", deviation));
        (session, zoom) = (null, null);
    }
}
