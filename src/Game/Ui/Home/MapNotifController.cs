/*
 * Rebuilds the column from nothing whenever the live events are updated or a caller asks for it.
 * Refresh releases the models of the previous pass, loads new ones and makes an item for each of
 * the first few; OnDestroyed releases the last set.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Events;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Game.Ui.Home;

/// <summary>A column of the player's events beside the map, where no home screen shows them.</summary>
public sealed class MapNotifController : UiComponent
{
    /// <summary>There is no room for more.</summary>
    private const int MostShown = 4;

    private List<EventModel> events = [];
    private IUser? user;

    public Template Item = null!;

    /// <summary>The newspaper, above them all while there is one.</summary>
    public Template? News;

    public void Refresh()
    {
        Transform.ClearNow();
        foreach (var old in events) old.Release();
        // Made before the events, so that it comes first in the column.
        News?.Make(Object);
        events = EventModelFactory.CreateEventModels(Statuses.WAITING, Statuses.ONGOING, Statuses.CLOSING, Statuses.READY);
        // Models beyond the fourth get no item but stay in the list, so they are released with the
        // others.
        foreach (var model in events.Take(MostShown))
        {
            var item = Item.Make(Object);
            item.Get<TooltipController>()!.TextId = model.Data.Name;
            EventModel.ShowPicture(item.FindDeep("icon")!.Get<Image>()!, model.Icon);
            var mark = item.FindDeep("imgExclamationMark")!;
            mark.ActiveSelf = model.CallsForPlayer;
            item.Get<CButton>()!.SetGrey(EventWindowOpener.IsLocked);
            item.Get<CButton>()!.Clicked += () =>
            {
                EventWindowOpener.OpenPoster(model.Id);
                // Read again after the poster is opened, since that may have settled what called
                // for the player.
                mark.ActiveSelf = model.CallsForPlayer;
            };
            ObjectTimeDeactivator.CreateDeactivator(model.Active.GraceEndTime, item);
        }
    }

    protected override void OnCreated()
    {
        // The user is remembered so that OnDestroyed detaches from the same one, whatever
        // Root.User holds by then.
        user = Root.User;
        if (user is not null) user.Events.OnLiveOpsUpdated += Refresh;
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting || user is null) return;
        user.Events.OnLiveOpsUpdated -= Refresh;
        foreach (var model in events) model.Release();
    }
}
