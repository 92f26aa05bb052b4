using System.Text.Json;
using Ostrel.Logic.Definitions.Ai;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Definitions;

/// <summary>The loaded world: every definition of the game. Tables are shared, so nobody changes what they read.</summary>
public interface IData
{
    string Version { get; }
    Globals Globals { get; }

    /// <summary>What each perk does in battle, as the document has it.</summary>
    DbDictionary<string, JsonElement> PerkConstructs { get; }

    List<StartingGearItem> StartingGear { get; }
    DbDictionary<string, UnitDefinition> Units { get; }

    /// <summary>The missions of the map and of the events.</summary>
    DbDictionary<string, Mission> Missions { get; }

    /// <summary>The regions of each chapter, chapter 1 first.</summary>
    List<List<ProgressTile>> MapProgress { get; }

    ScriptedAIDb AiDb { get; }

    /// <summary>The row of level L stands at position L - 1.</summary>
    List<UserLevelDefinition> UserLevels { get; }

    UnitStatsProgression UnitStats { get; }
    DbDictionary<string, SpellDefinition> Spells { get; }
    DbDictionary<string, FactionDefinition> Factions { get; }
    DbDictionary<string, PerkDefinition> Perks { get; }

    /// <summary>By category of the shop.</summary>
    DbDictionary<string, List<StoreItem>> StoreItems { get; }

    /// <summary>By platform.</summary>
    DbDictionary<string, List<StorePackage>> StorePackages { get; }

    DbDictionary<string, QuestDefinition> Quests { get; }

    /// <summary>By arena, lowest league first.</summary>
    Dictionary<string, List<LeagueDefinition>> Leagues { get; }

    List<PvpMissionReward> PvpMissionRewards { get; }

    /// <summary>The formulas over these definitions.</summary>
    DBUtils Utils { get; }

    DbDictionary<string, SlotChestDefinition> SlotChests { get; }

    /// <summary>By chest type: the chest of each league.</summary>
    DbDictionary<string, List<string>> SlotChestProgression { get; }

    DbDictionary<string, List<string>> ChestChain { get; }
    List<TutorialStep> TutorialFlow { get; }

    /// <summary>By type of purchase: the price of each repetition.</summary>
    DbDictionary<string, List<CumulativeCost>> CumulativeCosts { get; }

    DbDictionary<string, EnemyOstrelDefinition> EnemyOstrels { get; }
    List<MapLeagueRewards> MapLeagueRewards { get; }

    /// <summary>By mission.</summary>
    DbDictionary<string, MissionRewards> SpecialMissionRewards { get; }

    DbDictionary<string, MissionRewardOverride> OverrideChests { get; }

    /// <summary>By league number.</summary>
    DbDictionary<int, LeagueEnergyCoefs> AIEnergyCoefs { get; }

    /// <summary>By league number.</summary>
    DbDictionary<int, List<LeagueUnlock>> LeagueUnlocks { get; }

    /// <summary>By kind of speed.</summary>
    DbDictionary<string, List<SpeedTextLabel>> SpeedTexts { get; }

    DbDictionary<string, InviteTaskDefinition> InviteTasks { get; }
    List<OstrelGearDefinition> OstrelGear { get; set; }

    /// <summary>The units of each keyword; every unit type is a keyword too.</summary>
    DbDictionary<string, List<string>> Keywords { get; }

    List<KeywordSequence> KeywordSequences { get; }
    List<KeywordPartyTemplate>? PartyTemplates { get; }
    RandomDecks RandomDecks { get; }

    /// <summary>Battle rules by mode, event and mission; "default" is complete.</summary>
    DbDictionary<string, CustomSettings> CustomSettings { get; }

    DbDictionary<string, LiveOpsEvent> LiveOpsEvents { get; }
    List<ClanChestTier> ClanChestTiers { get; }

    /// <summary>By card rarity.</summary>
    DbDictionary<string, ClanDonationDefinition> ClanDonations { get; }

    /// <summary>The missions of each event.</summary>
    DbDictionary<string, List<EventMission>> LiveOpsMissions { get; }

    EnvDb Env { get; }
}
