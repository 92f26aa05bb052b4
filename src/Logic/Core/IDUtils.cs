/*
 * Supplies the current time in milliseconds and identifiers built from random bytes and that time.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Ostrel.Logic.Core;

public static class IDUtils
{
    /// <summary>Unix milliseconds.</summary>
    public static long GetUnixTimestamp() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    /// <summary>32 hexadecimal digits: 8 random bytes, then the time.</summary>
    public static string GeneratePseudoUUID()
    {
        Span<byte> id = stackalloc byte[16];
        RandomNumberGenerator.Fill(id[..8]);
        // The lowest byte comes first, so sorting the identifiers does not order them by age.
        BinaryPrimitives.WriteInt64LittleEndian(id[8..], GetUnixTimestamp());
        return Convert.ToHexString(id);
    }
}
