using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text.Json;

namespace Ostrel.Server.Pennies;

/// <summary>Something is paid. The game gives it to the player for this.</summary>
/// <param name="Id">Of the purchase: it is honoured once.</param>
/// <param name="Player">The only one who gets anything for it.</param>
/// <param name="Issued">When it was written. An old one is worth nothing; the store writes a new one for whoever still waits.</param>
/// <param name="Until">The end of the paid month, for a subscription.</param>
/// <param name="IsRenewal">The month follows another.</param>
internal sealed record Receipt(string Id, string Player, string Ware, DateTimeOffset Issued, DateTimeOffset? Until = null, bool IsRenewal = false)
{
    private static readonly TimeSpan Validity = TimeSpan.FromDays(1);

    public bool IsOld(DateTimeOffset now) => (now - Issued).Duration() > Validity;
}

/// <summary>
/// Seals receipts, so that nobody writes his own. The seal is made anew with every start and never leaves the server's memory:
/// whoever then comes with a receipt of before gets another one.
/// </summary>
internal sealed class Receipts
{
    private readonly byte[] seal = RandomNumberGenerator.GetBytes(HMACSHA256.HashSizeInBytes);

    public string Write(Receipt receipt)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(receipt);
        return $"{Base64Url.EncodeToString(text)}.{Base64Url.EncodeToString(HMACSHA256.HashData(seal, text))}";
    }

    /// <summary>Null for what the store has not written.</summary>
    public Receipt? Read(string sealedText)
    {
        try
        {
            return sealedText.Split('.') is [var text, var mark] && Base64Url.DecodeFromChars(text) is var receipt
                && CryptographicOperations.FixedTimeEquals(HMACSHA256.HashData(seal, receipt), Base64Url.DecodeFromChars(mark))
                ? JsonSerializer.Deserialize<Receipt>(receipt)
                : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
