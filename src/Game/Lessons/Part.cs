namespace Ostrel.Game.Lessons;

/// <summary>One lesson: when it begins, what it does, and what ends it.</summary>
/// <param name="id">By which the player's progress knows it.</param>
public sealed class Part(string id)
{
    public string Id => id;

    public bool Started { get; set; }

    public bool Finished { get; set; }

    /// <summary>The battle that it leads to or is given in. Who has won that needs the lesson no more.</summary>
    public string? Battle { get; init; }

    /// <summary>All of them must hold when it begins.</summary>
    public List<Condition> Conditions { get; init; } = [];

    /// <summary>Any of them begins it.</summary>
    public List<Trigger> StartTriggers { get; init; } = [];

    /// <summary>Any of them ends it; without any, whatever happens next does.</summary>
    public List<Trigger> EndTriggers { get; init; } = [];

    /// <summary>What breaks it off: it begins anew the next time.</summary>
    public List<Trigger> ResetTriggers { get; init; } = [];

    public Func<IEnumerable<Step>> StartActions { get; init; } = static () => [];

    /// <summary>What is still said when the lesson is over.</summary>
    public Func<IEnumerable<Step>>? EndActions { get; init; }

    public bool CanStart(Event happened) => StartTriggers.Exists(trigger => trigger.IsEqual(happened));

    public bool CanEnd(Event happened) => EndTriggers.Count == 0 || EndTriggers.Exists(trigger => trigger.IsEqual(happened));

    public bool IsReset(Event happened) => ResetTriggers.Exists(trigger => trigger.IsEqual(happened));

    public bool ConditionsFulfilled() => Conditions.TrueForAll(static condition => condition.IsFulfilled());
}
