/*
 * Checks the sprites found at creation at each update, and raises an event only when the answer
 * differs from the last one.
 */
namespace Ostrel.Game.Battle.Figures.Looks;

/// <summary>Tells when all sprites below it have come into view, and when that ends.</summary>
public sealed class VisibilityNotifier : Component
{
    private List<SpriteRenderer> sprites = [];
    private bool wasVisible;

    public event Action<VisibilityNotifier>? OnBecomeVisible;

    public event Action<VisibilityNotifier>? OnBecomeInvisible;

    /// <summary>
    /// One sprite out of view makes this false; with no sprites it is true.
    /// </summary>
    public bool IsVisible => sprites.TrueForAll(static sprite => sprite.IsVisible);

    protected override void OnCreated() => sprites = Object.AllInChildren<SpriteRenderer>(includeInactive: true);

    protected override void OnUpdate()
    {
        if (IsVisible == wasVisible) return;
        wasVisible = !wasVisible;
        (wasVisible ? OnBecomeVisible : OnBecomeInvisible)?.Invoke(this);
    }
}
