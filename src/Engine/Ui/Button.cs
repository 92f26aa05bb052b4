using Ostrel.Engine.Graphics;
using Ostrel.Engine.Input;

namespace Ostrel.Engine.Ui;

/// <summary>Runs its listeners when it is clicked, by pointer or keyboard. It gives way when pressed and springs back.</summary>
public class Button : Component, IPointerPress, IPointerClick, IPointerHover, IFocusable
{
    private const float FaceDrop = 5;

    private Sprite? restingSprite;
    private float scale = 1;
    private float scaleSpeed;
    private bool isDown;

    /// <summary>Whoever is added or removed during a click is so from the next one on.</summary>
    public event Action? Clicked;

    /// <summary>Off: it does not react.</summary>
    public virtual bool Interactable { get; set; } = true;

    /// <summary>Shown on its image while it is held down.</summary>
    public Sprite? PressedSprite { get; set; }

    /// <summary>What lies on the button and sinks with it.</summary>
    public SceneObject? Face { get; set; }

    /// <summary>Seen while the pointer is over it.</summary>
    public SceneObject? HoverGlow { get; set; }

    public bool IsPressed { get; private set; }

    public bool IsHovered { get; private set; }

    public virtual bool CanFocus => Interactable && IsRunning;

    /// <summary>Where a point lies on the button at rest: it must not slip from under the pointer by shrinking.</summary>
    internal Vector2 AtRest(Vector2 worldPoint)
    {
        var middle = Transform.World.Translation;
        return middle + (worldPoint - middle) * scale;
    }

    /// <summary>Runs the listeners, whether or not the player could click now.</summary>
    public void Click() => Notify(Clicked, this, static (listener, _) => listener());

    public void RemoveAllListeners() => Clicked = null;

    public virtual void OnPress(PointerEvent pointer)
    {
        IsPressed = Interactable;
        Sink(IsPressed);
    }

    public virtual void OnRelease(PointerEvent pointer)
    {
        IsPressed = false;
        Sink(false);
    }

    public virtual void OnClick(PointerEvent pointer)
    {
        if (Interactable) Click();
    }

    public virtual void OnEnter(PointerEvent pointer) => Hover(true);

    public virtual void OnExit(PointerEvent pointer) => Hover(false);

    public virtual bool OnKeys(Controls controls)
    {
        if (!controls.ConfirmWasPressed) return false;
        if (Stage.Focus.IsReachable(this)) OnClick(new PointerEvent { Target = Object, Pressed = Object });
        return true;
    }

    protected override void OnDisabled()
    {
        IsPressed = false;
        Hover(false);
        Sink(false);
        Grow(1);
        scaleSpeed = 0;
    }

    protected override void OnUpdate()
    {
        var wanted = FillsScreen() ? 1 : IsPressed ? 0.96f : IsHovered && Interactable ? 1.03f : 1;
        if (scale == wanted && scaleSpeed == 0) return;

        // A spring that swings a little past its goal; small steps keep it calm in long frames.
        for (var left = Clock.UnscaledDelta; left > 0; left -= 0.01f)
        {
            var step = MathF.Min(left, 0.01f);
            scaleSpeed += ((wanted - scale) * 900 - scaleSpeed * 32) * step;
            Grow(scale + scaleSpeed * step);
        }

        if (MathF.Abs(wanted - scale) > 0.0005f || MathF.Abs(scaleSpeed) > 0.01f) return;
        Grow(wanted);
        scaleSpeed = 0;
    }

    /// <summary>If it grew, what lies at the edges would be cut.</summary>
    private bool FillsScreen() => (IsPressed || IsHovered) && Transform is RectTransform rect && rect.Size.X >= Stage.Pointers.CameraOf(Object)?.ViewSize.X;

    private void Hover(bool hovered)
    {
        IsHovered = hovered;
        if (HoverGlow.Alive()) HoverGlow.ActiveSelf = hovered && Interactable;
    }

    /// <summary>Changes the scale by its own share only: others may scale the object too.</summary>
    private void Grow(float to)
    {
        if (to == scale) return;
        Transform.LocalScale *= new Vector3(to / scale, to / scale, 1);
        scale = to;
    }

    private void Sink(bool down)
    {
        if (isDown == down) return;
        isDown = down;
        if (PressedSprite is not null && Get<Image>() is { } image)
        {
            if (down) restingSprite = image.Sprite;
            image.Sprite = down ? PressedSprite : restingSprite;
        }

        if (Face.Alive()) Face.Rect.AnchoredPosition += new Vector2(0, down ? -FaceDrop : FaceDrop);
    }
}
