namespace Ostrel.Game.Battle.Avatars;

/// <summary>Everything that avatars can wear, as their drawings know it. Read it from its template; nobody makes one.</summary>
public sealed class Wardrobe : Component
{
    /// <summary>The first is that of who has chosen none.</summary>
    public List<SkinColors> Colors { get; set; } = [];

    public List<OstrelCustoms> Customs { get; set; } = [];

    public static Wardrobe Shared => Root.Instance.Res.LoadTemplate("Prefabs/Battle/Characters/Wardrobe")!.Get<Wardrobe>()!;

    public OstrelCustoms? Find(string? id) => Customs.Find(custom => custom.Name == id);

    /// <summary>Shows the thing on its wooden stand, unless it has a picture of its own.</summary>
    public void ShowPicture(Image image, OstrelGearDefinition gear)
    {
        if (gear.Icon.Length > 0) Root.Instance.AsyncFactory.Ui.GetCustomisationIcon(gear.Icon, Show, image);
        else Show(null);

        void Show(Sprite? own) => image.Sprite = own ?? PictureOnStand(image.Stage.Painter.Sprites, gear) ?? image.Sprite;
    }

    /// <summary>The tone in which a skin is drawn.</summary>
    public string ToneOf(string? colorName) => (Colors.Find(color => color.Name == colorName) ?? Colors[0]).Tone;

    private Sprite? PictureOnStand(SpriteLibrary sprites, OstrelGearDefinition gear)
    {
        if (Find(gear.ID) is not { } custom) return null;
        var values = new Dictionary<string, string> { ["piece"] = custom.Piece, ["back"] = custom.Back, ["tone"] = custom.Tone };
        if (custom.View.Length > 0) values["viewBox"] = custom.View;
        return sprites.Load($"Sprites/Wardrobe/ware-{gear.Type.Replace("f_", "", StringComparison.Ordinal)}", values);
    }

    public sealed record SkinColors(string Name, string Tone);

    /// <summary>One thing to wear, named like its gear.</summary>
    public sealed record OstrelCustoms(string Name)
    {
        /// <summary>The piece of the drawing; "none" draws nothing.</summary>
        public string Piece { get; init; } = "none";

        /// <summary>What of it lies behind the body, such as a pony tail.</summary>
        public string Back { get; init; } = "none";

        /// <summary>Its colour; empty is that of the skin.</summary>
        public string Tone { get; init; } = "";

        /// <summary>The part of its stand that a picture of it shows, where it needs more room than its kind.</summary>
        public string View { get; init; } = "";

        /// <summary>The part of the figure that a portrait shows, where it rises higher than hair usually does.</summary>
        public string Face { get; init; } = "";

        /// <summary>What becomes of the hair under a hat without room for it.</summary>
        public string Under { get; init; } = "hair-under";

        /// <summary>What then lies behind the body, if not the same.</summary>
        public string UnderBack { get; init; } = "";

        /// <summary>A hat may leave room for the hair or press it flat.</summary>
        public bool ShowHair { get; init; } = true;
    }
}
