using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Services;

/// <summary>The player needs the rest of the game and sees it come, then the map opens. He is told of what does not come; the next start tries again.</summary>
public sealed class DownloadAssetsScene : BehaviourBase
{
    protected override void OnStart() => StartTask(CheckAndDownload());

    private IEnumerator<Wait> CheckAndDownload()
    {
        Root.Instance.Sound.ChangeMusic("MenuMusic");
        LevelLoadingVisual.Show();
        LevelLoadingVisual.SetProgress(0);
        yield return Wait.NextFrame;

        AnalyticsManager.Track(AnalyticsEvent.asset_bundle_fg_download_started);
        var (began, hasAll) = (Clock.Time, true);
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

            hasAll = download is { IsCompletedSuccessfully: true, Result.Count: 0 };
            if (!hasAll) Logging.Get("default").Warning("Some of the rest of the game has not come.");
        }

        AnalyticsManager.Track(AnalyticsEvent.asset_bundle_fg_download_finished, ("download_duration", (float)(Clock.Time - began)));
        LevelLoadingVisual.SetProgress(100);
        yield return Wait.NextFrame;
        Root.Instance.UiManager.LoadScene(KXUiConfig.Scene.Map, data: null, withTransition: false, Leave, mainFrameSection: ObjectNames.MainFrame.Battle);

        void Leave()
        {
            LevelLoadingVisual.Hide();
            if (!hasAll) UiMessageBox.Say("STR_AB_DOWNLOAD_ERROR");
        }
    }
}
