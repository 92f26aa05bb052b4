using Ostrel.Engine.Animation.Tweens;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.MainFrame;

/// <summary>A tab of the main frame. Locked, it still tells when it is tapped.</summary>
public sealed class MainFrameButton : UiComponent
{
    private const float RiseHeight = 20;
    private const float RiseTime = 0.16f;

    private Tween? rising;

    public event Action<MainFrameButton>? OnClickAction;

    /// <summary>A tap does not make it the chosen one.</summary>
    public bool NotSelectable { get; set; }

    public CButton? Button { get; set; }

    /// <summary>Seen while it is the chosen one, and while it is not.</summary>
    public SceneObject? On { get; set; }

    public SceneObject? Off { get; set; }

    public bool Selected { get; private set; }

    public bool Interactable { get; private set; } = true;

    public string Id => Object.Name;

    public void Select(bool selected)
    {
        if (selected && !Selected) Rise();
        Selected = selected;
        if (On is not null) On.ActiveSelf = selected;
        if (Off is not null) Off.ActiveSelf = !selected;
    }

    public void SetInteractable(bool state, Material? material)
    {
        Interactable = state;
        Button?.SetGrayscale(material, darken: false, ["Separator"]);
    }

    private void Rise()
    {
        if (On is null) return;
        rising?.Finish();
        var place = On.Rect.AnchoredPosition;
        rising = On.Tween(-RiseHeight, 0, RiseTime, height => On.Rect.AnchoredPosition = place + new Vector2(0, height)).Ease(Eases.OutBack);
    }

    protected override void OnCreated()
    {
        Button ??= Get<CButton>()!;
        Button.Clicked += () => OnClickAction?.Invoke(this);
    }
}
