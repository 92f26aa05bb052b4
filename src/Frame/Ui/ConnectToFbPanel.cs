using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui;

/// <summary>Two ways on from the title: with an account that the player has already, or without.</summary>
public sealed class ConnectToFbPanel : UiComponent
{
    public CButton playButton = null!;
    public CButton connectButton = null!;

    public bool IsShown => Object.ActiveSelf;

    public void SetAction(Action connectAction, Action playButtonAction)
    {
        connectButton.Clicked += connectAction;
        playButton.Clicked += playButtonAction;
    }

    public void Show(bool show) => Object.ActiveSelf = show;
}
