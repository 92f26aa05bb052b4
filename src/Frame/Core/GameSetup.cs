using Ostrel.Engine.Templates;
using Ostrel.Frame.Net;
using Ostrel.Frame.Resources;
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Frame.Core;

/// <summary>What the program gives the game that it starts.</summary>
public sealed record GameSetup
{
    public required TemplateLibrary Templates { get; init; }

    /// <summary>All that came with the game and is not code.</summary>
    public required ContentFolder Content { get; init; }

    /// <summary>Where the game keeps what it remembers.</summary>
    public required string DataFolder { get; init; }

    public required ServerController Server { get; init; }

    /// <summary>Those between which developers can choose: the game's own, and the one that was joined.</summary>
    public IReadOnlyList<ServerController> Servers { get; init; } = [];

    public required IFeatures Features { get; init; }

    /// <summary>Which scenes and windows there are.</summary>
    public Func<IResourceManager, IMainFrameHandler, UiConfig> Ui { get; init; } = KXUiConfig.Create;

    /// <summary>The clock of the device.</summary>
    public TimeProvider Time { get; init; } = SystemTime.Clock;

    /// <summary>In which the device speaks, and the game begins.</summary>
    public DeviceLanguage Language { get; init; } = DeviceLanguages.Of(SystemLanguage.Setting);

    /// <summary>Where the content came from, if the game plays from bundles.</summary>
    public AssetBundleManager? Bundles { get; init; }

    /// <summary>Whoever plays knows the game: no story and no lessons.</summary>
    public bool SkipLessons { get; init; }

    /// <summary>Tools that were asked for; the game begins without any.</summary>
    public Action<Root> Tools { get; init; } = static _ => { };

    /// <summary>Closes the window.</summary>
    public Action Quit { get; init; } = static () => { };

    /// <summary>The same on another server.</summary>
    public GameSetup On(ServerController server) => this with { Server = server, Servers = Servers.Contains(server) ? Servers : [.. Servers, server] };
}
