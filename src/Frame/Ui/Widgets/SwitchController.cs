/*
 * Ties a toggle to a kind of setting and tells listeners when it is clicked. SoundSwitches gives
 * two such switches their type and saved state, then passes each click on to the game options. The
 * toggle is fetched in OnCreated, so Init and On work only after that.
 */
using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>An on/off switch that is heard; it stands beside a <see cref="Toggle"/>.</summary>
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
        ST_CONSENT_TALES = 7,
        ST_BELL = 8,
    }

    /// <summary>The player has flipped it.</summary>
    public event Action<SwitchController>? OnSwitched;

    public SwitchType Type { get; private set; }

    public bool On => toggle.IsOn;

    public void Init(SwitchType type, bool isOn) => (Type, toggle.IsOn) = (type, isOn);

    protected override void OnCreated()
    {
        toggle = Get<Toggle>()!;
        toggle.Clicked += () =>
        {
            // Listeners run before the sound is asked for, so a setting they change, such as the
            // one for sound effects, is already changed by then.
            OnSwitched?.Invoke(this);
            Root.Instance.Sound.PlaySfx(On ? "ButtonOn" : "ButtonOff");
        };
    }
}

/// <summary>The player's switches for sounds and music, wherever they stand.</summary>
public static class SoundSwitches
{
    public static void Init(SwitchController sfx, SwitchController music)
    {
        Bind(sfx, SwitchController.SwitchType.ST_SFX, OptionsDefs.Options.SfxEnabled, Root.Instance.GameOptions.SetSfx);
        Bind(music, SwitchController.SwitchType.ST_MUSIC, OptionsDefs.Options.MusicEnabled, Root.Instance.GameOptions.SetMusic);
    }

    private static void Bind(SwitchController control, SwitchController.SwitchType type, string option, Action<bool> set)
    {
        // The saved state is set before the handler is added. Each call adds one more handler, so
        // a control bound twice would call its setter twice per click.
        control.Init(type, Root.Instance.DataSaver.GetBool(option));
        control.OnSwitched += _ => set(control.On);
    }
}
