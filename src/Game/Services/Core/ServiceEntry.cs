namespace Ostrel.Game.Services.Core;

/// <summary>A service in the order of their start.</summary>
/// <param name="Name">For the log and the configuration.</param>
/// <param name="Create">Makes it; those that stand before it can be asked for.</param>
public sealed record ServiceEntry(string Name, Func<ICoreService> Create)
{
    /// <summary>What it cannot do without: each must stand before it, once.</summary>
    public IReadOnlyList<Type> Requires { get; init; } = [];

    /// <summary>When it fails, those after it do not start.</summary>
    public bool StopsStart { get; init; }
}
