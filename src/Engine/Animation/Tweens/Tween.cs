namespace Ostrel.Engine.Animation.Tweens;

public enum LoopKind
{
    /// <summary>Every round starts at the beginning.</summary>
    Restart,

    /// <summary>Every other round runs backwards.</summary>
    PingPong,
}

/// <summary>
/// A value on its way from 0 to 1. It ends with its owner's destruction; settings are chained behind its start and
/// hold from the next frame on.
/// </summary>
public sealed class Tween
{
    private readonly float seconds;
    private readonly Action<float> apply;
    private Ease ease = Eases.OutQuad;
    private Action? then;
    private LoopKind loopKind;
    private float delay;
    private float elapsed;
    private int rounds = 1;
    private bool isUnscaled;

    internal Tween(SceneObject owner, float seconds, Action<float> apply)
    {
        Owner = owner;
        this.seconds = seconds;
        this.apply = apply;
    }

    public SceneObject Owner { get; }

    public bool HasEnded { get; private set; }

    public Tween Ease(Ease with)
    {
        ease = with;
        return this;
    }

    public Tween Delay(float before)
    {
        delay = before;
        return this;
    }

    /// <summary>How many rounds it runs; -1 for ever.</summary>
    public Tween Loop(int times = -1, LoopKind kind = LoopKind.Restart)
    {
        rounds = times;
        loopKind = kind;
        return this;
    }

    /// <summary>Neither slows down nor stops with the game.</summary>
    public Tween Unscaled()
    {
        isUnscaled = true;
        return this;
    }

    /// <summary>Called once when it has arrived, not when it was cancelled.</summary>
    public Tween Then(Action call)
    {
        then += call;
        return this;
    }

    /// <summary>Stops where it is.</summary>
    public void Cancel() => HasEnded = true;

    /// <summary>Arrives at once.</summary>
    public void Finish()
    {
        if (HasEnded) return;
        HasEnded = true;
        apply(ease(loopKind == LoopKind.PingPong && rounds % 2 == 0 ? 0 : 1));
        then?.Invoke();
    }

    internal void Advance(Clock clock)
    {
        if (HasEnded) return;
        elapsed += isUnscaled ? clock.UnscaledDelta : clock.Delta;
        var time = elapsed - delay;
        if (time < 0) return;
        var round = seconds > 0 ? (int)(time / seconds) : int.MaxValue;
        if (rounds >= 0 && round >= rounds)
        {
            Finish();
            return;
        }

        var way = seconds > 0 ? time / seconds - round : 1;
        apply(ease(loopKind == LoopKind.PingPong && round % 2 == 1 ? 1 - way : way));
    }
}

/// <summary>All tweens of a stage, advanced once a frame in the order they were started.</summary>
public sealed class TweenRunner
{
    private readonly Stage stage;
    private readonly List<Tween> tweens = [];

    internal TweenRunner(Stage stage) => this.stage = stage;

    /// <param name="owner">With its destruction the tween ends.</param>
    /// <param name="seconds">How long one round takes.</param>
    /// <param name="apply">Gets the eased way from 0 to 1, every frame.</param>
    public Tween Start(SceneObject owner, float seconds, Action<float> apply)
    {
        var tween = new Tween(owner, seconds, apply);
        tweens.Add(tween);
        return tween;
    }

    /// <summary>Stops everything that moves for this owner.</summary>
    public void Cancel(SceneObject owner)
    {
        foreach (var tween in tweens)
        {
            if (tween.Owner == owner) tween.Cancel();
        }
    }

    internal void Run()
    {
        var count = tweens.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = tweens[i];
            try
            {
                if (tween.Owner.Alive()) tween.Advance(stage.Clock);
                else tween.Cancel();
            }
            catch (Exception error)
            {
                tween.Cancel();
                stage.Failed(tween.Owner, error);
            }
        }

        tweens.RemoveAll(static tween => tween.HasEnded);
    }
}
