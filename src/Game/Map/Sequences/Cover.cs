using Ostrel.Game.Core;

namespace Ostrel.Game.Map.Sequences;

/// <summary>Takes all touches for as long as it is held, so that nothing comes in between.</summary>
internal sealed class Cover : IDisposable
{
    private readonly string owner;

    public Cover(string owner)
    {
        this.owner = owner;
        Root.Instance.UiManager.ShowNetActionLoading(invisibleMode: true, owner);
    }

    public void Dispose()
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.HideNetActionLoading(owner);
    }
}
