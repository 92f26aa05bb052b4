namespace Ostrel.Game.Battle.Figures;

/// <summary>One template for several looks, each known by a name: its objects change with it.</summary>
public abstract class TemplateVariant : Component
{
    public abstract void Apply(string variant);

    public abstract IReadOnlyList<string> GetVariantsNames();

    public virtual void Clear()
    {
    }
}

/// <summary>The object is there only in some variants.</summary>
public sealed class TemplateObjectVariant : TemplateVariant
{
    public List<string> Variants { get; set; } = [];

    public void SetForVariant(string variantName)
    {
        if (!IsForVariant(variantName)) Variants.Add(variantName);
    }

    public bool IsForVariant(string variantName) => Variants.Contains(variantName);

    public override void Apply(string variant) => Object.ActiveSelf = IsForVariant(variant);

    public override IReadOnlyList<string> GetVariantsNames() => Variants;

    public override void Clear() => Variants.Clear();
}

/// <summary>The object shows other sprites in each variant. One that it does not know leaves it as it is.</summary>
public abstract class SpritesVariant : TemplateVariant
{
    public List<SpriteVariants> Known { get; set; } = [];

    public int GetVariantsCount => Known.Count;

    public override IReadOnlyList<string> GetVariantsNames() => Known.ConvertAll(static variant => variant.VariantName);

    /// <summary>The same variants with the same sprites in the same order.</summary>
    public bool IsEqual(SpritesVariant other) =>
        Known.Count == other.Known.Count && Known.TrueForAll(own => other.Find(own.VariantName) is { } sprites && sprites.SequenceEqual(own.Sprites));

    protected void Set(string variantName, List<Sprite?> sprites)
    {
        if (Known.Find(known => known.VariantName == variantName) is { } found) found.Sprites = sprites;
        else Known.Add(new SpriteVariants { VariantName = variantName, Sprites = sprites });
    }

    protected List<Sprite?>? Find(string variantName) => Known.Find(known => known.VariantName == variantName)?.Sprites;

    public sealed record SpriteVariants
    {
        public string VariantName { get; set; } = "";

        public List<Sprite?> Sprites { get; set; } = [];
    }
}

/// <summary>For an object with one sprite.</summary>
public sealed class SpriteRendererVariant : SpritesVariant
{
    public void AddVariant(string variantName, Sprite? sprite) => Set(variantName, [sprite]);

    public Sprite? GetSpriteVariant(string variantName) => Find(variantName)?[0];

    public override void Apply(string variant)
    {
        if (Find(variant) is [var sprite]) Get<SpriteRenderer>()!.Sprite = sprite;
    }
}

/// <summary>For an object that changes between sprites.</summary>
public sealed class SpriteSwapperVariant : SpritesVariant
{
    public void AddVariant(string variantName, List<Sprite?> sprites) => Set(variantName, sprites);

    public IReadOnlyList<Sprite?>? GetSpritesVariant(string variantName) => Find(variantName);

    public override void Apply(string variant)
    {
        if (Find(variant) is { } sprites) Get<SpriteSwapper>()!.Sprites = [.. sprites];
    }
}
