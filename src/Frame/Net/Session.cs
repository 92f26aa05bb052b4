using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>What a session is built from.</summary>
public sealed record SessionSetup
{
    public required ServerController Server { get; init; }
    public required ISessionHost Host { get; init; }
    public required IScheduler Scheduler { get; init; }
    public required IDataSaver Saver { get; init; }
    public required Experimentation Experimentation { get; init; }

    /// <summary>Where downloaded worlds are kept.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The folder of the world that came with the game.</summary>
    public required string BuiltInWorld { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Another road to the server than the network.</summary>
    public HttpMessageHandler? Road { get; init; }
}

/// <summary>
/// The client's standing link to the game server. Construct it, answer its three events, run <see cref="BootSequence"/>;
/// when that has finished, <see cref="User"/> is the player. Everything runs in the scheduler's frames, on one thread.
/// Dispose it before a restart: every request that is still on its way ends then.
/// </summary>
public sealed class Session : IDisposable
{
    private readonly ISessionHost host;
    private readonly UserSerializer serializer;
    private readonly IScheduler scheduler;
    private bool isDisposed;

    public Session(SessionSetup setup)
    {
        (host, scheduler) = (setup.Host, setup.Scheduler);
        ServerController = setup.Server;
        Clock = new ServerClock(setup.Time);
        serializer = new UserSerializer(setup.Saver);
        UserKey = serializer.ReadUserKey();
        SessionKey = serializer.ReadSessionKey();
        WorldVersion = serializer.ReadWorldVersion();
        UserUpdater = new UserUpdater(this);

        // A proxy that leads out of the machine cannot lead to a server on it.
        var road = setup.Road ?? new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = !setup.Server.IsOnThisMachine };
        Connection = new ServerConnection(setup.Server, road, setup.Time);
        PvpServerConnection = new PvpServerConnection(() => Data?.Globals.SyncPvpPingTimeout ?? 1000, text => host.OpenMessage("PVP SERVER ERROR", text, () => { }), setup.Time);
        Queue = new ServerQueue(this, serializer, Connection, host, setup.Scheduler);

        var worldCache = new WorldCache(setup.DataFolder, setup.Server.Prefix, setup.BuiltInWorld);
        var networkCheck = new NetworkCheck(Connection, setup.Scheduler, host);
        var data = new DataUpdater(this, serializer, worldCache, Connection, setup.Scheduler, host);
        BootSequence = new BootSequence(host,
            new ServerStart(setup.Server, data, setup.Scheduler, host),
            networkCheck,
            new UserProfileDownloader(this, setup.Experimentation, host),
            data,
            new UserFinalizer(this, () => new User(UserProfile, Data!, new NetActions(Queue, setup.Saver), setup.Experimentation, serializer.Clean)));
        ResumeSequence = new BootSequence(host, networkCheck, new UserProfileRefresher(this, setup.Experimentation, host));
    }

    public event Action<NetError>? OnNetError;

    /// <summary>The server has another world than the client.</summary>
    public event Action<WorldChangeHandling>? OnNewWorldVersion;

    /// <summary>The player goes on elsewhere: this client has to begin anew.</summary>
    public event Action? OnUserDesync;

    /// <summary>The server's name for this player; "new" until it has given one.</summary>
    public string UserKey
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UserProfile.Key = value;
            serializer.SaveUserKey(value);
        }
    } = "";

    public string SessionKey
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            serializer.SaveSessionKey(value);
        }
    } = "";

    /// <summary>The version that the server declared last; null when none is known.</summary>
    public string? WorldVersion { get; private set; }

    public ServerController ServerController { get; }
    public ServerConnection Connection { get; }
    public ServerClock Clock { get; }
    public LocalServer LocalServer { get; } = new();
    public ServerQueue Queue { get; }

    /// <summary>The line of real-time battles.</summary>
    public PvpServerConnection PvpServerConnection { get; }

    public BootSequence BootSequence { get; }
    public BootSequence ResumeSequence { get; }
    public UserUpdater UserUpdater { get; }
    public ConsentSettings Consent { get; set; } = new();
    public UserProfile UserProfile { get; set; } = new();

    /// <summary>The definitions; null until the boot has loaded them, as <see cref="User"/>.</summary>
    public IData? Data { get; set; }

    public User? User { get; set; }

    /// <summary>Takes over a new world version, and offers the player a restart unless a handler prevents it.</summary>
    public void FireWorldUpdate(string version)
    {
        WorldVersion = version;
        if (OnNewWorldVersion is null) return;
        var handling = new WorldChangeHandling(version);
        OnNewWorldVersion.Raise(handling);
        if (!handling.CancelRestart) host.OpenMessage("", host.GetText("STR_WARNING_VERSION_CHANGED"), host.Restart);
    }

    public void FireNetError(NetError error) => OnNetError.Raise(error);

    public void FireUserDesync() => OnUserDesync.Raise();

    /// <summary>Turns the device to another profile of the server and begins anew with it.</summary>
    public void ChangeUser(string userKey, string sessionKey, int lastResponseId)
    {
        // With an empty key nobody would find back, not even to the profile of now.
        ArgumentException.ThrowIfNullOrEmpty(userKey);
        ArgumentException.ThrowIfNullOrEmpty(sessionKey);
        Queue.Dispose();
        UserKey = userKey;
        SessionKey = sessionKey;
        serializer.SaveLastResponseId(lastResponseId);
        serializer.ClearLastRequest();
        host.DeleteSavedData();
        host.Restart();
    }

    /// <summary>
    /// Asks one of the server's services in the player's name and goes on in a frame of the game: with the answer, or with
    /// what stood in the way.
    /// </summary>
    /// <param name="path">Such as "/pennies/purse".</param>
    /// <param name="question">What is posted as JSON; without it the service is only read.</param>
    public void Ask<T>(string path, object? question, Action<T> answered, Action<NetException>? failed = null) where T : class =>
        Follow(Connection.AskService<T>(path, question, UserKey, SessionKey), answered, failed);

    /// <summary>Reads one of the pages that the server shows to browsers, too.</summary>
    public void ReadPage(string path, Action<string> answered, Action<NetException>? failed = null) => Follow(Connection.DownloadPage(path), answered, failed);

    public void Dispose()
    {
        isDisposed = true;
        BootSequence.Stop();
        ResumeSequence.Stop();
        Queue.Dispose();
        PvpServerConnection.Disconnect();
        Connection.Dispose();
    }

    private void Follow<T>(Task<T> asked, Action<T> answered, Action<NetException>? failed) =>
        scheduler.Follow(asked, task =>
        {
            if (isDisposed) return;
            if (task.IsCompletedSuccessfully) answered(task.Result);
            else failed?.Invoke(task.Exception?.InnerException as NetException ?? new NetException("STR_NO_CONNECTION", NetException.NoConnection, inner: task.Exception));
        });

    /// <summary>Lets a handler of <see cref="OnNewWorldVersion"/> keep the restart from being offered.</summary>
    public sealed class WorldChangeHandling(string version)
    {
        public string Version { get; } = version;

        public bool CancelRestart { get; set; }
    }
}
