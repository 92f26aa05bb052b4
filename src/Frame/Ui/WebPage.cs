using System.Diagnostics;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui;

public static class WebPage
{
    /// <summary>
    /// Shows a page in the player's browser. Anything but a web address is refused: links come from the server, and the
    /// system would start programs with them. Where no browser can be started, the player is told the address.
    /// </summary>
    /// <param name="address">Where the page is.</param>
    /// <param name="onTold">Follows once the player has confirmed that he knows the address.</param>
    public static bool Open(string address, Action? onTold = null)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || (page.Scheme != Uri.UriSchemeHttps && page.Scheme != Uri.UriSchemeHttp)) return false;
        try
        {
            using var browser = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or FileNotFoundException)
        {
            Logging.Get("default").Warning($"No browser opens {page}: {error.Message}");
            UiMessageBox.OpenMessage("", Root.Instance.Text.GetText("STR_NO_BROWSER", "address", page.AbsoluteUri), onTold);
            return false;
        }
    }
}
