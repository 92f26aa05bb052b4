/*
 * Dispose empties the field before it runs the action, so a second, nested or failed call never
 * repeats it.
 */
namespace Ostrel.Frame.Core;

/// <summary>Undoes something once.</summary>
public sealed class Undo(Action action) : IDisposable
{
    private Action? action = action;

    /// <summary>Nothing to undo.</summary>
    public static Undo Nothing => new(static () => { });

    public void Dispose()
    {
        var undo = action;
        action = null;
        undo?.Invoke();
    }
}
