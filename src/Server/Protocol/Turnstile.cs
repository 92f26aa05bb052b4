namespace Ostrel.Server.Protocol;

/// <summary>Lets so many in at once from the same place; others from there wait for their turn, and beyond a long queue nobody.</summary>
internal sealed class Turnstile(int room, int longestQueue)
{
    private readonly Dictionary<string, Gate> gates = [];

    /// <summary>Whoever is done inside disposes of the pass. Null when too many wait already.</summary>
    public async Task<IDisposable?> Enter(string from, CancellationToken ending)
    {
        Gate? gate;
        lock (gates)
        {
            if (!gates.TryGetValue(from, out gate)) gates[from] = gate = new Gate(room);
            if (gate.Present == room + longestQueue) return null;
            gate.Present++;
        }

        try
        {
            await gate.Room.WaitAsync(ending);
        }
        catch (OperationCanceledException)
        {
            Leave(from, gate);
            throw;
        }

        return new Pass(this, from, gate);
    }

    /// <summary>Where nobody is left, nothing is kept.</summary>
    private void Leave(string from, Gate gate)
    {
        lock (gates)
        {
            if (--gate.Present == 0) gates.Remove(from);
        }
    }

    private sealed class Gate(int room)
    {
        public SemaphoreSlim Room { get; } = new(room);

        /// <summary>Inside and in the queue.</summary>
        public int Present { get; set; }
    }

    private sealed class Pass(Turnstile turnstile, string from, Gate gate) : IDisposable
    {
        public void Dispose()
        {
            gate.Room.Release();
            turnstile.Leave(from, gate);
        }
    }
}
