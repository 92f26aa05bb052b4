using Ostrel.Engine.Animation.Tweens;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.MainFrame;

/// <summary>Decides what the main frame's buttons do.</summary>
public interface IMainFrameHandler
{
    void OnMainButtonSelected(MainFrameButton button, MainFrameController mainFrame);
}

public interface IMainFrameContentFactory
{
    /// <summary>A new section; null when there is none of that name.</summary>
    MainFrameMiddleController? CreateContent(string name);
}

/// <summary>
/// The frame of the menu: buttons below, the player's values above, one section between them. Closed sections are kept,
/// hidden, for the next time.
/// </summary>
public sealed class MainFrameController : Controller
{
    private const float SlideTime = 0.2f;
    private const float SlideWidth = 80;

    private readonly List<MainFrameMiddleController> cachedMiddleControllers = [];
    private IMainFrameHandler? handler;
    private IMainFrameContentFactory? factory;
    private Action? returnAction;

    /// <summary>The back key leads back to where the player was.</summary>
    private bool leadsBack;

    private MainFrameMiddleController? currentMiddleController;

    public MainFrameView View = null!;

    public MainFrameHudController? HudController;

    /// <summary>Where the open section lies.</summary>
    public RectTransform MiddlePanel = null!;

    /// <summary>The one that was chosen when the last one was tapped; none belongs to the map.</summary>
    public string? ButtonBefore { get; private set; }

    public void Set(IMainFrameHandler buttonHandler, IMainFrameContentFactory contentFactory, string buttonId = "")
    {
        handler = buttonHandler;
        factory = contentFactory;
        if (buttonId.Length > 0) SetButtonActive(buttonId);
        View.ReturnButton?.Button?.InjectUiContext(Context);
        HudController?.InjectUiContext(Context);
        HudController?.Init();
    }

    /// <summary>Shows a section. The one that is open already is only refreshed; a name without a section changes nothing.</summary>
    public void OpenContent(string sectionName)
    {
        var old = currentMiddleController;
        if (old.Alive() && old.Id == sectionName)
        {
            old.Refresh();
            Show(old);
            return;
        }

        var section = TakeCached(sectionName);
        var isNew = section is null;
        section ??= factory?.CreateContent(sectionName);
        if (section is null) return;
        Prepare(section);
        currentMiddleController = section;
        if (old.Alive())
        {
            old.Close();
            Event.Send(Types.MainFrameSectionClosed, old.Id);
            MoveMiddleControllerToCache(old);
        }

        if (isNew) section.Load();
        else section.Refresh();
        if (old.Alive())
        {
            section.Object.GetOrAdd<Veil>().Drop();
            SlideIn(section);
        }

        Show(section);

        void Show(MainFrameMiddleController shown)
        {
            shown.View.ActivateQuitButton(!leadsBack);
            shown.Open();
            Event.Send(Types.MainFrameSectionLoaded, shown.Id);
        }
    }

    /// <summary>Gives a section its place and its services.</summary>
    internal void Prepare(MainFrameMiddleController section)
    {
        section.View.SetParent(MiddlePanel);
        section.View.MakeFullscreen();
        section.InjectUiContext(Context);
        foreach (var button in section.Object.AllInChildren<CButton>(includeInactive: true)) button.InjectUiContext(Context);
    }

    /// <summary>Acts as a tap on the button of that name; nothing without one.</summary>
    public void SetButtonActive(string buttonId)
    {
        if (View.Find(buttonId) is { } button) OnMainButtonSelected(button);
    }

    public void OnMainButtonSelected(MainFrameButton button)
    {
        if (button.Interactable)
        {
            if (View.SelectedButton == button) return;
            var section = GetMiddleContent();
            if (section is not null && Context.User?.Data.RandomDecks.Enabled == true && !section.CanClose())
            {
                section.ShowCantCloseMessage();
                return;
            }

            ButtonBefore = GetActiveButtonId();
            if (!button.NotSelectable) View.Select(button);
            section?.OnButtonPress(button);
        }

        handler?.OnMainButtonSelected(button, this);
    }

    /// <summary>A locked button is grey, and tells why when it is tapped.</summary>
    public void SetButtonInteractable(string buttonId, bool state, Material? material) => View.Find(buttonId)?.SetInteractable(state, material);

    public void RemoveButton(string buttonId)
    {
        if (View.Find(buttonId) is not { } button) return;
        View.ButtonList.Remove(button);
        button.Object.Destroy();
    }

    /// <summary>For players without a home screen: its tab leads to the map.</summary>
    public void BeginAtMap()
    {
        RemoveButton(ObjectNames.MainFrame.Battle);
        View.Find(ObjectNames.MainFrame.Landing)?.Object.Name = ObjectNames.MainFrame.Battle;
    }

    public void SetButtonsVisible(bool visible) => View.SetButtonsVisible(visible);

    /// <summary>Puts a single button that leads back in place of the others.</summary>
    public void ShowReturnBar(Action? onReturn)
    {
        returnAction = onReturn;
        SetReturnBar(true);
    }

    /// <summary>As a tap on that button.</summary>
    public void Return()
    {
        SetReturnBar(false);
        var action = returnAction;
        returnAction = null;
        action?.Invoke();
    }

    public void DeselectButtons() => View.Select(null);

    public string? GetActiveButtonId() => View.SelectedButton?.Id;

    /// <summary>The open section.</summary>
    public MainFrameMiddleController? GetMiddleContent() => currentMiddleController.Alive() ? currentMiddleController : null;

    /// <summary>The open section if it is of that type.</summary>
    public T? MiddleContent<T>() where T : class => GetMiddleContent() as T;

    public T? Hud<T>() where T : class => HudController as T;

    /// <summary>Hides a section and keeps it for its next opening.</summary>
    public void MoveMiddleControllerToCache(MainFrameMiddleController section)
    {
        DisableMiddleContentObjects(section);
        if (section.Object.Parent != MiddlePanel.Object) section.View.SetParent(MiddlePanel);
        cachedMiddleControllers.Add(section);
    }

    /// <summary>Neither draws nor touches a section until it is enabled again; its objects stay active.</summary>
    public void DisableMiddleContentObjects(MainFrameMiddleController section) => CanvasOf(section).Enabled = false;

    public void EnableMiddleContentObjects(MainFrameMiddleController section) => CanvasOf(section).Enabled = true;

    protected override void OnCreated()
    {
        View.OnButtonSelected += OnMainButtonSelected;
        if (View.ReturnButton is { } back) back.OnClickAction += _ => Return();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && GetMiddleContent() is { } section) Context.ResourceManager.DestroySceneObject(section.Object);
    }

    /// <summary>While it is there, the back key leads back and does not ask about quitting.</summary>
    private void SetReturnBar(bool visible)
    {
        leadsBack = visible;
        View.ShowReturnBar(visible);
        GetMiddleContent()?.View.ActivateQuitButton(!visible);
    }

    private static void SlideIn(MainFrameMiddleController section)
    {
        var fade = section.Object.GetOrAdd<Fade>();
        section.Object.Tween(1, 0, SlideTime, way =>
        {
            fade.Alpha = 1 - way;
            section.Rect.AnchoredPosition = new Vector2(SlideWidth * way, 0);
        }).Ease(Eases.OutCubic);
    }

    private static Canvas CanvasOf(MainFrameMiddleController section) => section.Object.GetOrAdd<Canvas>();

    private MainFrameMiddleController? TakeCached(string sectionName)
    {
        var section = cachedMiddleControllers.Find(cached => cached.Id == sectionName);
        if (section is null) return null;
        cachedMiddleControllers.Remove(section);
        EnableMiddleContentObjects(section);
        return section;
    }
}
