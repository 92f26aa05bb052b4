/*
 * Turns ids and numbers from the game's data into text for the screen. Methods map an id to a text
 * key, through a switch, a table or string building, and ask an ITextManager for the text; several
 * of them end in a default key, a fallback text or an empty string when the id is unknown. The
 * longest path is GetPerkDescription: it picks one of two token tables, which read the perk's JSON
 * through Number, Percent and Gain, and fills the description with the result. The class keeps no
 * changing state but leans on Root for texts, player data and the decimal sign, so Root has to be
 * set up before such calls.
 */
using System.Globalization;
using System.Text.Json;
using Ostrel.Frame.Resources;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Ui;

/// <summary>What the game's ids are called, in the player's language. Where no texts are given, those of the root serve.</summary>
public static class TextUtils
{
    /// <summary>
    /// Each name serves twice, as the placeholder in a text and as the name of the sprite that
    /// replaces it. A name listed twice would make ToDictionary throw.
    /// </summary>
    private static readonly string[] TextIcons = ["ico_gems", "ico_coins", "ico_time"];

    /// <summary>
    /// Each entry is both the part looked for in a gear's type and, in capitals, the rest of its
    /// text key: "tshirt" leads to STR_TSHIRT. A new entry therefore needs a text of that name.
    /// </summary>
    private static readonly string[] GearKinds = ["hair", "hat", "shorts", "logo", "tshirt", "beard"];

    /// <summary>The first part that the chest's type contains names it.</summary>
    private static readonly (string Part, string Key)[] Chests =
    [
        ("free", "STR_CHEST_NAME_FREE_1"),
        ("silver", "STR_SILVER_CHEST"),
        ("golden", "STR_GOLDEN_CHEST"),
        ("giant", "STR_CHEST_NAME_MASSIVE"),
        ("supermagical", "STR_CHEST_NAME_ALMIGHTY"),
        ("magical", "STR_CHEST_NAME_MIGHTY"),
        ("clan", "STR_CHEST_NAME_CLAN"),
        ("xmas", "STR_CHEST_NAME_XMAS"),
        ("easter", "STR_CHEST_NAME_EASTER"),
        ("", "STR_CHEST_BRONZE_CHEST"),
    ];

    private static ITextManager Texts => Root.Instance.Text;

    /// <summary>A text that comes from the server may be the key of one.</summary>
    public static string Translate(string? text) => text?.StartsWith("STR_", StringComparison.Ordinal) == true ? Texts.GetText(text) : text ?? "";

    /// <summary>
    /// The order of the table decides: "supermagical" also contains "magical", so it has to be
    /// tried first. The last entry's empty part is contained in every string, so the search always
    /// finds something, and null or an unknown type ends as the bronze chest. Letter case counts.
    /// </summary>
    public static string GetChestType(string? chestType) =>
        Texts.GetText(Array.Find(Chests, chest => (chestType ?? "").Contains(chest.Part, StringComparison.Ordinal)).Key);

    /// <summary>
    /// The match is case-sensitive, and whatever is not listed is shown as a ranger.
    /// </summary>
    public static string GetUnitClass(string unitClass, ITextManager? texts = null) => (texts ?? Texts).GetText(unitClass switch
    {
        "Tank" => "STR_TANK",
        "Sorcerer" => "STR_SORCERER",
        "Fighter" => "STR_FIGHTER",
        "Wildcard" => "STR_WILDCARD",
        _ => "STR_RANGER",
    });

    /// <summary>
    /// The detour over the index gives an unknown rarity a readable name too, that of the first
    /// one, instead of a key without a text.
    /// </summary>
    public static string GetUnitRarity(string rarity, ITextManager? texts = null) => GetRarityByIndex(GetIndexByRarity(rarity), texts);

    /// <summary>
    /// An index past either end takes the nearest rarity. TokensOfOldPerk relies on this when it
    /// adds a bonus to a card that is already near the top.
    /// </summary>
    public static string GetRarityByIndex(int index, ITextManager? texts = null) =>
        (texts ?? Texts).GetText($"STR_{Rarities.All[Math.Clamp(index, 0, Rarities.All.Count - 1)].ToUpperInvariant()}");

    /// <summary>0 for Common and whatever is no rarity.</summary>
    public static int GetIndexByRarity(string rarity) => Rarities.IndexOf(rarity);

    /// <summary>
    /// Letter case does not matter here, and an unknown faction counts as villagers. The keys of
    /// MISC and YOKAI follow other patterns, so the key cannot simply be built from the id.
    /// </summary>
    public static string GetUnitFaction(string faction, ITextManager? texts = null) => (texts ?? Texts).GetText(faction.ToUpperInvariant() switch
    {
        "HORDE" => "STR_HORDE",
        "DWARVES" => "STR_DWARVES",
        "ELVES" => "STR_ELVES",
        "PIRATES" => "STR_PIRATES",
        "ROBOTS" => "STR_ROBOTS",
        "MISC" => "STR_MISC_FACTION",
        "DRAGONS" => "STR_DRAGONS",
        "YOKAI" => "STR_FACTION_NAME_YOKAI",
        _ => "STR_VILLAGERS",
    });

    /// <summary>What the player himself reads as his name, also before he has one.</summary>
    public static string OwnName => Root.User.Name is { Length: > 0 } name ? name : Texts.GetText("STR_YOU");

    /// <summary>What everybody reads as a player's name: whoever has not chosen one goes by his id.</summary>
    public static string GetPlayerName(UserInfo player) => player.Name.Length > 0 ? player.Name : player.Id;

    /// <summary>Empty for a spell without a name.</summary>
    public static string GetSpellName(string spellId, ITextManager texts) =>
        spellId is "Lightning" or "Freeze" or "Slow" or "Healing" or "Hurricane" or "Battlerage" or "FirePillar" or "GorvakAcid"
            ? texts.GetText($"STR_SPELLS_NAME_{spellId.ToUpperInvariant()}1")
            : "";

    /// <summary>
    /// The number in the key is the reason's position among the enum's names, which are sorted by
    /// value: the third gives STR_KICK_REASON2. A new reason with a value between others shifts the
    /// keys of those after it. An unknown name has position -1 and yields an empty string.
    /// </summary>
    public static string GetKickReason(string reason) =>
        Array.IndexOf(Enum.GetNames<KickFromClanRequest.KickReason>(), reason) is >= 0 and var number ? Texts.GetText($"STR_KICK_REASON{number}") : "";

    /// <summary>What a piece of the avatar's clothes is; a whole body has a name.</summary>
    public static string GetOstrelGearType(OstrelGearDefinition gear)
    {
        if (gear.Type == OstrelGearDefinition.Body) return GetOstrelName(gear.ID);
        // The type "skirt" covers trousers as well, so the id tells them apart. This must stay
        // apart from GearKinds, which knows no skirt and would give an empty string.
        if (gear.Type.Contains("skirt", StringComparison.Ordinal)) return Texts.GetText(gear.ID.Contains("skirt", StringComparison.Ordinal) ? "STR_SKIRT" : "STR_TROUSERS");
        return Array.Find(GearKinds, kind => gear.Type.Contains(kind, StringComparison.Ordinal)) is { } kind ? Texts.GetText($"STR_{kind.ToUpperInvariant()}") : "";
    }

    /// <summary>The name of a leader whom the game knows; whoever it does not know keeps his own.</summary>
    public static string GetOstrelName(string bodyId) =>
        Root.User.Data.EnemyOstrels.TryGetValue(bodyId, out var leader) ? Texts.GetText(leader.Name) : bodyId;

    /// <summary>Names differ by stars: the 1 in the key stands for their number.</summary>
    public static string GetUnitName(string nameKey, int stars, ITextManager? texts = null) =>
        GetTextOr(nameKey.Replace("1", $"{stars}", StringComparison.Ordinal), "STR_HERO_FALLBACK_NAME", texts ?? Texts);

    public static string GetUnitDescription(string key) => GetTextOr(key, "STR_HERO_FALLBACK_DESC", Texts);

    public static string GetPerkName(string key) => GetTextOr(key, "STR_SKILL_FALLBACK_NAME", Texts);

    /// <summary>
    /// The name is read from the first league listed under the arena, so the id must be known and
    /// its list must not be empty.
    /// </summary>
    public static string GetArenaName(string arenaId) => Texts.GetText(Root.User.Data.Leagues[arenaId][0].ArenaName);

    /// <summary>"Arena 6".</summary>
    /// <param name="leagueIndex">From 0.</param>
    public static string GetLeagueTitle(int leagueIndex) => Texts.GetText("STR_PVP_LEAGUE", "value", $"{leagueIndex + 1}");

    /// <summary>
    /// Order is written as it is, whereas GetLeagueTitle adds 1 to its index.
    /// </summary>
    public static string GetMissionName(Mission mission) => Texts.GetText("STR_MISSION", "value", $"{mission.Order}");

    /// <summary>What a perk does, with the numbers that hold in this world.</summary>
    public static string GetPerkDescription(PerkDefinition perk, string cardRarity, IData data, ITextManager? texts = null)
    {
        texts ??= Texts;
        // A perk without a construct has no numbers to fill in, so its description is used as it
        // stands.
        if (!data.PerkConstructs.TryGetValue(perk.Id, out var construct)) return texts.GetText(perk.Description);
        // A leading underscore in the id decides which table is asked. Both return null for a perk
        // they do not know.
        var tokens = perk.Id.StartsWith('_') ? TokensOfNewPerk(perk.Id, construct) : TokensOfOldPerk(perk.Id, cardRarity, construct, data, texts);
        var text = tokens is null ? "" : texts.GetText(perk.Description, tokens);
        // Without tokens, or when the filled text is empty, the description is tried again without
        // them, and the general fallback serves if its key has no text.
        return text.Length > 0 ? text : GetTextOr(perk.Description, "STR_SKILL_FALLBACK_DESC", texts);
    }

    public static string StrikeThrough(string text) => $"<s>{text}</s>";

    /// <summary>A little picture inside a text, its size in percent of the letters'.</summary>
    public static string GetTagForTextSprite(string iconName, int size) => $"<size={size}%><sprite name=\"{iconName}\"></size>";

    /// <summary>Placeholders that stand for a little picture in every text.</summary>
    public static Dictionary<string, string> GetPrecompiledTextTokens() =>
        TextIcons.ToDictionary(icon => icon, static icon => GetTagForTextSprite(icon, 150));

    /// <summary>"5x Twig".</summary>
    public static string GetCopies(int count, string name) => Texts.GetText("STR_COPIES", "count", $"{count}", "name", name);

    /// <summary>"1 234 567".</summary>
    public static string GetNumberWithSpacing(int number) => number is > -1000 and < 1000
        ? number.ToString(CultureInfo.InvariantCulture)
        : number.ToString("#,0", Numbers);

    /// <summary>How the player's language writes numbers: "1 234.5" or "1 234,5".</summary>
    public static NumberFormatInfo Numbers => new() { NumberGroupSeparator = " ", NumberDecimalSeparator = Texts.GetText("STR_DECIMAL_SIGN") };

    /// <summary>"banner.jpg" becomes "banner_German.jpg".</summary>
    public static string InsertBeforeSuffix(string what, string text) =>
        text.LastIndexOf('.') is >= 0 and var dot ? text.Insert(dot, what) : throw new ArgumentException($"Cannot insert {what} into {text} .Suffix not found");

    /// <summary>
    /// The key is checked before it is used, so a missing text shows a general one instead.
    /// </summary>
    private static string GetTextOr(string key, string otherwise, ITextManager texts) => texts.GetText(texts.HasText(key) ? key : otherwise);

    /// <summary>
    /// The result alternates placeholder names and their values, as GetText takes them. The names
    /// must match those in the perk's description.
    /// </summary>
    private static string[]? TokensOfNewPerk(string id, JsonElement perk)
    {
        // Ids go before types: a perk listed here never reaches the switch on its type below.
        switch (id)
        {
            // Ratio is a factor here and shown as a gain, so 1.25 becomes "25"; for _Explode1 the
            // same property is written as the plain number.
            case "_ArrowKnee": return ["counter", Number(perk, "Counter"), "ratio", Gain(perk, "Ratio")];
            case "_Poisoner" or "_Poisoner2": return ["duration", Number(perk, "Duration")];
            case "_Explode1": return ["ratio", Number(perk, "Ratio")];
            case "_Knockback1" or "_Knockback2" or "_Knockback3": return ["distance", Number(perk, "Distance")];
            case "_MindControl": return ["value", Number(perk, "Counter")];
        }

        return TypeOf(perk) switch
        {
            "StatusAttack" => ["counter", Number(perk, "Counter"), "duration", Number(perk, "Duration")],
            "AoEStatusOnDeath" => ["duration", Number(perk, "Duration")],
            "SelfStatusOnHealthLoss" => ["healthRatio", Percent(perk, "HealthRatio"), "duration", Number(perk, "Duration")],
            _ => null,
        };
    }

    private static string[]? TokensOfOldPerk(string id, string cardRarity, JsonElement perk, IData data, ITextManager texts)
    {
        switch (id)
        {
            // Maximum must be a whole number, as GetInt32 throws on a fraction; 3 is shown as
            // "300".
            case "In_the_zone": return ["value", $"{Part(0).GetProperty("Maximum").GetInt32() * 100}"];
            case "Needles1" or "Rocketeer1" or "Rocketeer2" or "Rocketeer3": return ["value", Number(Part(1), "Attacks")];
            case "Mentalist1" or "Mentalist2": return ["value", Number(Part(2), "Duration")];
            case "Resurrection1" or "Resurrection2": return ["value", Percent(Part(2), "HpRatio")];
            case "Execute" or "Execute_2": return ["value", Percent(Part(1), "HpTreshold")];
            // The value comes from the world's globals and not from the perk, so the text follows
            // a change there.
            case "Drummer1": return ["value", Percent(data.Globals.HasteFactor)];
            // The text names the spawned unit as it is called with one star.
            case "Spawner_1": return ["hero", GetUnitName(data.Units[Part(2).GetProperty("UnitId").GetString()!].Name, 1, texts)];
            case "ZombieMakerOnDeath": return ["count", Number(perk, "Count")];
            case "MassCurseOfLivingDead1" or "CurseOfLivingDead1": return ["count", Number(perk, "Counter")];
            case "ZombieCurse1" or "ZombieCurse2" or "ZombieCurse3" or "ZombieCurse4":
                // The bonus counts steps above the card's own rarity: a bonus of 1 on a Common
                // card, index 0, names the rarity at index 1. A sum beyond the last is clamped by
                // GetRarityByIndex.
                var rarity = Part(2).GetProperty("RarityBonus").GetInt32() + GetIndexByRarity(cardRarity);
                return ["count", Number(Part(2), "Count"), "rarity", GetRarityByIndex(rarity, texts)];
            // The coefficient is a factor, so 1 is taken off to show only the increase: 1.5
            // becomes "50".
            case "Enraged_Aura": return ["value", Percent(data.Globals.EnragedBonusDamageCoef - 1)];
        }

        // Bonus is a factor and goes through Gain, while Chance and Ratio are shares and go
        // through Percent. A StatusAttack without a Chance falls to null, and its description is
        // shown without tokens.
        return TypeOf(perk) switch
        {
            "FactionKiller" or "SizeKiller" or "StatusKiller" => ["value", Gain(perk, "Bonus")],
            "StatusAttack" when perk.TryGetProperty("Chance", out _) => ["value", Percent(perk, "Chance")],
            "Revenge" or "SelfRessurection" or "LifeLeech" or "RangedReduction" => ["value", Percent(perk, "Ratio")],
            "BouncingProjectile" => ["value", Number(perk, "Bounces")],
            "CriticalHit" => ["chance", Percent(perk, "Chance"), "bonus", Gain(perk, "Bonus")],
            _ => null,
        };

        // Counts from 0. It throws if the perk has no Composition or too few parts, so use it only
        // for ids whose data is built that way.
        JsonElement Part(int index) => perk.GetProperty("Composition")[index];
    }

    /// <summary>
    /// A missing type gives null, which matches no case and so leads to the description without
    /// tokens.
    /// </summary>
    private static string? TypeOf(JsonElement perk) => perk.TryGetProperty("Type", out var type) ? type.GetString() : null;

    /// <summary>
    /// The property is required: GetProperty throws when it is missing. The default format does not
    /// group thousands, so only the decimal sign of Numbers shows.
    /// </summary>
    private static string Number(JsonElement perk, string key) => perk.GetProperty(key).GetSingle().ToString(Numbers);

    private static string Percent(JsonElement perk, string key) => Percent(perk.GetProperty(key).GetSingle());

    /// <summary>1.25 times as much is 25 percent more.</summary>
    private static string Gain(JsonElement perk, string key) => Percent(perk.GetProperty(key).GetSingle() - 1);

    /// <summary>
    /// Rounds to half percents: 0.333 gives 66.6, rounded to 67 and halved to 33.5. This also
    /// removes float noise, such as what is left of 1.1 after Gain takes off 1. The percent sign is
    /// not added.
    /// </summary>
    private static string Percent(float ratio) => (MathF.Round(ratio * 200) / 2).ToString(Numbers);
}
