namespace Ostrel.Engine.Graphics;

/// <summary>
/// Hides everything below it until its pictures are there, so that a screen never arrives in pieces. One whose pictures have
/// been shown before is seen at once.
/// </summary>
public sealed class Veil : DrawScope
{
    /// <summary>Seconds after which it rises in any case.</summary>
    private const float Patience = 2;

    /// <summary>Nobody sees so little, but pictures are asked for at the size in which they will be shown.</summary>
    private const float Unseen = 1 / 1024f;

    private double droppedAt;

    public bool IsDown { get; private set; }

    /// <summary>Call it when all that belongs to the first sight is there.</summary>
    public void Drop()
    {
        IsDown = Object.AllInChildren<Image>().Exists(static image => !image.IsDrawn);
        droppedAt = Clock.Time;
    }

    internal override void Apply(ref Drawn state)
    {
        if (IsDown) state.Alpha *= Unseen;
    }

    protected override void OnUpdate()
    {
        // In the frame of the drop nothing has been asked for yet.
        if (IsDown && Clock.Time > droppedAt && (!Stage.Painter.IsBusy || Clock.Time > droppedAt + Patience)) IsDown = false;
    }
}
