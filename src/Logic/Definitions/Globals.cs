/*
 * Answers for every game-wide setting by looking up its key at each access and falling back to a
 * default written beside it. The constructor sorts the given texts once into numbers and other
 * texts, and nothing changes them afterwards. The typed getters each ask one of the two tables,
 * and the named properties are built on these getters. Three properties have no default and fail
 * when their key is missing. CreateRequirement is the one that looks in both tables, since a
 * requirement may be a mission or a level.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Ostrel.Logic.Definitions;

/// <summary>The game-wide settings: what the world gives under a key, or the default.</summary>
public sealed class Globals
{
    public const string FirstMissionId = "l01_t01_pve01";

    /// <summary>The battle in which a new player learns to fight.</summary>
    public const string LessonMissionId = "l00_t00_tut1001";

    public const string FIRST_ARENA = "arena";
    public const string TROPHY_ARENA = "trophyArena";
    public const string EVENT = "Event";
    public const string OstrelMale = "OstrelMale";
    public const string OstrelFemale = "OstrelFemale";
    public const string StoreUrl = "market://details?id=com.ostrel.game";

    /// <summary>
    /// A key is in this table or in strValues, not in both. Numbers are kept as float, so whole
    /// numbers beyond 16777216 may lose their last digits: 16777217 is stored as 16777216.
    /// </summary>
    private readonly Dictionary<string, float> numValues = [];
    private readonly Dictionary<string, string> strValues = [];

    /// <summary>A value that reads as a number is only seen as one.</summary>
    public Globals(Dictionary<string, string> values)
    {
        foreach (var (key, text) in values)
        {
            // The invariant culture makes "0.5" the same number on every device. "1e3" counts as
            // the number 1000, while "0,5" and "1,200" do not parse and stay texts.
            if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)) numValues[key] = number;
            else strValues[key] = text;
        }
    }

    /// <summary>The number under the key, cut toward zero.</summary>
    public int GetInt(string key, int defaultValue) => numValues.TryGetValue(key, out var number) ? (int)number : defaultValue;

    /// <summary>
    /// A key whose value is not a number is treated like a missing one and gives the default,
    /// without an error.
    /// </summary>
    public float GetFloat(string key, float defaultValue) => numValues.GetValueOrDefault(key, defaultValue);

    /// <summary>
    /// A text that reads as a number is not found here: a value of "42" gives the default. The
    /// attribute tells the compiler that a default other than null rules out a null result, so
    /// properties of type string need no check.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public string? GetStr(string key, string? defaultValue) => strValues.TryGetValue(key, out var text) ? text : defaultValue;

    /// <summary>
    /// The number is cut toward zero before the test, so 0.5 is false, while 2 and -1 are true. The
    /// properties that compare GetInt with 1 are stricter: for them 2 is false.
    /// </summary>
    public bool GetBool(string key, bool defaultValue) => numValues.TryGetValue(key, out var number) ? (int)number != 0 : defaultValue;

    /// <summary>A text under the key is a mission to finish, a number a level to reach.</summary>
    public Requirement CreateRequirement(string key) => strValues.TryGetValue(key, out var mission)
        ? new Requirement { Missions = [mission] }
        : new Requirement { Level = GetInt(key, 0) };

    /// <summary>
    /// The rarity is appended as it stands and letter case counts: "Rare" looks up
    /// MinionMaxLevelRare. A rarity without a setting of its own gets 25.
    /// </summary>
    public int GetMaxUnitLevel(string rarity) => GetInt("MinionMaxLevel" + rarity, 25);

    /// <summary>
    /// This and the next two properties have no default. They throw a KeyNotFoundException if the
    /// key is missing or its value is not a number, and they do so at the first access, not when
    /// the settings are built.
    /// </summary>
    public int MaxOstrelLevel => (int)numValues["OstrelMaxLevel"];
    /// <summary>
    /// The key is the quoted text and is not tied to the property's name, so renaming the property
    /// leaves the document valid.
    /// </summary>
    public int MinionBaseMovemementSpeed => (int)numValues["MinionBaseMovementSpeed"];
    public int SCCostForPvpRefresh => (int)numValues["PVPExchanceOpponentSCCost"];
    /// <summary>
    /// Where nameof is used, the property's name is the key in the document. Renaming the property
    /// without renaming the setting gives no error; the default silently takes over.
    /// </summary>
    public int PvpBattleDurationLimitSec => GetInt(nameof(PvpBattleDurationLimitSec), 1200);
    public int BaseAISlowdown => GetInt(nameof(BaseAISlowdown), 3000);
    public string FreeChestId => GetStr(nameof(FreeChestId), "FreeChestBronze");
    /// <summary>
    /// Here and in the next three properties the key differs from the property's name, so search
    /// the document for the quoted key.
    /// </summary>
    public string FreeCoinsId => GetStr("FreeSCBundleId", "free_coins");
    public string FreeAndroidGemsId => GetStr("FreeHCBundleIdAndroid", "qmr_android_free");
    public string FreeIOSGemsId => GetStr("FreeHCBundleIdIOS", "qmr_IOS_free");
    public string FreeAmazonGemsId => GetStr("FreeHCBundleIdAmazon", "qmr_Amazon_free");
    /// <summary>
    /// A text such as "l01_t01_pve03" gives that one mission, a 5 gives level 5, and a missing key
    /// gives level 0 with no missions. Each access builds a new Requirement, so changing the
    /// returned object does not change the setting.
    /// </summary>
    public Requirement ShopLockedLevelOrMission => CreateRequirement(nameof(ShopLockedLevelOrMission));
    public Requirement PartyLockedLevelOrMission => CreateRequirement(nameof(PartyLockedLevelOrMission));
    public Requirement ClanLockedLevelOrMission => CreateRequirement(nameof(ClanLockedLevelOrMission));
    public Requirement ArenaLockedLevelOrMission => CreateRequirement(nameof(ArenaLockedLevelOrMission));
    public Requirement EventsLockedLevelOrMission => CreateRequirement(nameof(EventsLockedLevelOrMission));
    public Requirement OstrelSkinsLockedLevelOrMission => CreateRequirement(nameof(OstrelSkinsLockedLevelOrMission));
    public Requirement QuestsLockedLevelOrMission => CreateRequirement(nameof(QuestsLockedLevelOrMission));
    public float BerserkFactor => GetFloat(nameof(BerserkFactor), 0.5f);
    public float SlowFactor => GetFloat(nameof(SlowFactor), 0.3f);
    public float HasteFactor => GetFloat(nameof(HasteFactor), 0.25f);
    public float DecayPercent => GetFloat(nameof(DecayPercent), 0.05f);
    public float DecayTick => GetFloat(nameof(DecayTick), 2);
    public float FearMovementCoef => GetFloat(nameof(FearMovementCoef), 2);
    public int PoisonTickMs => GetInt(nameof(PoisonTickMs), 1000);
    public float PoisonHealthPercent => GetFloat(nameof(PoisonHealthPercent), 0.05f);
    /// <summary>
    /// Off unless the setting is 1. GetInt cuts first, so 1.9 also turns it on, while 2 does not.
    /// </summary>
    public bool SpellDamageOnPlayers => GetInt(nameof(SpellDamageOnPlayers), 0) == 1;
    /// <summary>
    /// On when the key is missing; any number whose whole part is not 1 turns it off.
    /// </summary>
    public bool UseGen2AI => GetInt(nameof(UseGen2AI), 1) == 1;
    public int AuraTickMs => GetInt(nameof(AuraTickMs), 1000);
    public int PartyGeneratorLeagueUnlockBonus => GetInt(nameof(PartyGeneratorLeagueUnlockBonus), 2);
    public int KnockbackDurationPerDistance => GetInt(nameof(KnockbackDurationPerDistance), 50);
    public int KnockbackBaseDuration => GetInt(nameof(KnockbackBaseDuration), 75);
    public int KnockbackImmunityPeriod => GetInt(nameof(KnockbackImmunityPeriod), 2000);
    public float FeatherWeightCoef => GetFloat(nameof(FeatherWeightCoef), 2);
    public int PvpEnrageTimer => GetInt(nameof(PvpEnrageTimer), 180000);
    public int EnergyMax => GetInt(nameof(EnergyMax), 10);
    /// <summary>
    /// Whole in spite of its type, because GetInt cuts the fraction: 7.5 gives 7.
    /// </summary>
    public float InitialEnergyAmount => GetInt(nameof(InitialEnergyAmount), 10);
    public float EnergyRechargeSpeedMs => GetFloat(nameof(EnergyRechargeSpeedMs), 0.009f);
    public float EnergyRechargeSilverBonus => GetFloat(nameof(EnergyRechargeSilverBonus), 1);
    public float EnergyRechargeGoldenBonus => GetFloat(nameof(EnergyRechargeGoldenBonus), 1);
    public float EnergyRechargeRegularBonus => GetFloat(nameof(EnergyRechargeRegularBonus), 1);
    public float TankOnFighterCoef => GetFloat(nameof(TankOnFighterCoef), 1);
    public float TankOnRangerCoef => GetFloat(nameof(TankOnRangerCoef), 1);
    public float FighterOnTankCoef => GetFloat(nameof(FighterOnTankCoef), 1);
    public float FighterOnRangerCoef => GetFloat(nameof(FighterOnRangerCoef), 1);
    public float RangerOnTankCoef => GetFloat(nameof(RangerOnTankCoef), 1);
    public float RangerOnFighterCoef => GetFloat(nameof(RangerOnFighterCoef), 1);
    public int PVPRetryCost => GetInt(nameof(PVPRetryCost), 1);
    public int PVPRevengeCost => GetInt(nameof(PVPRevengeCost), 1);
    public string AssetBundlesCheck => GetStr(nameof(AssetBundlesCheck), "l01_t01_pvp04");
    public string VideoAdsEnabler => GetStr(nameof(VideoAdsEnabler), "l01_t01_pvp04");
    public int DoubleRewardMultiplicator_PveChest => GetInt(nameof(DoubleRewardMultiplicator_PveChest), 5);
    public int MinimumCoinsToDisplayDoubleRV => GetInt(nameof(MinimumCoinsToDisplayDoubleRV), 10);
    public float MeteorPowerCoef => GetFloat(nameof(MeteorPowerCoef), 1);
    public int MeteorFrequency => GetInt(nameof(MeteorFrequency), 2);
    public float MeteorInitialRateCoef => GetFloat(nameof(MeteorInitialRateCoef), 1);
    public float MeteorMaxRateCoef => GetFloat(nameof(MeteorMaxRateCoef), 2);
    public float MeteorTimeUntilMaxRate => GetFloat(nameof(MeteorTimeUntilMaxRate), 120);
    public string EventImage => GetStr(nameof(EventImage), "RobotRelease.jpg");

    /// <summary>In seconds.</summary>
    public int SpeedUpBeginTime => GetInt(nameof(SpeedUpBeginTime), 30);

    public float SpeedUpCoef => GetFloat(nameof(SpeedUpCoef), 0.00833f);
    public float SpeedUpMaxCoef => GetFloat(nameof(SpeedUpMaxCoef), 2);
    public float EnragedBonusDamageCoef => GetFloat(nameof(EnragedBonusDamageCoef), 3);
    public float FrozenExtraDamageCoef => GetFloat(nameof(FrozenExtraDamageCoef), 1.3f);
    public int FrozenTickMs => GetInt(nameof(FrozenTickMs), 1000);
    public float FrozenHealthPercent => GetFloat(nameof(FrozenHealthPercent), 0.05f);
    public int HurricaneTier2DazeDurationMs => GetInt(nameof(HurricaneTier2DazeDurationMs), 3000);
    public int HurricaneDurationMs => GetInt(nameof(HurricaneDurationMs), 3000);
    public float HurricaneSpeed => GetFloat(nameof(HurricaneSpeed), 0.005f);
    public int AITeamPowerStep => GetInt(nameof(AITeamPowerStep), 1000);
    /// <summary>
    /// There is no default picture: this and InviteImageB are null when the key is missing or its
    /// value reads as a number, so a caller must check.
    /// </summary>
    public string? InviteImageA => GetStr(nameof(InviteImageA), null);
    public string? InviteImageB => GetStr(nameof(InviteImageB), null);
    public float PartyGeneratorTeamPowerCoef => GetFloat(nameof(PartyGeneratorTeamPowerCoef), 1);

    /// <summary>In milliseconds.</summary>
    public int SyncPvpPingTimeout => GetInt(nameof(SyncPvpPingTimeout), 1000);

    public int ShowInterstitialEachXMission => GetInt(nameof(ShowInterstitialEachXMission), 5);
    public string MinInterstitialMission => GetStr(nameof(MinInterstitialMission), "l01_t01_pve03");

    /// <summary>In seconds.</summary>
    public float MinInterstitialInterval => GetFloat(nameof(MinInterstitialInterval), 60);

    /// <summary>
    /// These four flags go through GetBool, so a missing key means true, and 0 is the plain way to
    /// switch one off.
    /// </summary>
    public bool ShowInterstitialsBeforeBattle => GetBool(nameof(ShowInterstitialsBeforeBattle), true);
    public bool ShowInterstitialsAfterBattle => GetBool(nameof(ShowInterstitialsAfterBattle), true);
    public bool ShowInterstitialsUnpauseBattle => GetBool(nameof(ShowInterstitialsUnpauseBattle), true);
    public bool ShowInterstitialsReturnSuspend => GetBool(nameof(ShowInterstitialsReturnSuspend), true);
    public float IncreaseStatsForRVValue => GetFloat(nameof(IncreaseStatsForRVValue), 10);
    /// <summary>
    /// The key has no "Is" in front, unlike the property.
    /// </summary>
    public bool IsPveDoubleCoinsAds => GetInt("PveDoubleCoinsAds", 1) == 1;
    public bool PerfectTargetting => GetInt(nameof(PerfectTargetting), 1) == 1;
    public bool UseStunAnimationForDazed => GetInt(nameof(UseStunAnimationForDazed), 1) == 1;
    /// <summary>
    /// The key begins with a small letter, and the lookup minds letter case: a setting written
    /// ClanMemberLimit is not found and leaves 30.
    /// </summary>
    public int ClanMemberLimit => GetInt("clanMemberLimit", 30);
    public int ClanCost => GetInt(nameof(ClanCost), 20);
    public int ClanEditCost => GetInt(nameof(ClanEditCost), 5);

    /// <summary>In seconds.</summary>
    public int ClanEpicCardRequestDuration => GetInt(nameof(ClanEpicCardRequestDuration), 86400);

    /// <summary>In seconds.</summary>
    public int DailyDonationResetTimer => GetInt(nameof(DailyDonationResetTimer), 86400);

    public string PlatformSubscriptionFlag => GetStr(nameof(PlatformSubscriptionFlag), "_vip_");

    /// <summary>The arena name of the campaign's battles.</summary>
    public string MapArena => GetStr(nameof(MapArena), "Map");
}

/// <summary>What unlocks a part of the game.</summary>
public sealed class Requirement
{
    /// <summary>
    /// CreateRequirement fills either this or Missions. When it names a mission, this stays 0.
    /// </summary>
    public int Level { get; set; }
    /// <summary>
    /// Empty rather than null when a level is asked for, so it can be walked without a check.
    /// </summary>
    public List<string> Missions { get; set; } = [];
}
