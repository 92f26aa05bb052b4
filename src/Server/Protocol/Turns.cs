namespace Ostrel.Server.Protocol;

/// <summary>Each place has one thing done at a time, so that whoever wants many keeps nobody's single one waiting.</summary>
internal sealed class Turns
{
    /// <summary>Few places share one.</summary>
    private readonly SemaphoreSlim[] turns = [.. Enumerable.Range(0, 256).Select(static _ => new SemaphoreSlim(1))];

    /// <param name="place">As <see cref="Call.Asker"/>.</param>
    public async Task<T> Take<T>(string place, Func<Task<T>> work, CancellationToken stop = default)
    {
        var turn = turns[(uint)place.GetHashCode() % turns.Length];
        await turn.WaitAsync(stop);
        try
        {
            return await work();
        }
        finally
        {
            turn.Release();
        }
    }
}
