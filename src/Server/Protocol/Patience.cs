namespace Ostrel.Server.Protocol;

/// <summary>
/// Lets nobody try something more often than people do: whoever guesses passwords would need years. Tries come back one by one, so that
/// whoever has used them up keeps his neighbours out for no longer than it takes to get the next.
/// </summary>
/// <param name="most">So often at once, and again within each <paramref name="span"/>.</param>
internal sealed class Patience(int most, TimeSpan span, TimeProvider clock)
{
    private readonly long begun = clock.GetTimestamp();

    /// <summary>Until one try comes back.</summary>
    private readonly TimeSpan pause = new(span.Ticks / most);

    /// <summary>When each name has all its tries again.</summary>
    private readonly Dictionary<string, TimeSpan> tired = [];

    private TimeSpan cleared;

    private TimeSpan Now => clock.GetElapsedTime(begun);

    /// <summary>Counts one more try for where the asker sits, then for what he tries to open.</summary>
    /// <exception cref="BadHttpRequestException">There were too many.</exception>
    public void Take(params ReadOnlySpan<string> names)
    {
        lock (tired)
        {
            var now = Now;
            if (now - cleared >= span)
            {
                cleared = now;
                foreach (var (name, until) in tired)
                {
                    if (until <= now)
                        tired.Remove(name);
                }
            }
            foreach (var name in names)
            {
                if (IsLostWith(name))
                    throw new BadHttpRequestException("That was too often. Try again in a while.", StatusCodes.Status429TooManyRequests);
                var until = tired.GetValueOrDefault(name);
                tired[name] = (until > now ? until : now) + pause;
            }
        }
    }

    /// <summary>Whether one more try would be too many.</summary>
    public bool IsLostWith(string name)
    {
        lock (tired)
            return tired.GetValueOrDefault(name) + pause > Now + span;
    }
}
