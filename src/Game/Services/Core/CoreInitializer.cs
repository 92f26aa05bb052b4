using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core;

/// <summary>Starts services one after the other, what a service needs before it, and ends them the other way round. The game never waits for them.</summary>
/// <param name="entries">In any order.</param>
/// <param name="config">Says how patient to be.</param>
/// <param name="time">Counts the patience.</param>
public sealed class CoreInitializer(IReadOnlyList<ServiceEntry> entries, Config config, TimeProvider time) : IDisposable
{
    private readonly List<ServiceEntry> ordered = [];
    private readonly List<ICoreService> services = [];
    private readonly CancellationTokenSource ending = new();
    private int begun;
    private bool isInitializing;

    /// <summary>All have started that can.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>Those that start later can be found too.</summary>
    public T? GetService<T>() where T : class => services.OfType<T>().FirstOrDefault();

    /// <summary>After a failure it may be called again and goes on from there.</summary>
    /// <param name="remoteConfig">The server's patch, if there is one to wait for.</param>
    public async Task<bool> Initialize(Func<CancellationToken, Task>? remoteConfig = null)
    {
        if (isInitializing || IsInitialized) return false;
        isInitializing = true;
        IsInitialized = await Start(remoteConfig);
        isInitializing = false;
        return IsInitialized;
    }

    /// <summary>Also in the middle of the start.</summary>
    public void Dispose()
    {
        ending.Cancel();
        for (var i = Math.Min(begun, services.Count - 1); i >= 0; i--) services[i].Deinitialize();
        services.Clear();
        IsInitialized = false;
        ending.Dispose();
    }

    private async Task<bool> Start(Func<CancellationToken, Task>? remoteConfig)
    {
        var node = config.GetConfigNode<ServicesFacadeConfigNode>();
        if (node.WaitForRemoteConfig && remoteConfig is not null) await TryStart("The remote configuration", remoteConfig);
        if (ending.IsCancellationRequested || services.Count == 0 && !CreateAll()) return false;
        for (; begun < services.Count; begun++)
        {
            var entry = ordered[begun];
            var started = await TryStart(entry.Name, services[begun].Initialize);
            if (ending.IsCancellationRequested) return false;
            if (started || !entry.StopsStart || node.IgnoredInitializationFailureTypes.Contains(entry.Name)) continue;
            Log.Error($"Core initialization failed. Service that failed to initialize is '{entry.Name}'");
            return false;
        }

        return true;
    }

    private bool CreateAll()
    {
        ordered.Clear();
        if (!entries.All(entry => Order(entry, []))) return false;
        foreach (var entry in ordered) services.Add(Create(entry));
        return true;
    }

    /// <param name="entry">Comes after all that it needs.</param>
    /// <param name="waiting">Those for which it is needed.</param>
    /// <returns>Whether that is possible.</returns>
    private bool Order(ServiceEntry entry, IReadOnlyList<ServiceEntry> waiting)
    {
        if (ordered.Contains(entry)) return true;
        if (waiting.Contains(entry))
        {
            Log.Error($"Core initialization failed. Cyclic dependency between services found: '{string.Join("', '", waiting.Select(static one => one.Name))}'");
            return false;
        }

        foreach (var required in entry.Requires)
        {
            var found = entries.Where(other => other.ServiceType.IsAssignableTo(required)).ToArray();
            if (found.Length != 1)
            {
                Log.Error($"Cannot Initialize Core. Services required by '{entry.Name}' are not set up correctly.\n"
                    + (found.Length == 0 ? $"Missing required services: '{required.Name}'" : $"Redundant implementations found of required service types: '{required.Name}'"));
                return false;
            }

            if (!Order(found[0], [.. waiting, entry])) return false;
        }

        ordered.Add(entry);
        return true;
    }

    /// <summary>One that cannot be made fails when its turn comes.</summary>
    private static ICoreService Create(ServiceEntry entry)
    {
        try
        {
            return entry.Create();
        }
        catch (Exception error)
        {
            return new BrokenService(error);
        }
    }

    private async Task<bool> TryStart(string name, Func<CancellationToken, Task> start)
    {
        using var tooLong = CancellationTokenSource.CreateLinkedTokenSource(ending.Token);
        try
        {
            var patience = TimeSpan.FromSeconds(config.GetConfigNode<ServicesFacadeConfigNode>().PatienceForEach);
            await start(tooLong.Token).WaitAsync(patience, time, ending.Token);
            return true;
        }
        catch (OperationCanceledException) when (ending.IsCancellationRequested)
        {
            return false;
        }
        catch (TimeoutException)
        {
            await tooLong.CancelAsync();
            Log.Error($"{name} has taken too long to start and was left behind.");
            return false;
        }
        catch (Exception error)
        {
            Log.Error($"{name} could not start: {error.Message}");
            return false;
        }
    }

    private sealed class BrokenService(Exception error) : ICoreService
    {
        public Task Initialize(CancellationToken cancel) => Task.FromException(error);
    }
}
