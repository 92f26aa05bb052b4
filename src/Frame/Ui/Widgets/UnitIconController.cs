/*
 * Fills a unit's portrait, background, count and stars for whoever owns the icon. The background,
 * count label and stars are optional, and calls for those that are absent do nothing. Init keeps
 * the card for readers of UnitStats but draws only the portrait; count and stars are set by calls
 * of their own.
 */
using Ostrel.Logic.Player;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>A unit's portrait with its stars and how many there are of it.</summary>
public sealed class UnitIconController : Controller
{
    public UnitStarsController? starsCntr;
    public Image imgIcon = null!;
    public Image? imgBg;
    public Label? lblCount;

    public CardInfo? UnitStats { get; private set; }

    public void Init(CardInfo card, Sprite? portrait)
    {
        UnitStats = card;
        SetIcon(portrait);
    }

    public void SetIcon(Sprite? portrait, bool nativeSize = false, Sprite? background = null)
    {
        // Null keeps the picture that is already there.
        if (portrait is not null)
        {
            imgIcon.Object.Name = portrait.Name;
            imgIcon.Sprite = portrait;
            if (nativeSize) imgIcon.SetNativeSize();
        }

        if (imgBg is not null && background is not null) imgBg.Sprite = background;
    }

    /// <summary>"3x"; one alone is not counted.</summary>
    public void SetCount(int count)
    {
        // 3 shows "3x"; 1 or 0 still writes its text, but the label is then switched off.
        SetCount($"{count}x");
        ShowCount(count > 1);
    }

    public void SetCount(string text)
    {
        if (lblCount is not null) lblCount.Text = text;
    }

    public void SetFontColor(Color color)
    {
        if (lblCount is not null) lblCount.Color = color;
    }

    public void ShowCount(bool shown)
    {
        if (lblCount is not null) lblCount.Enabled = shown;
    }

    public void SetStars(int stars, int preferredWidth = -1) => starsCntr?.AddStars(stars, preferredWidth);
}
