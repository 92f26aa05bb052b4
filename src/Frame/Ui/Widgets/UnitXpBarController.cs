using Ostrel.Logic.Player;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Fills with the experience that the player, or the copies that a card has gained, level after level.</summary>
public sealed class UnitXpBarController : Controller
{
    /// <summary>So many steps a second.</summary>
    private const float StepRate = 60;

    private CardInfo? card;
    private float gained;
    private float shown;
    private int actualLevel;
    private int maxLevel;
    private float levelUpXp;

    /// <summary>What there was before, less the levels that are full since.</summary>
    private float before;

    public RectTransform imgXpBarFill = null!;

    public Label lblXpPercent = null!;

    /// <summary>The new level.</summary>
    public event Action<int>? OnLevelUp;

    /// <summary>What there is now, of what the next level needs.</summary>
    public event Action<float, float>? OnXpUp;

    public event Action? OnFinished;

    public bool IsPlaying { get; private set; }

    /// <summary>Percent of the present level in each step.</summary>
    public float BarStepSpeed { get; set; } = 5;

    /// <param name="actual">What there was before.</param>
    /// <param name="gain">What has come.</param>
    /// <param name="level">The level before.</param>
    /// <param name="ofCard">Null for the player.</param>
    public void Init(float actual, float gain, int level, CardInfo? ofCard = null)
    {
        (IsPlaying, card, gained, shown, before, actualLevel) = (false, ofCard, gain, 0, actual, level);
        maxLevel = card?.MaxLevel ?? Context.User.Data.Globals.MaxOstrelLevel;
        levelUpXp = NeedOf(level);
        SetBarProgress(actual, levelUpXp);
    }

    public void StartAnimation() => IsPlaying = true;

    public void StopAnimation() => IsPlaying = false;

    public void SetBarProgress(float amount, float need) => SetXpBar(amount > 0 && need > 0 ? amount / need : 0, $"{(int)amount}/{(int)need}");

    public void SetFullBar() => SetXpBar(1, Context.TextManager.GetText("STR_UNIT_PROGRESS_MAX"));

    protected override void OnUpdate()
    {
        if (!IsPlaying || shown >= gained) return;
        shown = MathF.Min(shown + MathF.Max(levelUpXp * BarStepSpeed / 100 * Clock.Delta * StepRate, 0.01f), gained);
        var actualXp = before + shown;
        if (actualXp >= levelUpXp && actualLevel < maxLevel)
        {
            before -= levelUpXp;
            actualXp -= levelUpXp;
            levelUpXp = NeedOf(++actualLevel);
            OnLevelUp?.Invoke(actualLevel);
        }

        if (shown >= gained)
        {
            // A slow frame may have passed more than one level.
            (actualXp, actualLevel) = card is null ? (Context.User.CurrentXp, Context.User.Level) : (card.Count, card.Level);
            levelUpXp = NeedOf(actualLevel);
            IsPlaying = false;
        }

        if (actualLevel < maxLevel)
        {
            OnXpUp?.Invoke(actualXp, levelUpXp);
            SetBarProgress(actualXp, levelUpXp);
        }
        else
        {
            SetFullBar();
            IsPlaying = false;
        }

        if (!IsPlaying) OnFinished?.Invoke();
    }

    private float NeedOf(int level)
    {
        var data = Context.User.Data;
        if (card is not null) return level < maxLevel ? data.Utils.GetLevelUpCount(level, card.Definition.Rarity) : 0;
        return level <= data.UserLevels.Count ? data.UserLevels[level - 1].XPNeeded : 0;
    }

    private void SetXpBar(float fill, string text)
    {
        imgXpBarFill.FillTo(fill);
        lblXpPercent.Text = text;
    }
}
