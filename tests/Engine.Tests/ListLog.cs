namespace Ostrel.Engine.Tests;

/// <summary>Keeps what the engine reports, so that a test can look at it.</summary>
internal sealed class ListLog : IEngineLog
{
    public List<string> Lines { get; } = [];

    public void Warning(string text) => Lines.Add(text);

    public void Error(string text, Exception? cause = null) => Lines.Add($"{text}: {cause?.Message}");
}
