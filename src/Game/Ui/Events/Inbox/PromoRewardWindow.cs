using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>A letter with something in it, laid out as cards.</summary>
public sealed class PromoRewardWindow : GameWindow<PromoRewardWindow, PromoRewardWindow.PromoRewardData>
{
    public Label lblMessage = null!;
    public RewardCards pnlItems = null!;
    public CButton BtnOK = null!;

    protected override void Show()
    {
        Context.SoundManager.PlaySfx("Paper");
        lblMessage.Text = Param.MessageText;
        lblMessage.Object.ActiveSelf = Param.MessageText.Length > 0;
        pnlItems.Show(Param.Reward, UserStatusData.BeforeLastReply(Context.User));
        BtnOK.Clicked += () =>
        {
            Param.OnConfirm?.Invoke();
            Close();
        };
    }

    /// <param name="Reward">What lies in it.</param>
    /// <param name="MessageText">What the letter says; may be empty.</param>
    /// <param name="OnConfirm">The player takes it.</param>
    public sealed record PromoRewardData(Reward Reward, string MessageText = "", Action? OnConfirm = null);
}
