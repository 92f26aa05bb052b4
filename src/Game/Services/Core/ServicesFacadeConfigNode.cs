using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core;

/// <summary>How the services start.</summary>
public sealed class ServicesFacadeConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "servicesFacade";

    /// <summary>Begins only when the server's patch of the configuration has come, or is not to be had.</summary>
    public bool WaitForRemoteConfig { get; set; }

    /// <summary>Seconds that each service may take.</summary>
    public float PatienceForEach { get; set; } = 10;

    /// <summary>Services without which the others start all the same, by name.</summary>
    public List<string> IgnoredInitializationFailureTypes { get; set; } = [];
}
