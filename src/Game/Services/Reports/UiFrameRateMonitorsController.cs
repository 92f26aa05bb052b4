/*
 * Adds up frames and time for the cards, shop and arena sections and sends their average frame
 * rates in one menu_performance event. Loading one of these sections starts the monitor, and
 * closing a section or loading a battle stops it and adds the stretch to that section's totals.
 * Pausing or quitting sends the totals and empties them.
 */
namespace Ostrel.Game.Services.Reports;

/// <summary>How smoothly the great sections of the main frame run; told when the program rests or ends.</summary>
public sealed class UiFrameRateMonitorsController : BehaviourBase
{
    private static readonly HashSet<string> Sections = [ObjectNames.Sections.Cards, ObjectNames.Sections.Shop, ObjectNames.Sections.Arena];

    private readonly Dictionary<string, FrameRateMonitor.Result> measured = [];
    private FrameRateMonitor monitor = null!;
    private string? section;

    protected override void OnCreated()
    {
        monitor = new FrameRateMonitor(Clock);
        Event.Register(OnEvent);
    }

    protected override void OnDestroyed() => Event.Unregister(OnEvent);

    protected override void OnPaused(bool paused)
    {
        if (paused) FinalizeAndSendToAnalytics();
    }

    protected override void OnQuit() => FinalizeAndSendToAnalytics();

    private void OnEvent(Event happening)
    {
        switch (happening.Type)
        {
            case Types.MainFrameSectionLoaded when Sections.Contains(happening.Param!):
                // Set together with the monitor's start, so section is not null whenever Stop gets
                // a result.
                section = happening.Param;
                monitor.StartTracking();
                break;
            case Types.MainFrameSectionClosed or Types.BattleLoadStarted:
                Stop();
                break;
        }
    }

    private void Stop()
    {
        if (monitor.StopTracking() is not { } result) return;
        var before = measured.GetValueOrDefault(section!) ?? new FrameRateMonitor.Result(0, 0);
        // Frames and seconds are summed, not rates: 600 frames in 10 s and 900 in 30 s give 1500 /
        // 40 = 37.5 fps, not 45.
        measured[section!] = new(before.FrameCount + result.FrameCount, before.Time + result.Time);
    }

    /// <summary>What is still open is not counted.</summary>
    private void FinalizeAndSendToAnalytics()
    {
        monitor.StopTracking();
        if (measured.Count == 0) return;
        AnalyticsManager.Track(AnalyticsEvent.menu_performance, measured.ToDictionary(static part => part.Key, static part => (object?)part.Value.AverageFps));
        // Keeps a quit after a pause from sending the same totals twice.
        measured.Clear();
    }
}
