using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Cards;

/// <summary>How many copies of a card there are, of those that its next level needs.</summary>
public sealed class CardCounterBar : UiComponent
{
    public Label text = null!;

    /// <summary>Spans the part of its parent that is filled.</summary>
    public RectTransform fillBar = null!;

    /// <summary>The hint that there is a next level.</summary>
    public SceneObject? Arrow;

    private int haveValue;
    private int needValue;
    private Animator? animator;

    public enum Mode
    {
        /// <summary>Not enough copies yet.</summary>
        Blue = 0,

        /// <summary>Enough, or no further level.</summary>
        Golden = 1,
    }

    /// <summary>They move while the card can rise.</summary>
    public List<Animator> ForUpgradeAnimators { get; set; } = [];

    /// <summary>Shown while copies are used up.</summary>
    public SceneObject? CardCounterParticlesTr { get; set; }

    /// <summary>A little fill is never narrower.</summary>
    public float MinFillWidth { get; set; }

    /// <summary>Shortens what is counting, also while it does.</summary>
    public float SpeedCoef { get; set; } = 1;

    public List<ModeVisualDef> ModeDefs { get; set; } = [];

    /// <summary>There is no bar for a card that the player does not have.</summary>
    public void ShowCopiesOf(string cardId)
    {
        var card = Root.User.Cards.GetValueOrDefault(cardId);
        Object.ActiveSelf = card is not null;
        if (card is null) return;
        if (card.Level < card.MaxLevel) SetValues(card.Count, card.CopiesRequired);
        else SetToMax();
    }

    public void SetValues(int have, int need)
    {
        Arrow?.ActiveSelf = true;
        (haveValue, needValue) = (have, need);
        SetText(have);
        SetTextPosition(3.5f);
        SetFillProgress(have, need);
        SetColorMode(have >= need ? Mode.Golden : Mode.Blue);
    }

    public void SetToMax()
    {
        text.Text = Root.Instance.Text.GetText("STR_MAX");
        SetTextPosition(0);
        SetColorMode(Mode.Golden);
        Arrow?.ActiveSelf = false;
        fillBar.Object.ActiveSelf = true;
        SetFillProgress(1);
    }

    public void SetColorMode(Mode mode)
    {
        foreach (var def in ModeDefs)
        {
            foreach (var thing in def.ActiveGos) thing.ActiveSelf = def.Mode == mode;
        }

        if (ModeDefs.Find(def => def.Mode == mode) is not { } shown) return;
        foreach (var image in shown.ImagesToRecolor) image.Ramp = shown.Ramp;
    }

    public void SetFillProgress(float value01)
    {
        var room = fillBar.Parent is RectTransform track ? track.Size.X : 0;
        var least = room > 0 ? MinFillWidth / room : 0;
        fillBar.AnchorMax = new Vector2(Math.Clamp(value01, least, 1), fillBar.AnchorMax.Y);
    }

    /// <summary>Without a copy nothing is filled; needing none, one is enough.</summary>
    public void SetFillProgress(int have, int need)
    {
        fillBar.Object.ActiveSelf = have >= 1;
        if (have >= 1) SetFillProgress(need > 0 ? (float)have / need : 1);
    }

    public void SetTextPosition(float x) => text.Rect.LocalPosition = text.Rect.LocalPosition with { X = x };

    public void PlayForUpgradeAnims(bool set)
    {
        foreach (var mover in ForUpgradeAnimators) mover.Enabled = set;
    }

    public void ShowConsumesParticles(bool show) => CardCounterParticlesTr?.ActiveSelf = show;

    public void Show() => Object.ActiveSelf = true;

    public void Hide() => Object.ActiveSelf = false;

    /// <summary>Counts up to what a reward has added; ends without a trace as soon as the screen shows another card.</summary>
    public IEnumerator<Wait> AddCopiesAnim(float delay, float time, int fromActual, int valueAdded, Func<bool> isStillShown)
    {
        yield return Wait.Seconds(delay);
        if (!isStillShown()) yield break;
        animator?.SetTrigger("bump");
        for (var start = Clock.Time; Progress(start, time) is < 1 and var done;)
        {
            var value = (int)(fromActual + done * valueAdded);
            SetText(value);
            SetFillProgress(value, needValue);
            yield return Wait.NextFrame;
            if (!isStillShown()) yield break;
        }

        animator?.SetTrigger("idle");
        SetValues(fromActual + valueAdded, needValue);
    }

    /// <summary>Counts down by the copies that the next level takes: what is left stays on the bar.</summary>
    public IEnumerator<Wait> ConsumeCopiesAnim(float time)
    {
        var had = haveValue;
        for (var start = Clock.Time; Progress(start, time) is < 1 and var done;)
        {
            Count(had - (int)(done * needValue));
            yield return Wait.NextFrame;
        }

        Count(had - needValue);

        void Count(int left)
        {
            SetText(left);
            SetFillProgress(left, needValue);
        }
    }

    protected override void OnCreated() => animator = Get<Animator>();

    /// <summary>1 at the end.</summary>
    private float Progress(double start, float time) => time > 0 ? Math.Min((float)(Clock.Time - start) * SpeedCoef / time, 1) : 1;

    private void SetText(int have) => text.Text = $"{Math.Max(0, have)} / {needValue}";

    /// <param name="Mode">When it applies.</param>
    /// <param name="ActiveGos">Only there in this mode.</param>
    /// <param name="Ramp">The colours of the images.</param>
    /// <param name="ImagesToRecolor">What takes them.</param>
    public sealed record ModeVisualDef(Mode Mode, List<SceneObject> ActiveGos, string Ramp, List<Image> ImagesToRecolor);
}
