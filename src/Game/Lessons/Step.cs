namespace Ostrel.Game.Lessons;

/// <summary>
/// Something that a lesson waits for. It begins to wait when it is called, calls <paramref name="goOn"/> when that has come,
/// and stops waiting when what it returns is disposed.
/// </summary>
public delegate IDisposable Step(Action goOn);

/// <summary>Ready-made steps.</summary>
public static class Steps
{
    /// <summary>The lesson is ended from outside.</summary>
    public static Step Never { get; } = static _ => Undo.Nothing;
}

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
