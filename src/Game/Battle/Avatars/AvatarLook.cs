using System.Globalization;
using Ostrel.Game.Ui;

namespace Ostrel.Game.Battle.Avatars;

/// <summary>
/// What an avatar wears in the end: its choices, and where it has none the clothes of its body. Figures, faces and
/// battles are all drawn from it.
/// </summary>
/// <param name="BodyId">The body, whose drawing has the same name.</param>
/// <param name="Parts">The thing worn in each category; empty where there is none.</param>
/// <param name="Values">What the drawing is filled with: for each category its piece, the piece behind the body, and its tone.</param>
public sealed record AvatarLook(string BodyId, IReadOnlyDictionary<string, string> Parts, IReadOnlyDictionary<string, string> Values)
{
    private const string Skin = "skin";

    private static readonly string[] Male = ["hair", "beard", "hat", "tshirt", "tshirt_logo", "shorts"];

    private static readonly string[] Female = ["f_hair", "f_hat", "f_tshirt", "f_skirt"];

    /// <summary>All that can be chosen, for both bodies.</summary>
    public static IReadOnlyList<string> MainCustomCategories { get; } = [.. Male, .. Female];

    /// <summary>Under which a look keeps the colour of that body's skin.</summary>
    public static string SkinKey(string bodyId) => bodyId == Globals.OstrelMale ? "skin_color" : "f_skin_color";

    /// <summary>The same clothes with both hands free.</summary>
    public static IReadOnlyDictionary<string, string> WithoutStaff(IReadOnlyDictionary<string, string> values) =>
        new Dictionary<string, string>(values) { ["staff"] = "none" };

    /// <summary>Two players who have chosen nothing would stand against each other like twins, so one of them looks less kind. Whoever has chosen is seen as he is.</summary>
    public static void DressOpponent(UserInfo opponent)
    {
        var look = opponent.Customization;
        if (look.SpriteOptions.Count == 0) look.SpriteOptions = UiHelper.GetDefaultCustoms(look.BodyId, enemy: true);
    }

    /// <param name="bodyId">Any other body than the two wears what it is drawn with.</param>
    /// <param name="options">The choices by category, and the colour of the skin.</param>
    /// <param name="enemy">Someone of whom nothing is known looks less kind.</param>
    /// <param name="wardrobe">What there is to wear.</param>
    public static AvatarLook Resolve(string bodyId, IReadOnlyDictionary<string, string> options, bool enemy, Wardrobe wardrobe)
    {
        var (parts, values) = (new Dictionary<string, string>(), new Dictionary<string, string>());
        var categories = bodyId switch { Globals.OstrelMale => Male, Globals.OstrelFemale => Female, _ => [] };
        if (categories.Length == 0) return new AvatarLook(bodyId, parts, values);

        var defaults = UiHelper.GetDefaultCustoms(bodyId, enemy);
        var skin = values[Skin] = wardrobe.ToneOf(options.GetValueOrDefault(SkinKey(bodyId)));
        var pressesHair = false;
        Wardrobe.OstrelCustoms? hair = null;
        var face = "";
        foreach (var category in categories)
        {
            var custom = wardrobe.Find(options.GetValueOrDefault(category)) ?? wardrobe.Find(defaults.GetValueOrDefault(category));
            parts[category] = custom?.Name ?? "";
            Draw(category, custom?.Piece, custom?.Back, custom?.Tone);
            pressesHair |= custom is { ShowHair: false };
            if (category == categories[0]) hair = custom;
            if (category.EndsWith("hat", StringComparison.Ordinal)) face = custom?.Face ?? "";
        }

        if (pressesHair && hair is not null) Draw(categories[0], hair.Under, hair.UnderBack.Length > 0 ? hair.UnderBack : hair.Back, hair.Tone);
        if (!pressesHair && hair is not null && SizeOf(hair.Face) > SizeOf(face)) face = hair.Face;
        if (face.Length > 0) values["face"] = face;
        return new AvatarLook(bodyId, parts, values);

        static float SizeOf(string face) => face.Length == 0 ? 0 : float.Parse(face.Split(' ')[^1], CultureInfo.InvariantCulture);

        void Draw(string category, string? piece, string? back, string? tone)
        {
            // The two bodies are drawn from the same pieces.
            category = category.StartsWith("f_", StringComparison.Ordinal) ? category[2..] : category;
            (values[category], values[category + "Back"]) = (piece ?? "none", back ?? "none");
            values[category + "Tone"] = string.IsNullOrEmpty(tone) ? skin : tone;
        }
    }
}
