using Ostrel.Engine;

namespace Ostrel.Bench;

/// <summary>Nothing may go wrong while something is measured.</summary>
internal sealed class Silence : IEngineLog
{
    public void Warning(string text)
    {
    }

    public void Error(string text, Exception? cause = null) => throw new InvalidOperationException(text, cause);
}
