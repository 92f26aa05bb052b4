using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Home.Tailor;

/// <summary>What the player tries on before the mirror, and what it would cost him to keep it.</summary>
public sealed class Fitting(IUser user, Wardrobe wardrobe)
{
    private Dictionary<string, string> options = new(user.Customization.SpriteOptions);

    public string BodyId { get; private set; } = user.Customization.BodyId is { Length: > 0 } body ? body : Globals.OstrelMale;

    /// <summary>Bodies that are drawn with their clothes wear no others.</summary>
    public bool CanDress => BodyId is Globals.OstrelMale or Globals.OstrelFemale;

    public AvatarLook Look => AvatarLook.Resolve(BodyId, options, enemy: false, wardrobe);

    /// <summary>As figures are shown with it.</summary>
    public CustomizationConfig Config => new() { BodyId = BodyId, SpriteOptions = new(options) };

    /// <summary>The name of the colour.</summary>
    public string Skin
    {
        get => (wardrobe.Colors.Find(color => color.Name == options.GetValueOrDefault(SkinKey)) ?? wardrobe.Colors[0]).Name;
        set => options[SkinKey] = value;
    }

    /// <summary>What is worn and not the player's yet; colours of skin are free.</summary>
    public List<OstrelGearDefinition> ToBuy =>
    [
        .. Look.Parts.Values.Append(BodyId).Where(static id => id.Length > 0).Distinct()
            .Select(id => user.Data.OstrelGear.Find(gear => gear.ID == id)).OfType<OstrelGearDefinition>()
            .Where(gear => !IsOwned(gear)),
    ];

    private string SkinKey => AvatarLook.SkinKey(BodyId);

    public static Cost PriceOf(IReadOnlyCollection<OstrelGearDefinition> gear) => new() { Soft = gear.Sum(static piece => piece.SC), Hard = gear.Sum(static piece => piece.HC) };

    /// <summary>Bought, won, or free for everybody.</summary>
    public bool IsOwned(OstrelGearDefinition gear) => gear is { SC: < 1, HC: < 1 } || user.UnlockedOstrelGear.Contains(gear.ID);

    public bool IsWorn(OstrelGearDefinition gear) => gear.Type == OstrelGearDefinition.Body ? gear.ID == BodyId : Look.Parts.Values.Contains(gear.ID);

    /// <summary>Puts it on; what is worn already is taken off.</summary>
    public void Try(string category, string id) => options[category] = Look.Parts.GetValueOrDefault(category) == id ? "" : id;

    /// <summary>Somebody else, in the clothes that the player has chosen for him before.</summary>
    public void Become(string bodyId) => (BodyId, options) = (bodyId, new(user.Customization.SpriteOptions));

    /// <summary>What there is to choose from in a category, in its order. Women wear men's hats too.</summary>
    public List<OstrelGearDefinition> Choices(string category)
    {
        var gear = user.Data.OstrelGear.Where(gear => (gear.Type == category || (category == "f_hat" && gear.Type == "hat")) && (gear.InShop || user.UnlockedOstrelGear.Contains(gear.ID)));
        if (category != OstrelGearDefinition.Body) return [.. gear.Where(piece => wardrobe.Find(piece.ID) is not null).OrderBy(static piece => piece.Order)];
        return [new() { ID = Globals.OstrelMale, Type = OstrelGearDefinition.Body }, new() { ID = Globals.OstrelFemale, Type = OstrelGearDefinition.Body }, .. gear.Where(_ => user.AreSkinsUnlocked).OrderBy(static skin => skin.Order)];
    }

    /// <summary>The whole look as the server is to keep it; null when nothing has changed.</summary>
    public CustomizationConfig? ToSave()
    {
        var worn = Worn(options);
        var changed = !worn.OrderBy(static part => part.Key).SequenceEqual(Worn(user.Customization.SpriteOptions).OrderBy(static part => part.Key));
        var saved = user.Customization.BodyId is { Length: > 0 } body ? body : Globals.OstrelMale;
        return !changed && BodyId == saved ? null : new() { BodyId = BodyId, SpriteOptions = changed ? worn : user.Customization.SpriteOptions };

        Dictionary<string, string> Worn(Dictionary<string, string> chosen)
        {
            var parts = new Dictionary<string, string>(AvatarLook.Resolve(BodyId, chosen, enemy: false, wardrobe).Parts);
            if (CanDress) parts[SkinKey] = chosen.GetValueOrDefault(SkinKey) ?? wardrobe.Colors[0].Name;
            return parts;
        }
    }
}
