namespace Ostrel.Frame.Core;

/// <summary>What the engine reports goes where the game's modules report.</summary>
public sealed class GameLog : IEngineLog
{
    private static readonly BaseLog Log = Logging.Get("default");

    public void Warning(string text) => Log.Warning(text);

    public void Error(string text, Exception? cause = null) => Log.Error(cause is null ? text : $"{text}: {cause}");
}
