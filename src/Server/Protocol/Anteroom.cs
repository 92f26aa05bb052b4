namespace Ostrel.Server.Protocol;

/// <summary>
/// Room for what is still arriving. When it is full, the place that takes most of it loses the line that has taken longest: slow ones
/// keep nobody out, neither elsewhere nor beside them.
/// </summary>
/// <param name="room">In bytes.</param>
internal sealed class Anteroom(long room)
{
    /// <summary>Who came first stands first.</summary>
    private readonly List<Guest> guests = [];

    private long taken;

    /// <param name="from">Where he sits.</param>
    /// <param name="bytes">What he needs until he disposes of the pass.</param>
    /// <param name="ending">Is cancelled when others need it more.</param>
    public IDisposable Enter(string from, long bytes, CancellationTokenSource ending)
    {
        var guest = new Guest(this, from, bytes, ending);
        lock (guests)
        {
            guests.Add(guest);
            taken += bytes;
            while (taken > room)
            {
                var slowest = guests.GroupBy(static other => other.From).MaxBy(static place => place.Sum(static other => other.Bytes))!.First();
                Leave(slowest);
                _ = slowest.Ending.CancelAsync();
            }
        }
        return guest;
    }

    private void Leave(Guest guest)
    {
        lock (guests)
        {
            if (guests.Remove(guest)) taken -= guest.Bytes;
        }
    }

    private sealed record Guest(Anteroom Hall, string From, long Bytes, CancellationTokenSource Ending) : IDisposable
    {
        public void Dispose() => Hall.Leave(this);
    }
}
