using System.Runtime.InteropServices;

namespace Ostrel.Engine.Graphics.Effects;

/// <summary>One piece of an effect; code may read and change it while it lives.</summary>
public struct Particle
{
    /// <summary>In the world, or in the object's space when the particles follow it.</summary>
    public Vector2 Place;

    public Vector2 Velocity;
    public float Size;

    /// <summary>Degrees, and degrees a second.</summary>
    public float Turn;

    public float Spin;
    public float Age;
    public float Life;
    internal int Picture;
}

/// <summary>
/// Throws many small pictures from its object: sparks, smoke, leaves. Lengths are in units of the object's space, angles
/// in degrees from the right, counter-clockwise. Switched off and on it starts anew.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    private readonly List<Particle> particles = [];
    private float clock;
    private float owed;
    private bool hasBegun;
    private Box reach;

    /// <summary>Each particle takes one of these; none: a plain square.</summary>
    public List<Sprite> Sprites { get; set; } = [];

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Thrown at once at the start of each round.</summary>
    public int Burst { get; set; }

    /// <summary>Seconds of a round.</summary>
    public float Duration { get; set; } = 1;

    public bool Loop { get; set; } = true;

    /// <summary>Seconds after being switched on.</summary>
    public float Delay { get; set; }

    public Between Life { get; set; } = 1;

    public Between Speed { get; set; } = 1;

    public Between Size { get; set; } = 0.2f;

    public Between StartRotation { get; set; }

    public Between Spin { get; set; }

    /// <summary>The middle and the width of the directions they fly in.</summary>
    public float Direction { get; set; } = 90;

    public float Spread { get; set; } = 360;

    /// <summary>They start within this ellipse.</summary>
    public Vector2 Radius { get; set; }

    /// <summary>Grows the area they start in.</summary>
    public float RadiusMultiplier { get; set; } = 1;

    public Vector2 Gravity { get; set; }

    /// <summary>The share of speed lost in a second.</summary>
    public float Drag { get; set; }

    /// <summary>Colours over a particle's life, evenly spaced.</summary>
    public List<Color> Colors { get; set; } = [];

    /// <summary>Factors of the size over a particle's life, evenly spaced.</summary>
    public List<float> Sizes { get; set; } = [];

    public Vector2 SizeMultiplier { get; set; } = Vector2.One;

    /// <summary>The particles move with the object; otherwise they stay behind.</summary>
    public bool Follows { get; set; }

    /// <summary>Off: no new particles, the living ones finish.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>0 freezes.</summary>
    public float PlaybackSpeed { get; set; } = 1;

    /// <summary>Whether it throws particles or some still live.</summary>
    public bool IsPlaying => particles.Count > 0 || (Emits && IsRunning && (Loop || clock < Delay + Duration));

    public Span<Particle> Particles => CollectionsMarshal.AsSpan(particles);

    public override Box Area => default;

    public override Box Bounds => reach;

    /// <summary>Starts from the beginning.</summary>
    public void Play()
    {
        Emits = true;
        (clock, owed, hasBegun) = (0, 0, false);
    }

    public void Stop() => Emits = false;

    public void Clear() => particles.Clear();

    /// <summary>Throws so many now.</summary>
    public void Emit(int count)
    {
        for (var i = 0; i < count; i++) Add();
    }

    protected override void OnEnabled()
    {
        particles.Clear();
        Play();
    }

    protected override void OnLateUpdate()
    {
        var step = Clock.Delta * PlaybackSpeed;
        if (step <= 0) return;
        if (Emits) Throw(step);
        var kept = 0;
        var living = Particles;
        var keep = MathF.Max(0, 1 - Drag * step);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < living.Length; i++)
        {
            var particle = living[i];
            particle.Age += step;
            if (particle.Age >= particle.Life) continue;
            particle.Velocity = (particle.Velocity + Gravity * step) * keep;
            particle.Place += particle.Velocity * step;
            particle.Turn += particle.Spin * step;
            living[kept++] = particle;
            low = Vector2.Min(low, particle.Place - new Vector2(particle.Size));
            high = Vector2.Max(high, particle.Place + new Vector2(particle.Size));
        }

        particles.RemoveRange(kept, living.Length - kept);
        reach = kept == 0 ? default : Follows ? Box.Around(Box.Between(low, high), Transform.World) : Box.Between(low, high);
    }

    protected internal override void Draw(Batcher batch)
    {
        var space = Follows ? Transform.World * batch.View : batch.View;
        var scale = Follows ? 1 : MathF.Abs(Transform.WorldScale.Y);
        foreach (ref readonly var particle in Particles)
        {
            var share = particle.Age / particle.Life;
            var size = particle.Size * scale * At(Sizes, share);
            var color = Colors.Count == 0 ? Color : Color * ColorAt(share);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(particle.Turn));
            var (x, y) = (size * SizeMultiplier.X, size * SizeMultiplier.Y);
            var place = new Matrix3x2(cos * x, sin * x, -sin * y, cos * y, particle.Place.X, particle.Place.Y) * space;
            if (Sprites.Count == 0)
            {
                batch.DrawArea(new Box(new Vector2(-0.5f), Vector2.One), place, color, Material);
                continue;
            }

            var sprite = Sprites[particle.Picture];
            var unit = 1 / MathF.Max(sprite.Size.X, sprite.Size.Y);
            batch.Draw(sprite, Matrix3x2.CreateScale(unit) * place, color, Material);
        }
    }

    private void Throw(float step)
    {
        clock += step;
        if (clock < Delay) return;
        if (!hasBegun) Emit(Burst);
        hasBegun = true;
        if (clock - Delay >= Duration)
        {
            if (!Loop) return;
            clock -= Duration;
            Emit(Burst);
        }

        owed += Rate * step;
        for (; owed >= 1; owed--) Add();
    }

    private void Add()
    {
        var (turn, away) = (Random.Shared.NextSingle() * MathF.Tau, MathF.Sqrt(Random.Shared.NextSingle()) * RadiusMultiplier);
        var place = new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * away * Radius;
        var angle = float.DegreesToRadians(Direction + (Random.Shared.NextSingle() - 0.5f) * Spread);
        var velocity = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Speed.Choose();
        particles.Add(new Particle
        {
            Place = Follows ? place : Transform.ToWorld(place),
            Velocity = Follows ? velocity : Vector2.TransformNormal(velocity, Transform.World),
            Size = Size.Choose(),
            Turn = StartRotation.Choose(),
            Spin = Spin.Choose(),
            Life = MathF.Max(Life.Choose(), 0.01f),
            Picture = Sprites.Count < 2 ? 0 : Random.Shared.Next(Sprites.Count),
        });
    }

    private static float At(List<float> values, float share)
    {
        if (values.Count == 0) return 1;
        var at = share * (values.Count - 1);
        var index = Math.Min((int)at, values.Count - 1);
        var next = Math.Min(index + 1, values.Count - 1);
        return values[index] + (values[next] - values[index]) * (at - index);
    }

    private Color ColorAt(float share)
    {
        var at = share * (Colors.Count - 1);
        var index = Math.Min((int)at, Colors.Count - 1);
        return Color.Lerp(Colors[index], Colors[Math.Min(index + 1, Colors.Count - 1)], at - index);
    }
}
