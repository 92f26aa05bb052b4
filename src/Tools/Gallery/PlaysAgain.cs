using Ostrel.Engine.Animation;

namespace Ostrel.Tools.Gallery;

/// <summary>Plays the first state of its animator again and again, for looking at clips that end.</summary>
public sealed class PlaysAgain : Component
{
    private float since;

    public float Every { get; set; } = 2;

    protected override void OnUpdate()
    {
        since += Clock.Delta;
        if (since < Every) return;
        since = 0;
        Get<Animator>()?.Rebind();
    }
}
