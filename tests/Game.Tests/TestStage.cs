namespace Ostrel.Game.Tests;

/// <summary>A stage without a window on which any reported error fails the test.</summary>
internal static class TestStage
{
    public static Stage Create(TimeProvider? time = null) => new(new StrictLog(), time);

    private sealed class StrictLog : IEngineLog
    {
        public void Warning(string text)
        {
        }

        public void Error(string text, Exception? cause = null) => throw new InvalidOperationException(text, cause);
    }
}
