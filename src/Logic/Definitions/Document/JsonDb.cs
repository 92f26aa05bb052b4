/*
 * Receives the world document that WorldFolder.Join puts together: each property takes the table
 * whose name matches its own, in any letter case, and a table without a property is skipped. A
 * table that the document lacks leaves its property null, so whoever takes the tables over must
 * handle null. WorldJson sets values through the hidden field behind an auto-property and passes
 * over a property that has none, so a table added here must be a plain auto-property.
 */
using System.Text.Json;
using Ostrel.Logic.Definitions.Ai;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>
/// The world document, table by table. It lives for one load: <see cref="DbConverter"/> moves its tables into
/// <see cref="Data"/>, where the game reads them.
/// </summary>
public sealed class JsonDb
{
    /// <summary>
    /// WorldFolder writes this last, because it appends the first eight hex digits of a digest over
    /// the tables already written: a version 1.4 arrives in the form 1.4-3fa9c01b.
    /// </summary>
    public string? Version { get; set; }
    public List<ABRemap>? AbRemaps { get; set; }
    /// <summary>
    /// The rows stay raw JSON, so the converters check nothing inside them, and a wrong value there
    /// is not refused while the document is read.
    /// </summary>
    public DbDictionary<string, JsonElement>? PerkConstructs { get; set; }
    public DbDictionary<string, FactionDefinition>? Factions { get; set; }
    /// <summary>
    /// Where two files of the table give the same key, WorldFolder joins their lists instead of
    /// refusing them: three rows in one and two in the other make five.
    /// </summary>
    public DbDictionary<string, List<MinionSpawn>>? MissionMinions { get; set; }
    public DbDictionary<string, PveMission>? Missions { get; set; }
    public DbDictionary<string, PvpMission>? PvpMissions { get; set; }
    public DbDictionary<string, List<EventMission>>? LiveOpsMissions { get; set; }
    public List<List<ProgressTile>>? MapProgress { get; set; }
    public DbDictionary<string, PerkDefinition>? Perks { get; set; }
    public DbDictionary<string, EnemyOstrelDefinition>? EnemyOstrels { get; set; }
    public StatsProgression? UnitStatsProgression { get; set; }
    public DbDictionary<string, UnitAttributes>? Minions { get; set; }
    public DbDictionary<string, List<UnitPerk>>? MinionPerks { get; set; }
    public List<UserLevelDefinition>? UserProgression { get; set; }
    /// <summary>
    /// Entries are told apart only by position. If the list is split over files, the ordinal order
    /// of the file names decides it, and 10.json comes before 2.json.
    /// </summary>
    public List<int>? UserHealth { get; set; }
    public DbDictionary<string, List<CumulativeCost>>? CumulativeCosts { get; set; }
    public DbDictionary<string, SpellDefinition>? Spells { get; set; }
    public List<StartingGearItem>? StartingGear { get; set; }
    /// <summary>
    /// TextConverter lets a setting be written as text, number or flag, and each arrives as text:
    /// 0.5 becomes "0.5". The Globals constructor takes texts and sorts the numbers out again.
    /// </summary>
    public DbDictionary<string, string>? Globals { get; set; }
    public DbDictionary<string, List<StoreItem>>? StoreItems { get; set; }
    public DbDictionary<string, List<StorePackage>>? StorePackages { get; set; }
    public DbDictionary<string, QuestDefinition>? Quests { get; set; }
    public DbDictionary<string, List<SeasonalReward>>? SeasonRewards { get; set; }
    public List<LeagueDefinition>? Leagues { get; set; }
    public List<PvpMissionReward>? PvpMissionRewards { get; set; }
    public DbDictionary<string, List<OverrideTeamUnit>>? OverrideTeams { get; set; }
    public List<TutorialStep>? TutorialFlow { get; set; }
    public List<MapLeagueRewards>? MapLeagueRewards { get; set; }
    public DbDictionary<string, MissionRewards>? SpecialMissionRewards { get; set; }
    public DbDictionary<string, MissionRewardOverride>? OverrideChests { get; set; }
    /// <summary>
    /// Keys are whole numbers written as JSON names. "3" is accepted, while "3.5" is refused,
    /// because keys are not rounded as values are.
    /// </summary>
    public DbDictionary<int, LeagueEnergyCoefs>? AIEnergyCoefs { get; set; }
    public DbDictionary<string, List<LeagueUnlock>>? LeagueUnlocks { get; set; }
    public EnvDb? Env { get; set; }
    public TimingDb? TimingDb { get; set; }
    public ScriptedAIDb? Ai { get; set; }
    public DbDictionary<string, List<SpeedTextLabel>>? SpeedTexts { get; set; }
    public DbDictionary<string, InviteTaskDefinition>? Invites { get; set; }
    public List<OstrelGearDefinition>? OstrelGear { get; set; }
    public DbDictionary<string, SlotChestDefinition>? ChestDefs { get; set; }
    public DbDictionary<string, List<ChestItemList>>? ChestContent { get; set; }
    public DbDictionary<string, List<string>>? ChestProgression { get; set; }
    public DbDictionary<string, List<string>>? ChestChain { get; set; }
    public DbDictionary<string, List<string>>? Keywords { get; set; }
    public List<KeywordSequence>? KeywordSequences { get; set; }
    public List<KeywordPartyTemplate>? PartyTemplates { get; set; }
    public DbDictionary<string, LiveOpsEvent>? LiveOpsEvents { get; set; }
    public List<ClanChestTier>? ClanChestTiers { get; set; }
    public DbDictionary<string, ClanDonationDefinition>? ClanDonations { get; set; }
    public DbDictionary<string, ItemListInfo>? ItemListDefs { get; set; }
    public OstrelAttacks? OstrelAttacks { get; set; }
    public TimePhases? TimePhases { get; set; }
    public RandomDecks? RandomDecks { get; set; }
    public GenericPrototype? LimitedUsage { get; set; }
    public GenericPrototype? BattleEggs { get; set; }
    public AntiSnowball? AntiSnowball { get; set; }
    public OstrelDefense? OstrelDefense { get; set; }
    public DbDictionary<string, CustomSettings>? CustomSettings { get; set; }
}
