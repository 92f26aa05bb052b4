/*
 * Gives typed access by key to one JSON element. The typed reads all come down to Required, which
 * asks Has first, so a key whose value is JSON null counts as missing everywhere. Filter can draw
 * on a second key of the same record, and Members wraps the elements of an array as records of
 * their own.
 */
using System.Text.Json;

namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

/// <summary>One perk, or one part of a composed perk, as the definitions have it. A key without a fallback must be there.</summary>
public sealed class PerkRecord(JsonElement json)
{
    public float Float(string key) => Required(key).GetSingle();

    /// <summary>
    /// The fallback covers only a missing or null key; a value of the wrong kind still throws.
    /// </summary>
    public float Float(string key, float fallback) => Has(key) ? Float(key) : fallback;

    /// <summary>A fraction is rounded, halves to the even number.</summary>
    public int Int(string key) => checked((int)Math.Round(Required(key).GetDouble()));

    public int Int(string key, int fallback) => Has(key) ? Int(key) : fallback;

    public bool Bool(string key) => Required(key).GetBoolean();

    public bool Bool(string key, bool fallback) => Has(key) ? Bool(key) : fallback;

    /// <summary>
    /// GetString gives null only for a JSON null, which Required has already refused.
    /// </summary>
    public string Text(string key) => Required(key).GetString()!;

    public string Text(string key, string fallback) => Has(key) ? Text(key) : fallback;

    public UnitStatuses Status(string key) => Name<UnitStatuses>(key);

    /// <summary>
    /// Null means no status was given; an unknown name still throws.
    /// </summary>
    public UnitStatuses? OptionalStatus(string key) => Has(key) ? Status(key) : null;

    public SkillEvents Event(string key) => Name<SkillEvents>(key);

    /// <summary>Whose units are meant; the opponent's unless the perk says "Same".</summary>
    public RelativeSides Side(string key) =>
        Text(key, "") == nameof(RelativeSides.Same) ? RelativeSides.Same : RelativeSides.Opposite;

    /// <summary>Which units are meant, or none for all.</summary>
    public FilterCondition? Filter(string key) => Text(key, "") switch
    {
        "" => null,
        "Unit" => new FilterUnitOnly(),
        "MobileUnit" => new FilterConditionMobile(),
        "RangedUnit" => new FilterIsRangedUnit(),
        "Aggressive" => new FilterConditionAggresive(),
        "Wounded" => new FilterConditionWounded(),
        "ProjectileBlocker" => new FilterProjectileBlocker(),
        "UnitHealth" => new FilterUnitHealth(Float("HealthLevel")),
        "NoEnemyInRange" => new FilterNoEnemyInRange(1),
        var name when name.StartsWith("NoEnemyInRange", StringComparison.Ordinal) && name.Contains('%') =>
            new FilterNoEnemyInRange(FirstNumber(name) / 100f),
        var name => throw new NotSupportedException($"filter : {name}"),
    };

    /// <summary>
    /// Takes the first unbroken run of digits: "NoEnemyInRange50%" gives 50, which Filter turns
    /// into 0.5. Without a digit, Parse throws.
    /// </summary>
    private static int FirstNumber(string text) =>
        int.Parse(string.Concat(text.SkipWhile(c => !char.IsAsciiDigit(c)).TakeWhile(char.IsAsciiDigit)));

    public IEnumerable<PerkRecord> Members(string key) => Required(key).EnumerateArray().Select(member => new PerkRecord(member));

    /// <summary>
    /// The kind is checked first because TryGetProperty throws on anything but an object.
    /// </summary>
    public bool Has(string key) => json.ValueKind == JsonValueKind.Object &&
        json.TryGetProperty(key, out var value) && value.ValueKind != JsonValueKind.Null;

    private JsonElement Required(string key) =>
        Has(key) ? json.GetProperty(key) : throw new FormatException($"\"{key}\" is missing.");

    /// <summary>
    /// TryParse ignores spaces around a name, so the result is turned back into text and compared:
    /// " Stealth" parses, but comes back as "Stealth" and is refused.
    /// </summary>
    private T Name<T>(string key) where T : struct, Enum =>
        Enum.TryParse<T>(Text(key), out var value) && value.ToString() == Text(key) ? value
            : throw new FormatException($"\"{key}\" is \"{Text(key)}\", which is not one of {typeof(T).Name}.");

    public override string ToString() => json.ToString();
}
