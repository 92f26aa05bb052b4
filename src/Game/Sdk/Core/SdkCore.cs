namespace Ostrel.Game.Sdk.Core;

/// <summary>Where the game finds its services; none of them is there in tests and tools that start none.</summary>
public static class SdkCore
{
    private static readonly List<ICoreService> Services = [];

    /// <summary>The first service that is a <typeparamref name="T"/>, or null.</summary>
    public static T? GetService<T>() where T : class => Services.OfType<T>().FirstOrDefault();
}
