using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Map.Regions;

namespace Ostrel.Game.Map.Swiping;

/// <summary>A dot for each region of the chapter, with that of the shown one lit. A click on another leads there.</summary>
public sealed class PageCounterMapView : Component, IPointerClick
{
    /// <summary>The place of the dot that was clicked, from 1.</summary>
    public event Action<int>? Clicked;

    /// <summary>Holds the dots.</summary>
    public SceneObject PanelTr = null!;

    public Template Dot = null!;

    public HorizontalAligner Aligner = null!;

    public MapCam Cam = null!;

    /// <summary>How high it stands over the lower edge of the screen, as a part of its height.</summary>
    public float RelativePositionToCameraBottom { get; set; }

    public void Set(int currentTier, int maxTiers)
    {
        Object.ActiveSelf = maxTiers >= 2;
        if (maxTiers < 2) return;

        // Touches reach it before the region that has just come.
        Object.SiblingIndex = int.MaxValue;
        while (PanelTr.Children.Count < maxTiers) Dot.Make(PanelTr);
        while (PanelTr.Children.Count > maxTiers) PanelTr.Children[^1].DestroyNow();
        Aligner.InitFromTransform(PanelTr.Transform);
        for (var i = 0; i < maxTiers; i++) PanelTr.Children[i].FindDeep("Actual")!.ActiveSelf = currentTier == i + 1;
    }

    public void OnClick(PointerEvent pointer)
    {
        if (pointer.Target is not { } dot || !PanelTr.Children.Contains(dot)) return;
        Root.Instance.Sound.PlaySfx("ButtonClick");
        Clicked?.Invoke(dot.SiblingIndex + 1);
    }

    protected override void OnLateUpdate()
    {
        var camera = Cam.Camera;
        Transform.Position = Transform.Position with { Y = Cam.Transform.Position.Y + camera.HalfHeight * (2 * RelativePositionToCameraBottom - 1) };
    }
}
