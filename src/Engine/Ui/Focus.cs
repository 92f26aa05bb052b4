using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Engine.Ui;

/// <summary>What can be worked by keyboard.</summary>
public interface IFocusable
{
    bool CanFocus { get; }

    /// <summary>It got or lost the focus.</summary>
    void OnFocus(bool has)
    {
    }

    /// <summary>Called every frame while it has the focus; true when it used the keys itself.</summary>
    bool OnKeys(Input.Controls controls);
}

/// <summary>Which part of the user interface the keyboard works on: Tab goes round, what was pressed takes it.</summary>
public sealed class Focus
{
    private readonly Stage stage;

    internal Focus(Stage stage)
    {
        this.stage = stage;
        stage.On(FramePhase.Input, Update);
    }

    public Component? Current { get; private set; }

    /// <summary>Whether the player moves by keyboard, so that the focus must be seen.</summary>
    public bool IsShown { get; private set; }

    public void Set(Component? part)
    {
        if (Current == part) return;
        var before = Current;
        Current = part;
        if (before.Alive()) ((IFocusable)before).OnFocus(false);
        ((IFocusable?)part)?.OnFocus(true);
    }

    internal void Pressed(SceneObject? target)
    {
        Set(target?.InParents<IFocusable>() is { CanFocus: true } part ? (Component)part : null);
        IsShown = false;
    }

    private void Update()
    {
        if (Current is not { IsRunning: true } || !((IFocusable)Current).CanFocus) Set(null);
        if (!stage.Pointers.Enabled || ((IFocusable?)Current)?.OnKeys(stage.Controls) == true) return;
        if (stage.Controls.WasPressed(KeyboardKey.Tab))
        {
            Step(stage.Controls.IsDown(KeyboardKey.LeftShift) || stage.Controls.IsDown(KeyboardKey.RightShift) ? -1 : 1);
        }
    }

    /// <summary>To the next part that can be reached.</summary>
    private void Step(int by)
    {
        var parts = stage.FindAll<IFocusable>().FindAll(part => part.CanFocus && IsReachable((Component)part));
        if (parts.Count == 0) return;
        var now = parts.FindIndex(part => part == Current);
        Set((Component)parts[now < 0 && by < 0 ? parts.Count - 1 : (now + by + parts.Count) % parts.Count]);
        IsShown = true;
    }

    /// <summary>Whether a click at its middle would meet it: nothing hidden, off the screen or below an open window takes part.</summary>
    internal bool IsReachable(Component part) =>
        stage.Pointers.Allows(part.Object)
        && stage.Pointers.PlaceOf(part.Object) is { } place
        && place == Vector2.Clamp(place, Vector2.Zero, stage.ScreenSize)
        && stage.Pointers.HitsAt(place) is [var top, ..]
        && top.Object.InParents<IFocusable>() == part;
}
