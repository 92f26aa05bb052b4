using System.Runtime.CompilerServices;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Ui;

/// <summary>
/// Takes all touches for as long as it is held. A longer wait dims the screen and shows a wheel; a short one is not seen.
/// Whoever must wait in several steps holds one with <c>using</c>; a single request is <see cref="Covers.Covered"/>.
/// </summary>
public sealed class Cover : IDisposable
{
    private const float Delay = 0.4f;

    private readonly string owner;
    private bool isOver;

    /// <param name="unseen">Something else shows that the game goes on.</param>
    /// <param name="owner">Told in the log when the screen stays covered.</param>
    public Cover(bool unseen = false, [CallerMemberName] string owner = "") : this(unseen, unseen ? 0 : Delay, owner)
    {
    }

    private Cover(bool unseen, float delay, string owner)
    {
        this.owner = owner;
        Overlay.Show(unseen, owner, delay);
    }

    private static NetActionLoading Overlay => Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading;

    /// <summary>For a request during which something else shows that the game goes on: seen only when the server takes long.</summary>
    public static Cover Patient([CallerMemberName] string owner = "") => new(unseen: false, NetActionLoading.LongDelay, owner);

    public void Dispose()
    {
        if (isOver) return;
        isOver = true;
        if (!Root.IsQuitting) Overlay.Hide(owner);
    }
}

public static class Covers
{
    /// <summary>Covers the screen until the request has ended, however it ends.</summary>
    /// <param name="request">The request.</param>
    /// <param name="patient">As <see cref="Cover.Patient"/>.</param>
    /// <param name="owner">Told in the log when the screen stays covered.</param>
    public static SentRequest Covered(this SentRequest request, bool patient = false, [CallerMemberName] string owner = "") =>
        request.End is null ? request.Finally((patient ? Cover.Patient(owner) : new Cover(owner: owner)).Dispose) : request;
}
