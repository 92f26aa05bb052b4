using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>The button of every screen: it reports its clicks as UI events, and the back key may press it.</summary>
public class CButton : Button
{
    private readonly List<Color> defaultImgColors = [];

    public event Action? OnPointerDownAction;

    public event Action? OnPointerUpAction;

    /// <summary>The back key presses it while it is on the layer that the player can use.</summary>
    public bool BackKeyClick { get; set; }

    /// <summary>The back key does so also during a lesson and while the screen is covered.</summary>
    public bool BackKeyInTutorial { get; set; }

    /// <summary>Heard at every click; empty: none.</summary>
    public string ClickSound { get; set; } = "ButtonClick";

    public UiContext? Context { get; private set; }

    public override bool Enabled
    {
        get => base.Enabled;
        set
        {
            if (base.Enabled == value) return;
            base.Enabled = value;
            Report(Types.ChangeEnabled, value);
        }
    }

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            if (base.Interactable == value) return;
            base.Interactable = value;
            Report(Types.ChangeInteractable, value);
        }
    }

    /// <summary>The back key needs it. Windows, sections and scenes give it to all buttons that they come with.</summary>
    public void InjectUiContext(UiContext context) => Context = context;

    public override void OnPress(PointerEvent pointer)
    {
        base.OnPress(pointer);
        if (Interactable) OnPointerDownAction.Raise();
    }

    public override void OnRelease(PointerEvent pointer)
    {
        base.OnRelease(pointer);
        if (Interactable) OnPointerUpAction.Raise();
    }

    public override void OnClick(PointerEvent pointer)
    {
        if (!Interactable) return;
        var name = Object.Name;
        if (ClickSound.Length > 0 && !Root.IsQuitting) Root.Instance.Sound.PlaySfx(ClickSound);
        base.OnClick(pointer);
        Event.Send(Types.Click, name);
    }

    /// <summary>It can be pressed, or is grey and cannot.</summary>
    public void Enable(bool enabled)
    {
        Interactable = enabled;
        SetGrey(!enabled);
    }

    /// <summary>Gives all its pictures a material (none for their own look) and darkens them or not.</summary>
    public void SetGrayscale(Material? material, bool darken = false, params IReadOnlyCollection<string> ignored)
    {
        var images = Object.AllInChildren<Image>(includeInactive: true);
        images.RemoveAll(image => ignored.Contains(image.Object.Name));
        if (defaultImgColors.Count != images.Count)
        {
            defaultImgColors.Clear();
            defaultImgColors.AddRange(images.Select(static image => image.Color));
        }

        for (var i = 0; i < images.Count; i++)
        {
            const float dark = 120 / 255f;
            images[i].Material = material;
            images[i].Color = darken ? new Color(dark, dark, dark, images[i].Color.A) : defaultImgColors[i];
        }
    }

    /// <summary>Grey buttons are those that only tell why they do nothing now.</summary>
    public void SetGrey(bool isGrey) => SetGrayscale(isGrey ? Root.Instance.UiManager.Resources.GetSharedMaterial("UiGrayscale") : null);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!BackKeyClick || !Stage.Controls.BackWasPressed || !Interactable || Context is null || !Stage.Pointers.Allows(Object)) return;
        if (Context.ComponentResolver.IsComponentActive(Object, BackKeyInTutorial) && Context.ComponentResolver.TakeBackKey()) Click();
    }

    private void Report(Types type, bool state)
    {
        // A template sets its fields before the button is on the stage.
        if (Object is { IsActive: true }) Event.Send(type, Object.Name, $"{state}");
    }
}

/// <summary>A button that always answers the back key, as long as it can be pressed.</summary>
public class CBackButton : CButton
{
    public override bool Enabled
    {
        get => base.Enabled;
        set
        {
            BackKeyClick = value;
            base.Enabled = value;
        }
    }

    public override bool Interactable
    {
        get => base.Interactable;
        set
        {
            BackKeyClick = value;
            base.Interactable = value;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        BackKeyClick = true;
    }
}
