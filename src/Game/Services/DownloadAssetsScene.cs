using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Services;

/// <summary>The player has come so far that he needs the rest of the game: he sees it come, then the map opens. What does not come is tried again at the next start.</summary>
public sealed class DownloadAssetsScene : BehaviourBase
{
    protected override void OnStart() => StartTask(CheckAndDownload());

    private IEnumerator<Wait> CheckAndDownload()
    {
        LevelLoadingVisual.Show();
        LevelLoadingVisual.SetProgress(0);
        yield return Wait.NextFrame;

        AnalyticsManager.Track(AnalyticsEvent.asset_bundle_fg_download_started);
        var began = Clock.Time;
        if (Root.Setup.Bundles is { } bundles)
        {
            // It is told by the line, wherever that runs.
            var (gate, latest) = (new Lock(), default(DownloadAllABProgress));
            var download = bundles.DownloadAllAssetBundles(progress =>
            {
                lock (gate) latest = progress;
            });
            while (!download.IsCompleted)
            {
                lock (gate) LevelLoadingVisual.OnDownloadProgress(latest);
                yield return Wait.NextFrame;
            }

            if (download is { IsCompletedSuccessfully: false } or { Result.Count: > 0 }) Logging.Get("default").Warning("Some of the rest of the game has not come.");
        }

        AnalyticsManager.Track(AnalyticsEvent.asset_bundle_fg_download_finished, ("download_duration", (float)(Clock.Time - began)));
        LevelLoadingVisual.SetProgress(100);
        yield return Wait.NextFrame;
        Root.Instance.UiManager.LoadScene(KXUiConfig.Scene.Map, data: null, withTransition: false, LevelLoadingVisual.Hide, mainFrameSection: ObjectNames.MainFrame.Battle);
    }
}
