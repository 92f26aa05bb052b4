/*
 * Sends the typed code to the server and shows the outcome in a line of text, its colour and the
 * frog's picture. SendRequestClick answers the player's own id by itself and sends everything
 * else; OnRequestResponse then picks the message for the result. Both go through ShowResult, which
 * also puts back the ordinary frog.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Hud;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>The player shouts a code into the well, and the frog knows whether something waits for it.</summary>
public sealed class PromoCodeWindow : GameWindow<PromoCodeWindow>
{
    private static readonly Color Good = Color.Parse("#2E1A52", null);
    private static readonly Color Bad = Color.Parse("#D8202A", null);

    public AvatarFigure you = null!;
    public TextInput InputAccoundID = null!;
    public Label lblResult = null!;
    public Image frog = null!;
    public CButton BtnAddFriend = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        Context.SoundManager.PlaySfx("Ribbit");
        you.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
        ShowResult("STR_PROMO_CODE_HINT", Good);
        // Typing clears the error colour from the input only; the message stays until the next
        // ShowResult.
        InputAccoundID.Changed += _ => InputAccoundID.Text.Color = Good;
        InputAccoundID.Entered += SendRequestClick;
        BtnAddFriend.Clicked += SendRequestClick;
        BtnBack.Clicked += Close;
    }

    private void SendRequestClick()
    {
        if (InputAccoundID.Value == Context.User.Id)
        {
            ShowResult("STR_CANNOT_FRIEND_YOURSELF", Bad);
            return;
        }

        // Wipes the previous outcome, so that an old error does not stand there while the new
        // request is under way.
        ShowResult("STR_PROMO_CODE_HINT", Good);
        Context.User.Actions.ConsumePromoCode(InputAccoundID.Value, OnRequestResponse).Covered();
    }

    private void OnRequestResponse(ConsumePromoCodeResponse reply)
    {
        switch (reply.Result)
        {
            // A valid code without a reward is taken here, so the next case sees only those that
            // bring one.
            case ConsumePromoCodeResponse.Results.Valid when reply.Reward is null:
                // It was the word of somebody's invitation.
                InputAccoundID.Value = "";
                ShowResult("STR_FRIEND_KNOCKED", Good);
                FriendsLine.Ask("me", null, static answer =>
                {
                    if (answer.Name is null) FacebookLoginWindow.Open(null);
                });
                break;
            case ConsumePromoCodeResponse.Results.Valid:
                // The returned action must run on both paths: when the reward window begins to
                // close, or at once if none could be opened.
                var countUp = HudHelper.HoldBack(reply.Reward ?? new());
                if (PromoRewardWindow.Open(new(reply.Reward ?? new())) is { } window) window.View.CloseStart += _ => countUp();
                else countUp();
                InputAccoundID.Value = "";
                ShowResult("STR_PROMO_CODE_SUCCESS", Good);
                // Has to follow ShowResult, which would set the ordinary frog over this one.
                frog.Sprite = Context.ResourceManager.Load<Sprite>("Sprites/Well/frog-joy");
                break;
            case ConsumePromoCodeResponse.Results.UsedUp:
                ShowResult("STR_PROMO_CODE_ALREADY_USED", Bad);
                break;
            case ConsumePromoCodeResponse.Results.Expired:
                ShowResult("STR_PROMO_CODE_EXPIRED", Bad);
                break;
            default:
                ShowResult("STR_PROMO_CODE_FIAL", Bad);
                break;
        }
    }

    private void ShowResult(string key, Color colour)
    {
        lblResult.Text = Text(key);
        // One colour serves the result and the typed code, and Bad also decides on the sound
        // below.
        lblResult.Color = InputAccoundID.Text.Color = colour;
        frog.Sprite = Context.ResourceManager.Load<Sprite>("Sprites/Well/frog");
        if (colour == Bad) Context.SoundManager.PlaySfx("Ribbit");
    }
}
