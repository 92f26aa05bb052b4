using Microsoft.Extensions.Time.Testing;

namespace Ostrel.Game.Tests.Services;

internal static class Haste
{
    /// <summary>
    /// Lets time pass until the work is done. All of it happens on this thread, as in the game: another one could be late on a busy
    /// machine, and what it waits for be over.
    /// </summary>
    public static T PassUntil<T>(this FakeTimeProvider time, TimeSpan step, Func<Task<T>> work)
    {
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
        try
        {
            var doing = work();
            while (!doing.IsCompleted) time.Advance(step);
            return doing.GetAwaiter().GetResult();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }
}
