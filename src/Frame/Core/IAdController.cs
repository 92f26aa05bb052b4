using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Core;

/// <summary>How a video ended.</summary>
public enum ShowResult
{
    Failed = 0,
    Skipped = 1,
    Finished = 2,

    /// <summary>It was seen, but nobody pays for it.</summary>
    FinishedButNoReward = 3,
}

/// <summary>Videos that the player may watch for a reward.</summary>
public interface IAdController
{
    VideoStatus GetStatus();

    /// <param name="place">Where in the game it is offered.</param>
    /// <param name="onEnd">Called once, if a video has started.</param>
    /// <returns>Whether one has started.</returns>
    bool Show(string place, Action<ShowResult> onEnd);

    /// <summary>Shows one; nothing else can be touched until it ends. Always answers, at once when there is nothing to show.</summary>
    void Watch(string place, Action<ShowResult> onEnd)
    {
        var cover = new Cover(unseen: true);
        if (GetStatus() != VideoStatus.Ready || !Show(place, OnVideoEnd)) OnVideoEnd(ShowResult.Failed);

        void OnVideoEnd(ShowResult result)
        {
            cover.Dispose();
            onEnd(result);
            if (result == ShowResult.Failed) UiMessageBox.Say("STR_NO_TALE");
        }
    }
}

/// <summary>There are none.</summary>
public sealed class NoAds : IAdController
{
    public VideoStatus GetStatus() => VideoStatus.NotAvailable;

    public bool Show(string place, Action<ShowResult> onEnd) => false;
}
