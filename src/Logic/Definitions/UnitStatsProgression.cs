namespace Ostrel.Logic.Definitions;

/// <summary>The level tables of the cards, by rarity.</summary>
public sealed class UnitStatsProgression
{
    public Dictionary<string, Progression> Progressions { get; set; } = [];

    /// <summary>One rarity's tables; the entry of level L stands at position L - 1.</summary>
    public sealed class Progression
    {
        /// <summary>Copies that it takes to leave the level.</summary>
        public List<int> Copies { get; set; } = [];

        public List<int> Damage { get; set; } = [];
        public List<int> HP { get; set; } = [];

        /// <summary>Soft currency that it takes to leave the level.</summary>
        public List<int> SC { get; set; } = [];

        /// <summary>Stars at the level.</summary>
        public List<int> Evo { get; set; } = [];

        /// <summary>Player experience for leaving the level.</summary>
        public List<int> XpGain { get; set; } = [];
    }
}
