using System.Runtime.CompilerServices;
using Ostrel.Game.Core;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Framework;

/// <summary>
/// Takes all touches for as long as it is held: at once with a dimmed screen and a wheel, or unseen. Whoever must wait in
/// several steps holds one with <c>using</c>; a single request is <see cref="Covers.Covered"/>.
/// </summary>
public sealed class Cover : IDisposable
{
    private readonly string owner;
    private bool isOver;

    /// <param name="unseen">The player sees no difference.</param>
    /// <param name="owner">Told in the log when the screen stays covered.</param>
    public Cover(bool unseen = false, [CallerMemberName] string owner = "")
    {
        this.owner = owner;
        Root.Instance.UiManager.ShowNetActionLoading(unseen, owner);
    }

    public void Dispose()
    {
        if (isOver) return;
        isOver = true;
        if (!Root.IsQuitting) Root.Instance.UiManager.HideNetActionLoading(owner);
    }
}

public static class Covers
{
    /// <summary>Covers the screen until the request has ended, however it ends.</summary>
    /// <inheritdoc cref="Cover(bool, string)"/>
    public static SentRequest Covered(this SentRequest request, bool unseen = false, [CallerMemberName] string owner = "") =>
        request.End is null ? request.Finally(new Cover(unseen, owner).Dispose) : request;
}
