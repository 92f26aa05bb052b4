namespace Ostrel.Game.Services.Core.Metadata;

/// <summary>The libraries that this build runs with: a crash may come from one of them.</summary>
public static class QZCoreModules
{
    /// <summary>Each with its version. Those of .NET itself go with its version.</summary>
    public static IReadOnlyDictionary<string, string> Modules => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static module => !module.IsDynamic)
        .Select(static module => module.GetName())
        .Where(static module => module.Name!.Split('.')[0] is not ("System" or "Microsoft" or "netstandard" or "Ostrel"))
        .DistinctBy(static module => module.Name).OrderBy(static module => module.Name, StringComparer.Ordinal)
        .ToDictionary(static module => module.Name!, static module => $"{module.Version}");
}
