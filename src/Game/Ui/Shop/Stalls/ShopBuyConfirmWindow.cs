/*
 * Asks the player to confirm a chest and lists the guaranteed contents. It needs an Item whose
 * Chest is set, as it is for wares of type CHEST. Refresh fills the labels, and Buy sends the
 * order and shows the rewards from the reply.
 */
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>A chest, and what is in it at least.</summary>
public sealed class ShopBuyConfirmWindow : StallWindow<ShopBuyConfirmWindow>
{
    public Label lblCommonCard = null!;
    public Label lblRareCards = null!;
    public Label lblEpicCards = null!;
    public Label lblLegendaryCards = null!;
    public Label lblUltimateCards = null!;
    public Label lblCoins = null!;

    protected override string Speech => Text(Item.Chest!.Description);

    protected override void Refresh()
    {
        base.Refresh();
        var hints = Context.User.Data.Utils.GetChestHints(Item.Chest!.ChestId, Context.User);
        Write(lblCommonCard, hints[Rarities.Common].Guaranteed, "x");
        Write(lblRareCards, hints[Rarities.Rare].Guaranteed, "x");
        Write(lblEpicCards, hints[Rarities.Epic].Guaranteed, "x");
        Write(lblLegendaryCards, hints[Rarities.Legendary].Guaranteed, "x");
        Write(lblUltimateCards, hints[Rarities.Ultimate].Guaranteed, "x");
        Write(lblCoins, Item.Chest.MinSC, "");

        static void Write(Label label, int count, string sign)
        {
            label.Text = $"{sign}{count}";
            // A count of 0 hides the label's whole parent, so 3 shows "x3" and 0 leaves no row.
            label.Object.Parent!.ActiveSelf = count > 0;
        }
    }

    /// <summary>
    /// Orders by the ware's shop ID, not by Chest.ChestId, which may be that of a chest scaled to
    /// the player.
    /// </summary>
    protected override SentRequest Buy() => Context.User.Actions.BuyShopChest(Item.ID, 1, StoreItem.ChestShop, reply =>
    {
        Close();
        Grants.Show(FreeItems.Sum(reply.Rewards), Item.Chest!.ChestType, stars: Item.Chest.Stars);
    });
}
