namespace Ostrel.Game.Ui.Rewards;

/// <summary>One thing that the player has received, as the chest shows it on a card.</summary>
public abstract record ChestRewardData
{
    /// <summary>The name of a card in the player's language, else what kind of thing it is.</summary>
    public required string Name { get; init; }

    /// <summary>How much or how many have come.</summary>
    public required int CardsCountObtained { get; init; }
}

/// <summary>Copies of a card.</summary>
public sealed record CardData : ChestRewardData
{
    public required string CardId { get; init; }

    public required string Rarity { get; init; }

    public required int Level { get; init; }

    public required int Stars { get; init; }

    /// <summary>Copies before; below 0 for a card that began with this reward.</summary>
    public required int CurrentCardCount { get; init; }

    public required int CardsNeededForLevelUp { get; init; }

    /// <summary>The player did not have the card before.</summary>
    public required bool New { get; init; }

    /// <summary>There is no further level.</summary>
    public required bool Maxed { get; init; }
}

/// <summary>Coins, gems or experience.</summary>
public sealed record ResourceData : ChestRewardData
{
    public const string Coin = "coin";
    public const string Gem = "gem";
    public const string Xp = "xp";

    /// <summary>What the player had before.</summary>
    public required int CurrentCount { get; init; }

    /// <summary>What he has now.</summary>
    public required int NewCount { get; init; }

    /// <summary>Experience that the next level takes; 0 for the others.</summary>
    public int CountNeeded { get; init; }
}

/// <summary>Something for the avatar to wear, or to be.</summary>
public sealed record GearData : ChestRewardData
{
    public const string Gear = "gear";

    public required OstrelGearDefinition Definition { get; init; }
}
