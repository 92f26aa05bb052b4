namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>Beside whatever holds a surprise: leads to the page that says how likely each is.</summary>
public sealed class ChancesButton : UiComponent
{
    protected override void OnCreated()
    {
        Object.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.DropChanceWindow);
        Get<CButton>()!.Clicked += UiMessageBox.OpenChestsDropChances;
    }
}
