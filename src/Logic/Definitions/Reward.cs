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

    public sealed class Card
    {
        public string Id { get; set; } = "";
        public int Count { get; set; }
        public int Level { get; set; }
    }
}
