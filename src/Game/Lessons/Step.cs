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

    /// <summary>Whichever comes first.</summary>
    public static Step Either(Step one, Step other) => goOn =>
    {
        var (first, second) = (one(goOn), other(goOn));
        return new Undo(() =>
        {
            second.Dispose();
            first.Dispose();
        });
    };
}
