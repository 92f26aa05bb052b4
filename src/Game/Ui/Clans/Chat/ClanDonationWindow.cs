/*
 * Shows the result of a card request from a letter: who gave how many copies, how many came in
 * all, and the card itself. Show does all of it once from Param.Message, and OnDestroyed removes
 * the card it created.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Cards;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>What came of the player's request: the card, and who gave how many.</summary>
public sealed class ClanDonationWindow : GameWindow<ClanDonationWindow, ClanDonationWindow.DonationParams>
{
    private CardController? card;

    public RectTransform pnlCard = null!;
    public RectTransform imgBarFill = null!;
    public Label lblCardsReceived = null!;
    public PooledList pnlDonators = null!;
    public CButton BtnOk = null!;

    protected override void Show()
    {
        var letter = Param.Message;
        Context.SoundManager.PlaySfx("Paper");
        // Within this window only this button calls OnClose, and it does so before closing.
        BtnOk.Clicked += () =>
        {
            Param.OnClose?.Invoke();
            Close();
        };
        pnlDonators.Show([.. letter.Donators], static (row, donor) => row.Get<Label>()!.Text = TextUtils.GetCopies(donor.Value, donor.Key));
        // Only the first card of the reward counts. Without one, the donors are still listed, but
        // the count, the bar and the card are left as they are.
        if (letter.Reward?.Units.Keys.FirstOrDefault() is not { } cardId) return;
        var limit = Context.User.Data.ClanDonations[Context.User.Data.Units[cardId].Rarity].RequestAmount;
        lblCardsReceived.Text = letter.Received < limit ? $"{letter.Received} / {limit}" : Text("STR_MAX");
        // The cast keeps the fraction: 3 of 10 fills 0.3, where whole numbers would give 0.
        imgBarFill.FillTo((float)letter.Received / limit);
        card = BaseCardContentLoader.CreateCard(BaseCardContentLoader.LoadCardTemplate(), cardId);
        BaseCardContentLoader.FillCard(cardId, card);
        card.SetDraggable(false);
        card.Object.SetParent(pnlCard.Object, keepWorldPlace: false);
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && card.Alive()) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    /// <param name="Message">The letter.</param>
    /// <param name="OnClose">The player has read it.</param>
    public sealed record DonationParams(ClanDonationMessage Message, Action? OnClose = null);
}
