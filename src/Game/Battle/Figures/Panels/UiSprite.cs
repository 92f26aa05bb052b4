using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Figures.Addons;

namespace Ostrel.Game.Battle.Figures.Panels;

/// <summary>
/// Shows a figure of the battle alive in a panel of the user interface: standing on the panel's pivot, small enough for
/// its height. Touched, it strikes.
/// </summary>
public sealed class UiSprite : Component
{
    public float ScaleFactor { get; set; } = 1;

    /// <summary>The part of the panel's height that stays free.</summary>
    public float PanelHeightOffset { get; set; } = 20;

    /// <summary>Instead of a strike.</summary>
    public Action<UiSprite>? OnSpriteClick { get; set; }

    public SceneObject? SpriteObj { get; private set; }

    public Animator? SpriteAnimator => SpriteObj?.Get<Animator>();

    /// <param name="figure">Stands in the panel from now on.</param>
    /// <param name="destroyVisual">The one before is of no more use.</param>
    /// <param name="order">In front of so much of its layer.</param>
    /// <param name="uiLayerName">The objects that the camera of the user interface shows.</param>
    /// <param name="sortingLayer">Where it is drawn.</param>
    public void InsertSprite(SceneObject figure, bool destroyVisual, int order, string uiLayerName = "UI", DrawLayer sortingLayer = DrawLayer.UI)
    {
        if (SpriteObj != figure) Clear(destroyVisual);
        SpriteObj = figure;
        var visual = figure.Get<Visual>()!;
        Utils.SetLayer(figure, uiLayerName);
        Layers.SetSortingLayer(figure, sortingLayer);
        visual.SortingOrder = order;

        // Behind the panel, unseen: a figure that fades or flashes would be drawn there as a whole.
        foreach (var mark in figure.AllInChildren<SideRing>()) mark.Enabled = false;
        figure.SetParent(Object, keepWorldPlace: false);
        Fit(visual);
    }

    /// <summary>Shows nothing.</summary>
    public void Clear(bool destroyVisual)
    {
        if (destroyVisual && SpriteObj.Alive()) Root.Instance.Res.DestroySceneObject(SpriteObj);
        (SpriteObj, OnSpriteClick) = (null, null);
    }

    public void OnClick()
    {
        Root.Instance.Sound.PlaySfx("ButtonClick");
        if (OnSpriteClick is not null) OnSpriteClick(this);
        else if (SpriteAnimator is { State: Defs.Triggers.Idle } animator) animator.SetTrigger(Defs.Triggers.Attack);
    }

    private void Fit(Visual visual)
    {
        var transform = visual.Transform;
        var own = visual.CommonReset.Scale;
        if (transform.LocalScale.X < 0 != own.X < 0) own.X = -own.X;
        var scale = ScaleFactor * Sprite.PixelsPerUnit;
        var wanted = visual.Box(ui: true).Size.Y / MathF.Abs(transform.LocalScale.Y) * own.Y * scale;
        var room = Rect.Size.Y - PanelHeightOffset;
        if (Rect.Size.Y > 0 && wanted > room) scale *= room / wanted;
        transform.LocalScale = new Vector3(own.X * scale, own.Y * scale, 1);
        var above = visual.Poi(Defs.Poi.UiPivot) is { } pivot ? MathF.Abs(pivot.Position.Y - transform.Position.Y) : 0;
        transform.LocalPosition = new Vector3(0, above, 0);
    }
}
