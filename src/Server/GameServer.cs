using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Extensions.Logging.Console;
using Ostrel.Server.Content;
using Ostrel.Server.Friends;
using Ostrel.Server.Live;
using Ostrel.Server.Pennies;
using Ostrel.Server.Protocol;
using Ostrel.Server.Ratings;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using Ostrel.Server.Tales;

namespace Ostrel.Server;

/// <summary>
/// A running game server. The desktop game starts one inside its own process; <c>Program</c> runs one by itself.
/// </summary>
public sealed class GameServer : IAsyncDisposable
{
    /// <summary>Between two signs of life of a live line, and how long an answer may take.</summary>
    private static readonly TimeSpan Pulse = TimeSpan.FromSeconds(5);

    private readonly WebApplication app;
    private readonly GameStore store;
    private readonly LiveArena arena;
    private readonly Task preparation;
    private readonly IDisposable folder;

    private GameServer(WebApplication app, GameStore store, LiveArena arena, Task preparation, IDisposable folder, string key)
    {
        this.app = app;
        this.store = store;
        this.arena = arena;
        this.preparation = preparation;
        this.folder = folder;
        Key = key;
        Address = new Uri(app.Services.GetRequiredService<IServer>().Features
            .Get<IServerAddressesFeature>()!.Addresses.First());
    }

    public Uri Address { get; }

    /// <summary>What clients sign their batches with.</summary>
    public string Key { get; }

    /// <summary>The saved game was damaged: where the old one lies now, and how many entries of it could be carried over.</summary>
    public (string OldFile, int Saved)? Damage => store.Damage;

    public static async Task<GameServer> StartAsync(ServerOptions options, TimeProvider? clock = null)
    {
        var folder = Occupy(options.DataFolder);
        try
        {
            return await StartAsync(options, clock ?? TimeProvider.System, folder);
        }
        catch
        {
            folder.Dispose();
            throw;
        }
    }

    private static async Task<GameServer> StartAsync(ServerOptions options, TimeProvider time, IDisposable folder)
    {
        var key = SigningKey.LoadOrCreate(options.DataFolder);
        var loading = Task.Run(() => World.Load(options.ContentFolder));
        PlayerFile.WarmUp();

        var app = Build(options);
        var routes = new TaskCompletionSource<Routes>();
        GameStore? store = null;
        LiveArena? arena = null;
        var preparation = Task.CompletedTask;
        try
        {
            // It listens while the world is read; who calls already waits for the answer.
            app.UseForwardedHeaders(Proxies.Trust(options.Proxies));
            app.UseWebSockets(new() { KeepAliveInterval = Pulse, KeepAliveTimeout = Pulse });
            app.Run(async call => await (await routes.Task).Answer(call));
            var listening = app.StartAsync();
            store = GameStore.Open(options.DataFolder, app.Logger, FriendsTables.All, PurseBook.Tables, RatingService.Tables);
            var world = (await loading) with { BattleSpeed = options.BattleSpeed };
            if (options.Cheats) world.Content.Flags[Experimentation.CheatEnabled] = true;
            world.Content.Letters.RemoveAll(letter => !Letters.CanBeWritten(letter, app.Logger));
            arena = new LiveArena(store, world, time, app.Logger);
            var (bells, receipts) = (new Bells(time), new Receipts());
            var desk = new BatchDesk(store, world, time, app.Logger, arena, bells, receipts);
            preparation = Task.Run(desk.Prepare);
            var pages = new Pages(options.ContentFolder, world.Texts);
            var tales = new TaleShelf(options.ContentFolder, world.Texts, pages, time, options.DrawForBrowsers);
            IService[] services =
            [
                new FriendsService(store, bells, arena, time),
                new LetterBox(store, app.Logger, time),
                new RewardBook(store, time),
                new InvitationPage(store, pages, key, time),
                new PennyStore(store, PriceList.Load(options.ContentFolder), receipts, world.Texts, time),
                new DropsPage(store, world, pages, time),
                tales,
                new TaleQueues(tales),
                new RatingService(store, time),
            ];
            routes.SetResult(new Routes(desk, new BatchIntake(desk, key), arena, new Downloads(options.ContentFolder, world), pages, services, app.Logger));
            await listening;
            return new GameServer(app, store, arena, preparation, folder, key);
        }
        catch
        {
            routes.TrySetCanceled();
            await preparation;
            store?.Dispose();
            await app.DisposeAsync();
            throw;
        }
    }

    /// <summary>Two servers in one folder would not know what the other one does.</summary>
    private static FileStream Occupy(string folder)
    {
        SafeFile.CreateFolder(folder);
        try
        {
            return new FileStream(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
        }
        catch (IOException error)
        {
            throw new IOException($"A server runs there already. {error.Message}", error);
        }
    }

    private static WebApplication Build(ServerOptions options)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().UseUrls(options.Url);
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            if (options.Settings is not null)
                kestrel.Configure(options.Settings.GetSection("Kestrel"));
            kestrel.AddServerHeader = false;
            // Larger than what is accepted, so that who sends too much is told instead of cut off.
            kestrel.Limits.MaxRequestBodySize = 3L * BatchIntake.LargestBody;
            kestrel.Limits.MaxRequestBufferSize = BatchIntake.ShortBody;
            kestrel.Limits.MaxResponseBufferSize = Routes.Piece;
        });
        builder.Logging.SetMinimumLevel(LogLevel.Information);
        builder.Logging.AddFilter("Microsoft", LogLevel.Warning);
        // Whoever starts the server tells why it cannot.
        builder.Logging.AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        if (options.Log is null)
            builder.Logging.AddConsole(static console => console.FormatterName = PlainConsole.Style).AddConsoleFormatter<PlainConsole, ConsoleFormatterOptions>();
        else
            builder.Logging.AddProvider(options.Log);
        builder.Services.AddSingleton<IHostLifetime, HostsLifetime>();
        // Whoever has sent half a question keeps no server from ending.
        builder.Services.Configure<HostOptions>(static host => host.ShutdownTimeout = Pulse);
        return builder.Build();
    }

    /// <summary>Lets running requests finish, then closes the store.</summary>
    public async ValueTask DisposeAsync()
    {
        await arena.DisposeAsync();
        await app.StopAsync();
        await preparation;
        await app.DisposeAsync();
        store.Dispose();
        folder.Dispose();
    }

    /// <summary>Leaves Ctrl+C and termination to the program that the server runs in.</summary>
    private sealed class HostsLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
