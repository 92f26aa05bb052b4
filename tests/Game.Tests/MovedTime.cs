namespace Ostrel.Game.Tests;

/// <summary>The real time, ahead by as much as it was moved.</summary>
internal sealed class MovedTime : TimeProvider
{
    private TimeSpan ahead;

    public void Move(double hours) => ahead += TimeSpan.FromHours(hours);

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;
}
