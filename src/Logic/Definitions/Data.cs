/*
 * Holds the whole game world in memory as one object, with many of its tables looked up by string
 * id. DbConverter.Convert creates it, sets the tables in an object initializer and then edits some
 * of them in place: unit types join Keywords, the default CustomSettings row is rebuilt and event
 * stamina values are scaled. Until that method returns, the contents are only partly ready. Apart
 * from PartyTemplates, the tables start out empty and not null, so code can enumerate a fresh
 * instance without null checks.
 */
using System.Text.Json;
using Ostrel.Logic.Definitions.Ai;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Definitions;

/// <summary>The world as the converter fills it; the game reads it as <see cref="IData"/>.</summary>
public sealed class Data : IData
{
    /// <summary>
    /// Runs before an object initializer assigns any table, so DBUtils receives an instance whose
    /// tables are still the empty defaults. Whatever it derives from them has to be read later, not
    /// while it is being constructed.
    /// </summary>
    public Data() => Utils = new DBUtils(this);

    public string Version { get; set; } = "";
    public Globals Globals { get; set; } = new([]);
    public DbDictionary<string, JsonElement> PerkConstructs { get; set; } = [];
    public List<StartingGearItem> StartingGear { get; set; } = [];
    public DbDictionary<string, UnitDefinition> Units { get; set; } = [];
    public DbDictionary<string, Mission> Missions { get; set; } = [];
    public List<List<ProgressTile>> MapProgress { get; set; } = [];
    public ScriptedAIDb AiDb { get; set; } = new();
    public List<UserLevelDefinition> UserLevels { get; set; } = [];
    public UnitStatsProgression UnitStats { get; set; } = new();
    public DbDictionary<string, SpellDefinition> Spells { get; set; } = [];
    public DbDictionary<string, FactionDefinition> Factions { get; set; } = [];
    public DbDictionary<string, PerkDefinition> Perks { get; set; } = [];
    public DbDictionary<string, List<StoreItem>> StoreItems { get; set; } = [];
    public DbDictionary<string, List<StorePackage>> StorePackages { get; set; } = [];
    public DbDictionary<string, QuestDefinition> Quests { get; set; } = [];
    /// <summary>
    /// A plain Dictionary, so a missing arena does not raise the DetailedKeyNotFoundException that
    /// DbDictionary throws. The converter sorts each list by Start.
    /// </summary>
    public Dictionary<string, List<LeagueDefinition>> Leagues { get; set; } = [];
    public List<PvpMissionReward> PvpMissionRewards { get; set; } = [];
    public DBUtils Utils { get; }
    public DbDictionary<string, SlotChestDefinition> SlotChests { get; set; } = [];
    public DbDictionary<string, List<string>> SlotChestProgression { get; set; } = [];
    public DbDictionary<string, List<string>> ChestChain { get; set; } = [];
    public List<TutorialStep> TutorialFlow { get; set; } = [];
    public DbDictionary<string, List<CumulativeCost>> CumulativeCosts { get; set; } = [];
    public DbDictionary<string, EnemyOstrelDefinition> EnemyOstrels { get; set; } = [];
    public List<MapLeagueRewards> MapLeagueRewards { get; set; } = [];
    public DbDictionary<string, MissionRewards> SpecialMissionRewards { get; set; } = [];
    public DbDictionary<string, MissionRewardOverride> OverrideChests { get; set; } = [];
    public DbDictionary<int, LeagueEnergyCoefs> AIEnergyCoefs { get; set; } = [];
    public DbDictionary<int, List<LeagueUnlock>> LeagueUnlocks { get; set; } = [];
    public DbDictionary<string, List<SpeedTextLabel>> SpeedTexts { get; set; } = [];
    public DbDictionary<string, InviteTaskDefinition> InviteTasks { get; set; } = [];
    public List<OstrelGearDefinition> OstrelGear { get; set; } = [];
    public DbDictionary<string, List<string>> Keywords { get; set; } = [];
    public List<KeywordSequence> KeywordSequences { get; set; } = [];
    /// <summary>
    /// Stays null when the document has no such table, whereas the converter turns other absent
    /// optional tables into empty ones. Readers must check for null here.
    /// </summary>
    public List<KeywordPartyTemplate>? PartyTemplates { get; set; }
    public RandomDecks RandomDecks { get; set; } = new();
    public DbDictionary<string, CustomSettings> CustomSettings { get; set; } = [];
    public DbDictionary<string, LiveOpsEvent> LiveOpsEvents { get; set; } = [];
    public List<ClanChestTier> ClanChestTiers { get; set; } = [];
    public DbDictionary<string, ClanDonationDefinition> ClanDonations { get; set; } = [];
    public DbDictionary<string, List<EventMission>> LiveOpsMissions { get; set; } = [];
    public EnvDb Env { get; set; } = new();

    /// <summary>What the formulas need beyond <see cref="IData"/>: the draws of each chest and their card lists.</summary>
    public DbDictionary<string, List<ChestItemList>> ChestContent { get; set; } = [];

    public DbDictionary<string, ItemListInfo> ItemListDefs { get; set; } = [];
}
