using Ostrel.Logic.Protocol;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Handlers;

/// <summary>Which handler answers which request.</summary>
internal sealed class Methods
{
    private readonly Dictionary<Type, Func<Visit, Society, ActionRequest, ActionResponse>> handlers = [];

    public Methods()
    {
        On<UserInfoRequest, EmptyResponse>(AccountMethods.OpenSession);
        On<RefreshRequest, EmptyResponse>(AccountMethods.Refresh);
        On<GetExperimentsRequest, GetExperimentsResponse>(AccountMethods.GetFlags);
        On<CheckAgreementRequest, CheckAgreementResponse>(AccountMethods.CheckAgreement);
        On<UpdatePrivacyPolicy, EmptyResponse>(AccountMethods.UpdateConsents);
        On<UpdateTutorialRequest, EmptyResponse>(AccountMethods.UpdateTutorial);
        On<UpdateUserAvatarRequest, UpdateUserAvatarResponse>(AccountMethods.UpdateLook);
        On<GetUserDetailsRequest, GetUserDetailsResponse>(AccountMethods.GetUserDetails);

        On<StartMissionRequest, StartMissionResponse>(BattleMethods.StartMission);
        On<FinishMissionRequest, FinishMissionResponse>(BattleMethods.FinishMission);
        On<DoMissionRequest, FinishMissionResponse>(BattleMethods.RepeatMission);
        On<FinishMapLeagueRequest, FinishMapLeagueResponse>(BattleMethods.FinishChapter);
        On<GetPvpCandidateRequest, GetPvpCandidateResponse>(BattleMethods.GetCandidate);
        On<StartPvpMissionRequest, StartPvpMissionResponse>(BattleMethods.StartArenaBattle);
        On<FinishPvpMissionRequest, FinishPvpMissionResponse>(BattleMethods.FinishArenaBattle);
        On<DoubleRewardRequest, DoubleRewardResponse>(BattleMethods.DoubleReward);
        On<UpdateTeamRequest, EmptyResponse>(BattleMethods.UpdateTeam);

        On<LevelUpUnitRequest, LevelUpUnitResponse>(CardMethods.LevelUp);
        On<OpenChestRequest, OpenChestResponse>(CardMethods.OpenChest);
        On<StartUnlockingChestRequest, StartUnlockingChestResponse>(CardMethods.StartUnlocking);
        On<SpeedUpUnlockingChestRequest, EmptyResponse>(CardMethods.SpeedUpUnlocking);
    }

    public ActionResponse Answer(Visit visit, Society society, ActionRequest request) => request switch
    {
        UnreadableRequest unreadable => throw new ImpossibleRequestException($"{unreadable.Error}: {unreadable.Type}"),
        _ when handlers.TryGetValue(request.GetType(), out var handler) => handler(visit, society, request),
        _ => throw new ImpossibleRequestException($"The server does not know {request.Type}."),
    };

    private void On<TRequest, TResponse>(Func<Visit, TRequest, TResponse> handler)
        where TRequest : ActionRequest<TResponse>
        where TResponse : ActionResponse =>
        handlers.Add(typeof(TRequest), (visit, _, request) => handler(visit, (TRequest)request));

    private void On<TRequest, TResponse>(Func<Visit, Society, TRequest, TResponse> handler)
        where TRequest : ActionRequest<TResponse>
        where TResponse : ActionResponse =>
        handlers.Add(typeof(TRequest), (visit, society, request) => handler(visit, society, (TRequest)request));
}
