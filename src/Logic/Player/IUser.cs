using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Player;

/// <summary>The player as screens and battles read it. What the server has not sent yet reads as empty.</summary>
public interface IUser
{
    string Name { get; }
    string Id { get; }
    bool Vip { get; }
    bool VipAutoRenew { get; }

    /// <summary>What the player can ask of the server.</summary>
    INetActions Actions { get; }

    CustomizationConfig Customization { get; }
    IUserEvents Events { get; set; }
    IData Data { get; }
    int SoftCurrency { get; }
    int HardCurrency { get; }
    int Level { get; }

    /// <summary>Experience inside the level, of <see cref="XpToNextLevel"/>.</summary>
    int CurrentXp { get; }

    int XpToNextLevel { get; }

    /// <summary>By arena, as the two league maps are.</summary>
    Dictionary<string, int> Trophies { get; }

    Dictionary<string, int> LeagueIndexes { get; }
    Dictionary<string, int> HighestLeagueIndexes { get; }

    /// <summary>Empty or absent without a clan.</summary>
    string? ClanKey { get; }

    /// <summary>When the clan can be asked for cards again, in Unix milliseconds.</summary>
    long NextClanCardRequestTimeStamp { get; }

    /// <summary>When the day began in which the player's donations are counted.</summary>
    long DailyDonationTimestamp { get; }

    /// <summary>By rarity.</summary>
    Dictionary<string, int> DailyDonations { get; }

    List<TimedUserEffect> TimedEffects { get; }
    List<TimedUserEffect> TimedLocks { get; }

    /// <summary>The owned cards by id.</summary>
    DbDictionary<string, CardInfo> Cards { get; }

    UserInfo? CurrentPvpTarget { get; }
    UserInbox Inbox { get; }
    QuestProgress QuestProgress { get; }
    int TeamCount { get; }

    /// <summary>The team slot by slot, null for an empty one.</summary>
    List<CardInfo?> GetTeam(int index);

    CardTeams Teams { get; }
    int GetFinishedMissionCount();
    bool IsMissionFinished(string missionId);

    /// <summary>Whether a card has the copies for its next level; the price does not count.</summary>
    bool HasHeroReadyToLevelUp(bool currentTeamOnly);

    Progress Progress { get; }

    /// <summary>The rules of the map for this player.</summary>
    Campaign Campaign { get; }

    /// <summary>The missions of the region that the player has reached.</summary>
    MapProgress GetMapProgress();

    MapProgress GetMapProgress(int league, int region);

    /// <summary>Forgets the login on this device.</summary>
    void ResetProgress();

    bool CanPay(Cost cost);

    /// <summary>Null for a quest without progress.</summary>
    QuestProgress.ProgressData? GetQuestProgress(string questId);

    Offers Offers { get; }

    /// <summary>The last reward that may be doubled.</summary>
    Reward? DoublableReward { get; }

    List<string> UnlockedOstrelGear { get; }
    List<ChestSlot> ChestSlots { get; }
    int ConsumedAds { get; }
    List<string> Promocodes { get; }

    /// <summary>The completed mission farthest along the map, or the empty text.</summary>
    string GetHighestMissionReached();

    /// <summary>The events that run or are being wound up.</summary>
    List<ActiveLiveOpsEvent> LiveOpsEvents { get; }

    LiveOpsBooster? GetLiveOpsBooster(LiveOpsBooster.BoosterTypes type);

    /// <summary>Tutorial part to whether it is done.</summary>
    Dictionary<string, bool> Tutorial { get; }

    string? SubscriptionToken { get; }
    string MainArena { get; }

    /// <summary>The arena whose league decides what chests hold.</summary>
    string ChestProgressionArena { get; }
}

/// <summary>The player as the local request handlers change it before the server confirms.</summary>
public interface IEditableUser
{
    IData Data { get; }
    UserProfile Profile { get; }
    bool AddCountToUnit(CardInfo card, int count);

    /// <summary>Spends the copies and the price of the card's level, lifts it by one and returns the experience gained.</summary>
    int LevelUpCard(CardInfo card);

    bool CanPay(Cost cost);
    void Pay(Cost cost);
    int RandomInt(int range);
    float RandomFloat();
    void AddXp(int amount);
}
