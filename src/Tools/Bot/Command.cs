namespace Ostrel.Tools.Bot;

/// <summary>A step of a scenario. It is tried in every frame in which the robot's hand is free, until it is done.</summary>
/// <param name="Name">What it does, for the reports.</param>
/// <param name="Perform">True when it is done.</param>
public sealed record Command(string Name, Func<bool> Perform)
{
    /// <summary>Seconds for which nothing at all may happen before the scenario has failed.</summary>
    public double TimeOut { get; init; } = 60;

    /// <summary>It only looks on: nobody tries the back key when it takes long.</summary>
    public bool Waits { get; init; }
}

/// <summary>What a scenario wanted to do is not possible, or something is not as it should be.</summary>
public sealed class CommandFailedException(string message) : Exception(message);
