using Ostrel.Engine.Graphics.Text;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>What something costs now. What is shown is what is charged: both come from the same rule.</summary>
/// <param name="Cost">Nothing of either is free.</param>
public sealed record Price(Cost Cost)
{
    /// <summary>Without the discount; null: there is none.</summary>
    public Cost? Regular { get; init; }

    /// <summary>When it can be had again, in Unix milliseconds; 0: now.</summary>
    public long LockedUntil { get; init; }

    /// <summary>Stands in place of "Free".</summary>
    public string FreeText { get; init; } = "STR_FREE";

    /// <summary>Crossed out: the lower price stands beside it.</summary>
    public bool IsOver { get; init; }

    /// <summary>The store's own text for what is paid in pennies; null for everything else.</summary>
    public string? Pennies { get; init; }

    public bool IsFree => Cost is { Soft: 0, Hard: 0 } && Pennies is null;

    public static Price AtStore(string text) => new(new Cost()) { Pennies = text };

    public static Price Of(StoreItem item, long utcNow) => Reduced(item.GetCostAt(utcNow), Cost.CoinsOrGems(item.SC, item.HC));

    /// <summary>A price that may be lower than usual.</summary>
    public static Price Reduced(Cost cost, Cost regular) =>
        new(cost) { Regular = cost.Soft < regular.Soft || cost.Hard < regular.Hard ? regular : null };
}

/// <summary>
/// Shows a price wherever one stands: the amount with its coin, gem or penny, struck through beside the lower one while there is a
/// discount, "Free", or the time until it is free again. Its template is Kit.Price.
/// </summary>
public sealed class PriceView : UiComponent
{
    /// <summary>The coin or gem before the amount; unseen while the price is none.</summary>
    public Image currency = null!;

    public Label price = null!;

    /// <summary>What it costs without the discount.</summary>
    public Label? regularPrice;

    /// <summary>Seen while the player cannot pay.</summary>
    public SceneObject? tooExpensive;

    private static readonly Color Missing = Color.Parse("#DA2020", null);

    /// <summary>That of the amount in its template.</summary>
    private (Color Color, TextStyle Style) look;

    /// <param name="shown">The price.</param>
    /// <param name="whenFree">Reads the news once a locked thing can be had again.</param>
    public void Show(Price shown, Action? whenFree = null)
    {
        var isLocked = shown.LockedUntil > Clock.UnixMilliseconds;
        Countdown.On(price).Stop();
        currency.Object.ActiveSelf = !isLocked && !shown.IsFree;
        currency.Sprite = Root.Instance.Res.Load<Sprite>($"Sprites/Ui/{(shown.Pennies is not null ? "i-penny" : shown.Cost.Soft == 0 ? "i-gem" : "i-coin")}");
        if (isLocked) Countdown.On(price).Run(shown.LockedUntil, whenFree);
        else if (shown.Pennies is { } pennies) price.Text = pennies;
        else price.Text = shown.IsFree ? Root.Instance.Text.GetText(shown.FreeText) : shown.IsOver ? TextUtils.StrikeThrough(AmountOf(shown.Cost)) : AmountOf(shown.Cost);
        if (regularPrice is not null)
        {
            regularPrice.Object.ActiveSelf = !isLocked && shown.Regular is not null;
            if (shown.Regular is { } regular) regularPrice.Text = TextUtils.StrikeThrough(AmountOf(regular));
        }

        var canPay = isLocked || shown.IsOver || Root.User.CanPay(shown.Cost);
        tooExpensive?.ActiveSelf = !canPay;
        (price.Color, price.Style) = canPay ? look : (Missing, TextStyle.Ink);

        static string AmountOf(Cost cost) => TextUtils.GetNumberWithSpacing(cost.Soft == 0 ? cost.Hard : cost.Soft);
    }

    protected override void OnCreated() => look = (price.Color, price.Style);
}
