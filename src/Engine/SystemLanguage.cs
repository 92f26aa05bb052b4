using System.Runtime.InteropServices;

namespace Ostrel.Engine;

/// <summary>
/// The language that the player has chosen for the desktop. .NET does not tell it: the game runs without cultures, so that
/// numbers, order and battles are the same on every machine.
/// </summary>
public static unsafe partial class SystemLanguage
{
    private const string CoreFoundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";

    private const uint ByName = 8;
    private const uint Utf8 = 0x08000100;

    /// <summary>Such as "pt_BR.UTF-8" or "pt-BR"; null when there is none.</summary>
    public static string? Setting => field ??= OfShell("LC_ALL") ?? OfShell("LC_MESSAGES") ?? OfShell("LANG") ?? OfDesktop();

    private static string? OfShell(string name) => Environment.GetEnvironmentVariable(name) is { Length: > 0 } setting ? setting : null;

    private static string? OfDesktop()
    {
        try
        {
            return OperatingSystem.IsWindows() ? OfWindows() : OperatingSystem.IsMacOS() ? OfMac() : null;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>The first of the languages in which Windows shows itself.</summary>
    private static string? OfWindows()
    {
        var length = 0u;
        if (GetUserPreferredUILanguages(ByName, out _, null, ref length) == 0 || length == 0) return null;
        var names = new char[length];
        fixed (char* buffer = names)
        {
            return GetUserPreferredUILanguages(ByName, out _, buffer, ref length) == 0 ? null : new string(buffer);
        }
    }

    /// <summary>The first in the list of the system settings.</summary>
    private static string? OfMac()
    {
        var languages = CFLocaleCopyPreferredLanguages();
        if (languages == 0) return null;
        try
        {
            const int room = 64;
            var name = stackalloc byte[room];
            return CFArrayGetCount(languages) > 0 && CFStringGetCString(CFArrayGetValueAtIndex(languages, 0), name, room, Utf8) != 0
                ? Marshal.PtrToStringUTF8((nint)name)
                : null;
        }
        finally
        {
            CFRelease(languages);
        }
    }

    [LibraryImport("kernel32.dll")]
    private static partial int GetUserPreferredUILanguages(uint flags, out uint count, char* names, ref uint length);

    [LibraryImport(CoreFoundation)]
    private static partial nint CFLocaleCopyPreferredLanguages();

    [LibraryImport(CoreFoundation)]
    private static partial nint CFArrayGetCount(nint array);

    [LibraryImport(CoreFoundation)]
    private static partial nint CFArrayGetValueAtIndex(nint array, nint index);

    [LibraryImport(CoreFoundation)]
    private static partial byte CFStringGetCString(nint text, byte* buffer, nint size, uint encoding);

    [LibraryImport(CoreFoundation)]
    private static partial void CFRelease(nint thing);
}
