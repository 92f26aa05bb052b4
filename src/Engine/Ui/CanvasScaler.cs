using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Ui;

/// <summary>
/// On the root of the user interface: a picture of 1280×720 units always fits the screen. Wider screens show more to the
/// sides, higher ones more above and below.
/// </summary>
public sealed class CanvasScaler : Component
{
    public static readonly Vector2 Reference = new(1280, 720);

    public Camera Camera { get; set; } = null!;

    protected override void OnCreated() => Fit();

    protected override void OnUpdate() => Fit();

    private void Fit()
    {
        var aspect = Stage.ScreenSize.X / Stage.ScreenSize.Y;
        var size = aspect >= Reference.X / Reference.Y
            ? new Vector2(Reference.Y * aspect, Reference.Y)
            : new Vector2(Reference.X, Reference.X / aspect);
        if (Rect.Size == size && Camera.HalfHeight == size.Y / 2) return;
        Rect.Size = size;
        Camera.HalfHeight = size.Y / 2;
    }
}
