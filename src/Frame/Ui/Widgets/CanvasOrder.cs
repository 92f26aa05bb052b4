using Ostrel.Engine.Graphics.Effects;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Keeps its canvas at a distance from the canvas around it, wherever that is moved.</summary>
public sealed class RelativeParentCanvasOrder : UiComponent
{
    public int SortingOrderOffset { get; set; }

    public void InitCanvases()
    {
        if (Get<Canvas>() is not { } canvas || Object.Parent?.InParents<Canvas>() is not { } parentCanvas) return;
        canvas.OverrideSorting = true;
        canvas.SortingLayer = parentCanvas.SortingLayer;
        canvas.SortingOrder = parentCanvas.SortingOrder + SortingOrderOffset;
    }

    protected override void OnEnabled() => InitCanvases();
}

/// <summary>Draws the particles of its object between the parts of a canvas; clips may move the offset.</summary>
public sealed class CanvasParticleSorting : UiComponent
{
    private int originalSortingOrder;

    public bool RelativeToParentCanvas { get; set; }

    public Canvas? CustomRelativeCanvas { get; set; }

    public float SortingOrderOffset { get; set; }

    public ParticleSystem? PsRen => field ??= Get<ParticleSystem>();

    /// <summary>To the nearest, halves up.</summary>
    public static int Round(float value) => (int)MathF.Floor(value + 0.5f);

    public void InitSortingOrder()
    {
        var canvas = RelativeToParentCanvas ? Object.Parent?.InParents<Canvas>() : CustomRelativeCanvas;
        if (canvas is null || PsRen is null) return;
        PsRen.SortingLayer = canvas.SortingLayer;
        originalSortingOrder = canvas.SortingOrder;
    }

    protected override void OnEnabled() => InitSortingOrder();

    protected override void OnUpdate()
    {
        if (PsRen is { } particles) particles.SortingOrder = originalSortingOrder + Round(SortingOrderOffset);
    }
}
