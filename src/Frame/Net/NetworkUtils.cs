/*
 * Fetches the start of a page and searches it for a marker. Network failures and timeouts become
 * an empty text, so the check answers false instead of throwing; only an address that is not http
 * or https raises an exception.
 */
using System.Text;

namespace Ostrel.Frame.Net;

/// <summary>Finds out whether a page can be reached, by a mark that it must begin with.</summary>
public static class NetworkUtils
{
    /// <summary>
    /// The marker must lie wholly within these characters: one of 10 that starts at index 75 is cut
    /// off and not found.
    /// </summary>
    private const int Beginning = 80;
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    public static async Task<bool> CheckConnectionByGetHtml(HttpClient http, Uri page, string marker, TimeProvider time) =>
        (await GetHtmlFromUri(http, page, time).ConfigureAwait(false)).Contains(marker, StringComparison.Ordinal);

    /// <summary>The first characters of the page; nothing when it cannot be had.</summary>
    public static async Task<string> GetHtmlFromUri(HttpClient http, Uri page, TimeProvider time)
    {
        if (page.Scheme is not ("http" or "https")) throw new ArgumentException("The page is not on the web", nameof(page));
        using var timeout = new CancellationTokenSource(Timeout, time);
        try
        {
            // Returns once the headers are there, so a long page is not loaded whole.
            using var response = await http.GetAsync(page, HttpCompletionOption.ResponseHeadersRead, timeout.Token).ConfigureAwait(false);
            if ((int)response.StatusCode is < 200 or > 298) return "";
            using var reader = new StreamReader(await response.Content.ReadAsStreamAsync(timeout.Token).ConfigureAwait(false), Encoding.UTF8);
            var text = new char[Beginning];
            // Reads on until the buffer is full or the page ends; a shorter page gives a shorter
            // text.
            var length = await reader.ReadBlockAsync(text, timeout.Token).ConfigureAwait(false);
            return new string(text, 0, length);
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            return "";
        }
    }
}
