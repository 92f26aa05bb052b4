/*
 * Leads a request to the method that answers it. The constructor fills a table from request type
 * to handler through the two On overloads, and Answer looks up the request's type there and calls
 * what it finds. Where a handler needs the arena, the bells or the receipts, a lambda captures
 * them from the constructor, so they stay the same for the life of the object. Requests that carry
 * a word to be guessed pass through Guess, which counts wrong ones by visit.Place.
 */
using Ostrel.Server.Friends;
using Ostrel.Server.Live;
using Ostrel.Server.Pennies;
using Ostrel.Server.Protocol;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Handlers;

/// <summary>Which handler answers which request.</summary>
internal sealed class Methods
{
    /// <summary>
    /// The key is the exact type of the request. Add refuses a second handler for the same type, so
    /// a double registration fails in the constructor, not when a request comes.
    /// </summary>
    private readonly Dictionary<Type, Func<Visit, Society, ActionRequest, ActionResponse>> handlers = [];

    /// <summary>Words that open something, from one place.</summary>
    private readonly Patience guesses;

    /// <summary>
    /// Arena and receipts may be null. Their requests are registered all the same, and the handlers
    /// decide what to answer without them.
    /// </summary>
    public Methods(LiveArena? arena, Bells bells, Receipts? receipts, TimeProvider clock)
    {
        // Invitations, promo codes and clan passwords share this one count, so wrong words of one
        // kind also use up the patience for the others.
        guesses = new(60, TimeSpan.FromMinutes(10), clock);
        // The parameters of the named method choose the overload of On: with or without Society.
        // The order of the registrations does not matter.
        On<UserInfoRequest, EmptyResponse>(AccountMethods.OpenSession);
        On<RefreshRequest, EmptyResponse>(AccountMethods.Refresh);
        On<GetExperimentsRequest, GetExperimentsResponse>(AccountMethods.GetFlags);
        On<CheckAgreementRequest, CheckAgreementResponse>(AccountMethods.CheckAgreement);
        On<UpdatePrivacyPolicy, EmptyResponse>(AccountMethods.UpdateConsents);
        On<UpdateTutorialRequest, EmptyResponse>(AccountMethods.UpdateTutorial);
        On<UpdateUserAvatarRequest, UpdateUserAvatarResponse>(AccountMethods.UpdateLook);
        On<GetUserDetailsRequest, GetUserDetailsResponse>(AccountMethods.GetUserDetails);
        On<RecoverAccountRequest, RecoverAccountResponse>(AccountMethods.Recover);
        On<CancelVipSubsRequest, EmptyResponse>(PurchaseMethods.CancelVip);
        On<ApplyCheatRequest, EmptyResponse>(AccountMethods.Cheat);
        // Two types of request share this handler, but each needs its own entry, since the table
        // knows no base types.
        On<EmptyRequest, EmptyResponse>(AccountMethods.Acknowledge);
        On<RegisterForNotificationsRequest, EmptyResponse>(AccountMethods.Acknowledge);

        // A lambda stands here because the handler also takes the bells, which no overload of On
        // passes along.
        On<FacebookLoginRequest, ExternalAccountLoginResponse>((visit, society, request) => FriendMethods.LogInto(visit, society, request, bells));
        On<SocialPlatformLoginRequest, ExternalAccountLoginResponse>((visit, society, request) => FriendMethods.LogInto(visit, society, request, bells));
        // Logging out leaves the profile as it is; Abandon below also takes it out of its clan and
        // has Society forget it.
        On<ExternalAccountLogoutRequest, EmptyResponse>(FriendMethods.LogOut);
        On<AbandonProfileRequest, EmptyResponse>(FriendMethods.Abandon);
        On<FindFacebookFriendsRequest, FindFacebookFriendsResponse>((visit, society, request) => FriendMethods.Find(visit, society, request, bells));
        On<FriendInviteRequest, EmptyResponse>(FriendMethods.Invite);
        // Only an unknown invitation counts as a wrong word. A full list of friends makes Accept
        // throw, which passes through Guess uncounted. The player learns nothing of the kind of
        // welcome, as the answer is empty.
        On<AcceptInviteRequest, EmptyResponse>((visit, society, request) =>
        {
            Guess(visit, () => FriendMethods.Accept(visit, society, request.Inviter, bells), static welcome => welcome == Friendships.Welcome.Unknown);
            return new();
        });

        On<StartMissionRequest, StartMissionResponse>(BattleMethods.StartMission);
        On<FinishMissionRequest, FinishMissionResponse>(BattleMethods.FinishMission);
        On<DoMissionRequest, FinishMissionResponse>(BattleMethods.RepeatMission);
        On<FinishMapLeagueRequest, FinishMapLeagueResponse>(BattleMethods.FinishChapter);
        On<GetPvpCandidateRequest, GetPvpCandidateResponse>(BattleMethods.GetCandidate);
        On<StartPvpMissionRequest, StartPvpMissionResponse>(BattleMethods.StartArenaBattle);
        On<FinishPvpMissionRequest, FinishPvpMissionResponse>(BattleMethods.FinishArenaBattle);
        // Battles against friends come this way too: Begin hands them to FriendMethods.Fight when
        // the request asks for it. Without an arena it throws, while Withdraw does nothing.
        On<StartSyncPvpMissionRequest, StartSyncPvpMissionResponse>((visit, society, request) => LiveMethods.Begin(visit, society, request, arena));
        On<CancelSyncPvpMissionRequest, EmptyResponse>((visit, request) => LiveMethods.Withdraw(visit, request, arena));
        On<GetSyncPvpResultRequest, GetSyncPvpResultResponse>((visit, request) => LiveMethods.TellResult(visit, request, arena));
        On<DoubleRewardRequest, DoubleRewardResponse>(BattleMethods.DoubleReward);
        On<UpdateTeamRequest, EmptyResponse>(BattleMethods.UpdateTeam);

        On<LevelUpUnitRequest, LevelUpUnitResponse>(CardMethods.LevelUp);
        On<OpenChestRequest, OpenChestResponse>(CardMethods.OpenChest);
        On<StartUnlockingChestRequest, StartUnlockingChestResponse>(CardMethods.StartUnlocking);
        On<SpeedUpUnlockingChestRequest, EmptyResponse>(CardMethods.SpeedUpUnlocking);

        On<BuyCoinsRequest, EmptyResponse>(ShopMethods.BuyCoins);
        On<BuyShopChestRequest, BuyShopChestResponse>(ShopMethods.BuyChest);
        On<BuyItemsRequest, EmptyResponse>(ShopMethods.BuyItems);
        On<BuyCardsOfferRequest, EmptyResponse>(ShopMethods.BuyCard);
        On<BuyOfferRequest, BuyOfferResponse>(ShopMethods.BuyOffer);
        On<UnlockOfferRequest, UnlockOfferResponse>(ShopMethods.UnlockOffer);
        On<ClaimFreeGems, EmptyResponse>(ShopMethods.ClaimFreeGems);
        // Without receipts no purchase can be read, and Claim refuses it like an outdated one.
        On<ClaimPurchaseRequest, ClaimPurchaseResponse>((visit, request) => PurchaseMethods.Claim(visit, request, receipts));
        // SayWord tries the word as a shop code and then as an invitation, but a word wrong in
        // both counts once, because only the final answer is judged.
        On<ConsumePromoCodeRequest, ConsumePromoCodeResponse>((visit, society, request) =>
            Guess(visit, () => FriendMethods.SayWord(visit, society, request, bells), static answer => answer.Result == ConsumePromoCodeResponse.Results.Invalid));
        On<BuyOstrelGearRequest, EmptyResponse>(ShopMethods.BuyGear);

        On<ClaimQuestRewardRequest, ClaimQuestRewardResponse>(QuestMethods.ClaimQuest);
        On<SkipQuestTaskRequest, EmptyResponse>(QuestMethods.SkipTask);
        On<DeleteInboxMessagesRequest, DeleteInboxMessagesResponse>(QuestMethods.PutAway);

        On<EnterLiveOpsEventRequest, EmptyResponse>(EventMethods.Enter);
        On<GetEventCandidateRequest, GetEventCandidateResponse>(EventMethods.GetCandidate);
        On<StartEventMissionRequest, StartEventMissionResponse>(EventMethods.StartBattle);
        On<FinishEventMissionRequest, FinishEventMissionResponse>(EventMethods.FinishBattle);
        On<ClaimLiveOpsRewardRequest, ClaimLiveOpsRewardResponse>(EventMethods.ClaimReward);
        On<RefillLiveOpsRestriction, EmptyResponse>(EventMethods.Refill);
        On<SkipLiveOpsStepRequest, SkipLiveOpsStepResponse>(EventMethods.SkipStep);

        On<CreateClanRequest, CreateClanResponse>(ClanMethods.Create);
        On<EditClanRequest, EditClanResponse>(ClanMethods.Edit);
        // Joining without a password is no guess, so it neither counts nor is held back when the
        // patience for this place is used up.
        On<JoinClanRequest, JoinClanResponse>((visit, society, request) => string.IsNullOrEmpty(request.Password)
            ? ClanMethods.Join(visit, society, request)
            : Guess(visit, () => ClanMethods.Join(visit, society, request), static answer => answer.JoinResult == ClanResults.WrongPassword));
        // FriendMethods calls the same method when a player in a clan gives up his profile, so a
        // change here affects that path as well.
        On<LeaveClanRequest, EmptyResponse>(ClanMethods.Leave);
        On<FindClanRequest, FindClanResponse>(ClanMethods.Search);
        On<GetSuggestedClansRequest, GetSuggestedClansResponse>(ClanMethods.Suggest);
        On<GetClanInfoRequest, GetClanInfoResponse>(ClanMethods.GetInfo);
        On<AssignClanRoleRequest, EmptyResponse>(ClanMethods.AssignRole);
        On<ResignClanRoleRequest, EmptyResponse>(ClanMethods.ResignRole);
        On<KickFromClanRequest, EmptyResponse>(ClanMethods.Kick);
        On<GetClanChatRequest, GetClanChatResponse>(ClanMethods.GetChat);
        On<SendClanChatMessageRequest, EmptyResponse>(ClanMethods.Say);
        On<RequestCardsRequest, EmptyResponse>(ClanMethods.RequestCards);
        On<DonateCardsRequest, EmptyResponse>(ClanMethods.Donate);
        On<ClaimClanChestRequest, ClaimClanChestResponse>(ClanMethods.ClaimChest);

        On<GetLeaderboardRequest, GetLeaderboardResponse>(LeaderboardMethods.GetPlayers);
        On<GetClansLeaderboardRequest, GetClansLeaderboardResponse>(LeaderboardMethods.GetClans);
    }

    /// <summary>
    /// An unreadable request is refused first, with its own error. The lookup goes by the runtime
    /// type, so a request class derived from a registered one is not found.
    /// </summary>
    public ActionResponse Answer(Visit visit, Society society, ActionRequest request) => request switch
    {
        UnreadableRequest unreadable => throw new ImpossibleRequestException($"{unreadable.Error}: {unreadable.Type}"),
        _ when handlers.TryGetValue(request.GetType(), out var handler) => handler(visit, society, request),
        _ => throw new ImpossibleRequestException($"The server does not know {request.Type}."),
    };

    /// <summary>Only wrong words count. After too many not even the right one helps for a while, or programs would find it.</summary>
    private T Guess<T>(Visit visit, Func<T> ask, Func<T, bool> isWrong)
    {
        // The check comes before the question: once patience is lost, the handler does not run and
        // a right word has no effect.
        if (guesses.IsLostWith(visit.Place))
            throw new RefusedException("These were too many wrong words.", RefusedException.TooOften);
        // If the handler throws, nothing is counted; only an answer that isWrong recognises costs
        // a try.
        var answer = ask();
        if (isWrong(answer))
            guesses.Take(visit.Place);
        return answer;
    }

    /// <summary>
    /// Wraps a handler that needs no Society, so that the table holds one shape of function. The
    /// cast holds because Answer finds the handler by the very type under which it is added here.
    /// </summary>
    private void On<TRequest, TResponse>(Func<Visit, TRequest, TResponse> handler)
        where TRequest : ActionRequest<TResponse>
        where TResponse : ActionResponse =>
        handlers.Add(typeof(TRequest), (visit, _, request) => handler(visit, (TRequest)request));

    /// <summary>
    /// The constraint ties each request to its response type, so a handler registered with the
    /// wrong response does not compile.
    /// </summary>
    private void On<TRequest, TResponse>(Func<Visit, Society, TRequest, TResponse> handler)
        where TRequest : ActionRequest<TResponse>
        where TResponse : ActionResponse =>
        handlers.Add(typeof(TRequest), (visit, society, request) => handler(visit, society, (TRequest)request));
}
