namespace Ostrel.Logic.Core;

/// <summary>The build as it introduces itself to the server.</summary>
public static class Version_Platform
{
    public const string Version = "2.15.11";
    public const int BundleCode = 734;

    /// <summary>
    /// Servers of this version send older games away. It rises to <see cref="BundleCode"/> when they no longer understand each other.
    /// </summary>
    public const int OldestBundleCode = 734;

    /// <summary>The system that it runs on.</summary>
    public static string Platform { get; } = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux";

    /// <summary>Whether this is a test build.</summary>
    public const bool Test = false;
}
