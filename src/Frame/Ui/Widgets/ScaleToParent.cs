namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Scales its rectangle, which keeps its own size, until it just fits into the parent's.</summary>
public sealed class ScaleToParent : UiComponent
{
    protected override void OnLayout()
    {
        if (Transform.Parent is not RectTransform around) return;
        var (room, size) = (around.Size, Rect.Size);
        var scale = MathF.Min(room.X / size.X, room.Y / size.Y);
        if (Rect.LocalScale.X != scale) Rect.LocalScale = new Vector3(scale, scale, 1);
    }
}
