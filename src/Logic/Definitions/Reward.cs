using System.Text.Json.Serialization;

namespace Ostrel.Logic.Definitions;

/// <summary>What the player receives.</summary>
public sealed class Reward
{
    public int Soft { get; set; }
    public int Hard { get; set; }
    public int Trophies { get; set; }
    public int Experience { get; set; }

    /// <summary>Copies by unit id.</summary>
    public Dictionary<string, int> Units { get; set; } = [];

    public List<Card> LeveledCards { get; set; } = [];

    /// <summary>Gear ids.</summary>
    public List<string> OstrelGear { get; set; } = [];

    /// <summary>Whether there is anything to show; trophies alone do not count.</summary>
    [JsonIgnore]
    public bool HasReward =>
        Soft > 0 || Hard > 0 || Experience > 0 || Units.Count > 0 || LeveledCards.Count > 0 || OstrelGear.Count > 0;

    /// <summary>Adds the counts of <paramref name="extension"/> to <paramref name="source"/> and returns it.</summary>
    public static Dictionary<string, int> Add(Dictionary<string, int> source, Dictionary<string, int> extension)
    {
        foreach (var (id, count) in extension) source[id] = source.GetValueOrDefault(id) + count;
        return source;
    }

    /// <summary>Puts another reward into this one; trophies stay with the battle that brought them.</summary>
    public void Add(Reward other)
    {
        Soft += other.Soft;
        Hard += other.Hard;
        Experience += other.Experience;
        Add(Units, other.Units);
        LeveledCards.AddRange(other.LeveledCards);
        OstrelGear.AddRange(other.OstrelGear);
    }

    /// <summary>Adds copies of a card, at least one. Tables name no card where there is none.</summary>
    public void AddCard(string? unitId, int copies)
    {
        if (!string.IsNullOrEmpty(unitId)) Units[unitId] = Units.GetValueOrDefault(unitId) + Math.Max(1, copies);
    }

    public sealed class Card
    {
        public string Id { get; set; } = "";
        public int Count { get; set; }
        public int Level { get; set; }
    }
}
