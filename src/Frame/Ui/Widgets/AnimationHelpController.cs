using Ostrel.Engine.Animation;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// Passes on what the clips of the object's animator tell: "OnAnimationEnd", "OnAnimationEvent" with a number,
/// "OnAnimationStringEvent" with a text.
/// </summary>
public sealed class AnimationHelpController : BehaviourBase, IClipEvents
{
    public event Action? OnAnimEnd;

    public event Action<int>? OnEventWithIndex;

    public event Action<string>? OnEventWithString;

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        switch (happening.Name)
        {
            case "OnAnimationEnd": OnAnimEnd?.Invoke(); break;
            case "OnAnimationEvent": OnEventWithIndex?.Invoke(happening.Number); break;
            case "OnAnimationStringEvent": OnEventWithString?.Invoke(happening.Text); break;
        }
    }
}
