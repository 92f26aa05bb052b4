/*
 * Records scale, colours, materials, layers and particle emission when constructed, and writes
 * them back on demand. Sprites and looks run in parallel: index i means the same renderer in both,
 * so the order and length of Sprites must not change. SetColor and SetMaterial touch only the
 * renderers, which lets the Restore methods undo one aspect and Reset undo them all.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics.Effects;

namespace Ostrel.Game.Battle.Figures;

/// <summary>How a figure or effect looked when it was made, so that its next use begins there.</summary>
public sealed class CommonSpriteData
{
    private readonly SceneObject thing;
    private readonly List<(ParticleSystem Particles, bool Emits)> particleSystems;
    private readonly List<SpriteSwapper> swappers;
    private readonly (Color Color, Material? Material, DrawLayer Layer)[] looks;

    public CommonSpriteData(SceneObject thing)
    {
        this.thing = thing;
        Scale = thing.Transform.LocalScale;
        // Hidden children are recorded too. Other renderers, such as SideRing, are left out, so
        // tinting the figure does not reach them.
        Sprites = thing.AllInChildren<Renderer>(includeInactive: true).FindAll(static renderer => renderer is SpriteRenderer or RigRenderer);
        looks = [.. Sprites.Select(static sprite => (sprite.Color, sprite.Material, sprite.SortingLayer))];
        particleSystems = thing.AllInChildren<ParticleSystem>(includeInactive: true).ConvertAll(static particles => (particles, particles.Emits));
        swappers = thing.AllInChildren<SpriteSwapper>(includeInactive: true);
    }

    /// <summary>What changes its colour with the figure: sprites, and drawings with joints.</summary>
    public List<Renderer> Sprites { get; }

    public Vector3 Scale { get; }

    public void SetColor(Color color)
    {
        foreach (var sprite in Sprites) sprite.Color = color;
    }

    public void RestoreColors()
    {
        for (var i = 0; i < looks.Length; i++) Sprites[i].Color = looks[i].Color;
    }

    public void SetMaterial(Material material)
    {
        foreach (var sprite in Sprites) sprite.Material = material;
    }

    public void RestoreMaterials()
    {
        for (var i = 0; i < looks.Length; i++) Sprites[i].Material = looks[i].Material;
    }

    /// <summary>The colours of now are its own from now on.</summary>
    public void UpdateOriginalColors()
    {
        // Overwrites only the recorded colours: after SetColor with red and then this call,
        // RestoreColors and Reset both give red, while recorded materials and layers stay.
        for (var i = 0; i < looks.Length; i++) looks[i].Color = Sprites[i].Color;
    }

    public void Reset()
    {
        for (var i = 0; i < looks.Length; i++) (Sprites[i].Color, Sprites[i].Material, Sprites[i].SortingLayer) = looks[i];
        thing.Transform.LocalScale = Scale;
        foreach (var (particles, emits) in particleSystems) particles.Emits = emits;
        foreach (var swapper in swappers) swapper.Reset();
        // The speed is not recorded; it becomes 1 whatever it was at construction.
        thing.Get<Animator>()?.Speed = 1;
    }
}
