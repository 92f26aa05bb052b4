using Ostrel.Frame.Resources;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events;

/// <summary>
/// A timed event as it stands for the player: its definition and his entry in it. It follows every change until it is
/// released. Times are those of the device's clock.
/// </summary>
public sealed class EventModel
{
    private readonly IUser user;

    public EventModel(IUser user, string id)
    {
        this.user = user;
        Data = user.Data.LiveOpsEvents[id];
        Active = new ActiveLiveOpsEvent { Id = id, Status = ActiveLiveOpsEvent.Statuses.CLOSED };
        BindToData();
        user.Events.OnLiveOpsUpdated += OnLiveOpsUpdated;
    }

    public event Action? OnUpdate;

    public LiveOpsEvent Data { get; private set; }

    /// <summary>Once the event has left the player it stays as it was last, but is closed.</summary>
    public ActiveLiveOpsEvent Active { get; private set; }

    /// <summary>The battles of the event; empty when it has none.</summary>
    public IReadOnlyList<EventMission> Missions { get; private set; } = [];

    public string Id => Active.Id;

    /// <summary>All that its window shows and hides.</summary>
    public EventState State => EventState.Of(Data, Active, Now);

    /// <summary>Something waits for the player there: a reward, or an event that he can join.</summary>
    public bool CallsForPlayer => !EventWindowOpener.IsLocked && (Active.Status == ActiveLiveOpsEvent.Statuses.READY || GetRewardTierIndexForClaim() >= 0);

    private int Step => Data.GetStep(Active.Progress);

    private static long Now => Root.Instance.Stage.Clock.UnixMilliseconds;

    /// <summary>The small picture's name, without its ending.</summary>
    public string Icon => Path.ChangeExtension(Data.Icon, null);

    /// <summary>The game's own drawing of the event, or another one that the server publishes, in the player's language if it can.</summary>
    /// <param name="image">Keeps its own when there is none.</param>
    /// <param name="name">Of the drawing.</param>
    public static void ShowPicture(Image image, string name)
    {
        if (name.Length == 0) return;
        image.Sprite = Root.Instance.Res.Load<Sprite>($"Sprites/LiveOpsEvents/{name}") ?? image.Sprite;
        image.Object.GetOrAdd<LocalizedDataDownloader>().Show("LiveOpsEvents", $"{name}.svg", isNeeded: false);
    }

    public float GetTimeLeftToStart() => SecondsUntil(Active.StartTime);

    public float GetTimeLeftInSec() => Active.Status == ActiveLiveOpsEvent.Statuses.CLOSED ? 0 : SecondsUntil(Active.EndTime);

    /// <summary>How much of the event is done: 1 is all.</summary>
    public float GetProgress100() => (float)Active.Progress / GetMaxPoints();

    /// <summary>The lowest reward that is earned and not taken yet, or -1.</summary>
    public int GetRewardTierIndexForClaim() => Data.GetTierToClaim(Active.Progress, Active.RewardTierClaimed);

    /// <summary>In events that give their rewards in any order.</summary>
    public bool IsRewardClaimed(int tierIndex) => LiveOpsEvent.IsTierClaimed(tierIndex, Active.RewardTierClaimed);

    public int GetMaxPoints() => Data.GetMaxPoints();

    /// <summary>With what has come back since the server counted.</summary>
    public int GetCurrentStamina() => Data.GetStamina(Active.Stamina, Active.LastStaminaTick, Now).Stamina;

    /// <summary>When one more battle can be fought, in Unix milliseconds.</summary>
    public long GetNextStaminaTime() => Data.GetStamina(Active.Stamina, Active.LastStaminaTick, Now).Since + Data.StaminaReplenish;

    public bool SupportSkip() => Data.EventType == LiveOpsEvent.SoloGrind;

    public Cost GetSkippingCost() => Data.FindSkippingCost(Active.Progress)!;

    /// <summary>As the player would get it now.</summary>
    public LiveOpsPrize GetPrize(LiveOpsPrize prize) => Data.GetPrize(prize, user.UnlockedOstrelGear, user.Data.OstrelGear);

    /// <summary>The mission of the next battle.</summary>
    public string GetMissionId() => Data.MissionIds![Step];

    /// <summary>Whether that battle is against the computer's own team, not that of a player.</summary>
    public bool IsPveMission() => !Missions[Step].UseGenerator;

    /// <summary>The last gate that the player has reached.</summary>
    public ActiveLiveOpsEvent.Phase? GetCurrentTimePhase() => LiveOpsEvent.GetPhase(Active.Phases, Active.Progress);

    public bool HasLeaderboard() => Data.LadderRewards is { Count: > 0 };

    /// <summary>It is of no more use: it follows the player no longer, and tells nobody.</summary>
    public void Release()
    {
        user.Events.OnLiveOpsUpdated -= OnLiveOpsUpdated;
        OnUpdate = null;
    }

    private static float SecondsUntil(long? time) => time is { } end ? Math.Max(0, end - Now) / 1000f : 0;

    private void BindToData()
    {
        if (user.LiveOpsEvents.Find(active => active.Id == Id) is { } active) Active = active;
        else Active.Status = ActiveLiveOpsEvent.Statuses.CLOSED;
        Data = user.Data.LiveOpsEvents.GetValueOrDefault(Id, Data);
        if (user.Data.LiveOpsMissions.TryGetValue(Id, out var missions)) Missions = missions;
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
    /// <inheritdoc cref="EventUtils.GetEvents"/>
    public static List<EventModel> CreateEventModels(params ActiveLiveOpsEvent.Statuses[] statuses)
    {
        var user = Root.User;
        return [.. user.GetEvents(statuses).Select(active => new EventModel(user, active.Id))];
    }
}
