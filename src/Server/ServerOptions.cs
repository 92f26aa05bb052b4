namespace Ostrel.Server;

/// <summary>Where a game server listens and keeps its files.</summary>
public sealed record ServerOptions
{
    /// <summary>The address to bind; port 0 takes a free one.</summary>
    public string Url { get; init; } = "http://127.0.0.1:0";

    /// <summary>The platform's own settings for such addresses, such as the certificate of an encrypted one.</summary>
    public IConfiguration? Settings { get; init; }

    /// <summary>Machines, beside this one, that pass on what others ask: addresses or networks.</summary>
    public IReadOnlyList<string> Proxies { get; init; } = [];

    public required string DataFolder { get; init; }

    /// <summary>The folder with the definitions, texts and pictures.</summary>
    public string ContentFolder { get; init; } = ProgramContent.Folder;

    /// <summary>Turns a drawing of the game into one that browsers show. Without it the pages of tales are text alone.</summary>
    public Func<string, string>? DrawForBrowsers { get; init; }

    /// <summary>How much faster than the clock battles may run. Automatic players hurry.</summary>
    public int BattleSpeed { get; init; } = 1;

    /// <summary>Whoever plays here may help himself: testers need what players earn in weeks.</summary>
    public bool Cheats { get; init; }

    /// <summary>Takes warnings and errors; without one they go to the console.</summary>
    public ILoggerProvider? Log { get; init; }
}
