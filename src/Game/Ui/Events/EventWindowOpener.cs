using Ostrel.Frame.Ui.Shop;
using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Game.Ui.Events;

/// <summary>Leads to the events and back to them.</summary>
public static class EventWindowOpener
{
    /// <summary>The player is not so far yet.</summary>
    public static bool IsLocked => !Root.User.AreEventsUnlocked;

    /// <summary>
    /// What stands first wherever one event is shown: what is announced, then what ends, then the rest. One that has nothing
    /// left for the player makes way for the others.
    /// </summary>
    public static ActiveLiveOpsEvent? First => Pick(Statuses.WAITING, Statuses.CLOSING, Statuses.ONGOING, Statuses.READY);

    /// <summary>Where there is something to do right now; if nowhere, then what stands first.</summary>
    public static ActiveLiveOpsEvent? ToPlay => Pick(Statuses.ONGOING, Statuses.READY) ?? First;

    /// <summary>Where an event of that type is played.</summary>
    public static string GetWindowName(string eventType) => eventType switch
    {
        LiveOpsEvent.BeatThemUp => KXUiConfig.Window.BeatThemUpEventWindow,
        LiveOpsEvent.Hunter => KXUiConfig.Window.HunterWindow,
        LiveOpsEvent.DungeonLoot => KXUiConfig.Window.DungeonLootWindow,
        _ => KXUiConfig.Window.SoloEventWindow,
    };

    /// <summary>Opens the poster of an event, or tells why there is none to see.</summary>
    public static void OpenPoster(string? eventId)
    {
        if (!IsLocked && eventId is not null)
        {
            EventIntroductionWindow.Open(eventId);
            return;
        }

        var texts = Root.Instance.Text;
        MessageController.Open(new()
        {
            Title = texts.GetText("STR_EVENT"),
            Message = IsLocked ? UiHelper.GetUnlockText(Root.User.Data.Globals.EventsLockedLevelOrMission, "STR_UNLOCK_AFTER_MISSION_TEMP") : texts.GetText("STR_NO_EVENT"),
        }, name: KXUiConfig.Window.ClanLockedWindow);
    }

    public static void OpenFromIntroduction(EventModel model)
    {
        var window = GetWindowName(model.Data.EventType);
        ShopErrand.Forget(window);
        Root.Instance.UiManager.WindowManager.OpenWindow(window, model.Id, addBG: false);
    }

    /// <summary>Opens the poster of an event. When none is named, then of one that has something left for the player.</summary>
    public static void DeepLinkOpen(string? eventId)
    {
        Statuses[] order = [Statuses.CLOSING, Statuses.ONGOING, Statuses.READY];
        if ((string.IsNullOrEmpty(eventId) ? Pick(order) : Find(eventId, order)) is { } active) OpenPoster(active.Id);
    }

    /// <summary>To the event of the battle, or to where the game begins when that is over meanwhile.</summary>
    /// <param name="eventId">The event.</param>
    /// <param name="closeWindowId">Covers the change of scenes and closes then; null: the loading screen does.</param>
    public static void ReturnFromBattle(string eventId, string? closeWindowId = null)
    {
        var window = Find(eventId, Statuses.CLOSING, Statuses.ONGOING) is { } active
            ? new LoadSceneParam.WindowToOpen(GetWindowName(Root.User.Data.LiveOpsEvents[active.Id].EventType), active.Id, AddBg: false)
            : null;
        if (closeWindowId is null) SceneUtils.LoadSceneWithSplash(UiManager.HomeSection, skipFade: true, windowToOpen: window);
        else SceneUtils.LoadSceneTransparent(UiManager.HomeSection, closeWindowId, skipFade: true, window);
    }

    private static ActiveLiveOpsEvent? Pick(params Statuses[] order)
    {
        var all = Root.User.GetEvents(order).ToList();
        return all.Find(static active => !IsDone(active)) ?? all.FirstOrDefault();
    }

    private static bool IsDone(ActiveLiveOpsEvent active)
    {
        var (definition, claimed) = (Root.User.Data.LiveOpsEvents[active.Id], active.RewardTierClaimed);
        return active.Status == Statuses.CLOSING ? definition.GetTierToClaim(active.Progress, claimed) < 0 : definition.IsComplete(active.Progress, claimed);
    }

    private static ActiveLiveOpsEvent? Find(string eventId, params Statuses[] states) => Root.User.GetEvents(states).FirstOrDefault(active => active.Id == eventId);
}
