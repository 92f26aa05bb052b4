using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Home.Quests;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Shows where gems are to be won, and leads there.</summary>
public sealed class GemSource : UiComponent
{
    public CButton BtnGo = null!;

    /// <summary>A button of the main frame.</summary>
    public string Section { get; set; } = "";

    /// <summary>Or the quests.</summary>
    public bool ToQuests { get; set; }

    /// <summary>Or the poster of the event that is on.</summary>
    public bool ToEvent { get; set; }

    protected override void OnCreated() => BtnGo.Clicked += () =>
    {
        if (ToEvent) EventWindowOpener.OpenPoster(EventWindowOpener.ToPlay?.Id);
        else if (ToQuests) QuestsLandingWindow.Visit();
        else Root.Instance.UiManager.MainFrame!.SetButtonActive(Section);
    };
}
