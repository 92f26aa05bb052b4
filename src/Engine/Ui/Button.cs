using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Raylib_cs;

namespace Ostrel.Engine.Ui;

/// <summary>Runs its listeners when it is clicked, by pointer or keyboard.</summary>
public class Button : Component, IPointerPress, IPointerClick, IPointerHover, IFocusable
{
    /// <summary>Whoever is added or removed during a click is so from the next one on.</summary>
    public event Action? Clicked;

    /// <summary>Off: it looks and behaves as something that cannot be pressed now.</summary>
    public virtual bool Interactable { get; set; } = true;

    public bool IsPressed { get; private set; }

    public bool IsHovered { get; private set; }

    public virtual bool CanFocus => Interactable && IsRunning;

    /// <summary>Runs the listeners, whether or not the player could click now.</summary>
    public void Click()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Clicked))
        {
            try
            {
                listener();
            }
            catch (Exception error)
            {
                Stage.Failed(this, error);
            }
        }
    }

    public void RemoveAllListeners() => Clicked = null;

    public virtual void OnPress(PointerEvent pointer) => IsPressed = Interactable;

    public virtual void OnRelease(PointerEvent pointer) => IsPressed = false;

    public virtual void OnClick(PointerEvent pointer)
    {
        if (Interactable) Click();
    }

    public virtual void OnEnter(PointerEvent pointer) => IsHovered = true;

    public virtual void OnExit(PointerEvent pointer) => IsHovered = false;

    public virtual bool OnKeys(Controls controls)
    {
        if (!controls.WasPressed(KeyboardKey.Enter) && !controls.WasPressed(KeyboardKey.Space)) return false;
        OnClick(new PointerEvent { Target = Object, Pressed = Object });
        return true;
    }

    protected override void OnDisabled() => IsPressed = IsHovered = false;
}
