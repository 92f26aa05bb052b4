namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>A timed event.</summary>
public sealed class LiveOpsEvent
{
    // The types of events that have rules of their own.
    public const string SoloGrind = "SoloGrind";
    public const string BeatThemUp = "BeatThemUp";
    public const string Hunter = "Hunter";
    public const string DungeonLoot = "DungeonLoot";

    public string EventId { get; set; } = "";
    public string EventType { get; set; } = "";
    public string EventSkin { get; set; } = "";
    public string Icon { get; set; } = "";

    /// <summary>What falls in its battles: a drawing of Sprites/Battle/Loot.</summary>
    public string? Loot { get; set; }

    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public string WaitingDescription { get; set; } = "";

    /// <summary>How entering is restricted; a period is <see cref="HourPeriod"/> hours long.</summary>
    public string RestrictionMode { get; set; } = "";

    public int HourPeriod { get; set; }
    public int HourLimit { get; set; }
    public int MaxStamina { get; set; }

    /// <summary>Milliseconds to regain one stamina; seconds in the document.</summary>
    public int StaminaReplenish { get; set; }

    public int StaminaCost { get; set; }
    public int RefreshCostHc { get; set; }
    public int RefreshCostSc { get; set; }
    public int EntryFeeSc { get; set; }
    public int EntryFeeHc { get; set; }
    public List<LiveOpsEventTier>? RewardTiers { get; set; }
    public List<string>? MissionIds { get; set; }

    /// <summary>What the hunters are lent for as long as they hunt.</summary>
    public string? HunterPerk { get; set; }

    public List<Cost>? SkippingCosts { get; set; }
    public List<LadderRewards>? LadderRewards { get; set; }

    /// <summary>Points are a score; in other events they count the steps that are done.</summary>
    public bool CountsScore => EventType is BeatThemUp or Hunter;

    /// <summary>Loot is drawn for tickets; otherwise each draw has its price, and nothing is drawn twice.</summary>
    public bool TakesTickets => RestrictionMode == "Tickets";

    /// <summary>With so many points everything is reached.</summary>
    public int GetMaxPoints() => RewardTiers is [.., var last] ? last.Points : 0;

    /// <summary>What it costs to skip a step; null: it cannot be skipped.</summary>
    public Cost? FindSkippingCost(int step) => SkippingCosts?.ElementAtOrDefault(step) is { } cost ? Cost.GemsOrCoins(cost.Hard, cost.Soft) : null;

    /// <summary>The price of all stamina; nothing where it is not for sale.</summary>
    public Cost GetRefillCost() => Cost.GemsOrCoins(RefreshCostHc, RefreshCostSc);

    // Where a player stands. Points and the tier claimed last (-1 for none) are as the profile has them.

    /// <summary>Which battle of the event comes next: a scored one is played over and over, the others one after the other.</summary>
    public int GetStep(int points) => CountsScore ? 0 : points;

    /// <summary>The last gate reached, or none.</summary>
    public static TPhase? GetPhase<TPhase>(IEnumerable<TPhase> phases, int points) where TPhase : class, IEventPhase =>
        phases.Where(phase => phase.PointLimit <= points).MaxBy(static phase => phase.PointLimit);

    /// <summary>The stamina with all that has come back by now, and since when the next one is on its way.</summary>
    public (int Stamina, long Since) GetStamina(int stamina, long since, long now)
    {
        if (StaminaReplenish <= 0) return (Math.Min(MaxStamina, stamina), since);
        var regained = Math.Max(0, now - since) / StaminaReplenish;
        return stamina + regained >= MaxStamina ? (MaxStamina, now) : ((int)(stamina + regained), since + regained * StaminaReplenish);
    }

    /// <summary>How many reward tiers are earned, and how much of the way to the next one is done: from 0 to less than 1.</summary>
    public (int Tiers, float Part) GetEarned(int points)
    {
        var tiers = RewardTiers ?? [];
        var earned = tiers.Count(tier => tier.Points <= points);
        if (earned == tiers.Count) return (earned, 0);
        var from = earned > 0 ? tiers[earned - 1].Points : 0;
        return (earned, (float)(points - from) / (tiers[earned].Points - from));
    }

    /// <summary>The lowest reward tier that is earned and not claimed yet, or -1. Loot is the player's as soon as it is drawn.</summary>
    public int GetTierToClaim(int points, int claimedTier) => EventType == DungeonLoot ? -1 :
        RewardTiers?.FindIndex(Math.Clamp(claimedTier + 1, 0, RewardTiers.Count), tier => points >= tier.Points) ?? -1;

    /// <summary>The player has every reward: no battle and no draw would bring another.</summary>
    public bool IsComplete(int points, int claimedTier) =>
        !CountsScore && !TakesTickets && points >= GetMaxPoints() && GetTierToClaim(points, claimedTier) < 0;

    /// <summary>In events that give their rewards in any order, <paramref name="claimedTiers"/> holds a bit for each.</summary>
    public static bool IsTierClaimed(int tier, int claimedTiers) => claimedTiers >= 0 && (claimedTiers & 1 << tier) > 0;

    /// <summary>What the next draw of loot costs: each has its own price.</summary>
    public Cost GetLootPrice(int points) => !TakesTickets && RewardTiers?.ElementAtOrDefault(points) is { } tier ? Cost.GemsOrCoins(tier.PriceHC, tier.PriceSC) : new();

    /// <summary>
    /// A prize as it is for somebody with this wardrobe. In place of what hangs there already comes what the dearest draw costs, so
    /// that no draw is ever a loss, or its own price where nothing is paid for draws.
    /// </summary>
    public LiveOpsPrize GetPrize(LiveOpsPrize prize, List<string> wardrobe, List<OstrelGearDefinition> gear)
    {
        if (!wardrobe.Contains(prize.GearId ?? "") || gear.Find(piece => piece.ID == prize.GearId) is not { } owned) return prize;
        var dearest = GetLootPrice((RewardTiers?.Count ?? 0) - 1);
        return dearest is { Soft: 0, Hard: 0 } ? prize.WithMoneyForGear(owned.SC, owned.HC) : prize.WithMoneyForGear(dearest.Soft, dearest.Hard);
    }

    /// <summary>The reward tier that follows the claimed one (-1 for none claimed); the last stays in force.</summary>
    public LiveOpsEventTier? GetTierInForce(int claimedTier) =>
        RewardTiers is { Count: > 0 } tiers ? tiers[Math.Min(claimedTier + 1, tiers.Count - 1)] : null;
}

/// <summary>What an event gives, be it for points or for a place on its leaderboard.</summary>
public abstract class LiveOpsPrize
{
    public int SC { get; set; }
    public int HC { get; set; }
    public string? ChestId { get; set; }
    public string? CardId { get; set; }
    public int CardAmount { get; set; }
    public string? GearId { get; set; }

    internal LiveOpsPrize WithMoneyForGear(int soft, int hard)
    {
        var prize = (LiveOpsPrize)MemberwiseClone();
        (prize.GearId, prize.SC, prize.HC) = (null, SC + soft, HC + hard);
        return prize;
    }
}

public sealed class LiveOpsEventTier : LiveOpsPrize
{
    public int Points { get; set; }
    public float DropChance { get; set; }
    public int PriceHC { get; set; }
    public int PriceSC { get; set; }

    /// <summary>Ids of the units that hunt in this tier, separated by commas.</summary>
    public string? HunterId { get; set; }

    public List<string> GetHunterIds() => [.. (HunterId ?? "").Split(',')];
}

/// <summary>What the places of a band of the leaderboard receive.</summary>
public sealed class LadderRewards : LiveOpsPrize
{
    public int Top { get; set; }
    public int From { get; set; }
}

/// <summary>A mission of an event, as the document has it; <see cref="Mission"/> is what battles use.</summary>
public sealed class EventMission
{
    public string Id { get; set; } = "";
    public int Order { get; set; }
    public string? Type { get; set; }
    public bool UseGenerator { get; set; }
    public int TeamPower { get; set; }
    public int MaxTeamPower { get; set; }
    public string? CustomSetings { get; set; }

    /// <summary>Seconds until the storm, in a battle against a script that counts no score.</summary>
    public int EnrageTimer { get; set; }

    public string? ChestType { get; set; }
    public int SkipCostSC { get; set; }
    public int SkipCostHC { get; set; }
}
