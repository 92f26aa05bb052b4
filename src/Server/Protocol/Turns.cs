namespace Ostrel.Server.Protocol;

/// <summary>Each place has few things done at a time, so that whoever wants many keeps nobody's single one waiting.</summary>
/// <param name="atOnce">For one place.</param>
/// <param name="all">What all places share, if that has room for a few only.</param>
internal sealed class Turns(int atOnce = 1, SemaphoreSlim? all = null)
{
    /// <summary>Only of places where somebody wants something.</summary>
    private readonly Dictionary<string, Turn> turns = [];

    /// <param name="place">As <see cref="Call.Asker"/>.</param>
    public async Task<T> Take<T>(string place, Func<Task<T>> work, CancellationToken stop = default)
    {
        Turn? turn;
        lock (turns)
        {
            if (!turns.TryGetValue(place, out turn))
                turns.Add(place, turn = new(new(atOnce)));
            turn.Guests++;
        }
        try
        {
            return await Within(turn.Free, () => all is null ? work() : Within(all, work, stop), stop);
        }
        finally
        {
            lock (turns)
            {
                if (--turn.Guests == 0)
                    turns.Remove(place);
            }
        }
    }

    private static async Task<T> Within<T>(SemaphoreSlim room, Func<Task<T>> work, CancellationToken stop)
    {
        await room.WaitAsync(stop);
        try
        {
            return await work();
        }
        finally
        {
            room.Release();
        }
    }

    private sealed class Turn(SemaphoreSlim free)
    {
        public SemaphoreSlim Free => free;

        /// <summary>All who wait, and whose turn it is.</summary>
        public int Guests { get; set; }
    }
}
