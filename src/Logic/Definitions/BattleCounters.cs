namespace Ostrel.Logic.Definitions;

/// <summary>Event points for damage.</summary>
public sealed class BattleDamageCounter
{
    public bool Enabled { get; set; }
    public bool CountUnits { get; set; }
    public bool CountPlayer { get; set; }
    public List<int>? DamageTiers { get; set; }
}

/// <summary>Event points for hits by the event's hunters.</summary>
public sealed class BattleHunterCounter
{
    public bool Enabled { get; set; }

    /// <summary>Points by rarity of the unit that was hit, Common first.</summary>
    public List<int>? RarityPoints { get; set; }

    /// <summary>
    /// The points of one hit. The hunters are those of the tier that was in force when the battle began
    /// (<see cref="Campaign.LiveOpsEvent.GetTierInForce"/>, <see cref="Campaign.LiveOpsEventTier.GetHunterIds"/>); none without an event.
    /// </summary>
    /// <param name="rarity">Of the target, 0 for Common.</param>
    public int GetScore(IReadOnlyCollection<string>? hunterIds, string attackerId, int rarity) =>
        hunterIds?.Contains(attackerId) == true && RarityPoints is not null ? RarityPoints.ElementAtOrDefault(rarity) : 0;
}
