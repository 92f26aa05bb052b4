namespace Ostrel.Frame.Net;

/// <summary>Where a game server is reached, and the key with which it and its clients sign what clients send.</summary>
/// <param name="Address">Of its root.</param>
/// <param name="SigningKey">Known to both.</param>
/// <param name="Damage">What it had to mend at its start.</param>
public sealed record ServerAddress(Uri Address, string SigningKey, GameDamage? Damage = null);

/// <summary>The saved game could not be read; a new one holds what was left of it.</summary>
/// <param name="OldFile">It was set aside.</param>
/// <param name="Saved">Entries that could be carried over.</param>
public sealed record GameDamage(string OldFile, int Saved);

/// <summary>Which game server this client plays on.</summary>
public sealed class ServerController
{
    private readonly Func<Task<ServerAddress>>? start;
    private Task<ServerAddress>? starting;

    /// <summary>A server that runs already; <paramref name="joined"/> when it is not the game's own.</summary>
    public ServerController(Uri address, string signingKey, bool joined = false)
    {
        starting = Task.FromResult(new ServerAddress(address, signingKey));
        Prefix = joined ? $"{address.Host}_{address.Port}_".Replace(':', '-') : "";
        IsOnThisMachine = address.IsLoopback;
    }

    /// <summary>The game's own server, which starts when somebody wants to play on it.</summary>
    public ServerController(Func<Task<ServerAddress>> start)
    {
        this.start = start;
        Prefix = "";
        IsOnThisMachine = true;
    }

    /// <summary>Without a slash at the end: every path is appended to it.</summary>
    public string Url => Starting.Result.Address.GetLeftPart(UriPartial.Path).TrimEnd('/');

    /// <summary>As players read it: a joined server goes by its address.</summary>
    public string Name => IsJoined ? Starting.Result.Address.Authority : "Live";

    public string SigningKey => Starting.Result.SigningKey;

    public GameDamage? Damage => Starting.Result.Damage;

    public bool IsOnThisMachine { get; }

    /// <summary>What the player does is kept elsewhere, where others play, too.</summary>
    public bool IsJoined => Prefix.Length > 0;

    /// <summary>
    /// Stands before every key of the device store and the name of the cached world. Empty for the game's own server; a
    /// server that the player joins has its own, or its profile would take the place of the player's.
    /// </summary>
    public string Prefix { get; }

    private Task<ServerAddress> Starting => starting ??= start!();

    /// <summary>Ends when the server can be asked. After a failure the next call starts it again.</summary>
    public Task Open()
    {
        if (start is not null && starting is { IsFaulted: true }) starting = null;
        return Starting;
    }
}
