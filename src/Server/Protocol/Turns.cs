namespace Ostrel.Server.Protocol;

/// <summary>Each place has few things done at a time, so that whoever wants many keeps nobody's single one waiting.</summary>
internal sealed class Turns(int atOnce = 1)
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
            await turn.Free.WaitAsync(stop);
            try
            {
                return await work();
            }
            finally
            {
                turn.Free.Release();
            }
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

    private sealed class Turn(SemaphoreSlim free)
    {
        public SemaphoreSlim Free => free;

        /// <summary>All who wait, and whose turn it is.</summary>
        public int Guests { get; set; }
    }
}
