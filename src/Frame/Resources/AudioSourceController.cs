using Ostrel.Engine.Audio;

namespace Ostrel.Frame.Resources;

/// <summary>Starts the template's own sound when its object is made, unless effects are muted.</summary>
public sealed class AudioSourceController : Component
{
    protected override void OnCreated()
    {
        if (!Root.Instance.Sound.IsSfxMute()) Get<AudioSource>()?.Play();
    }
}
