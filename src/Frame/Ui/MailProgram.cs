using System.Diagnostics;

namespace Ostrel.Frame.Ui;

public static class MailProgram
{
    /// <summary>One "@", something before it, and after it pieces with dots between them.</summary>
    public static bool VerifyEmailAddress(string address) =>
        address.Split('@') is [{ Length: > 0 }, var host] && host.Split('.') is [{ Length: > 0 }, .., { Length: > 0 }];

    /// <summary>Shows a letter in the player's mail program, which sends it if he wants to; false when there is none.</summary>
    public static bool Write(string address, string subject, string body)
    {
        // Whatever the address holds, it stays one address.
        var letter = $"mailto:{Uri.EscapeDataString(address).Replace("%40", "@", StringComparison.Ordinal)}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}";
        try
        {
            using var program = Process.Start(new ProcessStartInfo(letter) { UseShellExecute = true });
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or FileNotFoundException)
        {
            return false;
        }
    }
}
