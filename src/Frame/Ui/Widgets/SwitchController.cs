using Ostrel.Engine.Ui;
using Ostrel.Frame.Core;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>An on/off switch; it stands beside a <see cref="Toggle"/>.</summary>
public sealed class SwitchController : BehaviourBase
{
    private Toggle toggle = null!;

    /// <summary>What the switch stands for.</summary>
    public enum SwitchType
    {
        ST_SFX = 0,
        ST_MUSIC = 1,
        ST_FCB_PHOTO = 4,
        ST_CONSENT_ONE_SIGNAL = 5,
        ST_CONSENT_APPS_FLYER = 6,
    }

    /// <summary>The player has flipped it.</summary>
    public event Action<SwitchController>? OnSwitched;

    public SwitchType Type { get; private set; }

    public bool On => toggle.IsOn;

    public void Init(SwitchType type, bool isOn) => (Type, toggle.IsOn) = (type, isOn);

    protected override void OnCreated()
    {
        toggle = Get<Toggle>()!;
        toggle.Clicked += () => OnSwitched?.Invoke(this);
    }
}
