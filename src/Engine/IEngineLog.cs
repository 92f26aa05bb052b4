namespace Ostrel.Engine;

/// <summary>Where the engine tells what went wrong; the program decides what becomes of it.</summary>
public interface IEngineLog
{
    void Warning(string text);

    void Error(string text, Exception? cause = null);
}
