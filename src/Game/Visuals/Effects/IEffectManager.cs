using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Visuals.Effects;

/// <summary>Starts the battle's effects by name and keeps those that are running. Times are seconds.</summary>
public interface IEffectManager
{
    /// <summary>Hears every effect that has just been added.</summary>
    Action<IEffect>? OnEffectStarted { get; set; }

    /// <summary>Once a frame.</summary>
    void Update();

    void Add(IEffect? effect);

    /// <summary>Forgets the effect without stopping it.</summary>
    void Remove(IEffect effect);

    void Cancel(IEffect effect);

    /// <summary>Cancels the first effect of that id.</summary>
    void Cancel(string id);

    /// <summary>Ends all effects.</summary>
    void ReleaseAll();

    /// <summary>The first running effect of that id.</summary>
    IEffect? GetEffect(string id);

    void StartImpactEffect(IVisualUnit? attacker, IVisualUnit? target);

    void StartSplashEffect(IVisualUnit? attacker, float position);

    void StartAttackEffect(IVisualUnit? attacker, IVisualUnit? target);

    void StartFlashEffect(IVisualUnit unit, Color colour, float duration);

    void StartFrozenEffect(IVisualUnit unit, Color colour, float duration);

    void StartSummonEffect(IVisualUnit unit, IVisualUnit owner);

    void StartDyingEffect(IVisualUnit unit, float delay);

    void StartCastEffect(IVisualUnit? source, IVisualUnit? target, EffectStats stats, EventReporter reporter, Vector3 position);

    void StartTransparencyEffect(IVisualUnit unit, float valueFrom, float valueTo, float duration, bool dontInterpolate = false);

    /// <param name="target">On whom it is shown.</param>
    /// <param name="effectName">Its template in Prefabs/Battle/Effects/StatusFX.</param>
    /// <param name="effectId">By which it is cancelled.</param>
    /// <param name="stopOnVisualDamage">It ends when the unit dies; otherwise when its figure is gone.</param>
    /// <param name="onEffectCreated">Gets the effect once it runs.</param>
    void StartStatusEffect(IVisualUnit target, string effectName, string effectId, bool stopOnVisualDamage = true, Action<IEffect?>? onEffectCreated = null);

    void StartUnitCastEffect(string castEffectName, IVisualUnit caster, IVisualUnit[] sources, int sourceCount, string effectId, Action<IEffect?>? onEffectCreated = null);

    void StartWorldPositionEffect(Vector3 position, string effectName, bool randomYOnPath, string id = "", Vector3? effectDir = null, Action<IEffect?>? onEffectCreated = null);

    void StartHPEffect(IVisualUnit target, int hpDecrease, Action<IEffect?>? onEffectCreated = null);

    void StartScoreEffect(IVisualUnit target, int points, Action<IEffect?>? onEffectCreated = null);

    void StartTextualEffect(string text, Action<IEffect?>? onEffectCreated = null);

    /// <summary>Darkens the battlefield until it is cancelled.</summary>
    void StartFadeOutEffect(string id, Action<IEffect?>? onEffectCreated = null);

    void StartAimedPositionalCastEffect(Vector3 position, EffectStats stats, EventReporter reporter);
}
