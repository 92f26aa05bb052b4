/*
 * Tells the player what giving a card of each rarity earns, how much of the day's limit is used,
 * and, for somebody else's request, how many copies he gave to it. Show writes what stays the same
 * and calls ShowDay, which OnCreated repeats every second for the timer and the daily counts. Both
 * read the rules by rarity through RulesOf and take 0 where there are none.
 */
namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>What giving cards brings, and how many the player may still give today.</summary>
public sealed class DonationInfoWindow : GameWindow<DonationInfoWindow, DonationInfoWindow.DonationInfoData>
{
    private static readonly Color Full = Color.Parse("#DA2020", null);

    private Color ink;

    public SceneObject lblRequestTitle = null!;
    public Label lblRequestCount = null!;
    public Label lblCommonCoins = null!;
    public Label lblRareCoins = null!;
    public Label lblEpicCoins = null!;
    public Label lblCommon = null!;
    public Label lblRare = null!;
    public Label lblEpic = null!;
    public Label lblTimer = null!;
    public CButton BtnClose = null!;

    protected override void Show()
    {
        BtnClose.Clicked += Close;
        // Read before ShowDay, which may paint this very label in Full; afterwards the plain
        // colour could not be told.
        ink = lblCommon.Color;
        lblRequestTitle.ActiveSelf = lblRequestCount.Object.ActiveSelf = Param.Given is not null;
        if (Param.Given is { } given) lblRequestCount.Text = Count(Param.Rarity, $"{given}/{RulesOf(Param.Rarity)?.DonationAmount ?? 0}");
        lblCommonCoins.Text = Gain(Rarities.Common);
        lblRareCoins.Text = Gain(Rarities.Rare);
        lblEpicCoins.Text = Gain(Rarities.Epic);
        ShowDay();

        string Gain(string rarity) => Count(rarity, $"+{RulesOf(rarity)?.RewardSC ?? 0}");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        this.EverySecond(ShowDay);
    }

    /// <summary>The day begins with the first card that is given.</summary>
    private void ShowDay()
    {
        var (user, globals) = (Context.User, Context.User.Data.Globals);
        var left = (ClanRules.DayEnd(user.DailyDonationTimestamp, globals) - Clock.UnixMilliseconds) / 1000;
        // With no day running, the full length of one is shown instead of a time left.
        lblTimer.Text = Text("STR_RESET_IN", "time", TimeUtils.FormatTime(left > 0 ? left : globals.DailyDonationResetTimer));
        WriteDay(lblCommon, Rarities.Common);
        WriteDay(lblRare, Rarities.Rare);
        WriteDay(lblEpic, Rarities.Epic);

        void WriteDay(Label label, string rarity)
        {
            // The stored counts may outlive the day, so they are ignored once left is 0 or less. A
            // rarity without rules gives 0/0, which counts as full.
            var (done, limit) = (left > 0 ? user.DailyDonations.GetValueOrDefault(rarity) : 0, RulesOf(rarity)?.DailyLimit ?? 0);
            label.Text = Count(rarity, $"{done}/{limit}");
            // Set both ways, so a label turns back when the day ends.
            label.Color = done >= limit ? Full : ink;
        }
    }

    private string Count(string rarity, string value) => Text("STR_CLAN_DONATION_COUNT", "rarity", TextUtils.GetUnitRarity(rarity), "value", value);

    private Logic.Definitions.Shop.ClanDonationDefinition? RulesOf(string rarity) => Context.User.Data.ClanDonations.GetValueOrDefault(rarity);

    /// <param name="Rarity">That of the card.</param>
    /// <param name="Given">So many has the player given to this request; none to his own one.</param>
    public sealed record DonationInfoData(string Rarity, int? Given);
}
