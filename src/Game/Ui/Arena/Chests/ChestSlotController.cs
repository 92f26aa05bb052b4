using Ostrel.Engine.Animation;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Arena.Chests;

/// <summary>
/// One of the places for chests on the arena's fence. It shows what the player's profile and the time say, frame by frame,
/// so it is right after every reply, restart and change of the clock.
/// </summary>
public sealed class ChestSlotController : Controller
{
    private int shownPrice;

    public CButton button = null!;
    public Animator animator = null!;

    /// <summary>In an empty place.</summary>
    public SceneObject slotContainer = null!;

    public SceneObject cardContainer = null!;
    public Image ChestImage = null!;
    public SceneObject openGlow = null!;
    public SceneObject openSign = null!;
    public SceneObject locksmith = null!;
    public SceneObject padlock = null!;
    public Label stateText = null!;
    public PriceView openNowCost = null!;
    public SceneObject videoAdIcon = null!;

    /// <summary>How long it takes, with a clock.</summary>
    public SceneObject total = null!;

    public Label totalOpenTime = null!;
    public SceneObject tapToUnlock = null!;
    public SceneObject lockedText = null!;

    /// <summary>How long it still takes, with a clock.</summary>
    public SceneObject time = null!;

    public Label OpenTimer = null!;

    public YVChestSlotData Data { get; private set; } = new(ChestSlotState.Empty, null, null);

    public int SlotIndex => Object.SiblingIndex;

    /// <summary>Where the chest was won.</summary>
    public string League => TextUtils.GetLeagueTitle(Data.Slot?.FromLeague ?? 0);

    private long Now => Clock.UnixMilliseconds;

    /// <summary>From the start, with the booster that runs at this moment.</summary>
    public int MinutesToUnlock
    {
        get
        {
            var booster = Context.User.GetLiveOpsBooster(LiveOpsBooster.BoosterTypes.CHEST_SLOT_COOLDOWN);
            return (int)(Data.Chest!.Hours * 60 * (booster?.IsRunning(Now) == true ? booster.BoosterCoef : 1));
        }
    }

    /// <summary>What it costs at this moment to open it at once.</summary>
    public Price OpenNowPrice => new(new Cost { Hard = Data.GetSpeedUpHcCost(Now) });

    public bool IsAdAvailable =>
        Data.Slot is { AdWatchesAvailable: > 0 } && Root.Instance.Experimentation.Passes(Experimentation.ChestSpeedUpAds) && AdHelper.CanShowRewardedVideo();

    /// <summary>Shows how it stands now; a chest that has just been won falls into its place.</summary>
    public void Load(bool isNew)
    {
        Show(isNew ? new(ChestSlotState.Empty, null, null) : YVChestSlotData.Of(Context.User, SlotIndex, Now), animated: false);
        OnUpdate();
    }

    public override void LanguageChanged(string locale) => Load(isNew: false);

    public void StartUnlocking() => Context.User.Actions.StartUnlockingChest(SlotIndex).Covered();

    public void OpenNow() => Purse.Pay(OpenNowPrice.Cost, () => Open(pay: true));

    /// <summary>A tale makes the time shorter; a locked chest is unlocked first.</summary>
    public void SpeedUp() => AdHelper.Watch(AdPlaces.RV_ArenaChestSpeedUp, result =>
    {
        if (result != ShowResult.Finished) return;
        switch (YVChestSlotData.Of(Context.User, SlotIndex, Now).State)
        {
            // It got ready while the tale was told.
            case ChestSlotState.Open: Open(pay: false); break;
            case ChestSlotState.Unlocking: SendSpeedUp(); break;
            case ChestSlotState.Locked: Context.User.Actions.StartUnlockingChest(SlotIndex, _ => SendSpeedUp()).Covered(); break;
        }
    });

    protected override void OnCreated() => button.Clicked += OnButtonClick;

    protected override void OnUpdate()
    {
        if (Context is null) return;
        var now = Now;
        var data = YVChestSlotData.Of(Context.User, SlotIndex, now);
        if (data != Data) Show(data, animated: data.State != Data.State);
        if (data.State == ChestSlotState.Unlocking && data.GetSpeedUpHcCost(now) != shownPrice) ShowPrice();
    }

    private void OnButtonClick()
    {
        if (Data.State == ChestSlotState.Open) Open(pay: false);
        else ChestDetail.Open(this);
    }

    private void SendSpeedUp() => Context.User.Actions.SpeedUpUnlockingChest(SlotIndex, _ =>
    {
        if (YVChestSlotData.Of(Context.User, SlotIndex, Now).State == ChestSlotState.Open) Open(pay: false);
    }).Covered();

    private void Open(bool pay)
    {
        var chest = Data.Chest!;
        Context.User.Actions.OpenChest(SlotIndex, pay, reply =>
        {
            Event.Send(Types.ArenaChestOpened, "");
            Grants.Show(reply.Reward, chest.ChestType, stars: chest.Stars);
        }).Covered();
    }

    private void Show(YVChestSlotData data, bool animated)
    {
        Data = data;
        var state = data.State;
        var (isOpen, isUnlocking) = (state == ChestSlotState.Open, state == ChestSlotState.Unlocking);
        slotContainer.ActiveSelf = state == ChestSlotState.Empty;
        cardContainer.ActiveSelf = button.Interactable = state != ChestSlotState.Empty;
        openGlow.ActiveSelf = openSign.ActiveSelf = isOpen;
        locksmith.ActiveSelf = time.ActiveSelf = openNowCost.Object.ActiveSelf = isUnlocking;
        padlock.ActiveSelf = total.ActiveSelf = state is ChestSlotState.Locked or ChestSlotState.LockedForGems;
        tapToUnlock.ActiveSelf = state == ChestSlotState.Locked;
        lockedText.ActiveSelf = state == ChestSlotState.LockedForGems;
        videoAdIcon.ActiveSelf = isUnlocking && IsAdAvailable;
        stateText.Text = isOpen ? $"<size=30>{Text("STR_OPEN")}" : isUnlocking ? Text("STR_OPEN_NOW") : League;
        if (data.Chest is { } chest)
        {
            ChestImage.Sprite = UiHelper.GetChestIcon(chest.ChestType);
            totalOpenTime.Text = TimeUtils.FormatMinutes(MinutesToUnlock);
        }

        if (isUnlocking) Countdown.On(OpenTimer).Run(data.Slot!.AvailableFrom);
        else Countdown.On(OpenTimer).Stop();
        ShowPrice();
        animator.SetTrigger(animated ? $"to_{state}" : $"{state}");
    }

    private void ShowPrice()
    {
        shownPrice = OpenNowPrice.Cost.Hard;
        openNowCost.Show(OpenNowPrice);
    }

    private string Text(string key) => Context.TextManager.GetText(key);
}
