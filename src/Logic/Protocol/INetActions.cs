/*
 * Gives the game its calls to the server without showing how requests are built or sent. A method
 * returns a SentRequest, and the reply goes to the optional callback, typed by the response. Where
 * that type is EmptyResponse, what changed is to be read from the profile. Missions run in pairs,
 * a start and then a finish that takes the record of the fight. When a clan is founded, edited or
 * joined, a callback that runs is not yet a success, since the refusal can stand inside the
 * response.
 */
namespace Ostrel.Logic.Protocol;

/// <summary>
/// Everything that the player can ask of the server. The callback gets the response after the profile has been brought
/// up to date; it does not run when the server refuses or the line fails. What has to run in any case goes into
/// <see cref="SentRequest.Finally(Action{RequestEnd})"/> of the result.
/// </summary>
public interface INetActions
{
    /// <summary>Holds back the requests that follow until <see cref="FlushActions"/>, so that they travel together.</summary>
    void DelayActions();

    /// <summary>
    /// Has to follow DelayActions also on a path that returns early or throws, or the held requests
    /// stay behind.
    /// </summary>
    void FlushActions();

    /// <summary>
    /// Names the team that fights. FinishMission has no team parameter but takes the level and the
    /// pve flag again, so keep both until the mission ends.
    /// </summary>
    SentRequest StartMission(string levelId, bool pve, int teamIndex, Action<StartMissionResponse>? callback = null);
    SentRequest FinishMission(string levelId, bool pve, MissionRecordData record, Action<FinishMissionResponse>? callback = null);
    SentRequest BuyItems(ShopItemList itemList, Action<EmptyResponse>? callback = null);
    SentRequest BuyShopChest(string itemId, int amount, string shopId, Action<BuyShopChestResponse>? callback = null);

    /// <summary>Null entries of a deck are its empty slots; null decks change only which one is selected.</summary>
    SentRequest UpdateTeam(IReadOnlyList<IReadOnlyList<string?>>? teams, int teamIndex, Action<EmptyResponse>? callback = null);

    /// <summary>Hangs up the player's photo, or takes it down.</summary>
    SentRequest UpdatePhoto(PhotoChoice? photo, Action<UpdateUserAvatarResponse>? callback = null);

    SentRequest UpdateUserAvatar(string? name, IReadOnlyDictionary<string, string> spriteIndexes, string? bodyId, Action<UpdateUserAvatarResponse>? callback = null);
    SentRequest ApplyCheat(bool content, Action<EmptyResponse>? callback = null);
    SentRequest AbandonProfile(Action<EmptyResponse>? callback = null);

    /// <summary>Silent: the callback also hears of a refusal.</summary>
    SentRequest ClaimPurchase(string receipt, Action<ClaimPurchaseResponse>? callback = null);

    SentRequest ClaimFreeGems(string packageType, string platform, Action<EmptyResponse>? callback = null);
    /// <summary>
    /// Pay is false for a chest whose time has run out; true opens it at once for the price.
    /// OpenChestRequest copies the slot into the reply: after OpenChest(2, false) the callback
    /// finds SlotId 2.
    /// </summary>
    SentRequest OpenChest(int slotId, bool pay, Action<OpenChestResponse>? callback = null);
    SentRequest StartUnlockingChest(int slotId, Action<StartUnlockingChestResponse>? callback = null);
    /// <summary>
    /// The reply does not name the slot, unlike those of OpenChest and StartUnlockingChest, so a
    /// callback that needs it must capture slotId.
    /// </summary>
    SentRequest SpeedUpUnlockingChest(int slotId, Action<EmptyResponse>? callback = null);
    SentRequest UnlockShopOffer(string offerId, Action<UnlockOfferResponse>? callback = null);
    SentRequest BuyCoins(int amount, Action<EmptyResponse>? callback = null);
    SentRequest FacebookLogin(string accountId, string accessToken, Action<ExternalAccountLoginResponse>? callback = null);
    SentRequest FacebookLogin(string accountId, string accessToken, bool overwrite, Action<ExternalAccountLoginResponse>? callback = null);
    SentRequest SocialPlatformLogin(PlatformType accountType, string accountId, Action<ExternalAccountLoginResponse>? callback = null);
    SentRequest SocialPlatformLogin(PlatformType accountType, string accountId, bool overwrite, Action<ExternalAccountLoginResponse>? callback = null);
    /// <summary>
    /// The account type is plain text here, while SocialPlatformLogin takes a PlatformType, so the
    /// compiler does not notice a wrong one.
    /// </summary>
    SentRequest ExternalAccountLogout(string accountType, Action<EmptyResponse>? callback = null);
    SentRequest RegisterForNotifications(string platform, string deviceToken, Action<EmptyResponse>? callback = null);
    /// <summary>
    /// The ids are those of the messages, which are also the keys of the inbox, not positions in a
    /// list.
    /// </summary>
    SentRequest DeleteInboxMessages(IReadOnlyList<int>? inboxMessageIds, Action<DeleteInboxMessagesResponse>? callback = null);
    SentRequest DoMissionWithTicket(string missionId, int count, Action<FinishMissionResponse>? callback = null);
    SentRequest ConsumePromoCode(string code, Action<ConsumePromoCodeResponse>? callback = null);
    SentRequest EnterLiveOpsEvent(string eventId, Action<EmptyResponse>? callback = null);
    SentRequest ClaimLiveOpsReward(string eventId, Action<ClaimLiveOpsRewardResponse>? callback = null);
    SentRequest RefillLiveOpsRestriction(string eventId, Action<EmptyResponse>? callback = null);
    SentRequest SkipLiveOpsStep(string eventId, Action<SkipLiveOpsStepResponse>? callback = null);
    SentRequest GetEventCandidate(string eventId, Action<GetEventCandidateResponse>? callback = null);
    /// <summary>
    /// Runs like StartMission, with the event's id in place of a level: the team is named here, the
    /// record goes to FinishEventMission.
    /// </summary>
    SentRequest StartEventMission(string eventId, int teamIndex, Action<StartEventMissionResponse>? callback = null);
    SentRequest FinishEventMission(string eventId, MissionRecordData record, Action<FinishEventMissionResponse>? callback = null);
    SentRequest GetEventLeaderboard(string eventId, LeaderboardTypes leaderboard, bool positionOnly, Action<GetLeaderboardResponse>? callback = null);
    /// <summary>
    /// Three of the parameters are flags, two of them side by side, so name the arguments: swapped
    /// values compile.
    /// </summary>
    SentRequest GetPvpCandidate(string arena, bool refresh, string? missionId, bool map, bool adWatched, Action<GetPvpCandidateResponse>? callback = null);
    SentRequest StartPvpMission(string arena, int teamIndex, Action<StartPvpMissionResponse>? callback = null);
    /// <summary>
    /// Needs the number of the fight besides the arena, so the caller has to keep it until the
    /// fight is over.
    /// </summary>
    SentRequest FinishPvpMission(string arena, long pvpMissionId, MissionRecordData record, Action<FinishPvpMissionResponse>? callback = null);
    SentRequest GetLeaderboard(LeaderboardTypes leaderboard, string arena, Action<GetLeaderboardResponse>? callback = null);
    SentRequest GetLeagueLeaderboard(string arena, int league, Action<GetLeaderboardResponse>? callback = null);
    SentRequest ClaimQuestReward(string questId, Action<ClaimQuestRewardResponse>? callback = null);
    SentRequest SkipQuestTask(string questId, int taskIndex, Action<EmptyResponse>? callback = null);
    SentRequest FindFacebookFriends(Action<FindFacebookFriendsResponse>? callback = null);
    SentRequest LevelUpUnit(string unitId, Action<LevelUpUnitResponse>? callback = null);
    /// <summary>
    /// Description comes before icon here, but CreateClanRequest takes the icon first. Both are
    /// strings, so a swap compiles; pass them by name. The callback must compare CreateResult with
    /// ClanResults.Ok, ignoring capitals, before it treats the clan as founded.
    /// </summary>
    SentRequest CreateClan(string clanName, string description, string icon, string? password, Action<CreateClanResponse>? callback = null);
    SentRequest EditClan(string description, string icon, string? password, Action<EditClanResponse>? callback = null);
    /// <summary>
    /// A wrong password or a full clan arrives in JoinResult, so the callback can run although the
    /// player has not joined.
    /// </summary>
    SentRequest JoinClan(string clanKey, string? password, Action<JoinClanResponse>? callback = null);
    SentRequest LeaveClan(Action<EmptyResponse>? callback = null);
    /// <summary>
    /// Trophies come first, then sizes, the lower bound before the upper; all four are ints, so a
    /// mix-up compiles.
    /// </summary>
    SentRequest FindClan(string? query, string? country, int minTrophies, int maxTrophies, int minSize, int maxSize, Action<FindClanResponse>? callback = null);
    SentRequest GetSuggestedClans(Action<GetSuggestedClansResponse>? callback = null);

    /// <summary>The callback runs for a refusal too, then without a clan; so it is with the clan's chat.</summary>
    SentRequest GetClanInfo(string clanKey, Action<GetClanInfoResponse>? callback = null);

    SentRequest GetClansLeaderboard(LeaderboardTypes leaderboard, Action<GetClansLeaderboardResponse>? callback = null);
    SentRequest GetClanChat(Action<GetClanChatResponse>? callback = null);
    SentRequest SendClanChatMessage(string text, Action<EmptyResponse>? callback = null);
    SentRequest AssignClanRole(string memberKey, Clan.Role role, Action<EmptyResponse>? callback = null);
    SentRequest ResignClanRole(Action<EmptyResponse>? callback = null);
    /// <summary>
    /// Expects the name of a KickReason, such as "ABUSIVE"; the compiler does not check it, as it
    /// does the role in AssignClanRole.
    /// </summary>
    SentRequest KickFromClan(string memberKey, string reason, Action<EmptyResponse>? callback = null);
    SentRequest RequestCards(string card, Action<EmptyResponse>? callback = null);

    /// <summary>Answers the card request that stands at this index of the chat.</summary>
    SentRequest DonateCards(int messageIndex, Action<EmptyResponse>? callback = null);

    SentRequest ClaimClanChest(Action<ClaimClanChestResponse>? callback = null);
    SentRequest BuyCardsOffer(string prototypeId, int slotId, Action<EmptyResponse>? callback = null);
    SentRequest RecoverAccount(string accountId, string recoveryToken, Action<RecoverAccountResponse>? callback = null);
    SentRequest DoubleReward(string doublingType, Action<DoubleRewardResponse>? callback = null);
    /// <summary>
    /// Takes no arguments and has no reply data to hand over: its use is that the profile is up to
    /// date when the callback runs.
    /// </summary>
    SentRequest Refresh(Action<EmptyResponse>? callback = null);
    SentRequest FriendInvite(Action<EmptyResponse>? callback = null);
    SentRequest BuyOffer(string offerKey, Action<BuyOfferResponse>? callback = null);
    SentRequest FinishMapLeague(Action<FinishMapLeagueResponse>? callback = null);
    SentRequest AcceptInvite(string inviter, Action<EmptyResponse>? callback = null);
    SentRequest GetUserDetails(string userKey, Action<GetUserDetailsResponse>? callback = null);
    SentRequest BuyOstrelGear(string gearId, Action<EmptyResponse>? callback = null);
    SentRequest StartSyncPvpMission(string arena, Action<StartSyncPvpMissionResponse>? callback = null);
    /// <summary>
    /// A lone null argument fits this overload and the one with a friend, so it does not compile;
    /// leave the argument out instead.
    /// </summary>
    SentRequest StartFacebookSyncPvpMission(Action<StartSyncPvpMissionResponse>? callback = null);

    /// <param name="friend">The key of the friend to fight.</param>
    SentRequest StartFacebookSyncPvpMission(string friend, Action<StartSyncPvpMissionResponse>? callback = null);
    SentRequest CancelSyncPvpMission(Action<EmptyResponse>? callback = null);

    /// <summary>Silent: the callback also hears of a refusal.</summary>
    /// <param name="battle">Its key.</param>
    SentRequest GetSyncPvpResult(string battle, Action<GetSyncPvpResultResponse>? callback = null);
    /// <summary>
    /// Has the same parameter types as UpdateTutorial, so the compiler does not notice settings
    /// passed to the wrong one.
    /// </summary>
    SentRequest UpdatePrivacyPolicy(IReadOnlyDictionary<string, bool> settings, Action<EmptyResponse>? callback = null);
    SentRequest UpdateTutorial(IReadOnlyDictionary<string, bool> tutorial, Action<EmptyResponse>? callback = null);
    SentRequest CheckAgreement(Action<CheckAgreementResponse>? callback = null);
    SentRequest CancelVipSubscription(Action<EmptyResponse>? callback = null);
}
