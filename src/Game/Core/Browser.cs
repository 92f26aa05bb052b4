using System.ComponentModel;
using System.Diagnostics;

namespace Ostrel.Game.Core;

public static class Browser
{
    /// <summary>Opens a web page. Anything else that a link might start on this machine is refused.</summary>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("http" or "https")) return false;
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
            return true;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
