namespace Ostrel.Game.Battle.Figures;

/// <summary>Tells which sprite its object shows.</summary>
public sealed class SpriteMesh : Component
{
    public Sprite? Sprite => Get<SpriteRenderer>()?.Sprite;
}
