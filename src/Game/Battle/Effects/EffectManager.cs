/*
 * Keeps the effects of a battle and carries them from start to end. Add puts an effect in the
 * running list and runs it; Update advances it until it no longer runs, then Cancel stops it and
 * moves it to the fading list if it can still be seen. Delayed calls share the same clock, which
 * follows the battle's visual speed. Figures report their death and departure, so that effects end
 * or come loose before the figure is used again.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Effects;

public sealed partial class EffectManager : IEffectManager
{
    /// <summary>As many copies of one effect are kept for the next time.</summary>
    private const int MostKept = 100;

    private readonly Context context;
    private readonly List<IEffect> effects = [];

    /// <summary>Stopped, but still to be seen.</summary>
    private readonly List<IEffect> fading = [];

    private readonly List<(double Due, Action Call)> calls = [];
    /// <summary>
    /// Seconds at the battle's visual speed: at speed 2, half a second of the clock counts as one.
    /// </summary>
    private double time;

    public EffectManager(Context context)
    {
        this.context = context;
        // The limiter gets a function because the time itself would stay at 0 for it.
        Limiter = new SfxVisualEffectLimiter(Root.Instance.Experimentation, () => time);
        // The camera is looked up at each use, since the context may get its BattleEnv only after
        // this constructor.
        Shake = new CameraShake(() => context.BattleEnv.BattleCamera);
    }

    public Action<IEffect>? OnEffectStarted { get; set; }

    public IReadOnlyList<IEffect> Effects => effects;

    public SfxVisualEffectLimiter Limiter { get; }

    public CameraShake Shake { get; }

    public void Update()
    {
        var delta = context.BattleEnv.Clock.Delta * context.BattleSession.VisualSpeed;
        time += delta;
        // Comes before the effects, so that one started by a call is updated in this same pass.
        RunCalls();
        Shake.Update(delta);

        // Effects cancelled further down wait for the next pass before they fade. Going backwards
        // keeps the indices valid on removal.
        for (var i = fading.Count - 1; i >= 0; i--)
        {
            fading[i].Update(delta);
            if (fading[i].Stop()) fading.RemoveAt(i);
        }

        // Effects may start others; those are updated in the same pass.
        for (var i = 0; i < effects.Count; i++) effects[i].Update(delta);
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            // Stopping an effect may take others out of the list, so the index is checked again.
            if (i < effects.Count && !effects[i].IsRunning) Cancel(effects[i]);
        }
    }

    /// <summary>
    /// With zero or less the call happens before this method returns; otherwise a later Update
    /// makes it, unless ReleaseAll drops it first.
    /// </summary>
    public void After(float seconds, Action call)
    {
        if (seconds <= 0) call();
        else calls.Add((time + seconds, call));
    }

    public void Add(IEffect? effect)
    {
        if (effect is null) return;
        // Manager and list come before Run, because an effect may ask for a delayed sound there,
        // which is lost without a manager.
        effect.EffectManager = this;
        effects.Add(effect);
        effect.Run();
        OnEffectStarted?.Invoke(effect);
    }

    /// <summary>
    /// Only takes it off the list; it is neither stopped nor faded.
    /// </summary>
    public void Remove(IEffect effect) => effects.Remove(effect);

    public void Cancel(IEffect effect)
    {
        effects.Remove(effect);
        if (!effect.Stop()) fading.Add(effect);
    }

    public void Cancel(string id)
    {
        if (GetEffect(id) is { } effect) Cancel(effect);
        else context.Log.Warning($"There is no effect {id} to cancel");
    }

    public void ReleaseAll()
    {
        // Walks over a copy, as stopping effects may change both lists. Placed effects vanish
        // without fading.
        foreach (var effect in (ReadOnlySpan<IEffect>)[.. effects, .. fading])
        {
            if (effect is BaseEffect placed) placed.Release();
            else effect.Stop();
        }

        effects.Clear();
        fading.Clear();
        calls.Clear();
        Shake.End();
    }

    /// <summary>
    /// Gives the one added first if several share the id; fading ones are not found.
    /// </summary>
    public IEffect? GetEffect(string id)
    {
        foreach (var effect in effects)
        {
            if (effect.Id == id) return effect;
        }

        return null;
    }

    public void OnDeath(Visual visual)
    {
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            if (i < effects.Count && effects[i].Owner == visual.Object && effects[i].EndsWithOwner) Cancel(effects[i]);
        }
    }

    public void OnGone(Visual visual)
    {
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            if (i >= effects.Count || effects[i].Owner != visual.Object) continue;
            var effect = effects[i];
            // Effects that end by themselves may play out where the figure was. Looped ones, and
            // those that work on the figure itself, are cancelled.
            if (effect is not BaseEffect { Looped: false }) Cancel(effect);
            if (effect is BaseEffect placed) LeaveFigure(placed, visual);
        }

        // Fading effects may still hang on the figure and would go with it. Those cancelled just
        // above have no owner any more and are passed over.
        foreach (var effect in fading)
        {
            if (effect is BaseEffect placed && placed.Owner == visual.Object) LeaveFigure(placed, visual);
        }
    }

    public BaseEffect Make(Template template)
    {
        var pool = context.ResourceManager.ObjectPool;
        // The first use of a template sets up its pool, empty at first.
        if (pool.GetMicroPool(template) is null) context.BattleVis.BattleCache.Keep(template, initial: 0, MostKept);
        var effect = context.ResourceManager.Instantiate(template, useObjectPool: true).Get<BaseEffect>()!;
        // Run needs the context for the ground's colour and the sound. The caller still has to
        // place the effect and Add it.
        effect.Context = context;
        return effect;
    }

    public BaseEffect StartAt(Template template, Vector2 place, bool mirrored = false, int sortingOrder = 0, SceneObject? owner = null, string id = "")
    {
        var effect = Make(template);
        var transform = effect.Transform;
        transform.Position = new Vector3(place, 0);
        if (mirrored) transform.SetScaleX(-transform.LocalScale.X);
        (effect.SortingOrder, effect.Owner, effect.Id) = (sortingOrder, owner, id);
        // Comes last because Run reads scale and position, and replaces the sorting order of
        // effects with FrontLayer.
        Add(effect);
        return effect;
    }

    public BaseEffect StartOn(Visual visual, Template template, string id = "", string? point = null, bool? worldSpace = null, float scale = 1)
    {
        var effect = Make(template);
        // The given point comes first, then the effect's own, then the figure's center.
        var anchor = visual.Poi(point ?? effect.PoiName) ?? visual.Center();
        var transform = effect.Transform;
        if (worldSpace ?? effect.WorldSpace)
        {
            transform.Position = new Vector3(anchor.World.Translation, 0);
            effect.SortingOrder = visual.SortingOrder;
            // It does not hang on the figure, so it has to be mirrored here: a scale of 1 becomes
            // -1.
            if (visual.VisualSide == Logic.Battle.Engine.Components.CombatSide.Enemy) scale = -scale;
        }
        else
        {
            effect.Object.SetParent(anchor.Object, keepWorldPlace: false);
            transform.LocalPosition = Vector3.Zero;
        }

        if (scale != 1) transform.SetScaleX(transform.LocalScale.X * scale);
        (effect.Owner, effect.Id) = (visual.Object, id);
        Add(effect);
        return effect;
    }

    private static void LeaveFigure(BaseEffect effect, Visual visual)
    {
        // The figure will soon be somebody else.
        effect.Owner = null;
        if (!effect.Object.IsWithin(visual.Object)) return;
        // Inside the figure its order was relative, so 2 on a figure at 30 becomes 32.
        effect.SortingOrder += visual.SortingOrder;
        effect.Object.SetParent(null);
    }

    private void RunCalls()
    {
        for (var i = 0; i < calls.Count; i++)
        {
            var (due, call) = calls[i];
            if (due > time) continue;
            // Removed before it is called, so that the call may add others or clear the list.
            // Stepping back keeps the entry that moves up from being skipped.
            calls.RemoveAt(i--);
            call();
        }
    }
}
