/*
 * Signs a message with a key by HMAC-SHA1. The text overload encodes to UTF-8 and calls the byte
 * one, so equal bytes give equal tokens; the 20-byte hash makes 28 Base64 characters.
 */
using System.Security.Cryptography;
using System.Text;

namespace Ostrel.Logic.Core;

public static class HmacSHA1
{
    /// <summary>The Base64 signature of the message's UTF-8 bytes.</summary>
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Security", "CA5350", Justification = "A keyed signature, which SHA-1 still carries.")]
    public static string CreateToken(ReadOnlySpan<byte> message, string key) =>
        Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), message));

    /// <inheritdoc cref="CreateToken(ReadOnlySpan{byte}, string)"/>
    public static string CreateToken(string message, string key) => CreateToken(Encoding.UTF8.GetBytes(message), key);
}
