namespace Ostrel.Frame.Core;

/// <summary>Removes its object after a number of frames.</summary>
public sealed class DestroyAfterTicks : Component
{
    public int ticks = 300;

    private int currentTicks;

    protected override void OnUpdate()
    {
        if (++currentTicks >= ticks) Object.Destroy();
    }
}
