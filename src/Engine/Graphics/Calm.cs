namespace Ostrel.Engine.Graphics;

/// <summary>
/// Saves looking at a screen on which hardly anything happens: then every third frame is enough for what moves in steps.
/// Two new pictures in a row are a movement, and for a while each frame counts.
/// </summary>
internal sealed class Calm
{
    private const int LookEvery = 3;
    private const int FramesAfterMovement = 30;

    private int framesLeft = FramesAfterMovement;
    private bool wasNew;

    /// <summary>Whether a frame can be left out.</summary>
    public bool Spares(long frame) => framesLeft == 0 && frame % LookEvery != 0;

    /// <param name="isNew">The frame differed from the one before it.</param>
    public void Saw(bool isNew)
    {
        framesLeft = isNew && wasNew ? FramesAfterMovement : Math.Max(framesLeft - 1, 0);
        wasNew = isNew;
    }
}
