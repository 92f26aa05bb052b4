using Ostrel.Engine.Graphics.Effects;
using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>Fits an effect to the range of what it stands for.</summary>
public sealed class RangeEffectModificator : Component
{
    public Trail? trail;
    public ParticleSystem? ps;

    /// <summary>Of what it is now, so that several calls add up.</summary>
    public void SetMultiplier(float multiplier)
    {
        trail?.WidthMultiplier *= multiplier * 0.5f;
        if (ps is null) return;
        ps.RadiusMultiplier *= multiplier;
        ps.SizeMultiplier *= multiplier;
    }
}
