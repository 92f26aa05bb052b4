using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Game.Ui.Events;

/// <summary>Leads to the events and back to them.</summary>
public static class EventWindowOpener
{
    private static IUser User => Root.Instance.UiManager.Context.User;

    /// <summary>Where an event of that type is played.</summary>
    public static string GetWindowName(string eventType) => eventType switch
    {
        LiveOpsEvent.BeatThemUp => KXUiConfig.Window.BeatThemUpEventWindow,
        LiveOpsEvent.Hunter => KXUiConfig.Window.HunterWindow,
        LiveOpsEvent.DungeonLoot => KXUiConfig.Window.DungeonLootWindow,
        _ => KXUiConfig.Window.SoloEventWindow,
    };

    public static void OpenFromIntroduction(EventModel model) =>
        Root.Instance.UiManager.WindowManager.OpenWindow(GetWindowName(model.Data.EventType), model.Id, addBG: false);

    /// <summary>Opens the poster of an event, or of any that is on when none is named.</summary>
    public static void DeepLinkOpen(string? eventId)
    {
        if (Find(eventId, Statuses.CLOSING, Statuses.ONGOING, Statuses.READY) is { } active) EventIntroductionWindow.Open(active.Id);
    }

    /// <summary>To the event of the battle, or to where the game begins when that is over meanwhile.</summary>
    /// <param name="eventId">The event.</param>
    /// <param name="closeWindowId">Covers the change of scenes and closes then; null: the loading screen does.</param>
    public static void ReturnFromBattle(string eventId, string? closeWindowId = null)
    {
        var section = Root.Instance.Experimentation.Passes(Experimentation.LandingScreen) ? ObjectNames.MainFrame.Landing : ObjectNames.MainFrame.Battle;
        var window = Find(eventId, Statuses.CLOSING, Statuses.ONGOING) is { } active
            ? new LoadSceneParam.WindowToOpen(GetWindowName(User.Data.LiveOpsEvents[active.Id].EventType), active.Id, AddBg: false)
            : null;
        if (closeWindowId is null) SceneUtils.LoadSceneWithSplash(section, skipFade: true, windowToOpen: window);
        else SceneUtils.LoadSceneTransparent(section, closeWindowId, skipFade: true, window);
    }

    private static ActiveLiveOpsEvent? Find(string? eventId, params ReadOnlySpan<Statuses> statuses)
    {
        foreach (var status in statuses)
        {
            if (User.LiveOpsEvents.Find(active => active.Status == status && User.Data.LiveOpsEvents.ContainsKey(active.Id) && (string.IsNullOrEmpty(eventId) || active.Id == eventId)) is { } found) return found;
        }

        return null;
    }
}
