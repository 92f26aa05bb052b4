/*
 * Lists the particle systems once, at creation, then polls them at each update.
 */
using Ostrel.Engine.Graphics.Effects;

namespace Ostrel.Game.Battle.Figures.Panels;

/// <summary>Removes its object when all particles below it are gone.</summary>
public sealed class DestroyOnFinishParticle : Component
{
    private List<ParticleSystem> particleSystems = [];

    protected override void OnCreated() => particleSystems = Object.AllInChildren<ParticleSystem>(includeInactive: true);

    protected override void OnUpdate()
    {
        // Exists is false for an empty list, so an object without particle systems goes at its
        // first update.
        if (!particleSystems.Exists(static particles => particles.IsPlaying)) Root.Instance.Res.DestroySceneObject(Object);
    }
}
