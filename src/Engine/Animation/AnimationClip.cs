namespace Ostrel.Engine.Animation;

/// <summary>Something that a clip tells the components of its object at a moment.</summary>
public sealed record ClipEvent(float Time, string Name, string Text = "", int Number = 0, float Value = 0, string Template = "");

/// <summary>Components on an animator's object hear the events of its clips.</summary>
public interface IClipEvents
{
    void OnClipEvent(ClipEvent happening, AnimationClip clip);
}

/// <summary>A movement: values over time for the channels of named parts, and events.</summary>
public sealed class AnimationClip
{
    internal AnimationClip(string name) => Name = name;

    public string Name { get; }

    public float Length { get; internal set; }

    public bool Loops { get; internal set; }

    /// <summary>Poses a second. What moves slowly and for ever lets the screen rest in between; 0: a new one in every frame.</summary>
    public int Steps { get; internal set; }

    public IReadOnlyList<ClipEvent> Events
    {
        get;
        internal set
        {
            field = value;
            HitTime = value.FirstOrDefault(static happening => happening.Name == "OnImpactEvent")?.Time ?? 0;
        }
    } = [];

    /// <summary>Reaches its listeners however the clip ends: played out, skipped, cut off by another or hidden. Empty: none.</summary>
    public string EndEvent { get; internal set; } = "";

    /// <summary>The animator's float that multiplies the rate; empty: none.</summary>
    internal string Speed { get; set; } = "";

    /// <summary>The animator's float that holds the seconds from the start to the hit; empty: as drawn.</summary>
    internal string HitAt { get; set; } = "";

    internal IReadOnlyList<Track> Tracks { get; set; } = [];

    /// <summary>When the strike lands, as drawn.</summary>
    internal float HitTime { get; private set; }
}

/// <summary>One channel of one part.</summary>
internal sealed record Track(string Part, string Channel, Key[] Keys)
{
    public float At(float time)
    {
        var keys = Keys;
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        var next = 1;
        while (keys[next].Time < time) next++;
        var (from, to) = (keys[next - 1], keys[next]);
        return from.Value + (to.Value - from.Value) * Ease(to.Easing, (time - from.Time) / (to.Time - from.Time));
    }

    private static float Ease(Easing easing, float t)
    {
        switch (easing)
        {
            case Easing.In: return t * t;
            case Easing.Out: return 1 - (1 - t) * (1 - t);
            case Easing.Io: return t * t * (3 - 2 * t);
            case Easing.Step: return 0;
            case Easing.Back:
                var back = t - 1;
                return 1 + 2.7f * back * back * back + 1.7f * back * back;
            case Easing.Bounce:
                if (t < 0.5f) return 4 * t * t;
                var (top, width, height) = t < 0.8f ? (0.65f, 0.15f, 0.12f) : (0.9f, 0.1f, 0.04f);
                var away = (t - top) / width;
                return 1 - height * (1 - away * away);
            default: return t;
        }
    }
}

/// <summary>A value at a moment, and how the value before runs towards it.</summary>
internal readonly record struct Key(float Time, float Value, Easing Easing);

internal enum Easing
{
    Io,
    Lin,
    In,
    Out,
    Back,
    Bounce,
    Step,
}
