using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;

namespace Ostrel.Game.Visuals.Avatars;

/// <summary>Everything that avatars can wear, as their drawings know it. Read it from its template; nobody makes one.</summary>
public sealed class Wardrobe : Component
{
    /// <summary>The first is that of who has chosen none.</summary>
    public List<SkinColors> Colors { get; set; } = [];

    public List<OstrelCustoms> Customs { get; set; } = [];

    public static Wardrobe Shared => Root.Instance.Res.LoadTemplate("Prefabs/Battle/Characters/Wardrobe")!.Get<Wardrobe>()!;

    public OstrelCustoms? Find(string? id) => Customs.Find(custom => custom.Name == id);

    /// <summary>The tone in which a skin is drawn.</summary>
    public string ToneOf(string? colorName) => (Colors.Find(color => color.Name == colorName) ?? Colors[0]).Tone;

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

        /// <summary>A hat may leave room for the hair or cover it.</summary>
        public bool ShowHair { get; init; } = true;
    }
}
