namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>Grandma's letter of every Sunday. The pennies lie in the purse already.</summary>
public sealed class PocketMoneyWindow : GameWindow<PocketMoneyWindow, PocketMoney>
{
    private const int Letters = 8;

    /// <summary>It wonders about the hen, which the player has to know.</summary>
    private const int AboutTheHen = 7;

    public Label lblDear = null!;
    public Label lblMessage = null!;
    public Label lblAmount = null!;
    public CButton BtnTake = null!;

    protected override void Show()
    {
        WriteTexts();
        lblAmount.Text = $"+{Param.Pennies}";
        BtnTake.Clicked += Close;
        Root.Instance.Sound.PlaySfx("PurseOpen");
    }

    public override void LanguageChanged(string locale) => WriteTexts();

    private void WriteTexts()
    {
        var number = (Param.Number - 1) % Letters + 1;
        if (number == AboutTheHen && !Root.Instance.DataSaver.HasKey(KXUiConfig.DataKey.HasMetHen)) number = 1;
        lblDear.Text = Context.User.Name.Length > 0 ? Text("STR_POCKET_MONEY_DEAR", "name", Context.User.Name) : Text("STR_POCKET_MONEY_DEAREST");
        lblMessage.Text = Text($"STR_POCKET_MONEY_{number}");
    }
}
