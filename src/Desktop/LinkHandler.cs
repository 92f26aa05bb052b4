using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Win32;
using Ostrel.Frame.Core.DeepLinks;

namespace Ostrel.Desktop;

/// <summary>Tells the system that this program opens the game's links, such as the button of an invitation. Where that is not possible, the invitation says what to type.</summary>
internal static partial class LinkHandler
{
    private const string Entry = "ostrel.desktop";
    private const int AnyProcess = -1;

    /// <param name="icon">The program's picture.</param>
    public static void Register(string icon)
    {
        // A program that is still being written is started by another one, and moves.
        if (Environment.ProcessPath is not { } program || Path.GetFileNameWithoutExtension(program) == "dotnet") return;
        try
        {
            if (OperatingSystem.IsWindows()) RegisterOnWindows(program);
            else if (OperatingSystem.IsLinux()) RegisterOnLinux(program, icon);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or System.ComponentModel.Win32Exception or System.Security.SecurityException)
        {
            Trace.WriteLine($"Links to the game do not open it: {error.Message}");
        }
    }

    /// <summary>The game that runs comes forward to follow a link. Windows wants the program to allow it that the player has just started.</summary>
    public static void LetGameComeForward()
    {
        if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(AnyProcess);
    }

    [System.Runtime.Versioning.SupportedOSPlatform("windows")]
    private static void RegisterOnWindows(string program)
    {
        using var scheme = Registry.CurrentUser.CreateSubKey($@"Software\Classes\{AppDeepLinker.Scheme}");
        scheme.SetValue("", "URL:Ostrel");
        scheme.SetValue("URL Protocol", "");
        using var command = scheme.CreateSubKey(@"shell\open\command");
        command.SetValue("", $"\"{program}\" \"%1\"");
    }

    private static void RegisterOnLinux(string program, string icon)
    {
        var folder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "applications");
        var path = Path.Combine(folder, Entry);

        // Small desktops do not understand quotation marks there.
        var command = program.All(static letter => char.IsLetterOrDigit(letter) || "/._-".Contains(letter)) ? program : $"\"{program}\"";
        var entry = $"""
            [Desktop Entry]
            Type=Application
            Name=Ostrel
            Exec={command} %u
            Icon={icon}
            Categories=Game;CardGame;
            MimeType=x-scheme-handler/{AppDeepLinker.Scheme};

            """;
        if (File.Exists(path) && File.ReadAllText(path) == entry) return;
        Directory.CreateDirectory(folder);
        File.WriteAllText(path, entry);
        using var choosing = Process.Start(new ProcessStartInfo("xdg-mime", ["default", Entry, $"x-scheme-handler/{AppDeepLinker.Scheme}"]) { RedirectStandardError = true });
    }

    [LibraryImport("user32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(int process);
}
