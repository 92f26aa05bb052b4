namespace Ostrel.Engine.Graphics;

/// <summary>
/// Keeps the last frame while little moves, so that only the parts of the screen that changed are drawn again. Where much
/// moves it stays out of the way.
/// </summary>
internal sealed class StillScreen
{
    private RenderTexture? kept;
    private bool isCurrent;

    /// <summary>A frame was drawn without it.</summary>
    public void Forget() => isCurrent = false;

    /// <summary>Brings the kept frame up to date, and shows it.</summary>
    public void Show(Batcher batch, List<Box> changes, Vector2 size, uint background)
    {
        if (kept?.Size != size)
        {
            kept?.Dispose();
            (kept, isCurrent) = (new RenderTexture((int)size.X, (int)size.Y), false);
        }

        kept.Begin();
        batch.Flush(isCurrent ? changes : [new Box(Vector2.Zero, size)], size, background);
        kept.End();
        isCurrent = true;
        kept.CopyToScreen();
    }
}
