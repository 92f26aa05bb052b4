namespace Ostrel.Game.Net;

/// <summary>Which game server this client plays on, and the key with which the two sign what the client sends.</summary>
public sealed class ServerController(Uri address, string signingKey, bool joined = false)
{
    /// <summary>Without a slash at the end: every path is appended to it.</summary>
    public string Url { get; } = address.GetLeftPart(UriPartial.Path).TrimEnd('/');

    public string SigningKey { get; } = signingKey;

    /// <summary>
    /// Stands before every key of the device store and the name of the cached world. Empty for the game's own server; a
    /// server that the player joins has its own, or its profile would take the place of the player's.
    /// </summary>
    public string Prefix { get; } = joined ? $"{address.Host}_{address.Port}_".Replace(':', '-') : "";
}
