using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Events;

/// <summary>
/// A timed event as it stands for the player: its definition and his entry in it. It follows every change until it is
/// released. Times are those of the device's clock.
/// </summary>
public sealed class EventModel
{
    private readonly IUser user;
    private readonly string id;

    public EventModel(IUser user, string id)
    {
        this.user = user;
        this.id = id;
        Data = user.Data.LiveOpsEvents[id];
        BindToData();
        user.Events.OnLiveOpsUpdated += OnLiveOpsUpdated;
    }

    public event Action? OnUpdate;

    public LiveOpsEvent Data { get; private set; }

    /// <summary>Null when the event is over for the player.</summary>
    public ActiveLiveOpsEvent? Active { get; private set; }

    /// <summary>The battles of the event; empty when it has none.</summary>
    public IReadOnlyList<EventMission> Missions { get; private set; } = [];

    private int Progress => Active?.Progress ?? 0;

    private int Step => Data.GetStep(Progress);

    private static long Now => TimeUtils.UnixTimeNowMilliseconds;

    public float GetTimeLeftToStart() => SecondsUntil(Active?.StartTime);

    public float GetTimeLeftInSec() => SecondsUntil(Active?.EndTime);

    /// <summary>How much of the event is done: 1 is all.</summary>
    public float GetProgress100() => (float)Progress / GetMaxPoints();

    /// <summary>The lowest reward that is earned and not taken yet, or -1.</summary>
    public int GetRewardTierIndexForClaim() => Active is { } active ? Data.GetTierToClaim(active.Progress, active.RewardTierClaimed) : -1;

    /// <summary>In events that give their rewards in any order.</summary>
    public bool IsRewardClaimed(int tierIndex) => Active is { } active && LiveOpsEvent.IsTierClaimed(tierIndex, active.RewardTierClaimed);

    public int GetMaxPoints() => Data.RewardTiers is [.., var last] ? last.Points : 0;

    /// <summary>With what has come back since the server counted.</summary>
    public int GetCurrentStamina() => Active is { } active ? Data.GetStamina(active.Stamina, active.LastStaminaTick, Now).Stamina : 0;

    public bool SupportSkip() => Data.EventType == LiveOpsEvent.SoloGrind;

    public Cost GetSkippingCost() => Data.SkippingCosts![Progress];

    /// <summary>The mission of the next battle.</summary>
    public string GetMissionId() => Data.MissionIds![Step];

    /// <summary>Whether that battle is against the computer's own team, not that of a player.</summary>
    public bool IsPveMission() => !Missions[Step].UseGenerator;

    public bool MaxPointsReached() => Progress >= GetMaxPoints();

    /// <summary>0 when nothing holds the player up.</summary>
    public float GetTimeLeftUntilNextPhaseInSec() => SecondsUntil(GetCurrentTimePhase()?.UnlocksAt);

    public bool HasTimePhases() => Active is { Phases.Count: > 0 };

    /// <summary>The last gate that the player has reached.</summary>
    public ActiveLiveOpsEvent.Phase? GetCurrentTimePhase() => Active is { } active ? LiveOpsEvent.GetPhase(active.Phases, active.Progress) : null;

    public bool HasLeaderboard() => Data.LadderRewards is { Count: > 0 };

    /// <summary>It is of no more use, and follows the player no longer.</summary>
    public void Release() => user.Events.OnLiveOpsUpdated -= OnLiveOpsUpdated;

    private static float SecondsUntil(long? time) => time is { } end ? Math.Max(0, end - Now) / 1000f : 0;

    private void BindToData()
    {
        Active = user.LiveOpsEvents.Find(active => active.Id == id);
        Data = user.Data.LiveOpsEvents[id];
        if (user.Data.LiveOpsMissions.TryGetValue(id, out var missions)) Missions = missions;
    }

    private void OnLiveOpsUpdated()
    {
        BindToData();
        OnUpdate.Raise();
    }
}

/// <summary>Makes models of the events that the player takes or can take part in.</summary>
public static class EventModelFactory
{
    /// <summary>Those in the first state, then those in the next. Events that this world does not know are left out.</summary>
    public static List<EventModel> CreateEventModels(params ActiveLiveOpsEvent.Statuses[] statuses)
    {
        var user = Root.Instance.UiManager.Context.User;
        return
        [
            .. statuses
                .SelectMany(status => user.LiveOpsEvents.Where(active => active.Status == status))
                .Where(active => user.Data.LiveOpsEvents.ContainsKey(active.Id))
                .Select(active => new EventModel(user, active.Id)),
        ];
    }

    /// <summary>The model of one event, if it is in one of these states.</summary>
    public static EventModel? CreateEventModel(string eventId, params ActiveLiveOpsEvent.Statuses[] statuses)
    {
        var user = Root.Instance.UiManager.Context.User;
        return user.Data.LiveOpsEvents.ContainsKey(eventId) && user.LiveOpsEvents.Exists(active => active.Id == eventId && statuses.Contains(active.Status))
            ? new EventModel(user, eventId)
            : null;
    }
}
