using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Effects;

/// <summary>Starts the battle's effects and keeps those that are running. Times are seconds that stand still while the battle is paused.</summary>
public interface IEffectManager
{
    /// <summary>Hears every effect that has just been added.</summary>
    Action<IEffect>? OnEffectStarted { get; set; }

    /// <summary>In the order they were started.</summary>
    IReadOnlyList<IEffect> Effects { get; }

    SfxVisualEffectLimiter Limiter { get; }

    CameraShake Shake { get; }

    /// <summary>Once a frame.</summary>
    void Update();

    /// <summary>Calls once after so many seconds, never after the battle.</summary>
    void After(float seconds, Action call);

    void Add(IEffect? effect);

    /// <summary>Forgets the effect without stopping it.</summary>
    void Remove(IEffect effect);

    void Cancel(IEffect effect);

    /// <summary>Cancels the first effect of that id.</summary>
    void Cancel(string id);

    /// <summary>Ends all effects at once.</summary>
    void ReleaseAll();

    /// <summary>The first running effect of that id.</summary>
    IEffect? GetEffect(string id);

    /// <summary>The figure has died: some of its effects end with it.</summary>
    void OnDeath(Visual visual);

    /// <summary>The figure is about to go: what hangs on it finishes where it is.</summary>
    void OnGone(Visual visual);

    /// <summary>A new copy of an effect that has not begun yet.</summary>
    BaseEffect Make(Template template);

    /// <summary>Places a copy in the world and starts it.</summary>
    BaseEffect StartAt(Template template, Vector2 place, bool mirrored = false, int sortingOrder = 0, SceneObject? owner = null, string id = "");

    /// <summary>Starts a copy on a figure: at a point of it, or where the effect says.</summary>
    BaseEffect StartOn(Visual visual, Template template, string id = "", string? point = null, bool? worldSpace = null, float scale = 1);

    void StartImpactEffect(IVisualUnit? attacker, IVisualUnit? target);

    void StartSplashEffect(IVisualUnit? attacker, float position);

    void StartAttackEffect(IVisualUnit? attacker, IVisualUnit? target);

    void StartFlashEffect(IVisualUnit unit, Color colour, float duration);

    void StartSummonEffect(IVisualUnit unit, IVisualUnit owner);

    void StartDyingEffect(IVisualUnit unit);

    /// <summary>The caster lifts his staff, if there is one, and the spell's own picture appears at the target or place.</summary>
    void StartCastEffect(IVisualUnit? source, IVisualUnit? target, EffectStats stats, Vector3 position);

    void StartTransparencyEffect(IVisualUnit unit, float valueFrom, float valueTo, float duration, bool dontInterpolate = false);

    /// <param name="target">On whom it is shown.</param>
    /// <param name="effectName">Its template in Prefabs/Battle/Effects/StatusFX.</param>
    /// <param name="effectId">By which it is cancelled.</param>
    /// <param name="stopOnVisualDamage">It ends when the unit dies; otherwise when its figure is gone.</param>
    /// <param name="onEffectCreated">Gets the effect once it runs.</param>
    void StartStatusEffect(IVisualUnit target, string effectName, string effectId, bool stopOnVisualDamage = true, Action<IEffect?>? onEffectCreated = null);

    /// <summary>Something of Prefabs/Battle/Effects at a place of the lane.</summary>
    void StartWorldPositionEffect(Vector3 position, string effectName, bool randomYOnPath, string id = "");

    /// <summary>What a unit has lost, in a number; below 0 it has won.</summary>
    void StartHPEffect(IVisualUnit target, int hpDecrease);

    void StartScoreEffect(IVisualUnit target, int points);

    void StartTextualEffect(string text);

    /// <summary>Something to tap, and what is in it.</summary>
    void StartCollectibleEffect(int value, Vector3 pos, Sprite? thing = null);

    /// <summary>Darkens the battlefield until it is cancelled.</summary>
    void StartFadeOutEffect(string id);
}
