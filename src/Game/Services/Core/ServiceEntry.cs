namespace Ostrel.Game.Services.Core;

/// <summary>A service, and what must have started before it.</summary>
/// <param name="serviceType">Its class.</param>
/// <param name="create">Makes it; what it needs can be asked for.</param>
public sealed class ServiceEntry(Type serviceType, Func<ICoreService> create)
{
    public Type ServiceType => serviceType;

    public Func<ICoreService> Create => create;

    /// <summary>For the log and the configuration.</summary>
    public string Name { get; init; } = serviceType.Name;

    /// <summary>What it cannot do without: there must be one of each.</summary>
    public IReadOnlyList<Type> Requires { get; init; } = [];

    /// <summary>When it fails, those after it do not start.</summary>
    public bool StopsStart { get; init; }
}
