using Ostrel.Engine.Ui;

namespace Ostrel.Game.Services.Ads;

/// <summary>Small pictures of tales over whatever is on the screen. Empty until they are called for.</summary>
public sealed class InteractiveIconsUiOverlay : Component
{
    private const float MmInInch = 25.4f;

    private List<InteractiveIconsUiSingleDisplay> displays = [];

    public RectTransform icons = null!;

    /// <summary>Off: they are as large as the template says.</summary>
    public bool OverrideIconSizeInLayout { get; set; }

    /// <summary>On the screen itself, however fine it is.</summary>
    public float IconSizeInMm { get; set; } = 15;

    public void ShowAll()
    {
        var unitsPerPixel = CanvasScaler.Reference / Stage.ScreenSize;
        var unitsPerMm = Root.Instance.Device.DPI / MmInInch * MathF.Max(unitsPerPixel.X, unitsPerPixel.Y);
        icons.Object.Transform.LocalScale = new(OverrideIconSizeInLayout ? IconSizeInMm * unitsPerMm / displays[0].Rect.Size.X : 1);
        foreach (var display in displays) display.Show();
    }

    public void HideAll()
    {
        foreach (var display in displays) display.Hide();
    }

    public void UnloadAll()
    {
        foreach (var display in displays) display.Unload();
    }

    protected override void OnCreated() => displays = icons.Object.AllInChildren<InteractiveIconsUiSingleDisplay>(includeInactive: true);
}

/// <summary>A board on which icons stand: it goes when the last of them does.</summary>
public sealed class IconContainer : Component
{
    private List<InteractiveIconsUiSingleDisplay> icons = [];

    public SceneObject board = null!;

    protected override void OnCreated() => icons = Object.AllInChildren<InteractiveIconsUiSingleDisplay>(includeInactive: true);

    protected override void OnUpdate() => board.ActiveSelf = icons.Exists(static icon => icon.IsVisible);
}
