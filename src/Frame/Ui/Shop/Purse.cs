using Ostrel.Frame.Ui.Windows;
using Ostrel.Logic.Definitions;

namespace Ostrel.Frame.Ui.Shop;

/// <summary>Pays for whatever is to be bought, anywhere in the game.</summary>
public static class Purse
{
    /// <summary>
    /// Buys if the player has enough. If not, he is told what is missing and led to the shop, and from there back to where he
    /// was, with the same windows open.
    /// </summary>
    public static void Pay(Cost price, Action buy)
    {
        var user = Root.User;
        if (user.CanPay(price)) buy();
        else UiMessageBox.OpenNotEnoughResources(user.CanPay(new Cost { Hard = price.Hard }) ? new Cost { Soft = price.Soft } : new Cost { Hard = price.Hard });
    }
}
