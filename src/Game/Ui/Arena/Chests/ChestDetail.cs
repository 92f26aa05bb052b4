/*
 * Shows one chest slot in large and offers to start unlocking it, to open it for its price, or to
 * shorten the wait with an ad. Show fills in what stays fixed and wires the buttons; Refresh then
 * lays out what depends on the state, and runs again every second. It polls Param.Data, which the
 * slot keeps current, so nobody has to tell the window about a change. The action and ad buttons
 * close the window first and then hand the work to the slot.
 */
namespace Ostrel.Game.Ui.Arena.Chests;

/// <summary>A chest of the arena alone on a stage: what is in it, and what can be done about it now.</summary>
public sealed class ChestDetail : GameWindow<ChestDetail, ChestSlotController>
{
    private const float MsPerMinute = 60_000;

    /// <summary>
    /// The state the panels were last laid out for. Refresh returns before its comparison when the
    /// slot is Empty, so the first state it lays out differs from this start value.
    /// </summary>
    private ChestSlotState shown = ChestSlotState.Empty;

    public Label chestName = null!;
    public Image chestImage = null!;
    public Label coinsText = null!;
    public Label cardsText = null!;
    public Label rareCountText = null!;
    public Label epicCountText = null!;
    public Label legendaryCountText = null!;

    /// <summary>Below the chest: the locksmith with the time, or that he is busy.</summary>
    public SceneObject statePanel = null!;

    public SceneObject activeChestPanel = null!;
    public SceneObject anotherChestInProgressText = null!;
    public Label openingTimeText = null!;
    public CButton actionButton = null!;
    public Label buttonText = null!;
    public PriceView openNowCost = null!;

    /// <summary>How long it will take, with a clock.</summary>
    public SceneObject total = null!;

    public Label totalOpenTime = null!;
    public SceneObject watchAd = null!;
    public WatchAdButton watchAdButton = null!;
    public CButton backButton = null!;

    protected override void Show()
    {
        // The chest is not null here: the slot opens this window from its own button, which is not
        // interactable while the slot is empty.
        var (chest, data) = (Param.Data.Chest!, Context.User.Data);
        chestName.Text = $"{Text(chest.Name)} / {Param.League}";
        chestImage.Sprite = UiHelper.GetChestPicture(chest.ChestType);
        var hints = data.Utils.GetChestHints(chest.ChestId, Context.User);
        coinsText.Text = $"{chest.MinSC} - {chest.MaxSC}";
        cardsText.Text = $"x{hints.Values.Sum(static hint => hint.Guaranteed)}";
        ShowCards(rareCountText, Rarities.Rare);
        ShowCards(epicCountText, Rarities.Epic);
        ShowCards(legendaryCountText, Rarities.Legendary);
        totalOpenTime.Text = Param.totalOpenTime.Text;
        backButton.Clicked += Close;
        actionButton.Clicked += () =>
        {
            Close();
            // Goes by the state the button text was set for, so a click does what the player read
            // there, even if the slot has changed since the last Refresh.
            if (shown == ChestSlotState.Locked) Param.StartUnlocking();
            else Param.OpenNow();
        };
        watchAdButton.Initialize(greyWhenOff: true);
        watchAdButton.button.Clicked += () =>
        {
            Close();
            Param.SpeedUp();
        };
        Refresh();
        Event.Send(Types.ArenaChestDetailOpened, "");

        void ShowCards(Label count, string rarity)
        {
            // A rarity that is missing from the hints counts as 0, and then the label's parent is
            // hidden together with it.
            var guaranteed = hints.GetValueOrDefault(rarity)?.Guaranteed ?? 0;
            count.Object.Parent!.ActiveSelf = guaranteed > 0;
            count.Text = $"x{guaranteed}";
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        this.EverySecond(Refresh);
    }

    /// <summary>The price falls with the time; once the chest is ready there is nothing left to decide.</summary>
    private void Refresh()
    {
        var state = Param.Data.State;
        if (state is ChestSlotState.Open or ChestSlotState.Empty)
        {
            // The timer can call again while the window is already closing, so only an open or
            // opening one is closed.
            if (View.CurrentState is Window.State.Open or Window.State.Opening) Close();
            return;
        }

        // Comes before the comparison below because the price changes while the state stays the
        // same.
        openNowCost.Show(Param.OpenNowPrice);
        if (state == shown) return;
        shown = state;
        var isLocked = state == ChestSlotState.Locked;
        statePanel.ActiveSelf = !isLocked;
        activeChestPanel.ActiveSelf = state == ChestSlotState.Unlocking;
        anotherChestInProgressText.ActiveSelf = state == ChestSlotState.LockedForGems;
        total.ActiveSelf = isLocked;
        openNowCost.Object.ActiveSelf = !isLocked;
        buttonText.Text = Text(isLocked ? "STR_START_UNLOCK" : "STR_OPEN_NOW");
        if (state == ChestSlotState.Unlocking) Countdown.On(openingTimeText).Run(Param.Data.Slot!.AvailableFrom);
        watchAd.ActiveSelf = state != ChestSlotState.LockedForGems && Param.IsAdAvailable;
        watchAdButton.adMultiplierTF!.Text = TextOfSpeedUp();
    }

    /// <summary>By how much a tale makes the time shorter, or that it opens the chest.</summary>
    private string TextOfSpeedUp()
    {
        var (slot, chest) = (Param.Data.Slot!, Param.Data.Chest!);
        // A locked chest has its whole time ahead, a running one what is left until AvailableFrom:
        // 5,400,000 ms are 90 minutes. If an ad takes off 30, the text is the 30 minutes with a
        // minus; with 30 or fewer left, it says that the chest opens.
        var left = shown == ChestSlotState.Locked ? Param.MinutesToUnlock : (slot.AvailableFrom - Clock.UnixMilliseconds) / MsPerMinute;
        return chest.AdSpeedupTimeM < left ? $"-{TimeUtils.FormatMinutes(chest.AdSpeedupTimeM)}" : Text("STR_OPEN_NOW");
    }
}
