namespace Ostrel.Game.Ui.Clans.Chest;

/// <summary>Tells that the clan has a new chest to win, and leads there.</summary>
public sealed class ClanChestMessageWindow : GameWindow<ClanChestMessageWindow, ClanChestMessageWindow.MsgData>
{
    public CButton BtnOK = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnOK.Clicked += () =>
        {
            Root.Instance.DeepLinker.LinkTo("qmr://openclan");
            ClansUtils.Section?.ShowChest();
            Leave();
        };
        BtnBack.Clicked += Leave;
    }

    private void Leave()
    {
        Param.OnOK?.Invoke();
        Close();
    }

    /// <param name="OnOK">The player has read it.</param>
    public sealed record MsgData(Action? OnOK = null);
}
