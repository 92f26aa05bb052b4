using System.Security.Cryptography;
using System.Text;

namespace Ostrel.Server.Friends;

/// <summary>
/// What the server keeps of a password: enough to recognise it, and so slow to work out that a stolen list is of little use.
/// Salt and rounds stand beside it, so that new ones can take more rounds.
/// </summary>
/// <param name="Rounds">How often it was stirred.</param>
internal sealed record Password(byte[] Salt, long Rounds, byte[] Hash)
{
    public const int Shortest = 8;
    public const int Longest = 64;

    private const int RoundsNow = 210_000;
    private const int SaltBytes = 16;
    private const int HashBytes = 32;

    /// <summary>Fits nothing. Whoever asks for a name that nobody has waits for as long as for any other.</summary>
    public static Password None { get; } = new(RandomNumberGenerator.GetBytes(SaltBytes), RoundsNow, RandomNumberGenerator.GetBytes(HashBytes));

    public static Password Of(string word)
    {
        var salt = RandomNumberGenerator.GetBytes(SaltBytes);
        return new Password(salt, RoundsNow, Stir(word, salt, RoundsNow));
    }

    public bool Is(string word) => CryptographicOperations.FixedTimeEquals(Stir(word, Salt, Rounds), Hash);

    private static byte[] Stir(string word, byte[] salt, long rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(word), salt, (int)rounds, HashAlgorithmName.SHA512, HashBytes);
}
