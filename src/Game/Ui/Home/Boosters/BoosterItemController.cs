/*
 * Shows one running effect: Init sets the icon, the tooltip and the first countdown, then
 * BoostersController refreshes the row while it is shown and destroys it once
 * RefreshBoosterCountdown returns false.
 */
namespace Ostrel.Game.Ui.Home.Boosters;

/// <summary>One booster with the time it has left; held, it tells what it does.</summary>
public sealed class BoosterItemController : UiComponent
{
    public Image imgIcon = null!;

    public Label lblCountdown = null!;

    /// <summary>
    /// Replaced alone when the same type is added again; icon and tooltip depend only on the type,
    /// so they still fit.
    /// </summary>
    public TimedUserEffect BoosterEffect { get; set; } = null!;

    public void Init(TimedUserEffect booster)
    {
        BoosterEffect = booster;
        Get<TooltipController>()!.TextId = booster.EffectType switch
        {
            "DropBoost" => "STR_BOOSTER_LOOT_TOOLTIP",
            "XPBoost" => "STR_BOOSTER_XP_TOOLTIP",
            "monthly" => "STR_GEMSHOP_ITEM_NAME_SUBSCRIPTION",
            _ => "STR_BOOSTER_COIN_TOOLTIP",
        };
        Root.Instance.AsyncFactory.LoadSprite(Paths.IconSpriteDir + booster.EffectType, picture =>
        {
            if (imgIcon.Alive()) imgIcon.Sprite = picture;
        });
        RefreshBoosterCountdown();
    }

    /// <summary>Whether there is some left.</summary>
    public bool RefreshBoosterCountdown()
    {
        // Fractions are cut: 0.9 seconds left gives 0, and so false.
        var seconds = Math.Max(0, (int)(BoosterEffect.LastsUntil - Clock.UnixTime.UtcDateTime).TotalSeconds);
        lblCountdown.Text = TimeUtils.FormatTime(seconds);
        return seconds > 0;
    }
}
