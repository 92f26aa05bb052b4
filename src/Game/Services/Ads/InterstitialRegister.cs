namespace Ostrel.Game.Services.Ads;

/// <summary>Interrupts the player with a tale at the press of certain buttons, whatever the rules say.</summary>
public sealed class InterstitialRegister : Component
{
    private readonly IEventDispatcher events = Root.Instance.UiManager.EventDispatcher;

    /// <summary>A button is meant when one of these contains its name.</summary>
    public IReadOnlyList<string> ButtonNames { get; set; } = [];

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes = true;
        events.Register(Types.Click, OnClick);
    }

    protected override void OnDestroyed() => events.Unregister(Types.Click, OnClick);

    private void OnClick(string? button)
    {
        if (button is not null && ButtonNames.Any(name => name.Contains(button, StringComparison.Ordinal)))
            (Root.Instance.AdController as AdController)?.Show(Format.INTERSTITIAL, button, static _ => Log.Info("Interstitial ended"));
    }
}
