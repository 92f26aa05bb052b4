using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Game.Tests.Ui;

/// <summary>There is always a video, and each ends so after a moment.</summary>
internal sealed class Videos(ShowResult end) : IAdController
{
    public VideoStatus GetStatus() => VideoStatus.Ready;

    public bool Show(string place, Action<ShowResult> onEnd)
    {
        Root.Instance.After(0.2f, () => onEnd(end));
        return true;
    }
}
