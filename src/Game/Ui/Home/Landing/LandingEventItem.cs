using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Game.Ui.Events;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>A timed event, with the time until it begins or ends.</summary>
public sealed class LandingEventItem : LandingItem
{
    public Sprite clockIcon = null!;

    public EventModel Model { get; private set; } = null!;

    /// <summary>The event is over.</summary>
    public event Action<LandingEventItem>? Ended;

    public void Refresh(EventModel model)
    {
        Model = model;
        model.OnUpdate += () =>
        {
            if (Model == model && model.Active.Status == ActiveLiveOpsEvent.Statuses.CLOSED) Ended?.Invoke(this);
        };
        titleText.Text = Text(model.Data.Name);

        // An event without a picture of its own keeps that of the template.
        var picture = Path.ChangeExtension(model.Data.Icon, null);
        Root.Instance.AsyncFactory.LoadSprite($"Sprites/LiveOpsEvents/{picture}_landing", sprite =>
        {
            if (sprite is not null && mainImage.Alive() && Model == model) mainImage.Sprite = sprite;
        });
        ShowTime();
    }

    protected override void OnStart() => this.EverySecond(ShowTime);

    private void ShowTime()
    {
        var toStart = Model.GetTimeLeftToStart();
        var left = toStart > 0 ? toStart : Model.GetTimeLeftInSec();
        mainButton.InChildren<Label>(includeInactive: true)!.Text = Text(Model.Active.Status == ActiveLiveOpsEvent.Statuses.ONGOING ? "STR_GO_ON" : "STR_JOIN");
        SetSubTitle(left > 0 ? clockIcon : null, left > 0 ? $"{Text(toStart > 0 ? "STR_EVENT_STARTS_IN" : "STR_EVENT_ENDS_IN")} {TimeUtils.FormatTime(left)}" : "");
    }
}
