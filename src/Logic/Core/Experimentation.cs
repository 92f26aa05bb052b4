/*
 * Answers whether a named feature is switched on, from a table of the server's replies. The
 * constants hold the names as the server spells them, Experiments gathers them for the request,
 * and Passes looks a name up in Data, where the replies are put. Until Data is filled, every flag
 * reads as off.
 */
namespace Ostrel.Logic.Core;

/// <summary>Feature flags by name.</summary>
public interface IExperimentation
{
    /// <summary>
    /// False also for a null, empty or unknown name, so callers need no check of their own.
    /// </summary>
    bool Passes(string? name);
}

/// <summary>The server's answers about the feature flags; a flag passes only when the server said so.</summary>
public sealed class Experimentation : IExperimentation
{
    /// <summary>
    /// A new flag needs both a constant here and an entry in Experiments; without the entry the
    /// client does not ask for it, and it reads as off unless the server answers unasked. As
    /// constants, the texts are copied into assemblies that use them, so those must be rebuilt when
    /// one changes.
    /// </summary>
    public const string CheatEnabled = "cheat_enabled";
    public const string AppInvites = "app_invites";
    public const string FastFreeChest = "fast_free_chest";
    public const string AutoPlay = "auto_play";
    public const string ABEnergyPresets = "ab_energy_presets";
    public const string RandomCards = "random_cards";
    public const string SyncPvp = "sync_pvp";
    public const string FacebookSyncPvp = "facebook_sync_pvp";
    public const string SpritesFade = "sprites_fade";
    public const string ShowTeamPower = "show_team_power";
    public const string EnableHalfHealthStun = "enable_half_health_stun";
    public const string RepeatableMissions = "repeatable_missions";
    public const string InterstitialAds = "interstitial_ads";
    public const string ChestSpeedUpAds = "chest_speedup_ads";
    public const string AnalyticsEssentialsOnly = "analytics_essentials_only";
    public const string NewArenaList = "new_arena_list";
    public const string ChooseAvatar = "choose_avatar";
    public const string FreeShopStuffAds = "free_shop_stuff_ads";
    public const string ClanChestEnabled = "clan_chest_enabled";
    public const string PveDoubleCoinsAds = "pve_double_coins_ads";
    public const string LiveOpsDoubleCoinsAds = "live_ops_double_coins_ads";
    public const string IOSArEnabled = "ios_ar_enabled";
    /// <summary>
    /// The text does not follow the constant's name here, so it cannot be derived from it; the same
    /// goes for "increase_stats_rv" below.
    /// </summary>
    public const string GameCenterEnabled = "gamecenter";
    public const string ClanCardRequest = "clan_card_requests";
    public const string LandingScreen = "landing_screen";
    public const string AmazonAds = "amazon_ads";
    public const string VisualHitEffects = "visual_hit_effects";
    public const string RewardsOnMap = "rewards_on_map";
    public const string HideLiveOpsSkipButton = "hide_live_ops_skip_button";
    public const string EventChestsInfo = "event_chests_info";
    public const string DropChanceWindow = "drop_chance_window";
    public const string LandingChapterInfo = "landing_chapter_info";
    public const string MultiDecks = "multi_decks";
    public const string VipSubscription = "vip_subscription";
    public const string TrophyArena = "trophy_arena";
    public const string MoreInterstitials = "more_interstitials";
    public const string IncreasedStatsForRV = "increase_stats_rv";
    public const string TutorialFreeItems = "tutorial_free_items";
    public const string TutorialEnergyBar = "tutorial_energy_bar";
    public const string Reminders = "reminders";

    /// <summary>The flags that the client asks the server about.</summary>
    public static readonly IReadOnlyList<string> Experiments =
    [
        CheatEnabled, AppInvites, FastFreeChest, AutoPlay, ABEnergyPresets, RandomCards, SyncPvp, FacebookSyncPvp,
        SpritesFade, ShowTeamPower, EnableHalfHealthStun, RepeatableMissions, InterstitialAds, ChestSpeedUpAds,
        AnalyticsEssentialsOnly, NewArenaList, ChooseAvatar, FreeShopStuffAds, ClanChestEnabled, PveDoubleCoinsAds,
        LiveOpsDoubleCoinsAds, IOSArEnabled, GameCenterEnabled, ClanCardRequest, LandingScreen, AmazonAds,
        VisualHitEffects, RewardsOnMap, HideLiveOpsSkipButton, EventChestsInfo, DropChanceWindow, LandingChapterInfo,
        MultiDecks, VipSubscription, TrophyArena, MoreInterstitials, IncreasedStatsForRV, TutorialFreeItems,
        TutorialEnergyBar, Reminders,
    ];

    /// <summary>The server's latest answers, replaced as a whole.</summary>
    public Dictionary<string, bool>? Data { get; set; } = [];

    /// <summary>
    /// The name is tested before the lookup because a dictionary throws on a null key. With only
    /// "sync_pvp" stored as true, "sync_pvp" passes, while "auto_play" is missing and gets the
    /// default, false.
    /// </summary>
    public bool Passes(string? name) => Data is not null && !string.IsNullOrEmpty(name) && Data.GetValueOrDefault(name);
}
