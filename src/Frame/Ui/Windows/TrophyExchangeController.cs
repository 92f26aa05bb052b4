using Ostrel.Engine.Graphics;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Trophies beyond the last league have been turned into gems.</summary>
public sealed class TrophyExchangeController : WindowController
{
    public override void Init(object? param)
    {
        base.Init(param);
        var view = (TrophyExchangeView)View;
        var exchange = (TrophyExchangeParams)param!;
        view.lblTrophies.Text = $"x{exchange.Trophies}";
        view.lblGems.Text = $"x{exchange.Gems}";
        view.BtnClaim.Clicked += () =>
        {
            exchange.OnClaim?.Invoke();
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
