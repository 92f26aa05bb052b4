namespace Ostrel.Engine.Ui;

/// <summary>A button that is on or off. Of those below one <see cref="Group"/> only one is on.</summary>
public class Toggle : Button
{
    private bool isOn;

    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value) return;
            isOn = value;
            Show();
            if (value && Group.Alive())
            {
                foreach (var other in Group.AllInChildren<Toggle>(includeInactive: true))
                {
                    if (other != this && other.Group == Group) other.IsOn = false;
                }
            }

            Notify(Changed, value, static (listener, value) => listener(value));
        }
    }

    public SceneObject? Group { get; set; }

    /// <summary>Shown while it is on.</summary>
    public SceneObject? On { get; set; }

    /// <summary>Shown while it is off.</summary>
    public SceneObject? Off { get; set; }

    public override void OnClick(PointerEvent pointer)
    {
        if (!Interactable || (isOn && Group.Alive())) return;
        IsOn = !isOn;
        Click();
    }

    protected override void OnCreated() => Show();

    private void Show()
    {
        if (On is not null) On.ActiveSelf = isOn;
        if (Off is not null) Off.ActiveSelf = !isOn;
    }
}
