using Ostrel.Game.Services.Store;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>The store asks before it takes pennies: what, how many, and what is left.</summary>
public sealed class StoreSheetWindow : GameWindow<StoreSheetWindow, StoreSheetWindow.Ware>
{
    private static readonly Color Missing = Color.Parse("#C62F5A", null);

    /// <summary>Whoever presses twice, or again after a lost line, pays once.</summary>
    private readonly string order = IDUtils.GeneratePseudoUUID();

    public Label lblTitle = null!;
    public Image imgWare = null!;
    public Label lblPurse = null!;
    public Label lblPrice = null!;
    public Label lblRest = null!;
    public Label lblLeft = null!;
    public Label lblNote = null!;
    public CButton BtnBuy = null!;
    public CButton BtnNotNow = null!;

    private static PennyStore Store => PennyStore.Current;

    protected override void Show()
    {
        if (Store.Counter is not { } counter || !counter.Wares.TryGetValue(Param.Id, out var ware))
        {
            Close();
            return;
        }

        var left = counter.Pennies - ware.Pennies;
        lblTitle.Text = Param.Title;
        imgWare.Sprite = Root.Instance.Res.Load<Sprite>(Param.Picture);
        lblPurse.Text = TextUtils.GetNumberWithSpacing(counter.Pennies);
        lblPrice.Text = $"- {TextUtils.GetNumberWithSpacing(ware.Pennies)}";
        lblLeft.Text = TextUtils.GetNumberWithSpacing(Math.Abs(left));
        lblRest.Text = Text(left < 0 ? "STR_STORE_MISSING" : "STR_STORE_LEFT");
        if (left < 0) (lblLeft.Color, lblRest.Color) = (Missing, Missing);
        lblNote.Text = Text(left < 0 ? "STR_STORE_SUNDAY" : "STR_STORE_NOTE");
        BtnBuy.Enable(left >= 0);
        BtnBuy.Clicked += () => Buy(ware.Pennies);
        BtnNotNow.Clicked += Close;
        Root.Instance.Sound.PlaySfx("PurseOpen");
    }

    private void Buy(int pennies) => Store.Buy(new StoreOrder(order, Param.Id, pennies), reward =>
    {
        Root.Instance.Sound.PlaySfx("PurseShut");
        Close();
        Param.OnReceived(reward);
    }).Covered().Finally(end =>
    {
        if (end == RequestEnd.Answered) return;

        // What was paid comes later; what was not can be tried again.
        UiMessageBox.Say(end == RequestEnd.Refused ? "STR_STORE_CHANGED" : "STR_NO_CONNECTION");
        if (end == RequestEnd.Refused) Close();
    });

    /// <param name="Id">As the store knows it.</param>
    /// <param name="Title">What it is.</param>
    /// <param name="Picture">The path of one.</param>
    /// <param name="OnReceived">Presents what it has brought.</param>
    public sealed record Ware(string Id, string Title, string Picture, Action<Reward> OnReceived);
}
