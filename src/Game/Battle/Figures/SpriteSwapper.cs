namespace Ostrel.Game.Battle.Figures;

/// <summary>Shows one of several sprites by a number that clips can move: eyes and mouths, for example.</summary>
public sealed class SpriteSwapper : Component
{
    private SpriteRenderer? cachedRenderer;

    /// <summary>Shown at rest.</summary>
    public float DefaultSpriteIndex { get; set; }

    public float SpriteIndex { get; set; }

    /// <summary>An empty place hides the renderer while it is chosen.</summary>
    public Sprite?[] Sprites { get; set; } = [];

    public int CurrentIndex { get; private set; } = -1;

    /// <summary>A number without a sprite changes nothing.</summary>
    public void SetSprite(int index)
    {
        if (index < 0 || index >= Sprites.Length) return;
        CurrentIndex = index;
        if (cachedRenderer is null) return;
        cachedRenderer.Sprite = Sprites[index];
        cachedRenderer.Enabled = Sprites[index] is not null;
    }

    /// <summary>The sprite follows in the next frame.</summary>
    public void RestoreOriginalSprite() => SpriteIndex = DefaultSpriteIndex;

    public void Reset() => RestoreOriginalSprite();

    public bool HasSprite(Sprite sprite) => Sprites.Contains(sprite);

    public bool Equal(SpriteSwapper other) => Sprites.SequenceEqual(other.Sprites);

    protected override void OnCreated()
    {
        cachedRenderer = Get<SpriteRenderer>();
        SpriteIndex = DefaultSpriteIndex;
        SetSprite((int)SpriteIndex);
    }

    protected override void OnUpdate() => SetSprite((int)SpriteIndex);
}
