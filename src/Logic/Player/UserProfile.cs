namespace Ostrel.Logic.Player;

/// <summary>
/// The player's record as the server last told it. Updates replace whole sub-records; what no update has filled yet is
/// empty or absent. Times are milliseconds of the local clock.
/// </summary>
public sealed class UserProfile
{
    /// <summary>The login key.</summary>
    public string Key { get; set; } = "";

    public string Name { get; set; } = "";

    /// <summary>The public player id.</summary>
    public string Id { get; set; } = "";

    public bool Vip { get; set; }
    public bool VipAutoRenew { get; set; }
    public CustomizationConfig Customization { get; set; } = new();
    public int Level { get; set; }

    /// <summary>Experience inside the level.</summary>
    public int CurrentXp { get; set; }

    public int SoftCurrency { get; set; }
    public int HardCurrency { get; set; }

    /// <summary>The last reward that may be doubled.</summary>
    public Reward? DoublableReward { get; set; }

    /// <summary>By arena, as the two league maps are.</summary>
    public Dictionary<string, int>? Trophies { get; set; }

    public Dictionary<string, int>? LeagueIndexes { get; set; }
    public Dictionary<string, int>? HighestLeagueIndexes { get; set; }
    public string? ClanKey { get; set; }
    public long NextClanCardRequestTimeStamp { get; set; }
    public long DailyDonationTimestamp { get; set; }
    public Dictionary<string, int> DailyDonations { get; set; } = [];
    public Progress Progress { get; set; } = new();
    public CardTeams Cards { get; set; } = new();
    public int TeamPower { get; set; }
    public int LastUnitId { get; set; } = 1;
    public UserInfo? CurrentPvpTarget { get; set; }
    public UserInbox? Inbox { get; set; }
    public List<TimedUserEffect> TimedEffects { get; set; } = [];

    /// <summary>Running cooldowns.</summary>
    public List<TimedUserEffect> TimedLocks { get; set; } = [];

    public QuestProgress? QuestProgress { get; set; }
    public AnalyticsData? AnalyticsData { get; set; }
    public List<string>? UnlockedOstrelGear { get; set; }
    public Offers Offers { get; set; } = new();
    public List<ChestSlot> ChestSlots { get; set; } = [];
    public int ConsumedAds { get; set; }
    public int AdWatchesAvailable { get; set; }

    /// <summary>Promotion codes already used.</summary>
    public List<string>? Promocodes { get; set; }

    public List<ActiveLiveOpsEvent> LiveOpsEvents { get; set; } = [];
    public Dictionary<LiveOpsBooster.BoosterTypes, LiveOpsBooster> LiveOpsBoosters { get; set; } = [];

    /// <summary>Tutorial part to whether it is done.</summary>
    public Dictionary<string, bool> Tutorial { get; set; } = [];

    public string? SubscriptionToken { get; set; }
}
