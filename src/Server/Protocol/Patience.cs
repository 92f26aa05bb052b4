using System.Collections.Concurrent;

namespace Ostrel.Server.Protocol;

/// <summary>Lets nobody try something more often than people do: whoever guesses passwords would need years.</summary>
/// <param name="most">So often within <paramref name="span"/>.</param>
internal sealed class Patience(int most, TimeSpan span, TimeProvider clock)
{
    private readonly ConcurrentDictionary<string, (long Since, int Times)> tries = [];
    private long cleared = clock.GetTimestamp();

    /// <summary>Counts one more try for where the asker sits, then for what he tries to open.</summary>
    /// <exception cref="BadHttpRequestException">There were too many.</exception>
    public void Take(params ReadOnlySpan<string> names)
    {
        var now = clock.GetTimestamp();
        if (IsPast(Volatile.Read(ref cleared)))
        {
            Volatile.Write(ref cleared, now);
            foreach (var (name, known) in tries)
            {
                if (IsPast(known.Since))
                    tries.TryRemove(name, out _);
            }
        }
        foreach (var name in names)
        {
            if (tries.AddOrUpdate(name, _ => (now, 1), (_, known) => IsPast(known.Since) ? (now, 1) : (known.Since, known.Times + 1)).Times > most)
                throw new BadHttpRequestException("That was too often. Try again in a while.", StatusCodes.Status429TooManyRequests);
        }
    }

    /// <summary>Whether one more try would be too many.</summary>
    public bool IsLostWith(string name) => tries.TryGetValue(name, out var known) && !IsPast(known.Since) && known.Times >= most;

    private bool IsPast(long since) => clock.GetElapsedTime(since) >= span;
}
