/*
 * Holds the main frame's buttons and switches which of them are seen. Clicks on the listed buttons
 * leave through one event, which MainFrameController answers, calling Select when the button may
 * become the chosen one. The choice is not stored here but read from the buttons' own Selected
 * flags.
 */
namespace Ostrel.Frame.Ui.MainFrame;

public sealed class MainFrameView : UiComponent
{
    public event Action<MainFrameButton>? OnButtonSelected;

    /// <summary>Behind all sections but the map.</summary>
    public SceneObject Background = null!;

    public MainFrameButton? ReturnButton;

    public SceneObject MainButtonsPanel = null!;

    /// <summary>The buttons that open sections, wherever they lie.</summary>
    public List<MainFrameButton> ButtonList { get; set; } = [];

    public SceneObject ButtonsContainer = null!;

    public MainFrameButton? SelectedButton => ButtonList.Find(static button => button.Selected);

    public MainFrameButton? Find(string buttonId) => ButtonList.Find(button => button.Id == buttonId);

    /// <summary>Shows one button as the chosen one; none with null.</summary>
    public void Select(MainFrameButton? chosen)
    {
        // Visits all buttons, so choosing one also clears the former; null matches none of them.
        foreach (var button in ButtonList) button.Select(button == chosen);
    }

    public void SetButtonsVisible(bool visible) => ButtonsContainer.ActiveSelf = visible;

    public void ShowReturnBar(bool visible)
    {
        MainButtonsPanel.ActiveSelf = !visible;
        if (ReturnButton is not null) ReturnButton.Object.ActiveSelf = visible;
    }

    public override void SetParent(RectTransform parent)
    {
        base.SetParent(parent);
        Rect.Stretch();
    }

    protected override void OnCreated()
    {
        // Wires only buttons already in the list at creation; MainFrameController subscribes to
        // ReturnButton itself.
        foreach (var button in ButtonList) button.OnClickAction += clicked => OnButtonSelected?.Invoke(clicked);
    }
}
