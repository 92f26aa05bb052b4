using Ostrel.Engine.Templates;

namespace Ostrel.Game.Battle.Figures.Panels;

/// <summary>Lets small pictures fly from its place to where they are counted: coins, gems, crowns.</summary>
public sealed class CustomParticlePool : Component
{
    /// <summary>Called for each as it arrives.</summary>
    public Action? OnParticleFinish { get; set; }

    /// <summary>The object they fly to, when no other is given.</summary>
    public string DestinationTransformName { get; set; } = "";

    /// <summary>The object they belong to while they fly; empty: where they fly to.</summary>
    public string ParticleParentName { get; set; } = "";

    public int ParticleCount { get; set; } = 5;

    /// <summary>They begin in a circle round its place, in units of 100 pixels.</summary>
    public float Radius { get; set; } = 1;

    public DrawLayer SortingLayer { get; set; } = DrawLayer.UI_fg;

    public int SortingOrder { get; set; } = 32200;

    /// <summary>How each flies.</summary>
    public Template ParticleContainerTemplate { get; set; } = null!;

    /// <summary>What each looks like.</summary>
    public Template ParticleTemplate { get; set; } = null!;

    /// <summary>Seconds between two.</summary>
    public float EmitDelay { get; set; } = 0.06f;

    public float ContainerScale { get; set; } = 1;

    public bool RandomContainerRotation { get; set; }

    /// <summary>Without anywhere to fly to, nothing happens.</summary>
    public void Emit(bool destroyAfterEmit, Transform? destination = null)
    {
        destination ??= Stage.Find(DestinationTransformName)?.Transform;
        if (destination is not null) StartTask(EmitRoutine(destination, destroyAfterEmit));
    }

    private IEnumerator<Wait> EmitRoutine(Transform destination, bool destroyAfterEmit)
    {
        var parent = ParticleParentName.Length > 0 ? Stage.Find(ParticleParentName) : destination.Object;
        for (var i = 0; i < ParticleCount; i++)
        {
            Throw(destination, parent);
            yield return Wait.Seconds(EmitDelay);
        }

        if (destroyAfterEmit) Object.Destroy();
    }

    private void Throw(Transform destination, SceneObject? parent)
    {
        var container = ParticleContainerTemplate.Make(parent);
        var (sin, cos) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        var away = MathF.Sqrt(Random.Shared.NextSingle()) * Radius * Sprite.PixelsPerUnit;
        container.Transform.LocalScale = new Vector3(ContainerScale, ContainerScale, 1);
        container.Transform.Position = Transform.Position + new Vector3(cos * away, sin * away, 0);
        if (RandomContainerRotation) container.Transform.LocalRotation = Random.Shared.Next(360);
        var picture = ParticleTemplate.Make(container);
        var canvas = picture.GetOrAdd<Canvas>();
        (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder) = (true, SortingLayer, SortingOrder);
        container.Get<CustomParticle>()!.Fire(destination.Position, OnParticleFinish);
    }
}

/// <summary>Flies straight to a place, swinging and growing by its curves, and is gone.</summary>
public sealed class CustomParticle : Component
{
    private Vector3 start;
    private Vector3 way;
    private Vector3 across;
    private Action? onFinish;
    private float elapsed;

    /// <summary>The part of the way that is behind it, over seconds; its last key is the end of the flight.</summary>
    public Curve DistanceCurve { get; set; } = new();

    /// <summary>Units of 100 pixels to the left, over the whole flight from 0 to 1.</summary>
    public Curve DeviationCurve { get; set; } = new();

    /// <summary>Its size, over the whole flight.</summary>
    public Curve? ScaleCurve { get; set; }

    public void Fire(Vector3 destination, Action? arrived = null)
    {
        start = Transform.Position;
        way = destination - start;
        across = way.Length() > 0.00001f ? Vector3.Normalize(new Vector3(-way.Y, way.X, 0)) : Vector3.Zero;
        (onFinish, elapsed) = (arrived, 0);
        StartTask(Fly());
    }

    private IEnumerator<Wait> Fly()
    {
        for (var time = DistanceCurve.Length; elapsed <= time; elapsed += Clock.Delta)
        {
            var share = time == 0 ? 1 : elapsed / time;
            Transform.Position = start + way * DistanceCurve.At(elapsed) + across * DeviationCurve.At(share) * Sprite.PixelsPerUnit;
            if (ScaleCurve is not null) Transform.LocalScale = new Vector3(new Vector2(ScaleCurve.At(share)), 1);
            yield return Wait.NextFrame;
        }

        Transform.Position = start + way;
        onFinish?.Invoke();
        Object.Destroy();
    }
}
