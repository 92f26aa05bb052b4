/*
 * Lays its rectangle round the focused part at each layout, or switches its image off when no
 * reachable part has a visible focus.
 */
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Ui;

/// <summary>Lies round whatever the keyboard works on, while the player uses the keyboard.</summary>
public sealed class FocusRing : Component
{
    private const float Distance = 7;

    protected override void OnLayout()
    {
        var image = Get<Image>();
        var part = Stage.Focus is { IsShown: true, Current: { } current } && Stage.Focus.IsReachable(current) ? current : null;
        if (image is null) return;
        image.Enabled = part is not null;
        if (part is null) return;
        Rect.Position = new Vector3(part.Rect.ToWorld(part.Rect.Rect.Center), 0);
        // Converts through world scale into the ring's own units: at equal scales, 100 wide
        // becomes 114.
        Rect.Size = part.Rect.Size * part.Rect.WorldScale / Rect.WorldScale + new Vector2(Distance * 2);
    }
}
