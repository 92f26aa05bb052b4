/*
 * Lets a pooled scene object serve as an IEffect, taking its name and Go from the object and
 * leaving running, updating and stopping to subclasses.
 */
using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;
using Ostrel.Game.Resources;

namespace Ostrel.Game.Visuals.Effects;

/// <summary>An effect that is an object of the scene.</summary>
public abstract class BaseEffect : PoolableSceneObject, IEffect
{
    public IEffectManager? EffectManager { get; set; }

    public string Name => Object.Name;

    public string Id { get; set; } = "";

    public SceneObject? Owner { get; set; }

    public SceneObject? Go => Object;

    /// <summary>Begins again whenever it ends.</summary>
    public bool Looped { get; set; }

    /// <summary>
    /// EffectManager.Update polls this after updating, and cancels the effect once it is false.
    /// </summary>
    bool IEffect.IsRunning => IsEffectRunning;

    protected abstract bool IsEffectRunning { get; }

    public void SetPositionX(float x) => Transform.SetPositionX(x);

    public abstract void Run();

    public abstract void Update();

    public abstract bool Stop();
}
