/*
 * Assembles the settings on which the user interface of the game runs and holds the texts by which
 * its parts find each other. Create joins what its caller hands in, the resource manager and the
 * handler of the main frame, with a table of scenes, a step for each opened window and the folders
 * from which components are made. The scene table takes its keys from the names in Scene, so both
 * must change together. Most names are constants, but two window names are worked out from the
 * player's data on each read, through Root, and so can change while the game runs.
 */
using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Logic.Definitions;

namespace Ostrel.Frame.Ui;

/// <summary>The game's own user interface, and the names by which its windows, scenes and stored values go.</summary>
public static class KXUiConfig
{
    /// <summary>
    /// The shared resources are loaded here and now: without the template UiResources this throws,
    /// while a template that lacks ResourceLists leaves Resources null and fails only where it is
    /// first used. In the scene table a flag that is not written keeps the default of its type, so
    /// each entry lists only what it sets itself. Restart, DownloadAssets and ResTest name no
    /// SceneUi. CompFactories is keyed by base types such as WindowController, with the folder for
    /// each; only MainFrameController also gets a name, "MainFrame".
    /// </summary>
    public static UiConfig Create(IResourceManager resManager, IMainFrameHandler mainFrameHandler) => new()
    {
        MainFrameHandler = mainFrameHandler,
        MainFrameContentFactory = new KXMainFrameContentFactory(Paths.MainFrameContentsDir, resManager),
        Resources = resManager.LoadTemplate("Prefabs/Ui/UiResources")!.Get<ResourceLists>()!,
        StateMachinesBehavs =
        [
            new(Scene.Intro) { SceneUi = "UiSceneIntro" },
            new(Scene.Loading) { SceneUi = "UiSceneLoading", ShowMainFrame = false },
            new(Scene.Game) { SceneUi = "UiSceneGame", LoadingSceneFlag = true, StopMusicOnLeave = true, DestroyMainFrame = true },
            new(Scene.GameRandomDeck) { SceneUi = "UiSceneGameRandomDeck", LoadingSceneFlag = true, StopMusicOnLeave = true, DestroyMainFrame = true },
            new(Scene.Map) { SceneUi = "UiSceneMap", MusicName = "MenuMusic" },
            new(Scene.Restart) { StopMusicOnLeave = true, ShowMainFrame = false },
            new(Scene.DownloadAssets) { MusicName = "MenuMusic", ShowMainFrame = false },
            new(Scene.ResTest) { ShowMainFrame = false },
        ],
        CustomWindowOpenInit = static window =>
        {
            // Inactive children are included because a window may hold parts that are switched on
            // only later; without that they would be passed over here and keep canvases that were
            // never set up.
            foreach (var inner in window.Object.AllInChildren<RelativeParentCanvasOrder>(includeInactive: true)) inner.InitCanvases();
            // Comes after the loop above, so any canvas order that the particles go by has been
            // set for the whole window before they are sorted.
            foreach (var particles in window.Object.AllInChildren<CanvasParticleSorting>(includeInactive: true)) particles.InitSortingOrder();
        },
        CompFactories = new Dictionary<Type, UiFactory.CompFactory>
        {
            [typeof(Windows.WindowController)] = new(Paths.WindowDir),
            [typeof(UiSceneController)] = new(Paths.UiSceneDir),
            [typeof(MainFrameController)] = new(Paths.MainFrameContentsDir, "MainFrame"),
            [typeof(SceneCanvas)] = new("Prefabs/Lib/Ui/Components/"),
            [typeof(TransitionBackground)] = new("Prefabs/Lib/Ui/Components/"),
        },
    };

    /// <summary>
    /// Names of scenes, used as keys of the table in Create and wherever a scene is loaded or
    /// compared. Use the constants rather than their texts, since the two can differ: Map stands
    /// for "MapScene", so a comparison with "Map" would fail. The name of a scene's interface is a
    /// separate text, as "UiSceneMap" is for Map.
    /// </summary>
    public static class Scene
    {
        public const string Intro = "Intro";
        public const string Loading = "Loading";
        public const string Game = "Game";
        /// <summary>
        /// Create gives this scene the same flags as Game and only another SceneUi. Code that asks
        /// for the current scene by name must test both constants if it means both.
        /// </summary>
        public const string GameRandomDeck = "GameRandomDeck";
        public const string Map = "MapScene";
        public const string Restart = "Restart";
        public const string DownloadAssets = "DownloadAssetsScene";
        public const string ResTest = "ResTest";
    }

    /// <summary>What covers the screen while scenes change.</summary>
    public static class Transition
    {
        public const string FadeInFadeOut = "FadeInFadeOut";

        /// <summary>A picture with a loading bar.</summary>
        public const string LoadingWithSplash = "LoadingWithSplash";

        /// <summary>A loading bar over the scene.</summary>
        public const string LoadingTransparent = "LoadingTransparent";
    }

    /// <summary>Windows by name, which is also that of their template in Prefabs/Ui/Windows.</summary>
    public static class Window
    {
        /// <summary>
        /// Create hands Paths.WindowDir to the factory for WindowController, and these texts are
        /// looked up there. Change a value only together with the name of its template, or the
        /// window is no longer found.
        /// </summary>
        public const string LoadingWindow = "LoadingWindow";
        public const string MessageWindow = "MessageWindow";
        public const string InboxMessageWindow = "InboxMessageWindow";
        /// <summary>
        /// The template is named differently from the constant here, so a search for "ArenaWindow"
        /// alone does not lead to it.
        /// </summary>
        public const string ArenaWindow = "NewArenaWindow";
        public const string WinLoseWindow = "WinLoseWindow";
        public const string LeagueIntroWindow = "LeagueIntroWindow";
        public const string QuitWindow = "QuitWindow";
        public const string ShopOfferConfirmWindow = "ShopOfferConfirmWindow";
        public const string OnboardingRewardWindow = "OnboardingRewardWindow";
        /// <summary>
        /// This name and those of the two narrators do not end in "Window", so a window cannot be
        /// told by its ending.
        /// </summary>
        public const string TutV2Hint = "TutV2Hint";
        public const string PlayerProfileWindow = "PlayerProfileWindow";
        public const string TutorialNarrator = "TutorialNarrator";
        public const string TutorialNarratorDown = "TutorialNarratorDown";
        /// <summary>
        /// Opens the template PvpPauseMenuWindow, whichever code asks for it by this constant.
        /// </summary>
        public const string PauseMenuWindow = "PvpPauseMenuWindow";
        public const string LoseWindow = "LoseWindow";
        public const string NewHeroLevelUpWindow = "NewHeroLevelUpWindow";
        public const string NewOstrelLevelUpWindow = "NewOstrelLevelUpWindow";
        public const string ConfirmationWindow = "ConfirmationWindow";
        public const string PromoRewardWindow = "PromoRewardWindow";
        public const string PromoCodeWindow = "PromoCodeWindow";
        public const string ShopWatchAdWindow = "ShopWatchAdWindow";
        public const string EventInfoWindow = "EventInfoWindow";
        /// <summary>
        /// Its text leaves out "Event", and BeatEmUpRewardWindow spells the shared part
        /// differently; neither can be derived from the other.
        /// </summary>
        public const string BeatThemUpEventWindow = "BeatThemUpWindow";
        public const string SoloEventWindow = "SoloEventWindow";
        public const string EventIntroductionWindow = "EventIntroductionWindow";
        public const string TrophyExchangeWindow = "TrophyExchangeWindow";
        public const string GiftMessageWindow = "GiftMessageWindow";
        public const string ShopBuyConfirmWindow = "ShopBuyConfirmWindow";
        public const string ShopCoinsConfirmWindow = "ShopCoinsConfirmWindow";
        public const string ShopGemsThxWindow = "ShopGemsThxWindow";
        public const string FinishLeagueRewardWindow = "FinishLeagueRewardWindow";
        public const string PlayerNameWindow = "PlayerNameWindow";
        public const string FacebookLoginWindow = "FacebookLoginWindow";
        public const string RateAppWindow = "RateAppWindow";
        public const string RateAppQuestionWindow = "RateAppQuestionWindow";
        public const string CardInfoWindow = "CardInfoWindow";
        public const string UserDetailsWindow = "UserDetailsWindow";
        public const string CustomisationWindow = "CustomisationWindow";
        public const string SyncPvpMatchmakerWindow = "SyncPvpMatchmakerWindow";
        public const string NotEnoughResourcesWindow = "NotEnoughResourcesWindow";
        public const string QuestionWindow = "QuestionWindow";
        public const string QuestsLandingWindow = "QuestsLandingWindow";
        public const string ChestDropsWindow = "ChestDropsWindow";
        public const string LeaderboardWindow = "LeaderboardWindow";
        public const string LeagueTransitionWindow = "LeagueTransitionWindow";
        public const string LeagueWindow = "LeagueWindow";
        public const string ChestRewardWindow = "ChestRewardWindow";
        public const string HeroEvolutionWindow = "HeroEvolutionWindow";
        public const string TestVideoAdWindow = "TestVideoAdWindow";
        public const string ExternalAccountChooseProfileWindow = "ExternalAccountChooseProfileWindow";
        public const string ClanDonationWindow = "ClanDonationWindow";
        public const string BeatEmUpRewardWindow = "BeatEmUpRewardWindow";
        public const string EventLeaderboardRewardWindow = "EventLeaderboardRewardWindow";
        public const string ClanChestMessageWindow = "ClanChestMessageWindow";
        /// <summary>
        /// Another constant whose text starts with "New" while its name does not.
        /// </summary>
        public const string ShopSpecialDealWindow = "NewShopSpecialDealWindow";
        public const string AccountRecoveryWindow = "AccountRecoveryWindow";
        public const string PrivacyWindow = "PrivacyWindow";
        /// <summary>
        /// Its text shares only the word "Endless" with the constant, apart from the ending.
        /// </summary>
        public const string WinEndlessWindow = "EndlessRewardWindow";
        public const string FacebookSyncInfoWindow = "FacebookSyncInfoWindow";
        public const string ChooseAvatarWindow = "ChooseAvatarWindow";
        public const string ArenaMessageWindow = "ArenaMessageWindow";
        public const string ClanInfoWindow = "ClanInfoWindow";
        public const string ClanPasswordWindow = "ClanPasswordWindow";
        public const string KickMemberWindow = "KickMemberWindow";
        public const string ClanMessageWindow = "ClanMessageWindow";
        public const string ClanLockedWindow = "ClanLockedWindow";
        public const string EventLeaderboardWindow = "EventLeaderboardWindow";
        public const string EventLeaderboardWindow2 = "EventLeaderboardWindow2";
        public const string ChapterInfoWindow = "ChapterInfoWindow";
        public const string WebViewWindow = "WebViewWindow";
        public const string GDPRWindow = "GDPRWindow";
        public const string DungeonLootWindow = "DungeonLootWindow";
        public const string ConsentSettingsWindow = "ConsentSettingsWindow";
        public const string PushNotificationWindow = "PushNotificationWindow";
        public const string HunterWindow = "HunterWindow";
        public const string HunterResultWindow = "HunterResultWindow";
        public const string VipSubscriptionWindow = "VipSubscriptionWindow";
        public const string EmailSupportWindow = "EmailSupportWindow";

        /// <summary>
        /// Worked out on every read. The pattern holds only when there is data, it has RandomDecks
        /// and these are enabled; a null anywhere on the way gives "VersusWindow 3x2", as before
        /// boot or while quitting. The space belongs to the name. Whoever opens the window and
        /// later looks for it by name should keep the text it opened with, because a second read
        /// can differ once the data has come or changed.
        /// </summary>
        public static string VersusWindow => Data is { RandomDecks.Enabled: true } ? "VersusWindow 4x2" : "VersusWindow 3x2";

        /// <summary>
        /// Only the entry under CustomSettings.Default counts, even if another entry has BattleEggs
        /// enabled. No data, no such entry, no BattleEggs or Enabled false all end in
        /// "PostBattleWindowNoEggs". For example, with data but no default entry GetValueOrDefault
        /// gives null, the pattern fails and the plain name is taken. The dictionary itself must
        /// not be null once there is data, as only the steps around it are guarded.
        /// </summary>
        public static string PostBattleWindow =>
            Data?.CustomSettings.GetValueOrDefault(CustomSettings.Default)?.BattleEggs is { Enabled: true } ? "PostBattleWindow" : "PostBattleWindowNoEggs";

        /// <summary>Null before the game has booted.</summary>
        private static IData? Data => Root.IsQuitting ? null : Root.User?.Data;
    }

    /// <summary>Keys of the device store, and of what one screen hands to the next.</summary>
    public static class DataKey
    {
        /// <summary>
        /// The text, not the constant's name, is what a value is stored under. Renaming a constant
        /// is harmless, but changing its text leaves values already on a device under the old key,
        /// and the game then reads as if they had never been saved. Keep the letters and their
        /// case, as in "seenQuests" and "unit_intros" below.
        /// </summary>
        public const string SelectedMission = "SelectedMission";
        public const string LastPlayedAnimMission = "LastPlayedAnimMission";
        public const string LastFinishedMission = "LastFinishedMission";
        public const string UnlockFinishButtonAnimationPlayed = "UnlockFinishButtonAnimationPlayed";
        public const string RegionIntroduction = "RegionIntroduction";
        public const string LeagueReward = "LeagueReward";
        public const string UnseenRewards = "UnseenRewards";
        public const string ChestData = "ChestData";
        public const string PvpMissionId = "PvpMissionId";
        public const string Locale = "Locale";
        public const string IsLocaleSupported = "IsLocaleSupported";
        public const string SeenQuests = "seenQuests";
        public const string SeenChangeName = "SeenChangeName";
        public const string UnitIntros = "unit_intros";
        public const string SeenInboxMsg = "seenInboxMsg";
        public const string SeenEventMsg = "seenEventMsg";
        public const string NewUnits = "NewUnits";
        public const string SeenHeroDescription = "SeenHeroDescription";
        public const string NewArenaChestIndex = "NewArenaChestIndex";
        public const string PlayerStatusData = "PlayerStatusData";
        public const string BattlesPlayedCount = "BattlesPlayedCount";
        public const string ShowInterstitial = "ShowInterstitial";
        public const string SeenSyncPvpInfo = "SeenSyncPvpInfo";
        public const string LastAnimFinshedChapter = "LastAnimFinshedChapter";
        public const string GdprAgreed = "GdprAgreed";
        /// <summary>
        /// A key apart from GdprAgreed: writing one leaves the other as it was, so each must be
        /// read and saved for itself.
        /// </summary>
        public const string Gdpr2Agreed = "Gdpr2Agreed";
        /// <summary>
        /// Stored as "GdprTimestamp", without the "Agreed" of its name; the time under
        /// GdprServerTimestamp is kept separately.
        /// </summary>
        public const string GdprAgreedTimestamp = "GdprTimestamp";
        public const string GdprServerTimestamp = "GdprServerTimestamp";
        public const string HasMetHen = "HasMetHen";
        public const string StatsForBattleImproved = "StatsFotBattleImproved";
    }
}
