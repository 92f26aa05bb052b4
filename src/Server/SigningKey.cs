using System.Security.Cryptography;
using Ostrel.Logic.Core;

namespace Ostrel.Server;

/// <summary>The key with which clients sign their batches: made once per data folder, readable to its user only.</summary>
internal static class SigningKey
{
    private const int Length = 83;
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

    public static string LoadOrCreate(string dataFolder)
    {
        var path = Path.Combine(dataFolder, "signing.key");
        if (File.Exists(path) && File.ReadAllText(path).Trim() is { Length: Length } known)
            return known;

        var key = RandomNumberGenerator.GetString(Letters, Length);
        SafeFile.Write(path, key);
        return key;
    }
}
