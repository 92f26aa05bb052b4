/*
 * Draws a request for a card: its picture, how many copies have come, how many the player has, and
 * a button to give one. Show sets line and chat and writes everything from them; the clicks set up
 * in OnCreated read the same two fields, so they act on the message the row shows at that moment.
 * OnDonateClick tests the limits anew and either names the reason for refusing or calls
 * ChatController.Donate, which refreshes the list.
 */
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>Somebody asks for copies of a card, and whoever has some can give.</summary>
public sealed class RequestCardMessage : Message
{
    private ChatLine line = null!;
    private ChatController chat = null!;
    private string portrait = "";

    public Image imgCardIcon = null!;
    public Image imgCardBg = null!;
    public Image imgCardFrame = null!;
    public TooltipController card = null!;
    public RectTransform imgBarFill = null!;
    public Label cardsCountTxt = null!;
    public Label youHaveTxt = null!;

    /// <summary>What giving brings.</summary>
    public PriceView gain = null!;

    public CButton BtnInfo = null!;

    /// <summary>It bears the number of its message.</summary>
    public SceneObject donate = null!;

    /// <summary>
    /// Looked up once. Inactive objects are included because donate is switched off for the
    /// player's own request, yet the button is still named and greyed.
    /// </summary>
    private CButton BtnDonate => field ??= donate.InChildren<CButton>(includeInactive: true)!;

    private string CardId => line.Request!.CardRequested;

    private string Rarity => Root.User.Data.Units[CardId].Rarity;

    public override void Show(ChatLine shown, ChatController owner)
    {
        base.Show(shown, owner);
        (line, chat) = (shown, owner);
        var request = line.Request!;
        var owned = Root.User.Cards.GetValueOrDefault(CardId);
        ShowCard(owned?.Stars ?? 1);
        // Adds the gifts the message does not include yet, so the count rises at once: 7 received
        // and 1 just given read as 8.
        var received = request.Received + line.JustGiven;
        cardsCountTxt.Text = $"{received} / {request.ReceiveLimit}";
        // With a limit of 0 the quotient would be NaN or infinite, so at least 1 is used.
        imgBarFill.FillTo((float)received / Math.Max(1, request.ReceiveLimit));
        youHaveTxt.Text = Text("STR_YOU_HAVE", "value", owned is null ? "0" : owned.Level >= owned.MaxLevel ? Text("STR_MAX") : $"{chat.CopiesOf(CardId)}/{owned.CopiesRequired}");
        donate.ActiveSelf = !chat.IsOwn(line.Message);
        BtnDonate.Object.Name = $"BtnDonate_{line.Message.Index}";
        BtnDonate.SetGrey(received >= request.ReceiveLimit || chat.FindLimit(line) is not null);
        gain.price.Text = $"+{Root.User.Data.ClanDonations.GetValueOrDefault(Rarity)?.RewardSC ?? 0}";
    }

    protected override void OnCreated()
    {
        BtnDonate.Clicked += OnDonateClick;
        BtnInfo.Clicked += () => DonationInfoWindow.Open(new(Rarity, chat.IsOwn(line.Message) ? null : chat.GivenByPlayer(line)));
    }

    private void OnDonateClick()
    {
        var request = line.Request!;
        if (request.Received + line.JustGiven >= request.ReceiveLimit) Refuse("STR_CLAN_DONATION_FULL");
        else if (chat.FindLimit(line) is { } limit) Refuse(limit switch
        {
            DonationLimit.Maxed => "STR_CLAN_DONATION_MAXED_CARD",
            DonationLimit.NoCopies => "STR_CLAN_DONATION_NOT_ENOUGH_CARDS",
            DonationLimit.Given => "STR_CLAN_DONATION_ALREADY_DONATED",
            _ => "STR_CLAN_DONATION_DAILY_LIMIT",
        });
        else chat.Donate(line, new Vector3(BtnDonate.Rect.ToWorld(new Vector2(0, BtnDonate.Rect.Rect.Max.Y)), 0));

        void Refuse(string text) => UiMessageBox.Say(text, "rarity", TextUtils.GetUnitRarity(Rarity));
    }

    private void ShowCard(int stars)
    {
        var wanted = $"Portrait_{CardId}_{stars}";
        // Rows are refreshed often, so the same card with the same stars keeps its picture. A new
        // star count changes the key and loads again.
        if (wanted == portrait) return;
        portrait = wanted;
        var look = CardSettings.Shared.GetRaritySettings(Rarity)!;
        imgCardFrame.Sprite = look.FrameSprite;
        imgCardBg.Ramp = look.Ramp;
        card.SetText(TextUtils.GetUnitName(Root.User.Data.Units[CardId].Name, stars));
        // A picture still loading for the earlier message would otherwise arrive later and replace
        // the right one.
        StopTasks();
        StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(CardId, stars, picture => imgCardIcon.Sprite = picture, imgCardIcon, squared: true));
    }

    private static string Text(string key, params IReadOnlyList<string> tokens) => Root.Instance.Text.GetText(key, tokens);
}
