/*
 * Shows how many trophies became how many gems, and on the claim button runs the caller's action
 * and closes; 120 trophies read "x120".
 */
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Trophies beyond the last league have been turned into gems.</summary>
[WindowName(KXUiConfig.Window.TrophyExchangeWindow)]
public sealed class TrophyExchangeController : GameWindow<TrophyExchangeController, TrophyExchangeController.TrophyExchangeParams, TrophyExchangeView>
{
    protected override void Show()
    {
        View.lblTrophies.Text = $"x{Param.Trophies}";
        View.lblGems.Text = $"x{Param.Gems}";
        View.BtnClaim.Clicked += () =>
        {
            // Runs before the close, so the window still counts as open and whatever the action
            // opens is stacked above it.
            Param.OnClaim?.Invoke();
            Close();
        };
    }

    public sealed record TrophyExchangeParams(int Trophies, int Gems, Action? OnClaim = null);
}

public sealed class TrophyExchangeView : Window
{
    public CButton BtnClaim = null!;
    public Label lblTrophies = null!;
    public Label lblGems = null!;
}
