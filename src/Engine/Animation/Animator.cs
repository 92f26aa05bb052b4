using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Animation;

/// <summary>
/// Plays the clips of a controller, one state at a time, on the rig of its object or, without one, on the objects below
/// it. Triggers take effect when animators have their turn in the frame; the last one wins.
/// </summary>
public sealed class Animator : Component
{
    /// <summary>Seconds in which one movement flows into the next.</summary>
    private const float BlendTime = 0.1f;

    /// <summary>Two listeners that always answer each other must not go on for ever.</summary>
    private const int MostAnswers = 8;

    private readonly Dictionary<string, float> floats = [];
    private Dictionary<AnimationClip, int[]> slots = [];
    private IPosed? posed;
    private AnimatorController? controller;
    private AnimatorState? state;
    private string? trigger;
    private AnimationClip? clip;
    private AnimationClip? over;
    private float[] values = [];
    private float[] before = [];
    private float elapsed;
    private float overElapsed;
    private float blend;
    private bool endIsOwed;

    /// <summary>Whether the figure has taken a pose of the state that it is in.</summary>
    private bool isShown;

    /// <summary>Hears every event of every clip.</summary>
    public event Action<ClipEvent, AnimationClip>? Happened;

    public event Action<string>? StateEntered;

    public event Action<string>? StateLeft;

    public AnimatorController? Controller
    {
        get => controller;
        set
        {
            if (controller == value) return;
            controller = value;
            posed = null;
            if (Object is { IsActive: true }) Rebind();
        }
    }

    /// <summary>0 freezes.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Where it begins instead of the controller's first state.</summary>
    public string StartState { get; set; } = "";

    /// <summary>Begins at a random moment of its first clip, so that neighbours do not move in step.</summary>
    public bool StartsAnywhere { get; set; }

    /// <summary>The name of the state it is in; empty before the first one.</summary>
    public string State => state?.Name ?? "";

    public AnimationClip? Clip => clip;

    /// <summary>How far the state's clip is: 1 is its end, a second round goes on from there.</summary>
    public float NormalizedTime => clip is { Length: > 0 } ? ClipTime(clip, elapsed) / clip.Length : 1;

    /// <summary>Whether a clip is under way that will end.</summary>
    public bool IsPlaying => clip is not null && (clip.Loops || ClipTime(clip, elapsed) < clip.Length);

    public IReadOnlyCollection<AnimationClip> Clips => controller?.Clips ?? [];

    public void SetTrigger(string name) => trigger = name;

    /// <summary>Multiplies the rate of the clips that name it, or sets when their hit lands.</summary>
    public void SetFloat(string name, float value) => floats[name] = value;

    public float GetFloat(string name) => floats.GetValueOrDefault(name, 1);

    /// <summary>Goes to a state now, at a share of its clip: 1 is the end.</summary>
    public void Play(string stateName, float normalizedTime = 0)
    {
        trigger = null;
        if (controller?.States.GetValueOrDefault(stateName) is not { } wanted) return;
        Enter(wanted, normalizedTime);

        // This frame's turn may be over already; nobody shall see the pose before.
        Show();
    }

    /// <summary>Adds a short movement to whatever is going on, such as the jolt of a hit.</summary>
    public void PlayOver(string clipName)
    {
        Bind();
        if (FindClip(clipName) is not { } found) return;
        (over, overElapsed) = (found, 0);
    }

    /// <summary>Runs the state to its end now, with all events on the way.</summary>
    public void Skip()
    {
        if (clip is null || clip.Loops) return;
        var from = ClipTime(clip, elapsed);
        elapsed = RealTime(clip, clip.Length);
        Tell(clip, from, clip.Length);
        Finish();
        Show();
    }

    /// <summary>Back to the first state, as when it was made.</summary>
    public void Rebind()
    {
        trigger = null;
        over = null;
        Bind();
        if ((controller?.States.GetValueOrDefault(StartState) ?? controller?.Start) is { } start) Enter(start, StartsAnywhere ? Random.Shared.NextSingle() : 0);
        else Leave();
        blend = 0;
        Show();
    }

    /// <summary>Shows a moment of a clip without playing it.</summary>
    public void Pose(string clipName, float time)
    {
        Bind();
        if (posed is null || FindClip(clipName) is not { } shown) return;
        posed.Rest.CopyTo(values);
        Sample(shown, time, adds: false);
        posed.Pose(values);
    }

    protected override void OnEnabled()
    {
        // Switched off and on with its object it starts anew; on its own it goes on.
        if (state is null) Rebind();
    }

    protected override void OnDisabled()
    {
        if (Object.IsActive && !IsDestroyed) return;
        Leave();
    }

    protected override void OnAnimate()
    {
        if (trigger is { } wanted)
        {
            trigger = null;
            if (controller?.Follow(wanted) is { } next && !(next == state && clip is { Loops: true })) Enter(next, 0);
        }

        var step = Clock.Delta * Speed;
        if (clip is not null && step > 0) Advance(clip, step);
        if (over is not null)
        {
            overElapsed += step;
            if (overElapsed >= over.Length) over = null;
        }

        if (blend > 0) blend -= Clock.Delta;
        if (!isShown || !Rests()) Show();
    }

    /// <summary>
    /// Who only idles or walks where nobody sees him need not move for it. All that moves in steps takes them in the same
    /// frames, so that the screen rests in between.
    /// </summary>
    private bool Rests() => (clip is { Loops: true } && posed is Renderer { IsVisible: false })
        || (clip is { Steps: > 0 and var steps } && blend <= 0 && over is null
            && Math.Floor(Clock.Time * steps) == Math.Floor((Clock.Time - Clock.Delta) * steps));

    private void Advance(AnimationClip playing, float step)
    {
        if (playing.Speed.Length > 0) step *= GetFloat(playing.Speed);
        var from = ClipTime(playing, elapsed);
        elapsed += step;
        var to = ClipTime(playing, elapsed);
        if (playing.Loops && playing.Length > 0)
        {
            while (to >= playing.Length)
            {
                Tell(playing, from, playing.Length);
                elapsed -= RealTime(playing, playing.Length);
                (from, to) = (0, ClipTime(playing, elapsed));
                if (clip != playing) return;
            }
        }

        Tell(playing, from, to);
        if (!playing.Loops && to >= playing.Length && from < playing.Length && clip == playing) Finish();
    }

    /// <summary>The clip has run out.</summary>
    private void Finish()
    {
        var ended = state;
        TellEnd();
        if (state == ended && ended is { Next.Length: > 0 } && controller?.States.GetValueOrDefault(ended.Next) is { } next) Enter(next, 0);
    }

    private void Enter(AnimatorState next, float share)
    {
        Leave();
        Bind();
        (state, clip, isShown) = (next, FindClip(next.Clip), false);
        elapsed = clip is null ? 0 : RealTime(clip, clip.Length * share);
        endIsOwed = clip is { EndEvent.Length: > 0 };
        (values, before) = (before, values);
        blend = posed is { Blends: true } ? BlendTime : 0;
        Notify(StateEntered, next.Name, static (listener, name) => listener(name));
        if (clip is { Loops: false } && share >= 1 && state == next) Finish();
    }

    private void Leave()
    {
        // Who hears of the end may start another state in answer; that one is cut off in turn.
        for (var i = 0; i < MostAnswers && endIsOwed; i++) TellEnd();
        if (state is null) return;
        var left = state.Name;
        (state, clip) = (null, null);
        Notify(StateLeft, left, static (listener, name) => listener(name));
    }

    private void TellEnd()
    {
        if (!endIsOwed || clip is null) return;
        endIsOwed = false;
        Tell(new ClipEvent(clip.Length, clip.EndEvent), clip);
    }

    private void Tell(AnimationClip playing, float from, float to)
    {
        var events = playing.Events;
        for (var i = 0; i < events.Count; i++)
        {
            var time = events[i].Time;
            if (time < to && time >= from) Tell(events[i], playing);
            else if (time == to && time == playing.Length && !playing.Loops && from < to) Tell(events[i], playing);
        }
    }

    private void Tell(ClipEvent happening, AnimationClip playing)
    {
        Notify(Happened, (happening, playing), static (listener, news) => listener(news.happening, news.playing));
        var components = Object.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IClipEvents listener || components[i].IsDestroyed) continue;
            try
            {
                listener.OnClipEvent(happening, playing);
            }
            catch (Exception error)
            {
                Stage.Failed(components[i], error);
            }
        }
    }

    private void Show()
    {
        isShown = true;
        if (posed is null) return;
        posed.Rest.CopyTo(values);
        if (clip is not null)
        {
            var time = clip.Loops ? ClipTime(clip, elapsed) : MathF.Min(ClipTime(clip, elapsed), clip.Length);
            Sample(clip, time, adds: false);
        }

        if (blend > 0)
        {
            var share = blend / BlendTime;
            for (var i = 0; i < values.Length; i++) values[i] += (before[i] - values[i]) * share;
        }

        if (over is not null) Sample(over, overElapsed, adds: true);
        posed.Pose(values);
    }

    private void Sample(AnimationClip shown, float time, bool adds)
    {
        var places = slots[shown];
        var tracks = shown.Tracks;
        for (var i = 0; i < places.Length; i++)
        {
            var place = places[i];
            if (place < 0) continue;
            var value = tracks[i].At(time);
            values[place] = adds ? values[place] + value - posed!.Rest[place] : value;
        }
    }

    /// <summary>The figure got another drawing: what plays goes on with its parts.</summary>
    internal void BindAnew()
    {
        if (posed is null) return;
        posed = null;
        (blend, isShown) = (0, false);
        Bind();
    }

    /// <summary>Finds out once which numbers each clip moves.</summary>
    private void Bind()
    {
        if (posed is not null || controller is null) return;
        posed = Object.Get<IPosed>() ?? new PosedObjects(Object);
        slots = posed.Slots;
        foreach (var known in controller.Clips)
        {
            if (!slots.ContainsKey(known)) slots[known] = FindSlots(known, posed);
        }

        values = posed.Rest.ToArray();
        before = posed.Rest.ToArray();
    }

    private static int[] FindSlots(AnimationClip clip, IPosed posed) => [.. clip.Tracks.Select(track => posed.Find(track.Part, track.Channel))];

    private AnimationClip? FindClip(string name) => controller?.FindClip(posed?.ClipFor(name) ?? name) ?? controller?.FindClip(name);

    /// <summary>Up to the hit a clip may be stretched; after it, it runs as drawn.</summary>
    private float ClipTime(AnimationClip playing, float real)
    {
        if (playing.HitAt.Length == 0 || !floats.TryGetValue(playing.HitAt, out var hitAt) || hitAt <= 0) return real;
        var drawn = playing.HitTime;
        return real < hitAt ? real * drawn / hitAt : drawn + real - hitAt;
    }

    private float RealTime(AnimationClip playing, float time)
    {
        if (playing.HitAt.Length == 0 || !floats.TryGetValue(playing.HitAt, out var hitAt) || hitAt <= 0) return time;
        var drawn = playing.HitTime;
        return time < drawn ? time * hitAt / drawn : hitAt + time - drawn;
    }
}
