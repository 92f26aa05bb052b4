using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>A letter with something in it, laid out as cards that turn over when it lies open.</summary>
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
        var before = UserStatusData.BeforeLastReply(Context.User);
        pnlItems.Show(Param.Reward, before);
        new NewUnitsHelper(Root.Instance.DataSaver, Context.User).CheckForNewUnits(Param.Reward.Units.Keys, before.OwnedUnits);
        View.OpenFinished += _ => pnlItems.Reveal();
        Spread(pnlItems.Get<GridLayout>()!);
        BtnOK.Clicked += () =>
        {
            Param.OnConfirm?.Invoke();
            Close();
        };
    }

    /// <summary>Many cards lie in as many rows as let them be largest.</summary>
    private static void Spread(GridLayout cards)
    {
        const int mostRows = 3;
        const float largest = 0.8f;

        // How much room the words leave.
        LayoutGroup.Rebuild(cards.Object.Parent!.Parent!);
        var (count, step, room) = (cards.Object.Children.Count, cards.CellSize + cards.Spacing, cards.Object.Parent!.Rect.Size);
        var (size, scale) = Enumerable.Range(1, mostRows).Select(rows =>
        {
            var size = new Vector2((count + rows - 1) / rows, rows) * step - cards.Spacing;
            return (size, Scale: MathF.Min(room.X / size.X, room.Y / size.Y));
        }).MaxBy(static choice => choice.Scale);
        cards.Rect.Size = size;
        cards.Rect.LocalScale = new Vector3(new Vector2(MathF.Min(scale, largest)), 1);
    }

    /// <param name="Reward">What lies in it.</param>
    /// <param name="MessageText">What the letter says; may be empty.</param>
    /// <param name="OnConfirm">The player takes it.</param>
    public sealed record PromoRewardData(Reward Reward, string MessageText = "", Action? OnConfirm = null);
}
