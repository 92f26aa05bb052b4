/*
 * Gives an animator a row of numbers over ordinary scene objects when its own object has nothing
 * to pose. Find turns a part and channel into an index and, on the first request, appends a setter
 * and a resting value, so names, setters, rest and shown stay parallel. Pose hands each changed
 * number to its setter and remembers it in shown. How an object stands when its channel is found
 * counts as its rest, so Find has to come before Rest is copied and before Pose.
 */
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Animation;

/// <summary>
/// Moves the objects below an animator: places, turns and sizes relative to how they stand, opacity through a fade, and
/// any number of a component written as "Component.Field".
/// </summary>
internal sealed class PosedObjects(SceneObject root) : IPosed
{
    private readonly List<(string Part, string Channel)> names = [];
    private readonly List<Action<float>> setters = [];
    private float[] rest = [];
    private float[] shown = [];

    public ReadOnlySpan<float> Rest => rest;

    /// <summary>
    /// Indices are given out in the order of the requests, so these slots fit this instance alone.
    /// </summary>
    public Dictionary<AnimationClip, int[]> Slots { get; } = [];

    /// <summary>Parts are names or paths below the root; "" is the root itself.</summary>
    public int Find(string part, string channel)
    {
        var known = names.IndexOf((part, channel));
        if (known >= 0) return known;
        var thing = part.Length == 0 ? root : root.Child(part) ?? root.FindDeep(part);
        // A null from Setter, for an unknown channel or a missing component, fails the pattern
        // too. Nothing is appended then, and the animator skips tracks with -1.
        if (thing is null || Setter(thing, channel) is not var (set, resting)) return -1;
        names.Add((part, channel));
        setters.Add(set);
        // Growing makes new arrays, so a copy of Rest taken earlier is too short. Animator copies
        // it after all clips are bound.
        rest = [.. rest, resting];
        shown = [.. shown, resting];
        return names.Count - 1;
    }

    public void Pose(ReadOnlySpan<float> values)
    {
        for (var i = 0; i < values.Length; i++)
        {
            // What does not move is left to others.
            if (values[i] == shown[i]) continue;
            // The setter must run before shown is updated, because x, y and rot subtract the old
            // value: from 2 to 5 moves the object by 3.
            setters[i](values[i]);
            shown[i] = values[i];
        }
    }

    private (Action<float> Set, float Resting)? Setter(SceneObject thing, string channel)
    {
        var transform = thing.Transform;
        var scale = transform.LocalScale;
        // This is the index that Find is about to append, so nothing may be added to names in
        // between.
        var slot = names.Count;
        switch (channel)
        {
            // Others may move the object too, so only the difference is added.
            case "x": return (value => transform.LocalPosition += new Vector3(value - shown[slot], 0, 0), 0);
            case "y": return (value => transform.LocalPosition += new Vector3(0, value - shown[slot], 0), 0);
            // The sign is turned round: a channel going from 10 to 30 lowers LocalRotation by 20.
            case "rot": return (value => transform.LocalRotation -= value - shown[slot], 0);
            // The value multiplies the scale read when the channel was found: 2 at rest and a
            // value of 1.5 give 3. The other axes keep what they have now.
            case "sx": return (value => transform.LocalScale = transform.LocalScale with { X = scale.X * value }, 1);
            case "sy": return (value => transform.LocalScale = transform.LocalScale with { Y = scale.Y * value }, 1);
            case "a":
                // Looking up this channel already adds a Fade to an object without one, before
                // anything is posed.
                var fade = thing.GetOrAdd<Fade>();
                return (value => fade.Alpha = value, fade.Alpha);
            case "r" or "g" or "b":
                if (thing.Get<Renderer>() is not { } renderer) return null;
                return channel switch
                {
                    "r" => (value => renderer.Color = renderer.Color with { R = value }, renderer.Color.R),
                    "g" => (value => renderer.Color = renderer.Color with { G = value }, renderer.Color.G),
                    _ => (value => renderer.Color = renderer.Color with { B = value }, renderer.Color.B),
                };
            default: return Member(thing, channel);
        }
    }

    private static (Action<float> Set, float Resting)? Member(SceneObject thing, string channel)
    {
        // Exactly one dot is needed; "A.B.C" gives three pieces and so no channel. The type is
        // compared by its bare name, and the first such component is taken.
        if (channel.Split('.') is not [var type, var name]) return null;
        var component = thing.Components.FirstOrDefault(component => component.GetType().Name == type);
        return component is null ? null : (value => Reflection.SetValue(component, name, value), Reflection.GetValue<float>(component, name));
    }
}
