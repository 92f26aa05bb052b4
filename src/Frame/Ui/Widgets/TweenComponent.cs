/*
 * Runs one tween on its object between two local values, either when Play is called or whenever
 * the object is enabled with PlayOnEnable set. Play hands Apply to the stage's tweens, and Apply
 * turns the progress into a position, scale or angle.
 */
using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Moves, scales or turns its object as its template says.</summary>
public sealed class TweenComponent : UiComponent
{
    public enum Transformation
    {
        Move,
        Scale,
        Rotate,
    }

    /// <summary>Plays whenever the object is switched on.</summary>
    public bool PlayOnEnable { get; set; }

    /// <summary>One of <see cref="Eases"/>.</summary>
    public string EaseType { get; set; } = nameof(Eases.OutQuad);

    public Transformation TransformType { get; set; }

    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    public float Time { get; set; } = 1;

    public float Delay { get; set; }

    /// <summary>-1 is without end.</summary>
    public int Loops { get; set; } = 1;

    public LoopKind LoopType { get; set; }

    public void Play()
    {
        Stage.Tweens.Cancel(Object);
        Stage.Tweens.Start(Object, Time, Apply).Ease((Ease)typeof(Eases).GetField(EaseType)!.GetValue(null)!).Delay(Delay).Loop(Loops, LoopType);
        // Sets the start value at once, so that the object does not wait out Delay in its old
        // place.
        Apply(0);
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable) Play();
    }

    private void Apply(float way)
    {
        // From 10 to 30, a way of 0.25 gives 15. Nothing here clamps way.
        var value = From + (To - From) * way;
        switch (TransformType)
        {
            case Transformation.Move: Transform.LocalPosition = value; break;
            case Transformation.Scale: Transform.LocalScale = value; break;
            // Only Z of From and To counts for a turn.
            default: Transform.LocalRotation = value.Z; break;
        }
    }
}
