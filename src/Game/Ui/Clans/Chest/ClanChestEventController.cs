/*
 * Runs the page of the clan's chest: a running phase with progress, a phase to claim the reward,
 * and a closed one until the next start. Show stores the clan, and ShowState lays out the page for
 * Chest.State. UpdateEventDuration moves from phase to phase every second by comparing the clock
 * with the chest's times, and writes the new state into the clan object itself. A claim goes to
 * the server, and CloseEvent is handed to Grants together with the reward. Due asks the listener
 * for a newly read clan, which has to come back through Show.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Rewards;
using static Ostrel.Logic.Protocol.ClanChestEvent;

namespace Ostrel.Game.Ui.Clans.Chest;

/// <summary>
/// The chest that the clan pulls out of the well together. Its phases follow the clock; what comes after them the server
/// knows, who is asked once.
/// </summary>
public sealed class ClanChestEventController : UiComponent
{
    private const int MostPullers = 7;
    private const float Rise = 0.3f;

    /// <summary>Where chest and basket hang when nobody has won yet, when every tier is reached, and on the lid of the well.</summary>
    private static readonly Vector2 Start = new(424, 230), End = new(250, 268), OnLid = new(296, 300);

    private Clan? clan;
    private float shownPart = -1;
    /// <summary>
    /// The start time for which Due was already raised, so that the tick raises it once and not
    /// every second.
    /// </summary>
    private long askedFor;
    private SentRequest? claim;

    public Sprite Basket { get; set; } = null!;

    public Sprite BasketWithHen { get; set; } = null!;

    public Color BannerBlue { get; set; }

    public Color BannerRed { get; set; }

    public SceneObject scene = null!;
    public RectTransform rope1 = null!;
    public RectTransform rope2 = null!;
    public Image imgBasket = null!;
    public Image imgChestIcon = null!;
    public SceneObject drips = null!;
    public SceneObject lid = null!;
    public SceneObject imgLock = null!;
    public SceneObject dusk = null!;
    public SceneObject pnlProgress = null!;
    public Image imgDescBanner = null!;
    public Label lblDesc = null!;
    public SceneObject plank = null!;
    public Label lblChestLevel = null!;
    public RectTransform imgBarFill = null!;
    public Label lblProgress = null!;
    public Label lblEndsIn = null!;
    public SceneObject pnlClaim = null!;
    public SceneObject pnlVictoryEffect = null!;
    public SceneObject lblClaimTitle = null!;
    public CButton BtnClaim = null!;
    public SceneObject pnlNotParticipate = null!;
    public Label lblNotParticipate = null!;
    public SceneObject pnlContributors = null!;
    public PooledList rows = null!;

    /// <summary>The next chest has fallen into the well, so the clan is to be read anew.</summary>
    public event Action? Due;

    /// <summary>Nobody pulls any more.</summary>
    public event Action? OnFinished;

    private static string UserKey => Root.Instance.Session.UserKey;

    private long Now => Clock.UnixMilliseconds;

    private ClanChestEvent Chest => clan!.ClanChest;

    private bool AmIParticipating => Chest.AmIParticipating(UserKey);

    public void Show(Clan loaded)
    {
        clan = loaded;
        ShowState();
        UpdateEventDuration();
    }

    protected override void OnCreated()
    {
        BtnClaim.Clicked += OnClaimClick;
        this.EverySecond(UpdateEventDuration);
    }

    /// <summary>Every second; also while another page is seen, where only the phase matters.</summary>
    private void UpdateEventDuration()
    {
        // While a claim waits for its answer the phase stands still, so the chest cannot close
        // under it when the grace time ends.
        if (clan is null || claim is { End: null }) return;
        switch (Chest.State)
        {
            case EventState.RUNNING when Chest.EndTime > Now:
                lblEndsIn.Text = Text("STR_EVENT_ENDS_IN", "time", TimeLeft(Chest.EndTime));
                break;
            case EventState.RUNNING:
                Chest.State = EventState.CLAIMING;
                ShowState();
                break;
            // Who takes no part has nothing to claim, so for him the chest goes from claiming to
            // closed at the next tick, without the grace time.
            case EventState.CLAIMING when Chest.EndGraceTime <= Now || !AmIParticipating:
                CloseEvent();
                break;
            case EventState.CLOSED when Chest.StarTime > Now:
                lblDesc.Text = Text("STR_EVENT_STARTS_IN", "time", TimeLeft(Chest.StarTime));
                break;
            case EventState.CLOSED when askedFor != Chest.StarTime:
                askedFor = Chest.StarTime;
                Due?.Invoke();
                break;
        }
    }

    private void CloseEvent()
    {
        if (!this.Alive()) return;
        Chest.State = EventState.CLOSED;
        ShowState();
        OnFinished?.Invoke();
    }

    private void OnClaimClick()
    {
        if (claim is { End: null }) return;
        claim = Root.User.Actions.ClaimClanChest(reply =>
        {
            Chest.IsChestClaimed = true;
            Grants.Show(reply.Reward, "clan", CloseEvent, stars: 1);
        }).Covered().Finally(end =>
        {
            // Without an answer it is unknown whether the claim was taken, so the clan is read
            // anew.
            if (end != RequestEnd.Answered && this.Alive()) Due?.Invoke();
        });
    }

    private void ShowState()
    {
        // The pattern takes in both states and && applies to the whole, so a member who takes no
        // part sees the closed well even while the chest runs.
        var isOpen = Chest.State is EventState.RUNNING or EventState.CLAIMING && AmIParticipating;
        var isClaiming = isOpen && Chest.State == EventState.CLAIMING;
        var isRunning = isOpen && !isClaiming;
        scene.ActiveSelf = pnlProgress.ActiveSelf = !isClaiming;
        pnlClaim.ActiveSelf = isClaiming;
        pnlContributors.ActiveSelf = isOpen;
        plank.ActiveSelf = drips.ActiveSelf = rope2.Object.ActiveSelf = isRunning;
        lid.ActiveSelf = imgLock.ActiveSelf = dusk.ActiveSelf = !isOpen;
        imgBasket.Sprite = isOpen ? Basket : BasketWithHen;
        imgChestIcon.Material = isOpen ? null : Root.Instance.UiManager.Resources.GetSharedMaterial("UiGrayscale");
        imgDescBanner.Color = isOpen ? BannerBlue : BannerRed;
        // When the chest is closed and its start lies ahead, the next tick replaces this with the
        // time left.
        lblDesc.Text = Text(isOpen ? "STR_CLAN_CHEST_DESC" : "STR_CLAN_CHEST_NOT_IN_CLAN");
        var total = Chest.Contributors.Values.Sum();
        if (isOpen) ShowPullers();
        if (isRunning) ShowProgress(total);
        else if (isClaiming) ShowReward(total);
        else Hang(OnLid);
    }

    private void ShowProgress(int total)
    {
        var tiers = Root.User.Data.ClanChestTiers;
        // The index of the tier being worked on, which must be below tiers.Count. With tiers at
        // 10, 30 and 60, a level of 1 and a total of 18, the bar starts at 10: 8 of 20 are done, a
        // part of 0.4, and Pull gets 1.4 / 3, about 0.47 of the way.
        var level = ClanRules.ChestLevel(total, tiers);
        var before = level > 0 ? tiers[level - 1].Victories : 0;
        var (done, needed) = (total - before, tiers[level].Victories - before);
        var part = Math.Min(1, (float)done / needed);
        lblChestLevel.Text = Text("STR_LEVEL_OF", "value", $"{level + 1}", "max", $"{tiers.Count}");
        lblProgress.Text = done < needed ? $"{done}/{needed}" : Text("STR_MAX");
        imgBarFill.FillTo(part);
        Pull((level + part) / tiers.Count);
    }

    private void ShowReward(int total)
    {
        var isReached = total >= Root.User.Data.ClanChestTiers[0].Victories;
        // Two conditions, and the refusal text tells them apart: the clan must have reached the
        // first tier, and the player must have added something himself.
        var canClaim = isReached && Chest.Contributors.GetValueOrDefault(UserKey) > 0;
        pnlVictoryEffect.ActiveSelf = lblClaimTitle.ActiveSelf = BtnClaim.Object.ActiveSelf = canClaim;
        pnlNotParticipate.ActiveSelf = !canClaim;
        lblNotParticipate.Text = Text(isReached ? "STR_CLAN_CHEST_NO_HELP" : "STR_CLAN_CHEST_NO_REWARD");
    }

    /// <summary>The best, and the player himself.</summary>
    private void ShowPullers()
    {
        // A contributor who is no longer a member gets no row, though his victories still count in
        // the total.
        var pullers = clan!.Members.Where(member => Chest.Contributors.ContainsKey(member.Key))
            .OrderByDescending(member => Chest.Contributors[member.Key]).ToList();
        var own = pullers.FindIndex(static member => member.Key == UserKey);
        // If the player is tenth, he takes the seventh place, index 6, and Take drops the rest,
        // his real place included.
        if (own >= MostPullers) pullers[MostPullers - 1] = pullers[own];
        rows.Show(pullers.Take(MostPullers).ToList(), (row, member) => row.Get<ClanPuller>()!.Show(member, Chest.Contributors[member.Key], member.Key == UserKey));
    }

    /// <summary>The basket sinks, and the chest comes up.</summary>
    private void Pull(float part)
    {
        if (part == shownPart) return;
        // The first time shownPart is negative and the way starts where it ends, so nothing moves
        // or sounds; later it runs from the part shown before.
        var from = shownPart < 0 ? part : shownPart;
        var isHeard = shownPart >= 0 && Object.IsActive;
        shownPart = part;
        var pull = Object.Tween(from, part, Rise, now => Hang(Vector2.Lerp(Start, End, now))).Ease(Eases.OutBack);
        if (!isHeard) return;
        Root.Instance.Sound.PlaySfx("WellRope");
        pull.Then(static () => Root.Instance.Sound.PlaySfx("WellSplash"));
    }

    private void Hang(Vector2 tops)
    {
        SetTop(imgChestIcon.Rect, tops.X);
        SetTop(imgBasket.Rect, tops.Y);
        // At Start, with 424 and 230, rope1 is 72 long and rope2 252; at End, with 250 and 268,
        // they are 110 and 78.
        rope1.Size = rope1.Size with { Y = tops.Y - 158 };
        rope2.Size = rope2.Size with { Y = tops.X - 172 };

        // The upper edge lies Size.Y * (1 - Pivot.Y) above the anchored point, so that much is
        // taken off. Top 230, height 100 and pivot 0.5 give -280.
        static void SetTop(RectTransform rect, float top) => rect.AnchoredPosition = new Vector2(rect.AnchoredPosition.X, -top - rect.Size.Y * (1 - rect.Pivot.Y));
    }

    private string TimeLeft(long time) => TimeUtils.FormatTime((time - Now) / 1000);

    private static string Text(string key, params IReadOnlyList<string> tokens) => Root.Instance.Text.GetText(key, tokens);
}
