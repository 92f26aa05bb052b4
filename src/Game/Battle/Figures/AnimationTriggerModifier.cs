using Ostrel.Engine.Animation;

namespace Ostrel.Game.Battle.Figures;

/// <summary>Lets a figure do something else than it was told, depending on what it is doing: attack differently out of a run.</summary>
public sealed class AnimationTriggerModifier : Component
{
    public List<TriggerConfiguration> Triggers { get; set; } = [];

    /// <summary>The first change that fits, or the trigger itself.</summary>
    public string GetModifiedTrigger(string trigger)
    {
        var state = Get<Animator>()?.State;
        return Triggers.Find(change => change.TriggerName == trigger && change.SourceState == state)?.ModifiedTrigger ?? trigger;
    }

    public sealed record TriggerConfiguration(string SourceState, string TriggerName, string ModifiedTrigger);
}
