namespace Ostrel.Server.Rules;

/// <summary>The clan chest begins on Monday; five days to fill it, two to claim it. All in Unix milliseconds.</summary>
internal sealed record ChestWeek(long Start, long End, long Next)
{
    private static readonly TimeSpan Running = TimeSpan.FromDays(5), Round = TimeSpan.FromDays(7);

    private static readonly DateTimeOffset First = new(2024, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public static ChestWeek At(DateTimeOffset time)
    {
        var start = First + Math.Floor((time - First) / Round) * Round;
        return new ChestWeek(start.ToUnixTimeMilliseconds(), (start + Running).ToUnixTimeMilliseconds(), (start + Round).ToUnixTimeMilliseconds());
    }
}
