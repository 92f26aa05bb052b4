namespace Ostrel.Game.Tests.Ui;

/// <summary>There is always a video after so many seconds, and each ends so after a moment.</summary>
internal sealed class Videos(ShowResult end, float comesAfter = 0) : IAdController
{
    private readonly double comesAt = Root.Instance.Clock.Time + comesAfter;

    public VideoStatus GetStatus() => Root.Instance.Clock.Time < comesAt ? VideoStatus.Requesting : VideoStatus.Ready;

    public bool Show(string place, Action<ShowResult> onEnd)
    {
        Root.Instance.After(0.2f, () => onEnd(end));
        return true;
    }
}
