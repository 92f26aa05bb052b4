using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui.MainFrame;

/// <summary>
/// A section of the main frame. Made for its first opening it is loaded, at every later one refreshed; both are followed
/// by <see cref="Open"/>.
/// </summary>
public class MainFrameMiddleController : Controller
{
    public MainFrameMiddleView View { get; private set; } = null!;

    /// <summary>The section's name.</summary>
    public string Id => Name;

    public virtual void Load() => View.InitQuitButton(Context, Leave);

    public virtual void Open()
    {
    }

    public virtual void Refresh()
    {
    }

    /// <summary>A button of the main frame was tapped while this section is open.</summary>
    public virtual void OnButtonPress(MainFrameButton button)
    {
    }

    /// <summary>Asked only while decks are random.</summary>
    public virtual bool CanClose() => true;

    public virtual void ShowCantCloseMessage()
    {
    }

    /// <summary>Another section takes its place.</summary>
    public virtual void Close()
    {
    }

    /// <summary>The back key leads home, and only there asks whether to end the game.</summary>
    protected virtual void Leave()
    {
        var frame = Root.Instance.UiManager.MainFrame!;
        if (frame.GetActiveButtonId() == UiManager.HomeSection) QuitController.Open();
        else frame.SetButtonActive(UiManager.HomeSection);
    }

    protected override void OnCreated() => View = Get<MainFrameMiddleView>()!;
}

/// <summary>A section whose view has widgets of its own.</summary>
public abstract class MainFrameMiddleController<TView> : MainFrameMiddleController where TView : MainFrameMiddleView
{
    public new TView View => (TView)base.View;
}

public class MainFrameMiddleView : UiComponent
{
    public CButton? BtnQuitApp;

    public override void SetParent(RectTransform parent)
    {
        base.SetParent(parent);
        Rect.Stretch();
    }

    public void MakeFullscreen() => Rect.Stretch();

    public void InitQuitButton(UiContext context, Action onQuit)
    {
        if (BtnQuitApp is null) return;
        BtnQuitApp.InjectUiContext(context);
        BtnQuitApp.RemoveAllListeners();
        BtnQuitApp.Clicked += onQuit;
    }

    public void ActivateQuitButton(bool active)
    {
        if (BtnQuitApp is not null) BtnQuitApp.Object.ActiveSelf = active;
    }
}

/// <summary>What stands above the sections: the player's name, level and riches.</summary>
public abstract class MainFrameHudController : Controller
{
    /// <summary>How much of it a scene wants. It is one panel, so there is all of it or nothing.</summary>
    public enum HudMode
    {
        HM_ALL_HIDDEN = 0,
        HM_ALL_VISIBLE = 1,
        HM_NO_STAMINA = 2,
        HM_NO_MEDALS = 3,
        HM_PVP = 4,
    }

    public virtual void ShowHUD(HudMode mode) => Object.ActiveSelf = mode != HudMode.HM_ALL_HIDDEN;

    /// <summary>His riches are always there; his name, level and trophies stay away from where they stand already.</summary>
    public abstract void ShowPlayer(bool shown);
}
