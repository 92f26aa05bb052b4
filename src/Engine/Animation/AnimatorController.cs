/*
 * Reads a JSON file into named clips and states, which animators look up while they play. Read is
 * the way in, as the constructor is private: it takes over what the "like" file has, then reads
 * clips, states and start in that order, because states are checked against the clips and the
 * start against the states. An Animator begins at Start unless it names another state, asks Follow
 * where a trigger leads, and finds the rest through States and FindClip. After Read the two
 * dictionaries no longer change, so several animators can share one controller.
 */
using System.Text.Json;

namespace Ostrel.Engine.Animation;

/// <summary>
/// The states that an animator can be in, each with the clip it plays. A file of "states" and "clips"; without states
/// every clip is one of its own name. "like" takes over another file and replaces what stands anew.
/// </summary>
public sealed class AnimatorController
{
    private readonly Dictionary<string, AnimationClip> clips = [];
    private readonly Dictionary<string, AnimatorState> states = [];

    private AnimatorController(string path) => Path = path;

    public string Path { get; }

    public IReadOnlyCollection<AnimationClip> Clips => clips.Values;

    public IReadOnlyCollection<string> StateNames => states.Keys;

    /// <summary>Where every animator begins; null when it waits for a trigger.</summary>
    internal AnimatorState? Start { get; private set; }

    internal IReadOnlyDictionary<string, AnimatorState> States => states;

    /// <summary>Reads a file; the message of a <see cref="FormatException"/> says where and what is wrong.</summary>
    internal static AnimatorController Read(string path, string text, Func<string, AnimatorController> load)
    {
        var controller = new AnimatorController(path);
        try
        {
            using var file = JsonDocument.Parse(text, new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            var root = file.RootElement;
            if (root.TryGetProperty("like", out var like))
            {
                // The entries taken over are the same clip and state objects that the other
                // controller holds, so a later change to such a clip would show in both.
                var other = load(like.GetString()!);
                foreach (var (name, clip) in other.clips) controller.clips[name] = clip;
                foreach (var (name, state) in other.states) controller.states[name] = state;
                controller.Start = other.Start;
            }

            if (root.TryGetProperty("clips", out var clips)) controller.ReadClips(clips);
            // States are made from clips only when this file has no "states" and none were taken
            // over. That way leaves Start null unless "start" names one of them.
            if (root.TryGetProperty("states", out var states)) controller.ReadStates(states);
            else if (controller.states.Count == 0) controller.StatesFromClips();
            // A name without a state sets Start to null, even when one was already chosen.
            if (root.TryGetProperty("start", out var start)) controller.Start = controller.states.GetValueOrDefault(start.GetString()!);
        }
        catch (Exception error) when (error is not FormatException)
        {
            // LoadController catches only FormatException, so errors of the JSON reader, such as
            // the InvalidOperationException for a number where a string belongs, have to become
            // one here.
            throw new FormatException(error.Message, error);
        }

        return controller;
    }

    internal AnimationClip? FindClip(string name) => clips.GetValueOrDefault(name);

    /// <summary>The state that a trigger leads to.</summary>
    internal AnimatorState? Follow(string trigger)
    {
        // The first match wins when several states share a trigger.
        foreach (var state in states.Values)
        {
            if (state.Trigger == trigger) return state;
        }

        return null;
    }

    private void StatesFromClips()
    {
        foreach (var name in clips.Keys) states[name] = new AnimatorState(name, name, name, "");
    }

    private void ReadStates(JsonElement list)
    {
        foreach (var entry in list.EnumerateObject())
        {
            // A state may leave out everything: "Run": {} plays the clip Run, answers to the
            // trigger Run and stays when the clip ends. "next" is not checked here; an Animator
            // that finds no such state stays where it is.
            var clip = Text(entry.Value, "clip", entry.Name);
            if (!clips.ContainsKey(clip)) throw new FormatException($"state {entry.Name} plays the clip \"{clip}\", which is not there");
            var state = new AnimatorState(entry.Name, clip, Text(entry.Value, "trigger", entry.Name), Text(entry.Value, "next", ""));
            states[entry.Name] = state;
            // The first state listed becomes the start, unless "like" already brought one.
            Start ??= state;
        }

        static string Text(JsonElement element, string name, string otherwise) =>
            element.TryGetProperty(name, out var value) ? value.GetString()! : otherwise;
    }

    private void ReadClips(JsonElement list)
    {
        foreach (var entry in list.EnumerateObject())
        {
            try
            {
                // The entry is stored only after it is read, so a clip may be like the one of its
                // own name that came from the "like" file, and then replaces it.
                clips[entry.Name] = ReadClip(entry.Name, entry.Value);
            }
            catch (Exception error)
            {
                // FormatExceptions are wrapped as well, so that the message names the clip: "clip
                // Run: it has no length".
                throw new FormatException($"clip {entry.Name}: {error.Message}", error);
            }
        }
    }

    private AnimationClip ReadClip(string name, JsonElement text)
    {
        AnimationClip? like = null;
        // Only clips already stored can be found, so order in the file counts: a "Run" that is
        // like "Walk" needs "Walk" above it or in the file taken over.
        if (text.TryGetProperty("like", out var other) && !clips.TryGetValue(other.GetString()!, out like))
        {
            throw new FormatException($"it is like \"{other}\", which does not stand before it");
        }

        // Each setting comes from the text if it is there, else from the clip it is like, else
        // from a default; only the length has none. Events are replaced as a whole and not merged.
        var clip = new AnimationClip(name)
        {
            Length = text.TryGetProperty("length", out var length) ? length.GetSingle() : like?.Length ?? throw new FormatException("it has no length"),
            Loops = text.TryGetProperty("loop", out var loop) ? loop.GetBoolean() : like?.Loops ?? false,
            Steps = text.TryGetProperty("steps", out var steps) ? steps.GetInt32() : like?.Steps ?? 0,
            Speed = text.TryGetProperty("speed", out var speed) ? speed.GetString()! : like?.Speed ?? "",
            HitAt = text.TryGetProperty("hitAt", out var hit) ? hit.GetString()! : like?.HitAt ?? "",
            EndEvent = text.TryGetProperty("end", out var end) ? end.GetString()! : like?.EndEvent ?? "",
            Events = text.TryGetProperty("events", out var events) ? [.. events.EnumerateArray().Select(ReadEvent)] : like?.Events ?? [],
        };
        var parts = text.TryGetProperty("parts", out var named) ? named : default;
        var tracks = new List<Track>();
        // Replacement goes by part, not by channel. If the other clip moves "arm" in rot and x and
        // this one gives only rot, the x track is dropped; an empty "arm" drops both. Without
        // "parts" the element is undefined and all tracks are kept.
        if (like is not null) tracks.AddRange(like.Tracks.Where(track => parts.ValueKind != JsonValueKind.Object || !parts.TryGetProperty(track.Part, out _)));
        if (parts.ValueKind == JsonValueKind.Object)
        {
            foreach (var part in parts.EnumerateObject())
            {
                foreach (var channel in part.Value.EnumerateObject())
                {
                    var keys = channel.Value.EnumerateArray().Select(ReadKey).ToArray();
                    if (keys.Length == 0) throw new FormatException($"{part.Name}/{channel.Name} has no keys");
                    tracks.Add(new Track(part.Name, channel.Name, keys));
                }
            }
        }

        clip.Tracks = tracks;
        return clip;
    }

    private static Key ReadKey(JsonElement key)
    {
        var easing = Easing.Io;
        // The third entry is optional: [0.2, 15] gets Easing.Io, while a name is matched in upper
        // or lower case and an unknown one is refused.
        if (key.GetArrayLength() > 2 && !Enum.TryParse(key[2].GetString(), ignoreCase: true, out easing))
        {
            throw new FormatException($"\"{key[2]}\" is none of {string.Join(", ", Enum.GetNames<Easing>()).ToLowerInvariant()}");
        }

        return new Key(key[0].GetSingle(), key[1].GetSingle(), easing);
    }

    /// <summary>[time, name], or an object with what the event carries.</summary>
    private static ClipEvent ReadEvent(JsonElement text) => text.ValueKind == JsonValueKind.Array
        ? new ClipEvent(text[0].GetSingle(), text[1].GetString()!)
        : text.Deserialize<ClipEvent>(JsonSerializerOptions.Web)!;
}

/// <summary>What an animator is doing. It goes on to <paramref name="Next"/> when its clip ends; empty: it stays.</summary>
internal sealed record AnimatorState(string Name, string Clip, string Trigger, string Next);
