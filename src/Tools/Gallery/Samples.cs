/*
 * Keeps, for each class of window that takes a parameter, a function that makes a fitting sample,
 * so that the gallery can open the window as the game would. The static constructor registers the
 * functions through Add; Find looks one up by the window's class and runs it with the template's
 * name. The functions read Root.User and the shop's stock only when run, so the gallery must have
 * handed its made-up player to the user interface before it calls Find. A new window with a
 * parameter needs a line in the constructor.
 */
using System.Diagnostics.CodeAnalysis;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Arena.Leaderboard;
using Ostrel.Game.Ui.Arena.Leagues;
using Ostrel.Game.Ui.Arena.Live;
using Ostrel.Game.Ui.Cards.Details;
using Ostrel.Game.Ui.Cards.Growth;
using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Game.Ui.Clans.Find;
using Ostrel.Game.Ui.Clans.Members;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Game.Ui.Events.Loot;
using Ostrel.Game.Ui.Events.News;
using Ostrel.Game.Ui.Events.Ranking;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home;
using Ostrel.Game.Ui.Home.Chapters;
using Ostrel.Game.Ui.Home.Mail;
using Ostrel.Game.Ui.Home.Moving;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Game.Ui.Home.Settings;
using Ostrel.Game.Ui.Players;
using Ostrel.Game.Ui.Results;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Game.Ui.Shop.Stalls;
using Ostrel.Game.Ui.Versus;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Tools.Gallery;

/// <summary>
/// What the gallery tells a window that wants to be told something. The player is <see cref="MadeUp"/>; a window without a
/// sample is shown as its template stands there.
/// </summary>
internal static class Samples
{
    /// <summary>
    /// By the exact class of the window; a class derived from a registered one is not found. The
    /// string given to the function is the template's name.
    /// </summary>
    private static readonly Dictionary<Type, Func<string, object?>> Known = [];

    static Samples()
    {
        Add<BeatEmUpRewardController, BattleResult>(static () => Battle(ResultStatus.Won));
        Add<CardInfoController, CardInfoController.Params>(static () => new() { UnitId = Card.Id, CardInfo = Card, UnitDefintion = Card.Definition });
        // Null is the sample itself here. The entry still counts, so Find returns true and the
        // window is opened with null.
        Add<ChooseAvatarController, ChooseAvatarController.ChooseAvatarParam?>(static () => null);
        // The callbacks handed to windows in this list do nothing, so a button can be pressed
        // without consequence from them.
        Add<CardRequestWindow, CardRequestWindow.Question>(static () => new(MadeUp.ClanOf(Root.User), static _ => { }));
        Add<ChapterInfoController, int>(static () => 2);
        Add<ChapterLockedWindow, int>(static () => 3);
        Add<ChestDropsWindow, int>(static () => 2);
        Add<ChestRewardController, ChestRewardController.ChestParams>(static () => new() { Chest = new(Reward, "golden"), UserStatusData = new() { OwnedUnits = ["Knight1"], PlayerLevel = 5 } });
        // The donations add up to what was received: 4 and 2 make 6, as many as the reward holds.
        Add<ClanDonationWindow, ClanDonationWindow.DonationParams>(static () => new(new() { Received = 6, Donators = { ["Pip"] = 4, ["Hazel"] = 2 }, Reward = new() { Units = { ["Knight1"] = 6 } } }));
        // The clan's key, not its name; MadeUpAnswers replies with the same clan whatever key is
        // asked for.
        Add<ClanInfoWindow, string>(static () => "clan");
        Add<ClanMessageWindow, ClanMessageWindow.ClamMsgData>(static () => new(new() { ClanMsgType = "kicked", ClanName = "Owls", ClanIcon = "ClanFlag3" }));
        Add<ClanPasswordWindow, ClanPasswordWindow.Door>(static () => new("clan", "Owls"));
        Add<DonationInfoWindow, DonationInfoWindow.DonationInfoData>(static () => new(Rarities.Common, 1));
        // EventIn takes the template's name, so this picks the overload of Add that passes it on:
        // the event shown is one that the game plays in just this window.
        Add<DungeonLootWindow, string>(EventIn);
        Add<SupportLetterWindow, SupportLetterWindow.Occasion>(static () => new("BUG", "bug", null));
        Add<PrivacyInfoWindow, bool>(static () => true);
        Add<EpisodeWindow, EpisodeWindow.Episode>(static () => new("chapter_2", "The Unlit Coast"));
        Add<EmailInviteWindow, string>(static () => "https://play.example.org/come/K7QMW2PXYZ");
        Add<EventInfoWindow, bool>(static () => false);
        Add<EventIntroductionWindow, string>(static () => Event(LiveOpsEvent.SoloGrind));
        // Only the name comes from the data, taken from the first Hunter event; place, score and
        // rewards are invented.
        Add<EventLeaderboardRewardWindow, EventLeaderboardRewardWindow.Result>(static () => new(new()
        {
            EventNameTxtId = Root.User.Data.LiveOpsEvents[Event(LiveOpsEvent.Hunter)].Name, LeaderboardPosition = 3, Score = 120, TierRewards = [new() { SC = 400 }, new() { HC = 15 }],
        }));
        // One class serves several templates: a name that ends in 2 gets a Hunter event, another a
        // BeatThemUp event.
        Add<EventLeaderboardWindow, EventLeaderboardWindow.Params>(static name => new(Event(name.EndsWith('2') ? LiveOpsEvent.Hunter : LiveOpsEvent.BeatThemUp), null));
        Add<EventWindow, string>(EventIn);
        Add<ExternalAccountChooseProfileWindow, ExternalAccountChooseProfileWindow.ChooseProfileParams>(static () => new()
        {
            Previous = MadeUp.Others(Root.User)[0], ChooseProfileNetworkAction = static (_, _) => { }, OnProfileChosen = static _ => { },
        });
        Add<FacebookLoginWindow, FacebookLoginWindow.FacebookLoginParams?>(static () => null);
        Add<FacebookSyncInfoWindow, FacebookSyncInfoWindow.FacebookSyncInfoParams>(static () => new(static () => { }));
        Add<GiftMessageWindow, GiftMessageWindow.GiftData>(static () => new(Offer));
        Add<HeroEvolutionWindow, HeroEvolutionWindow.HeroParams>(static () => new(Card.Id, 2, static () => { }));
        Add<LeaderboardWindow, Logic.Protocol.GetLeaderboardResponse?>(static () => null);
        Add<LeagueList, int>(static () => 1);
        Add<LeagueWindow, int>(static () => 3);
        Add<LoseController, BattleResult>(static () => Battle(ResultStatus.Lost));
        Add<NewHeroLevelUpWindow, NewHeroLevelUpWindow.Params>(static () => new(Card));
        Add<NewShopSpecialDealWindow, NewShopSpecialDealWindow.SpecialDealParams>(static () => new(Offer));
        Add<OstrelLevelUpController, OstrelLevelUpController.OstrelLvlUpParams>(static () => new());
        Add<PromoRewardWindow, PromoRewardWindow.PromoRewardData>(static () => new(Reward, "From all of us"));
        // The last quest that CreatePlayer added. If its type has four quests or more, it is the
        // fourth taken, with all tasks at their full count.
        Add<QuestWindow, QuestDefinition>(static () => Root.User.Data.Quests[Root.User.QuestProgress.Progress[^1].Id]);
        Add<ShopBuyConfirmWindow, ShopOrder>(static () => Order(ShopStock.Now.Chests));
        Add<ShopCoinsConfirmWindow, ShopOrder>(static () => Order(ShopStock.Now.Coins));
        Add<ShopGemsThxWindow, ShopGemsThxWindow.Gift>(static () => new(8, null, "STR_SHOP_GIFT_TITLE", "STR_CONFIRMATION_HC_SUBSCIPTION_BUY", static () => { }));
        Add<ShopOfferConfirmWindow, ShopOrder>(static () => Order(ShopStock.Now.Cards));
        // The first free item that gives coins. The stock must hold one, for the exclamation mark
        // only quiets the compiler.
        Add<ShopWatchAdWindow, ShopOrder>(static () => new(ShopStock.Now.Free.Find(static item => item.Type == ShopItemData.ItemType.COIN)!, static () => { }));
        Add<UserDetailsWindow, UserDetailsWindow.Params>(static () => new(MadeUp.Others(Root.User)[0]));
        Add<VersusWindowController, VersusScreenModel>(static () => new() { MissionId = "l01_t01_pve03" });
        Add<PostBattleController, PostBattleController.Params>(static () => new(ArenaVictory()) { EnemyName = "Morwen" });
        Add<WinEndlessController, BattleResult>(static () => Battle(ResultStatus.Won));
    }

    /// <summary>
    /// Looked up afresh at each use, since the gallery makes a new player whenever it opens such a
    /// window. The lookup throws if the player has no Knight1.
    /// </summary>
    private static CardInfo Card => Root.User.Cards["Knight1"];

    /// <summary>
    /// A new object at each call, so a window that changes its reward does not touch another's.
    /// </summary>
    private static Reward Reward => new() { Soft = 250, Hard = 5, Units = { ["Knight1"] = 8, ["Druid1"] = 2 } };

    private static ShopOfferMessage Offer => new() { Key = "deal", LocalizedTitle = "STR_GIFT_SOUP_TITLE", LocalizedSubtitle = "STR_GIFT_SOUP", LastsUntil = BaseInboxMessage.NoEnd, PriceHard = 60, Reward = Reward };

    /// <summary>False for a window that nobody has told anything yet, though it wants to be.</summary>
    /// <param name="window">Its class.</param>
    /// <param name="template">One class may serve several.</param>
    /// <param name="sample">Null for a window that needs nothing.</param>
    public static bool Find(Type window, string template, out object? sample)
    {
        // A registered window may have null as its sample, so the result alone cannot tell it from
        // an unknown one; ContainsKey decides that.
        sample = Known.GetValueOrDefault(window)?.Invoke(template);
        return Known.ContainsKey(window) || NeedsNothing(window);
    }

    /// <summary>
    /// Climbs the base classes until it meets GameWindow with one type argument, or runs out of
    /// them and gives false. For a class X derived from GameWindow&lt;X&gt;, X itself does not
    /// match but its base does. GameWindow with two arguments is a different definition and does
    /// not match by itself.
    /// </summary>
    private static bool NeedsNothing([NotNullWhen(true)] Type? window) =>
        window is not null && (window.IsGenericType && window.GetGenericTypeDefinition() == typeof(GameWindow<>) || NeedsNothing(window.BaseType));

    /// <summary>
    /// For samples that are the same for every template; the name is dropped.
    /// </summary>
    private static void Add<TWindow, TParam>(Func<TParam> sample) where TWindow : GameWindow<TWindow, TParam> => Add<TWindow, TParam>(_ => sample());

    /// <summary>
    /// The constraint lets the compiler check that the sample has the type the window takes, which
    /// the dictionary's object no longer shows. A second call for the same window replaces the
    /// first.
    /// </summary>
    private static void Add<TWindow, TParam>(Func<string, TParam> sample) where TWindow : GameWindow<TWindow, TParam> => Known[typeof(TWindow)] = name => sample(name);

    /// <summary>
    /// Needs no battle fought: the model is built from the mission's id alone, and its first
    /// argument is null.
    /// </summary>
    private static BattleResult Battle(ResultStatus status) => new(status, 1, 2, new PostBattleModel(null!, PreBattleModel.CreateForPve("l01_t01_pve03")));

    /// <summary>
    /// The server's reply is settled by hand before the result is passed on, because MadeUpAnswers
    /// has none for the end of a battle. The window thus finds 120 soft currency and 24 trophies
    /// already there.
    /// </summary>
    private static BattleResult ArenaVictory()
    {
        var battle = new PostBattleModel(null!, new PreBattleModel { Mode = BattleModes.Pvp, Arena = Root.User.MainArena });
        battle.Reply.Settle(new FinishPvpMissionResponse { Reward = new Reward { Soft = 120 }, Trophies = 24, NewLeagueReached = false, SlotId = 0 });
        return new(ResultStatus.Won, 2, 1, battle);
    }

    /// <summary>
    /// Takes the second item, so the shelf must hold at least two; with fewer the index throws.
    /// Confirming the order calls an empty function.
    /// </summary>
    private static ShopOrder Order(List<ShopItemData> shelf) => new(shelf[1], static () => { });

    /// <summary>
    /// The id of the first event of that type, not the event itself. First throws if the data has
    /// none.
    /// </summary>
    private static string Event(string type) => Root.User.Data.LiveOpsEvents.First(known => known.Value.EventType == type).Key;

    /// <summary>The first event that is played in that window.</summary>
    private static string EventIn(string window) => Root.User.Data.LiveOpsEvents.First(known => EventWindowOpener.GetWindowName(known.Value.EventType) == window).Key;
}
