using Ostrel.Game.Ui.Events;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Shows where gems are to be won: they cannot be bought. It leads there.</summary>
public sealed class GemSource : UiComponent
{
    public CButton BtnGo = null!;

    /// <summary>A button of the main frame.</summary>
    public string Section { get; set; } = "";

    /// <summary>Or a window.</summary>
    public string Window { get; set; } = "";

    /// <summary>Or the poster of the event that is on.</summary>
    public bool ToEvent { get; set; }

    protected override void OnCreated() => BtnGo.Clicked += () =>
    {
        if (ToEvent) EventWindowOpener.OpenPoster(EventWindowOpener.ToPlay?.Id);
        else if (Window.Length > 0) Root.Instance.UiManager.WindowManager.OpenWindow(Window);
        else Root.Instance.UiManager.MainFrame!.SetButtonActive(Section);
    };
}
