using Ostrel.Game.Battle.Effects;

namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>An effect that belongs to a battlefield and runs from its first battle on.</summary>
public abstract class EnvEffect : BehaviourBase, IEffect
{
    public IEffectManager? EffectManager { get; set; }

    public virtual string Name => Object.Name;

    public virtual string Id { get; set; } = "";

    public SceneObject? Owner { get; set; }

    public SceneObject? Go => Object;

    bool IEffect.IsRunning => IsEffectRunning;

    bool IEffect.EndsWithOwner => false;

    protected abstract bool IsEffectRunning { get; }

    public virtual void Run() => Owner = null;

    public virtual void Update(float delta)
    {
    }

    public virtual bool Stop() => true;
}
