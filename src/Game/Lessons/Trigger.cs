namespace Ostrel.Game.Lessons;

/// <summary>Which events start a lesson or end it.</summary>
/// <param name="Name">The kind of event.</param>
/// <param name="Param">The event's texts; both empty fit any.</param>
/// <param name="Param2">See above.</param>
public sealed record Trigger(Types Name, string? Param = null, string? Param2 = null)
{
    /// <summary>Seconds from the event to the lesson; that of a lesson's first trigger counts.</summary>
    public float Delay { get; init; }

    /// <summary>What else must hold when the event comes.</summary>
    public Func<bool>? Condition { get; init; }

    public bool IsEqual(Event happened)
    {
        if (happened.Type != Name) return false;
        var anyTexts = string.IsNullOrEmpty(Param) && string.IsNullOrEmpty(Param2);
        return (anyTexts || (happened.Param == Param && happened.Param2 == Param2)) && Condition?.Invoke() != false;
    }
}
