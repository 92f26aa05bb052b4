using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui;

/// <summary>
/// The root of the whole user interface, from back to front: the scene's own, the main frame, windows and covers. It
/// survives all scenes; its camera shows nothing of the world.
/// </summary>
public sealed class SceneCanvas : BehaviourBase
{
    public Camera UiCamera = null!;

    /// <summary>The scene's own user interface.</summary>
    public RectTransform BottomPanel = null!;

    /// <summary>The main frame.</summary>
    public RectTransform MiddlePanel = null!;

    /// <summary>Windows, covers and what flies over them.</summary>
    public RectTransform TopPanel = null!;

    /// <summary>Hidden: sections of the main frame that were made before they are needed.</summary>
    public RectTransform Cache = null!;

    public NetActionLoading NetActionLoading = null!;

    public RVLoadingController RVLoading = null!;

    public WindowBackground WindowBackground = null!;

    /// <summary>Can stand in for a part of the screen.</summary>
    public Image PrerenderedContent = null!;

    /// <summary>The object of that name in the cache.</summary>
    public SceneObject? GetFromCahe(string name) => Cache.Object.Child(name);

    /// <summary>Not while a cut-scene has the screen to itself.</summary>
    public bool IsHudSeen => BottomPanel.Object.Get<Canvas>()!.Enabled;

    public void DisableMainframeAndHud() => SetMainframeAndHud(false);

    public void EnableMainframeAndHud() => SetMainframeAndHud(true);

    /// <summary>A picture of the user interface as it stands, without the dimmer behind windows. Whoever asks for it disposes of it.</summary>
    public RenderTexture RTImage()
    {
        var texture = new RenderTexture((int)Stage.ScreenSize.X, (int)Stage.ScreenSize.Y);
        var (dimmer, before) = (WindowBackground.Object, UiCamera.Target);
        var wasShown = dimmer.ActiveSelf;
        (dimmer.ActiveSelf, UiCamera.Target) = (false, texture);
        UiCamera.Render();
        (dimmer.ActiveSelf, UiCamera.Target) = (wasShown, before);
        return texture;
    }

    /// <summary>Shows a picture, such as one of <see cref="RTImage"/>, behind an object or else the main frame, until it is given null.</summary>
    public void SetPrerenderedContent(Sprite? picture, SceneObject? owner = null)
    {
        owner ??= MiddlePanel.Object;
        var shown = PrerenderedContent.Object;
        (PrerenderedContent.Sprite, shown.ActiveSelf) = (picture, picture is not null);
        shown.SetParent(owner.Parent, keepWorldPlace: false);
        shown.SiblingIndex = owner.SiblingIndex;
    }

    private void SetMainframeAndHud(bool shown)
    {
        BottomPanel.Object.Get<Canvas>()!.Enabled = shown;
        MiddlePanel.Object.Get<Canvas>()!.Enabled = shown;
    }
}
