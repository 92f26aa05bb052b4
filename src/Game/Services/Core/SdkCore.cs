namespace Ostrel.Game.Services.Core;

/// <summary>Where the game finds its services; none of them is there in tests and tools that start none.</summary>
public static class SdkCore
{
    /// <summary>What <see cref="GetService"/> asks.</summary>
    public static CoreInitializer? Initializer { get; set; }

    /// <summary>The first service that is a <typeparamref name="T"/>, or null.</summary>
    public static T? GetService<T>() where T : class => Initializer?.GetService<T>();
}
