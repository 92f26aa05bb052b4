using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Battle.Figures;

/// <summary>A sprite of the world that can be clicked, with a collider that takes the touches. It bumps up, and the outline in its first child glows.</summary>
public sealed class SpriteButton : Component, IPointerPress
{
    private const float ThresholdDpi = 326;
    private const float Glow = 0.6f;

    private Vector3 originalScale;
    private SpriteRenderer? outline;
    private bool touchDownTriggered;
    private bool effectRunning;

    public event Action? ClickAction;

    public float BumpScale { get; set; } = 1.1f;

    public float BumpDuration { get; set; } = 0.1f;

    public bool AlwaysShine { get; set; }

    /// <summary>Whoever drags the view over it does not click it.</summary>
    public bool IgnoreClickIfScrolling { get; set; } = true;

    /// <summary>The way that is no drag yet, on a screen of 326 dots per inch.</summary>
    public float ScrollPixelTreshold { get; set; } = 15;

    /// <summary>Off, touches reach what lies behind it.</summary>
    public override bool Enabled
    {
        get => base.Enabled;
        set
        {
            base.Enabled = value;
            if (Object is not null && Get<BoxCollider>() is { } collider) collider.Enabled = value;
        }
    }

    public void OnPress(PointerEvent pointer)
    {
        if (effectRunning) return;
        touchDownTriggered = true;
        Bump(1, BumpScale, Glow, 1);
    }

    public void OnRelease(PointerEvent pointer)
    {
        if (!touchDownTriggered) return;
        touchDownTriggered = false;
        effectRunning = true;
        Bump(BumpScale, 1, 1, Glow).Then(() => effectRunning = false);
        var way = Vector2.Distance(pointer.Position, pointer.PressPosition);
        if (ClickAction is null || (IgnoreClickIfScrolling && (pointer.Dragged is not null || way >= ScrollPixelTreshold * Root.Instance.Device.DPI / ThresholdDpi))) return;
        ClickAction();
        Event.Send(Types.Click, Object.Name);
    }

    protected override void OnCreated()
    {
        originalScale = Transform.LocalScale;
        outline = Object.Children.Count > 0 ? Object.Children[0].Get<SpriteRenderer>() : null;
        Shine(AlwaysShine ? Glow : 0);
    }

    private Tween Bump(float from, float to, float glowFrom, float glowTo)
    {
        Stage.Tweens.Cancel(Object);
        return Object.Tween(0, 1, BumpDuration, share =>
        {
            Transform.LocalScale = originalScale * float.Lerp(from, to, share);
            Shine(float.Lerp(glowFrom, glowTo, share));
        });
    }

    private void Shine(float alpha) => outline?.Color = outline.Color.WithAlpha(alpha);
}
