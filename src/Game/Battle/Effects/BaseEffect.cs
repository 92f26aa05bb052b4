using Ostrel.Engine.Animation;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Effects;

/// <summary>
/// An effect made of what its template holds: sprites, particles, clips, and <see cref="EffectPart"/>s that do more. It runs
/// until all of that has come to its end, and what is stopped before fades.
/// </summary>
public sealed class BaseEffect : PoolableSceneObject, IEffect
{
    private const float FadeTime = 0.2f;

    private readonly List<EffectPart> parts = [];
    private readonly List<Animator> animators = [];
    private readonly List<ParticleSystem> particles = [];
    private CommonSpriteData look = null!;
    private Fade fade = null!;
    private float speed = 1;
    private bool isStopped;

    public IEffectManager? EffectManager { get; set; }

    public string Name => Object.Name;

    public string Id { get; set; } = "";

    public SceneObject? Owner { get; set; }

    public SceneObject? Go => Object;

    /// <summary>Null outside of battles.</summary>
    public Context? Context { get; set; }

    /// <summary>Heard when it begins, and one of the list.</summary>
    public AudioClip? Sfx { get; set; }

    public List<AudioClip> RandomSfxList { get; set; } = [];

    /// <summary>Seconds until it is heard.</summary>
    public float SfxDelay { get; set; }

    /// <summary>Ends it after so many seconds; 0: with what it is made of.</summary>
    public float Duration { get; set; }

    /// <summary>Goes on until somebody stops it.</summary>
    public bool Looped { get; set; }

    /// <summary>The point of a figure that it is shown at.</summary>
    public string PoiName { get; set; } = Defs.Poi.Center;

    /// <summary>Stays where it began instead of going with the figure.</summary>
    public bool WorldSpace { get; set; }

    /// <summary>Reads the same on figures that look left.</summary>
    public bool IgnoreFlip { get; set; }

    /// <summary>Before every unit.</summary>
    public bool FrontLayer { get; set; }

    /// <summary>Takes the colour of the ground.</summary>
    public bool UseEnvColor { get; set; }

    public bool EndsWithOwner { get; set; }

    /// <summary>Seconds since it began; they stand still while the battle is paused.</summary>
    public float Age { get; private set; }

    /// <summary>How far in front it is drawn.</summary>
    public int SortingOrder
    {
        get => Get<SortingOffset>()?.Offset ?? 0;
        set => Object.GetOrAdd<SortingOffset>().Offset = value;
    }

    bool IEffect.IsRunning
    {
        get
        {
            if (Duration > 0) return Age < Duration;
            if (Looped) return true;
            return parts.Exists(static part => part.IsPlaying) || animators.Exists(static animator => animator.IsPlaying) || particles.Exists(static system => system.IsPlaying);
        }
    }

    /// <summary>What it belongs to is a figure of the battle.</summary>
    public Visual? Visual => Owner?.Get<Visual>();

    /// <summary>Goes along the road, over its hills.</summary>
    public void SetPositionX(float x)
    {
        var (place, field) = (Transform.Position, Context?.BattleEnv);
        var climb = field is null ? 0 : field.HillAt(x) - field.HillAt(place.X);
        Transform.Position = place with { X = x, Y = place.Y + climb };
    }

    public void SetColor(Color color, bool keepAlpha = true) => Utils.SetColor(Object, color, keepAlpha);

    public void Run()
    {
        (Age, isStopped, fade.Alpha) = (0, false, 1);
        if (IgnoreFlip && Transform.WorldScale.X < 0) Transform.SetScaleX(-Transform.LocalScale.X);
        if (UseEnvColor && Context is not null) SetColor(Context.BattleEnv.GroundTouchColor);
        if (FrontLayer) SortingOrder = BattleFactory.BeforeUnits;
        foreach (var part in parts) part.Run();
        BeHeard();
    }

    public void Update(float delta)
    {
        Age += delta;
        if (isStopped)
        {
            fade.Alpha -= Clock.Delta / FadeTime;
        }
        else
        {
            foreach (var part in parts) part.Update();
        }

        var rate = Context?.BattleSession.VisualSpeed ?? 1;
        if (rate == speed) return;
        speed = rate;
        foreach (var animator in animators) animator.Speed = rate;
        foreach (var system in particles) system.PlaybackSpeed = rate;
    }

    public bool Stop()
    {
        if (!isStopped)
        {
            isStopped = true;
            foreach (var part in parts) part.Stop();
            foreach (var system in particles) system.Stop();
        }

        if (fade.Alpha > 0 && Object.IsActive) return false;
        Release();
        return true;
    }

    /// <summary>Is gone at once.</summary>
    public void Release()
    {
        if (!Object.Alive()) return;
        if (!isStopped)
        {
            foreach (var part in parts) part.Stop();
        }

        ((IPoolable)this).Destroy();
    }

    public override void Reset()
    {
        look.Reset();
        Transform.LocalRotation = 0;
        (Id, Owner, Context, EffectManager, EndsWithOwner, SortingOrder) = ("", null, null, null, false, 0);
    }

    protected override void OnCreated()
    {
        fade = Object.GetOrAdd<Fade>();
        look = new CommonSpriteData(Object);
        Object.AllInChildren(parts, includeInactive: true);
        Object.AllInChildren(animators, includeInactive: true);
        Object.AllInChildren(particles, includeInactive: true);
        foreach (var part in parts) part.Effect = this;
    }

    private void BeHeard()
    {
        if ((Sfx is null && RandomSfxList.Count == 0) || Context?.BattleVis.SoundHandler is not { } sounds) return;
        if (SfxDelay <= 0) PlaySfx(sounds);
        else EffectManager?.After(SfxDelay, () => PlaySfx(sounds));
    }

    /// <summary>Also when it has ended or begun anew meanwhile.</summary>
    private void PlaySfx(SoundHandler sounds)
    {
        sounds.PlayClip(Sfx, Transform.Position);
        sounds.PlayOne(RandomSfxList, Transform.Position);
    }
}

/// <summary>Something that an effect does beside being seen. It is run, updated and stopped with its effect.</summary>
public abstract class EffectPart : Component
{
    public BaseEffect Effect { get; internal set; } = null!;

    /// <summary>Keeps its effect running.</summary>
    public virtual bool IsPlaying => false;

    /// <summary>The figure that the effect is shown on.</summary>
    protected Visual? Visual => Effect.Visual;

    public virtual void Run()
    {
    }

    public virtual void Update()
    {
    }

    public virtual void Stop()
    {
    }
}
