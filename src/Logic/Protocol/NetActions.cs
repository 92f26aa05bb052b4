/*
 * Offers the game's server calls as plain methods. Each builds a request record from its arguments
 * and passes it with an optional callback through Enqueue to the queue, whose SentRequest goes
 * back to the caller. The wait flag is the state that the calls share: DelayActions raises it,
 * requests made after that carry it to the queue, and FlushActions has the queue flush and lowers
 * it again. A DelayActions therefore needs a later FlushActions, or the requests go on carrying
 * the flag. Several requests take their arguments in another order than the methods do, so check
 * both when changing either.
 */
namespace Ostrel.Logic.Protocol;

/// <summary>Makes each operation the request that the server knows and hands it to the queue.</summary>
public sealed class NetActions(IRequestQueue queue, IDataSaver saver) : INetActions
{
    /// <summary>
    /// Enqueue reads it at the moment of the call, so a change affects later requests and leaves
    /// those already handed over with the value they got.
    /// </summary>
    private bool wait;

    /// <summary>
    /// Sets a flag and counts nothing: after two calls in a row a single FlushActions ends the
    /// delay.
    /// </summary>
    public void DelayActions() => wait = true;

    public void FlushActions()
    {
        // The flag drops only after the flush, so a request made through this object while
        // FlushRequests still runs carries wait = true. If FlushRequests throws, the flag stays
        // up.
        queue.FlushRequests();
        wait = false;
    }

    /// <summary>
    /// The request takes the team before the pve flag, the reverse of this method. An int and a
    /// bool do not convert into each other, so the compiler catches a swap here.
    /// </summary>
    public SentRequest StartMission(string levelId, bool pve, int teamIndex, Action<StartMissionResponse>? callback = null) =>
        Enqueue(new StartMissionRequest(levelId, teamIndex, pve), callback);

    public SentRequest FinishMission(string levelId, bool pve, MissionRecordData record, Action<FinishMissionResponse>? callback = null) =>
        Enqueue(new FinishMissionRequest(levelId, record, pve), callback);

    /// <summary>
    /// The request gets the list's Order and Shop, not the list itself, and both are read at the
    /// time of this call.
    /// </summary>
    public SentRequest BuyItems(ShopItemList itemList, Action<EmptyResponse>? callback = null) =>
        Enqueue(new BuyItemsRequest(itemList.Order, itemList.Shop), callback);

    /// <summary>
    /// itemId and shopId are both strings and stand side by side in the request, though amount
    /// parts them here. Swapping them would compile and send the item's id as the shop's.
    /// </summary>
    public SentRequest BuyShopChest(string itemId, int amount, string shopId, Action<BuyShopChestResponse>? callback = null) =>
        Enqueue(new BuyShopChestRequest(itemId, shopId, amount), callback);

    /// <summary>
    /// teams may be null. SlotsOf brings them into the form of the request before it is queued, so
    /// callers keep working with plain lists of ids.
    /// </summary>
    public SentRequest UpdateTeam(IReadOnlyList<IReadOnlyList<string?>>? teams, int teamIndex, Action<EmptyResponse>? callback = null) =>
        Enqueue(new UpdateTeamRequest(UpdateTeamRequest.SlotsOf(teams), teamIndex), callback);

    /// <summary>
    /// In the request name and bodyId are neighbours of the same type, with the sprites last, so
    /// the compiler would not notice if the two were swapped.
    /// </summary>
    public SentRequest UpdateUserAvatar(string? name, IReadOnlyDictionary<string, string> spriteIndexes, string? bodyId, Action<UpdateUserAvatarResponse>? callback = null) =>
        Enqueue(new UpdateUserAvatarRequest(name, bodyId, spriteIndexes), callback);

    /// <summary>
    /// A photo travels in the avatar request: name and body are null and the sprite dictionary is
    /// empty, so that only ProfilePhotoUrl says something. A null photo still sets that property to
    /// a string instead of leaving it alone.
    /// </summary>
    public SentRequest UpdatePhoto(PhotoChoice? photo, Action<UpdateUserAvatarResponse>? callback = null) =>
        Enqueue(new UpdateUserAvatarRequest(null, null, new Dictionary<string, string>()) { ProfilePhotoUrl = photo?.ToString() ?? "" }, callback);

    /// <summary>The developer's switches on this device go along.</summary>
    public SentRequest ApplyCheat(bool content, Action<EmptyResponse>? callback = null) => Enqueue(new ApplyCheatRequest(
        content,
        saver.FindString("TestMissionParty"),
        saver.FindString("cheatMissionId"),
        saver.GetInt("cheatUnitStars")), callback);

    public SentRequest AbandonProfile(Action<EmptyResponse>? callback = null) => Enqueue(new AbandonProfileRequest(), callback);

    public SentRequest ClaimPurchase(string receipt, Action<ClaimPurchaseResponse>? callback = null) => Enqueue(new ClaimPurchaseRequest(receipt), callback);

    /// <summary>
    /// The two strings change places on the way into the request, platform first, and the compiler
    /// cannot check that. After new, the name ClaimFreeGems means the request type and not this
    /// method, so nothing calls itself.
    /// </summary>
    public SentRequest ClaimFreeGems(string packageType, string platform, Action<EmptyResponse>? callback = null) =>
        Enqueue(new ClaimFreeGems(platform, packageType), callback);

    public SentRequest OpenChest(int slotId, bool pay, Action<OpenChestResponse>? callback = null) => Enqueue(new OpenChestRequest(slotId, pay), callback);

    public SentRequest StartUnlockingChest(int slotId, Action<StartUnlockingChestResponse>? callback = null) =>
        Enqueue(new StartUnlockingChestRequest(slotId), callback);

    public SentRequest SpeedUpUnlockingChest(int slotId, Action<EmptyResponse>? callback = null) =>
        Enqueue(new SpeedUpUnlockingChestRequest(slotId), callback);

    public SentRequest UnlockShopOffer(string offerId, Action<UnlockOfferResponse>? callback = null) => Enqueue(new UnlockOfferRequest(offerId), callback);

    public SentRequest BuyCoins(int amount, Action<EmptyResponse>? callback = null) => Enqueue(new BuyCoinsRequest(amount), callback);

    public SentRequest FacebookLogin(string accountId, string accessToken, Action<ExternalAccountLoginResponse>? callback = null) =>
        Enqueue(new FacebookLoginRequest(accountId, accessToken, ""), callback);

    /// <summary>
    /// The request takes the choice as text: true goes as "True" and false as "False", with the
    /// capital that bool.ToString would give.
    /// </summary>
    public SentRequest FacebookLogin(string accountId, string accessToken, bool overwrite, Action<ExternalAccountLoginResponse>? callback = null) =>
        Enqueue(new FacebookLoginRequest(accountId, accessToken, overwrite ? "True" : "False"), callback);

    /// <summary>
    /// The platform goes to the server by the name of its enum member, so renaming a member of
    /// PlatformType changes what is sent.
    /// </summary>
    public SentRequest SocialPlatformLogin(PlatformType accountType, string accountId, Action<ExternalAccountLoginResponse>? callback = null) =>
        Enqueue(new SocialPlatformLoginRequest(accountType.ToString(), accountId, ""), callback);

    /// <summary>
    /// Spells the choice as the FacebookLogin overload with the same flag does; keep the two alike
    /// when changing either.
    /// </summary>
    public SentRequest SocialPlatformLogin(PlatformType accountType, string accountId, bool overwrite, Action<ExternalAccountLoginResponse>? callback = null) =>
        Enqueue(new SocialPlatformLoginRequest(accountType.ToString(), accountId, overwrite ? "True" : "False"), callback);

    public SentRequest ExternalAccountLogout(string accountType, Action<EmptyResponse>? callback = null) =>
        Enqueue(new ExternalAccountLogoutRequest(accountType), callback);

    public SentRequest RegisterForNotifications(string platform, string deviceToken, Action<EmptyResponse>? callback = null) =>
        Enqueue(new RegisterForNotificationsRequest(platform, deviceToken), callback);

    /// <summary>
    /// A null list is passed on as null and not turned into an empty one, so the request can tell
    /// the two apart.
    /// </summary>
    public SentRequest DeleteInboxMessages(IReadOnlyList<int>? inboxMessageIds, Action<DeleteInboxMessagesResponse>? callback = null) =>
        Enqueue(new DeleteInboxMessagesRequest(inboxMessageIds), callback);

    /// <summary>
    /// Answers with the same response type as FinishMission, so one handler can serve missions that
    /// were played and those done by ticket.
    /// </summary>
    public SentRequest DoMissionWithTicket(string missionId, int count, Action<FinishMissionResponse>? callback = null) =>
        Enqueue(new DoMissionRequest(missionId, count), callback);

    public SentRequest ConsumePromoCode(string code, Action<ConsumePromoCodeResponse>? callback = null) =>
        Enqueue(new ConsumePromoCodeRequest(code), callback);

    public SentRequest EnterLiveOpsEvent(string eventId, Action<EmptyResponse>? callback = null) => Enqueue(new EnterLiveOpsEventRequest(eventId), callback);

    public SentRequest ClaimLiveOpsReward(string eventId, Action<ClaimLiveOpsRewardResponse>? callback = null) =>
        Enqueue(new ClaimLiveOpsRewardRequest(eventId), callback);

    public SentRequest RefillLiveOpsRestriction(string eventId, Action<EmptyResponse>? callback = null) =>
        Enqueue(new RefillLiveOpsRestriction(eventId), callback);

    public SentRequest SkipLiveOpsStep(string eventId, Action<SkipLiveOpsStepResponse>? callback = null) =>
        Enqueue(new SkipLiveOpsStepRequest(eventId), callback);

    public SentRequest GetEventCandidate(string eventId, Action<GetEventCandidateResponse>? callback = null) =>
        Enqueue(new GetEventCandidateRequest(eventId), callback);

    public SentRequest StartEventMission(string eventId, int teamIndex, Action<StartEventMissionResponse>? callback = null) =>
        Enqueue(new StartEventMissionRequest(eventId, teamIndex), callback);

    public SentRequest FinishEventMission(string eventId, MissionRecordData record, Action<FinishEventMissionResponse>? callback = null) =>
        Enqueue(new FinishEventMissionRequest(eventId, record), callback);

    /// <summary>
    /// Shares its request with the two arena rankings below. Here the event id picks the ranking,
    /// so the arena is null and the league 0; positionOnly is left to the caller, while the others
    /// fix it to false.
    /// </summary>
    public SentRequest GetEventLeaderboard(string eventId, LeaderboardTypes leaderboard, bool positionOnly, Action<GetLeaderboardResponse>? callback = null) =>
        Enqueue(new GetLeaderboardRequest(null, leaderboard, 0, eventId, positionOnly), callback);

    /// <summary>
    /// map and adWatched are neighbouring flags, and refresh is a third. Named arguments at the
    /// call keep them from being mixed up, since any order of them compiles.
    /// </summary>
    public SentRequest GetPvpCandidate(string arena, bool refresh, string? missionId, bool map, bool adWatched, Action<GetPvpCandidateResponse>? callback = null) =>
        Enqueue(new GetPvpCandidateRequest(arena, refresh, missionId, map, adWatched), callback);

    public SentRequest StartPvpMission(string arena, int teamIndex, Action<StartPvpMissionResponse>? callback = null) =>
        Enqueue(new StartPvpMissionRequest(arena, teamIndex), callback);

    /// <summary>
    /// The mission's id moves behind the record in the request; it is a long, unlike the string ids
    /// of the other missions.
    /// </summary>
    public SentRequest FinishPvpMission(string arena, long pvpMissionId, MissionRecordData record, Action<FinishPvpMissionResponse>? callback = null) =>
        Enqueue(new FinishPvpMissionRequest(arena, record, pvpMissionId), callback);

    /// <summary>
    /// Sends league 0 and no event. A ranking of one particular league goes through
    /// GetLeagueLeaderboard, which passes a league number.
    /// </summary>
    public SentRequest GetLeaderboard(LeaderboardTypes leaderboard, string arena, Action<GetLeaderboardResponse>? callback = null) =>
        Enqueue(new GetLeaderboardRequest(arena, leaderboard, 0, null, false), callback);

    /// <summary>
    /// The type is fixed to League, so the caller cannot combine a league number with another kind
    /// of ranking.
    /// </summary>
    public SentRequest GetLeagueLeaderboard(string arena, int league, Action<GetLeaderboardResponse>? callback = null) =>
        Enqueue(new GetLeaderboardRequest(arena, LeaderboardTypes.League, league, null, false), callback);

    public SentRequest ClaimQuestReward(string questId, Action<ClaimQuestRewardResponse>? callback = null) =>
        Enqueue(new ClaimQuestRewardRequest(questId), callback);

    public SentRequest SkipQuestTask(string questId, int taskIndex, Action<EmptyResponse>? callback = null) =>
        Enqueue(new SkipQuestTaskRequest(questId, taskIndex), callback);

    public SentRequest FindFacebookFriends(Action<FindFacebookFriendsResponse>? callback = null) => Enqueue(new FindFacebookFriendsRequest(), callback);

    public SentRequest LevelUpUnit(string unitId, Action<LevelUpUnitResponse>? callback = null) => Enqueue(new LevelUpUnitRequest(unitId), callback);

    /// <summary>
    /// The request wants the icon before the description, while callers give the description first.
    /// Both are strings, so a wrong order would compile and store each in the other's place. An
    /// empty password becomes null.
    /// </summary>
    public SentRequest CreateClan(string clanName, string description, string icon, string? password, Action<CreateClanResponse>? callback = null) =>
        Enqueue(new CreateClanRequest(clanName, icon, description, NullIfEmpty(password)), callback);

    /// <summary>
    /// Has the same swap of icon and description as CreateClan. The clan is not named in the
    /// request, and an empty password goes as null here too.
    /// </summary>
    public SentRequest EditClan(string description, string icon, string? password, Action<EditClanResponse>? callback = null) =>
        Enqueue(new EditClanRequest(icon, description, NullIfEmpty(password)), callback);

    /// <summary>
    /// The password passes through NullIfEmpty as it does when a clan is created or edited, so an
    /// empty input field and no password at all reach the server alike.
    /// </summary>
    public SentRequest JoinClan(string clanKey, string? password, Action<JoinClanResponse>? callback = null) =>
        Enqueue(new JoinClanRequest(clanKey, NullIfEmpty(password)), callback);

    public SentRequest LeaveClan(Action<EmptyResponse>? callback = null) => Enqueue(new LeaveClanRequest(), callback);

    /// <summary>
    /// Four ints follow each other, trophies first and then size, each as minimum and maximum. They
    /// are not checked here, so a minimum above its maximum goes out as given.
    /// </summary>
    public SentRequest FindClan(string? query, string? country, int minTrophies, int maxTrophies, int minSize, int maxSize, Action<FindClanResponse>? callback = null) =>
        Enqueue(new FindClanRequest(query, country, minTrophies, maxTrophies, minSize, maxSize), callback);

    public SentRequest GetSuggestedClans(Action<GetSuggestedClansResponse>? callback = null) => Enqueue(new GetSuggestedClansRequest(), callback);

    public SentRequest GetClanInfo(string clanKey, Action<GetClanInfoResponse>? callback = null) => Enqueue(new GetClanInfoRequest(clanKey), callback);

    /// <summary>
    /// Uses the same server method as GetLeaderboard but reads clan rows from the reply. The type
    /// is not forced to LeaderboardTypes.Clans, by which the two are told apart, so the caller has
    /// to pass it.
    /// </summary>
    public SentRequest GetClansLeaderboard(LeaderboardTypes leaderboard, Action<GetClansLeaderboardResponse>? callback = null) =>
        Enqueue(new GetClansLeaderboardRequest(leaderboard), callback);

    public SentRequest GetClanChat(Action<GetClanChatResponse>? callback = null) => Enqueue(new GetClanChatRequest(), callback);

    public SentRequest SendClanChatMessage(string text, Action<EmptyResponse>? callback = null) => Enqueue(new SendClanChatMessageRequest(text), callback);

    /// <summary>
    /// The role travels by the name of its enum member, so renaming a member of Clan.Role changes
    /// the request.
    /// </summary>
    public SentRequest AssignClanRole(string memberKey, Clan.Role role, Action<EmptyResponse>? callback = null) =>
        Enqueue(new AssignClanRoleRequest(memberKey, role.ToString()), callback);

    public SentRequest ResignClanRole(Action<EmptyResponse>? callback = null) => Enqueue(new ResignClanRoleRequest(), callback);

    public SentRequest KickFromClan(string memberKey, string reason, Action<EmptyResponse>? callback = null) =>
        Enqueue(new KickFromClanRequest(memberKey, reason), callback);

    public SentRequest RequestCards(string card, Action<EmptyResponse>? callback = null) => Enqueue(new RequestCardsRequest(card), callback);

    public SentRequest DonateCards(int messageIndex, Action<EmptyResponse>? callback = null) => Enqueue(new DonateCardsRequest(messageIndex), callback);

    public SentRequest ClaimClanChest(Action<ClaimClanChestResponse>? callback = null) => Enqueue(new ClaimClanChestRequest(), callback);

    /// <summary>
    /// The slot comes first in the request, the prototype second; their types differ, so the
    /// compiler guards the order.
    /// </summary>
    public SentRequest BuyCardsOffer(string prototypeId, int slotId, Action<EmptyResponse>? callback = null) =>
        Enqueue(new BuyCardsOfferRequest(slotId, prototypeId), callback);

    public SentRequest RecoverAccount(string accountId, string recoveryToken, Action<RecoverAccountResponse>? callback = null) =>
        Enqueue(new RecoverAccountRequest(accountId, recoveryToken), callback);

    public SentRequest DoubleReward(string doublingType, Action<DoubleRewardResponse>? callback = null) =>
        Enqueue(new DoubleRewardRequest(doublingType), callback);

    public SentRequest Refresh(Action<EmptyResponse>? callback = null) => Enqueue(new RefreshRequest(), callback);

    public SentRequest FriendInvite(Action<EmptyResponse>? callback = null) => Enqueue(new FriendInviteRequest(), callback);

    public SentRequest BuyOffer(string offerKey, Action<BuyOfferResponse>? callback = null) => Enqueue(new BuyOfferRequest(offerKey), callback);

    public SentRequest FinishMapLeague(Action<FinishMapLeagueResponse>? callback = null) => Enqueue(new FinishMapLeagueRequest(), callback);

    public SentRequest AcceptInvite(string inviter, Action<EmptyResponse>? callback = null) => Enqueue(new AcceptInviteRequest(inviter), callback);

    public SentRequest GetUserDetails(string userKey, Action<GetUserDetailsResponse>? callback = null) =>
        Enqueue(new GetUserDetailsRequest(userKey), callback);

    public SentRequest BuyOstrelGear(string gearId, Action<EmptyResponse>? callback = null) => Enqueue(new BuyOstrelGearRequest(gearId), callback);

    /// <summary>
    /// False as the second argument marks a battle in an arena; the Facebook variants below pass
    /// true and null for the arena.
    /// </summary>
    public SentRequest StartSyncPvpMission(string arena, Action<StartSyncPvpMissionResponse>? callback = null) =>
        Enqueue(new StartSyncPvpMissionRequest(arena, false), callback);

    /// <summary>
    /// Names no friend. A bare null as the argument would fit both this overload and the next and
    /// does not compile, so leave the argument out or name it.
    /// </summary>
    public SentRequest StartFacebookSyncPvpMission(Action<StartSyncPvpMissionResponse>? callback = null) =>
        Enqueue(new StartSyncPvpMissionRequest(null, true), callback);

    /// <summary>
    /// The friend is set through the initializer, because the constructor takes only the arena and
    /// the flag. Otherwise the request equals that of the overload above.
    /// </summary>
    public SentRequest StartFacebookSyncPvpMission(string friend, Action<StartSyncPvpMissionResponse>? callback = null) =>
        Enqueue(new StartSyncPvpMissionRequest(null, true) { Friend = friend }, callback);

    public SentRequest CancelSyncPvpMission(Action<EmptyResponse>? callback = null) => Enqueue(new CancelSyncPvpMissionRequest(), callback);

    public SentRequest GetSyncPvpResult(string battle, Action<GetSyncPvpResultResponse>? callback = null) => Enqueue(new GetSyncPvpResultRequest(battle), callback);

    /// <summary>
    /// The request type has the same name as this method; after new the compiler looks for a type,
    /// so this builds the request and does not recurse.
    /// </summary>
    public SentRequest UpdatePrivacyPolicy(IReadOnlyDictionary<string, bool> settings, Action<EmptyResponse>? callback = null) =>
        Enqueue(new UpdatePrivacyPolicy(settings), callback);

    public SentRequest UpdateTutorial(IReadOnlyDictionary<string, bool> tutorial, Action<EmptyResponse>? callback = null) =>
        Enqueue(new UpdateTutorialRequest(tutorial), callback);

    public SentRequest CheckAgreement(Action<CheckAgreementResponse>? callback = null) => Enqueue(new CheckAgreementRequest(), callback);

    public SentRequest CancelVipSubscription(Action<EmptyResponse>? callback = null) => Enqueue(new CancelVipSubsRequest(), callback);

    /// <summary>
    /// The single way from this class to the queue, and the place where wait is added, so a new
    /// operation has to end here to respect DelayActions. T comes from the request, so a callback
    /// that cannot take that request's response does not compile. A null callback is handed on as
    /// it is.
    /// </summary>
    private SentRequest Enqueue<T>(ActionRequest<T> request, Action<T>? callback) where T : ActionResponse => queue.AcceptRequest(request, callback, wait);

    /// <summary>
    /// Turns "" into null and leaves everything else alone: a password of two spaces stays two
    /// spaces, as nothing is trimmed.
    /// </summary>
    private static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;
}
