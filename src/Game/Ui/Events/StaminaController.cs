namespace Ostrel.Game.Ui.Events;

/// <summary>How many battles the player has left in an event, when the next one comes back, and what all of them cost.</summary>
public sealed class StaminaController : UiComponent, IEventPart
{
    private EventModel? shown;

    public Label staminaText = null!;
    public Label maxStaminaText = null!;
    public Label replenishTime = null!;
    public CButton staminaButton = null!;

    /// <summary>Stands where the refill does otherwise.</summary>
    public SceneObject whenFull = null!;

    public PriceView cost = null!;

    public void Show(EventModel model)
    {
        shown = model;
        cost.Show(new Price(model.Data.GetRefillCost()));
        Tick();
    }

    protected override void OnCreated() => this.EverySecond(Tick);

    private void Tick()
    {
        if (shown is not { } model) return;
        var (stamina, most) = (model.GetCurrentStamina(), model.Data.MaxStamina);
        staminaText.Text = $"{stamina}";
        maxStaminaText.Text = $"/{most}";
        var canRefill = stamina < most && model.Active.Status == ActiveLiveOpsEvent.Statuses.ONGOING;
        replenishTime.Object.ActiveSelf = canRefill;
        whenFull.ActiveSelf = stamina >= most;
        staminaButton.Object.ActiveSelf = canRefill && model.Data.GetRefillCost() is not { Soft: 0, Hard: 0 };
        if (canRefill) Countdown.On(replenishTime).Run(model.GetNextStaminaTime(), null, Root.Instance.Text.GetText("STR_NEXT_STAMINA_IN", "time", "{0}"));
    }
}
