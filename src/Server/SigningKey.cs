using System.Security.Cryptography;

namespace Ostrel.Server;

/// <summary>The key with which clients sign their batches: made once per data folder, readable to its user only.</summary>
internal static class SigningKey
{
    private const int Length = 83;
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

    public static string LoadOrCreate(string dataFolder)
    {
        var path = Path.Combine(dataFolder, "signing.key");
        if (Read(path) is { } known)
            return known;
        if (File.Exists(path))
            SafeFile.SetAside(path);
        var key = RandomNumberGenerator.GetString(Letters, Length);
        SafeFile.Write(path, key);
        return key;
    }

    private static string? Read(string path) => File.Exists(path) && File.ReadAllText(path).Trim() is { Length: Length } key ? key : null;
}
