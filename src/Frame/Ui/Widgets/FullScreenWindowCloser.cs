using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Closes its window when the player taps beside the child "Panel".</summary>
public sealed class FullScreenWindowCloser : UiComponent
{
    private Button? button;

    /// <summary>Runs instead of closing the window.</summary>
    public event Action? OnClick;

    /// <summary>On once the window has opened.</summary>
    public void SetEnabled(bool state)
    {
        if (button is not null) button.Enabled = state;
    }

    protected override void OnCreated()
    {
        if (Object.Child("Panel") is not { } panel) return;
        var around = new SceneObject(Stage, "FullscreenCloser", Object, isRect: true) { SiblingIndex = panel.SiblingIndex };
        around.Rect.Stretch();
        around.Add<TouchArea>();
        button = around.Add<Button>();
        button.Clicked += () =>
        {
            if (OnClick is null) Get<Windows.WindowController>()!.Close();
            else OnClick();
        };
        button.Enabled = false;
    }
}
