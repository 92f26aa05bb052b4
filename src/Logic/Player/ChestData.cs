using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Player;

/// <summary>What a chest or reward screen shows.</summary>
public sealed class ChestData
{
    /// <summary>The name under which screens hand it over.</summary>
    public const string Key = "ChestData";

    /// <summary>Copies by unit id.</summary>
    public Dictionary<string, int> Drops { get; set; } = [];

    public List<Reward.Card> LeveledCards { get; set; } = [];
    public List<string> OstrelGear { get; set; } = [];

    /// <summary>The type of chest whose picture is shown.</summary>
    public string? ChestVisual { get; set; }

    /// <summary>The key of what stands above it; without one, the chest's own name.</summary>
    public string? Title { get; set; }

    public int UserXp { get; set; }
    public int SC { get; set; }
    public int HC { get; set; }
    public int Trophies { get; set; }
    public int SlotId { get; set; }
    public int ChestStars { get; set; }

    public ChestData() { }

    /// <summary>Shares the reward's cards and gear.</summary>
    public ChestData(Reward? reward, string? chestType)
    {
        ChestVisual = chestType;
        if (reward is null) return;
        SC = reward.Soft;
        HC = reward.Hard;
        Drops = reward.Units;
        UserXp = reward.Experience;
        OstrelGear = reward.OstrelGear;
        LeveledCards = reward.LeveledCards;
    }

    /// <summary>What the reply to a finished battle or event step brought; nothing for any other reply.</summary>
    public static ChestData CreateData(ActionResponse? response) => response switch
    {
        FinishMissionResponse mission => new(mission.Reward, mission.ChestType),
        FinishPvpMissionResponse pvp => new(pvp.Reward, pvp.ChestType) { SlotId = pvp.SlotId, Trophies = pvp.Trophies },
        FinishEventMissionResponse mission => new(mission.Reward, mission.ChestType),
        ClaimLiveOpsRewardResponse claim => new(claim.Reward, null),
        SkipLiveOpsStepResponse skip => new(skip.Reward, null),
        _ => new(),
    };
}
