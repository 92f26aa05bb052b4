/*
 * Holds the list of running effects and drives them through their life. Add enters an effect and
 * runs it, Update moves all of them on and cancels those that have ended, and both forms of Cancel
 * take one out early. ReleaseAll clears the list by destroying the scene objects, without calling
 * Stop.
 */
using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Game.Battle;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Visuals.Effects;

/// <summary>Keeps the running effects of a battle. Which effects there are is not known to it yet: the calls that start one do nothing.</summary>
public sealed class EffectManager(Context context) : IEffectManager
{
    private readonly List<IEffect> effects = [];

    public Action<IEffect>? OnEffectStarted { get; set; }

    public IReadOnlyList<IEffect> Effects => effects;

    public void Update()
    {
        // Counts by index because an effect may add another while it updates, which would make a
        // foreach throw; the new one is then updated in the same pass.
        for (var i = 0; i < effects.Count; i++) effects[i].Update();
        // Runs backwards because Cancel shortens the list. If index 1 of 3 goes, the last effect
        // moves from 2 to 1, and it has already been checked.
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            if (!effects[i].IsRunning) Cancel(effects[i]);
        }
    }

    public void Add(IEffect? effect)
    {
        if (effect is null) return;
        // The manager is set and the effect listed before Run, so Run can already reach both.
        // Listeners of OnEffectStarted hear of it only after Run.
        effect.EffectManager = this;
        effects.Add(effect);
        effect.Run();
        OnEffectStarted?.Invoke(effect);
    }

    /// <summary>
    /// Only takes the effect off the list; unlike Cancel it does not call Stop.
    /// </summary>
    public void Remove(IEffect effect) => effects.Remove(effect);

    public void Cancel(IEffect effect)
    {
        // Off the list first, so that a Stop which calls back into the manager no longer finds the
        // effect there.
        effects.Remove(effect);
        effect.Stop();
    }

    public void Cancel(string id)
    {
        if (GetEffect(id) is { } effect) Cancel(effect);
        else context.Log.Info($"There is no effect {id} to cancel");
    }

    public void ReleaseAll()
    {
        // Loops over a copy, since destroying an object may lead to Remove and change the list
        // meanwhile.
        foreach (var effect in effects.ToArray()) context.ResourceManager.DestroySceneObject(effect.Go!);
        effects.Clear();
    }

    /// <summary>
    /// Gives the first match or null. Ids are not checked for being unique in Add, so with
    /// duplicates Cancel by id ends only the earliest one.
    /// </summary>
    public IEffect? GetEffect(string id) => effects.Find(effect => effect.Id == id);

    public void StartImpactEffect(IVisualUnit? attacker, IVisualUnit? target)
    {
    }

    public void StartSplashEffect(IVisualUnit? attacker, float position)
    {
    }

    public void StartAttackEffect(IVisualUnit? attacker, IVisualUnit? target)
    {
    }

    public void StartFlashEffect(IVisualUnit unit, Color colour, float duration)
    {
    }

    public void StartFrozenEffect(IVisualUnit unit, Color colour, float duration)
    {
    }

    public void StartSummonEffect(IVisualUnit unit, IVisualUnit owner)
    {
    }

    public void StartDyingEffect(IVisualUnit unit, float delay)
    {
    }

    public void StartCastEffect(IVisualUnit? source, IVisualUnit? target, EffectStats stats, EventReporter reporter, Vector3 position)
    {
    }

    public void StartTransparencyEffect(IVisualUnit unit, float valueFrom, float valueTo, float duration, bool dontInterpolate = false)
    {
    }

    public void StartStatusEffect(IVisualUnit target, string effectName, string effectId, bool stopOnVisualDamage = true, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartUnitCastEffect(string castEffectName, IVisualUnit caster, IVisualUnit[] sources, int sourceCount, string effectId, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartWorldPositionEffect(Vector3 position, string effectName, bool randomYOnPath, string id = "", Vector3? effectDir = null, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartHPEffect(IVisualUnit target, int hpDecrease, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartScoreEffect(IVisualUnit target, int points, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartTextualEffect(string text, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartFadeOutEffect(string id, Action<IEffect?>? onEffectCreated = null)
    {
    }

    public void StartAimedPositionalCastEffect(Vector3 position, EffectStats stats, EventReporter reporter)
    {
    }
}
