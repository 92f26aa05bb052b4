/*
 * Plays a TaleShow as a timed picture story. Show prepares the pictures and the length; OnUpdate
 * then adds to told while the game has focus, and derives page, candle and seconds from it; Finish
 * swaps the buttons when the time is full. Leave and OnDestroyed both lead to End, which reports
 * Finished or Skipped once. Param.HasBegun tells TaleTeller that the window really opened; if it
 * stays unset too long, TaleTeller ends the show as failed.
 */
using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Services.Ads;

/// <summary>
/// Tells a tale: a picture after the other while a candle burns down, which it does only as long as somebody looks. Who
/// leaves early gets nothing for it; who stayed to the end does, however the window goes then.
/// </summary>
public sealed class TaleWindow : GameWindow<TaleWindow, TaleShow>
{
    private const float SecondsPerPage = 3.5f;
    private const float ShortestTale = 10;
    private const float LongestTale = 15;
    private const float TurnTime = 0.35f;
    private const float WaxHeight = 104;
    private const float LowestWax = 26;

    /// <summary>What stands on the bookmark, by the place where the tale was offered.</summary>
    private static readonly Dictionary<string, (string Icon, string Text)> Promises = new()
    {
        [nameof(AdPlaces.RV_PveChest)] = ("i-coin", "STR_TALE_MORE_COINS"),
        [nameof(AdPlaces.RV_BeatThemUp)] = ("i-coin", "STR_TALE_MORE_COINS"),
        [nameof(AdPlaces.RV_ShopDoubleReward)] = ("i-chest", "STR_TALE_TWICE"),
        [nameof(AdPlaces.RV_ArenaChestSpeedUp)] = ("i-clock", "STR_TALE_SOONER"),
        [nameof(AdPlaces.RV_ChangeOpponent)] = ("i-people", "STR_TALE_OPPONENT"),
        [nameof(AdPlaces.RV_ShopFreeCoins)] = ("i-coin", "STR_TALE_COINS"),
        [nameof(AdPlaces.RV_ShopFreeGems)] = ("i-gem", "STR_TALE_GEMS"),
        [nameof(AdPlaces.RV_ShopFreeCard)] = ("i-cards", "STR_TALE_CARD"),
        [nameof(AdPlaces.RV_ShopFreeChest)] = ("i-chest", "STR_TALE_CHEST"),
        [nameof(AdPlaces.RV_IncreaseStastBeforeBattle)] = ("i-up", "STR_TALE_STRONGER"),
    };

    private Sprite?[] pictures = [];
    /// <summary>
    /// Zero until Show has run. OnUpdate and End check for that first, because IsTold would already
    /// be true with 0 &gt;= 0.
    /// </summary>
    private float length;
    private float told;
    /// <summary>
    /// Stays -1 until the first TurnTo, so that page 0 counts as a change and appears without the
    /// turning animation.
    /// </summary>
    private int page = -1;
    private bool isAway;
    private bool hasEnded;

    public Image picture = null!;
    public Image turning = null!;
    public Label title = null!;
    public RectTransform pages = null!;
    public SceneObject candle = null!;
    public RectTransform wax = null!;
    public Label lblSeconds = null!;
    public Label line = null!;
    public SceneObject reward = null!;
    public Image icon = null!;
    public Label lblReward = null!;
    public SceneObject tick = null!;
    public Image teller = null!;
    public SceneObject others = null!;
    public CButton BtnClose = null!;
    public CButton BtnLeave = null!;
    public CButton BtnReadOn = null!;

    /// <summary>Told to its end.</summary>
    public bool IsTold => told >= length;

    protected override void Show()
    {
        var tale = Param.Tale;
        // Three pages give 10.5 seconds; two would give 7 and are raised to 10, five would give
        // 17.5 and are cut to 15.
        length = Math.Clamp(tale.Pages.Count * SecondsPerPage, ShortestTale, LongestTale);
        pictures = [.. tale.Pages.Select((one, i) => Stage.Painter.Sprites.FromDrawing($"Tales/{Param.Id}/{i + 1}", one.Picture))];
        foreach (var sprite in pictures) sprite?.Prepare();
        title.Text = tale.Title;
        // Shows one mark for each page. TurnTo picks its mark by page number, so there must be at
        // least as many children as the tale has pages.
        for (var i = 0; i < pages.Object.Children.Count; i++) pages.Object.Children[i].ActiveSelf = i < tale.Pages.Count;

        // A place without an entry in Promises hides the bookmark and leaves its icon and text as
        // they are.
        reward.ActiveSelf = Promises.TryGetValue(Param.Place, out var promise);
        if (reward.ActiveSelf) (icon.Sprite, lblReward.Text) = (Context.ResourceManager.Load<Sprite>($"Sprites/Ui/{promise.Icon}"), Text(promise.Text));
        TurnTo(0);
        lblSeconds.Text = $"{MathF.Ceiling(length)}";
        tick.ActiveSelf = BtnClose.Object.ActiveSelf = BtnReadOn.Object.ActiveSelf = false;
        BtnClose.Clicked += Leave;
        BtnLeave.Clicked += Leave;
        BtnReadOn.Clicked += () => Param.ReadOn();
        Context.SoundManager.PushMusic();
        Context.SoundManager.PlayMusic("TalesMusic");
    }

    protected override void OnUpdate()
    {
        if (length == 0 || View.CurrentState != Window.State.Open) return;
        // Param has ended but this window has not ended it, so TaleTeller gave up waiting. The End
        // in Leave still restores the music; its outcome reaches nobody, as the listener is
        // already gone.
        if (Param.HasEnded && !hasEnded)
        {
            // Too late: the game has gone on without it.
            Leave();
            return;
        }

        // Set before the checks for focus and pause, so that a window opened in the background is
        // not taken for one that failed to open.
        Param.HasBegun = true;
        if (isAway || !Stage.Controls.HasFocus || IsTold) return;
        // The cap makes told equal length exactly on the last step. From the next frame on, IsTold
        // returns above, so Finish runs once.
        told = Math.Min(length, told + Clock.UnscaledDelta);
        // With four pages and 14 seconds, told = 7 gives 7 / 14 * 4 = page 2. At the full time the
        // result would be 4, one past the last index, hence the cap.
        TurnTo(Math.Min(pictures.Length - 1, (int)(told / length * pictures.Length)));
        // Half way through, the wax stands at 26 + 78 * 0.5 = 65; at the end it is 26 high, not
        // gone.
        wax.SizeDelta = wax.SizeDelta with { Y = LowestWax + (WaxHeight - LowestWax) * (1 - told / length) };
        lblSeconds.Text = $"{MathF.Ceiling(length - told)}";
        if (IsTold) Finish();
    }

    protected override void OnPaused(bool paused) => isAway = paused;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Covers a window that goes without Leave. After Leave it does nothing, because hasEnded
        // is set.
        End();
    }

    /// <summary>The next picture comes from the right.</summary>
    private void TurnTo(int next)
    {
        // OnUpdate calls this each frame; only a new page gets past here, so sound and animation
        // start once per page.
        if (page == next) return;
        var isFirst = page < 0;
        page = next;
        var (shown, story) = (pictures[next], Param.Tale.Pages[next]);
        line.Text = story.Line;
        teller.Sprite = Context.ResourceManager.Load<Sprite>($"Sprites/Narrator/{(story.Face is "happy" or "proud" or "surprised" or "afraid" ? story.Face : "neutral")}");
        pages.Object.Children[next].Get<Image>()!.Sprite = Context.ResourceManager.Load<Sprite>("Sprites/Tales/page-lit");
        if (isFirst)
        {
            picture.Sprite = shown;
            return;
        }

        Context.SoundManager.PlaySfx("PageTurn");
        turning.Object.ActiveSelf = true;
        turning.Sprite = shown;
        var width = turning.Rect.Size.X;
        // The new picture slides over the old one, from one width to the right down to 0. Only
        // then does picture take it over and the sliding image vanish, so the frame is not empty
        // in between.
        turning.Object.Tween(width, 0, TurnTime, place => turning.Rect.AnchoredPosition = turning.Rect.AnchoredPosition with { X = place }).Unscaled().Ease(Eases.InOutQuad).Then(() =>
        {
            picture.Sprite = shown;
            turning.Object.ActiveSelf = false;
        });
    }

    private void Finish()
    {
        Context.SoundManager.PlaySfx("CandleOut");
        candle.ActiveSelf = BtnLeave.Object.ActiveSelf = false;
        BtnClose.Object.ActiveSelf = BtnReadOn.Object.ActiveSelf = tick.ActiveSelf = true;
        BtnClose.Object.SpringFrom(0.6f, 0.3f).Unscaled();
        OfferOthers();
        // The sine runs from 0 to pi, so the bookmark hops up by 0.16 at most and comes back to
        // its resting place.
        var rest = reward.Transform.LocalPosition;
        reward.Tween(0, MathF.PI, 0.35f, way => reward.Transform.LocalPosition = rest with { Y = rest.Y + 0.16f * MathF.Sin(way) });
    }

    private void OfferOthers()
    {
        // Keeps the tale just told out of the icons; set before they are activated, inactive ones
        // included.
        foreach (var icon in others.AllInChildren<InteractiveIconsUiSingleDisplay>(includeInactive: true)) icon.Except = Param.Id;
        others.ActiveSelf = true;
    }

    public void Leave()
    {
        Close();
        End();
    }

    private void End()
    {
        // Keeps PopMusic paired with the one PushMusic in Show: not twice, and not when Show never
        // ran.
        if (hasEnded || length == 0) return;
        hasEnded = true;

        // When the game begins anew, whoever waits for the outcome is gone, too.
        if (Root.IsQuitting) return;
        Context.SoundManager.PopMusic();
        // Finished also makes TaleTeller remember the tale as heard.
        Param.End(IsTold ? ShowResult.Finished : ShowResult.Skipped);
    }
}
