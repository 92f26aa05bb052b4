using System.Text;

namespace Ostrel.Logic.Core;

/// <summary>Tells texts apart by a short digest.</summary>
public static class MD5
{
    /// <summary>32 lower-case hexadecimal digits.</summary>
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Security", "CA5351", Justification = "Names cached texts; it protects nothing.")]
    public static string Md5Sum(string text) =>
        Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
