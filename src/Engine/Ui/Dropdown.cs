using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Ui;

/// <summary>A button that opens a list of choices; a press beside the list closes it again.</summary>
public class Dropdown : Button
{
    private int current;

    public event Action<int>? Changed;

    public List<string> Options { get; set; } = [];

    /// <summary>The index of the choice.</summary>
    public int Value
    {
        get => current;
        set
        {
            var changed = current != value;
            current = value;
            Caption.Text = value >= 0 && value < Options.Count ? Options[value] : "";
            if (changed) Notify(Changed, value, static (listener, value) => listener(value));
        }
    }

    /// <summary>Shows what is chosen.</summary>
    public Label Caption { get; set; } = null!;

    /// <summary>The panel of choices, with a row for each: a button with a label.</summary>
    public PooledList Choices { get; set; } = null!;

    public bool IsOpen
    {
        get => Choices.Object.ActiveSelf;
        set
        {
            Choices.Object.ActiveSelf = value;
            if (value) Choices.Show(Options, Fill);
        }
    }

    public override void OnClick(PointerEvent pointer)
    {
        if (!Interactable) return;
        IsOpen = !IsOpen;
        Click();
    }

    protected override void OnCreated()
    {
        IsOpen = false;
        Value = current;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsOpen && Stage.Controls.PointerWentDown && Stage.Pointers.Target?.InParents<Dropdown>() != this) IsOpen = false;
    }

    private void Fill(SceneObject row, string option)
    {
        var index = row.SiblingIndex;
        row.InChildren<Label>(includeInactive: true)!.Text = option;
        var button = row.Get<Button>()!;
        button.RemoveAllListeners();
        button.Clicked += () =>
        {
            Value = index;
            IsOpen = false;
        };
    }
}
