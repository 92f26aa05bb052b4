using System.Runtime.ExceptionServices;
using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services;

/// <summary>Takes the services' own mistakes, for which nothing outside is to blame. They stop whoever builds the game; a player plays on, and they are reported.</summary>
public static class Exceptions
{
    private static DiagnosticsConfig? diagnostics;

    /// <summary>Hears of what was not thrown.</summary>
    public static event Action<Exception>? WouldThrow;

    public static void Follow(Config config) => diagnostics = config.GetConfigNode<DiagnosticsConfig>();

    public static void Throw(Exception error)
    {
        if (diagnostics is { ThrowExceptions: true }) ExceptionDispatchInfo.Throw(error);
        Log.Error($"Exception has not been thrown! {error.Message}");
        WouldThrow?.Invoke(error);
    }

    /// <summary>For work that nobody waits for: its mistakes would be lost.</summary>
    public static async void Watch(Task work)
    {
        try
        {
            await work;
        }
        catch (OperationCanceledException)
        {
            // Somebody wanted it to end.
        }
        catch (Exception error)
        {
            Throw(error);
        }
    }
}

public sealed class DiagnosticsConfig : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "diagnostics";

    public bool ThrowExceptions { get; set; } = true;
}
