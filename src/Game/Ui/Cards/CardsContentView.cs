using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Game.Ui.Cards;

/// <summary>The collection faction by faction, and the team beside it.</summary>
public sealed class CardsContentView : MainFrameMiddleView
{
    private const string ClassPrefix = "BtnClass_";
    private const float Unchosen = 0.35f;

    /// <summary>Everything that is seen. So many cards cost time in every frame, so they rest while the section is closed.</summary>
    public SceneObject screen = null!;

    /// <summary>Scrolls the collection.</summary>
    public ScrollComponent scrollRect = null!;

    public Label teamTitleTxt = null!;

    public Toggle onlyShowOwned = null!;

    public Label TeamPowerTxt = null!;

    public CButton BtnNextTeam = null!;

    public CButton BtnPreviousTeam = null!;

    /// <summary>Tells what is to be done next with a card that was chosen for a full team.</summary>
    public SceneObject hint = null!;

    /// <summary>In the order on screen.</summary>
    public List<FactionPanel> FactionPanels { get; set; } = [];

    /// <summary>Each shows the cards of one class.</summary>
    public List<CButton> ClassButtons { get; set; } = [];

    public static string ClassOf(CButton button) => button.Object.Name[ClassPrefix.Length..];

    /// <summary>The others fade; empty: none does.</summary>
    public void MarkClass(string chosen)
    {
        foreach (var button in ClassButtons) button.Object.GetOrAdd<Fade>().Alpha = chosen.Length == 0 || ClassOf(button) == chosen ? 1 : Unchosen;
    }

    /// <summary>Only players with several teams need its number.</summary>
    public void SetTeamTitle(int teamIndex)
    {
        var texts = Root.Instance.Text;
        teamTitleTxt.Text = Root.Instance.Experimentation.Passes(Experimentation.MultiDecks) ? texts.GetText("STR_PARTY_NUMBER", "value", $"{teamIndex + 1}") : texts.GetText("STR_PARTY");
    }

    public void SetInvetoryToCard(CardController card) => scrollRect.ScrollTo(card.Object);

    public void SetInvetoryScrollToBeginning() => scrollRect.VerticalPosition = 1;

    public void Reset()
    {
        foreach (var panel in FactionPanels) panel.Reset();
    }

    protected override void OnCreated()
    {
        var flags = Root.Instance.Experimentation;
        TeamPowerTxt.Object.ActiveSelf = flags.Passes(Experimentation.ShowTeamPower);
        BtnNextTeam.Object.ActiveSelf = BtnPreviousTeam.Object.ActiveSelf = flags.Passes(Experimentation.MultiDecks);
    }
}
