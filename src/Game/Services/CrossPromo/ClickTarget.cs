using System.Net;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>Leads the player who wants more of a tale to its page: the one that stands with it, or the one to which its links lead.</summary>
/// <param name="http">Tells where a link leads, and does not go there.</param>
/// <param name="server">Knows the whole addresses.</param>
/// <param name="openPage">Shows a page in the browser; whether it could.</param>
public sealed class ClickTarget(HttpClient http, TaleServer server, Func<string, bool> openPage)
{
    private const string RedirectTrue = "redirect=true";

    /// <param name="ad">What was pressed.</param>
    /// <param name="mayCount">Without that only links are called that lead on, with the wish not to be counted.</param>
    /// <returns>Whether a page has opened.</returns>
    public async Task<bool> ExecuteClick(AdData ad, bool mayCount)
    {
        string? found = null;
        foreach (var link in ad.ClickUrls)
        {
            var leadsOn = ad.WebUrl is null && link.Contains(RedirectTrue, StringComparison.Ordinal);
            if (!leadsOn && (ad.AlreadyClicked || !mayCount)) continue;
            var target = await Follow(ad.Complete(await server.AddressOf(link)), mayCount);
            if (leadsOn) found ??= target;
        }

        // Nobody else's address starts a program here.
        var page = ad.WebUrl is { } web ? await server.AddressOf(web) : found;
        var isOpen = Uri.TryCreate(page, UriKind.Absolute, out var url) && url.Scheme is "http" or "https" && openPage(page!);
        ad.AlreadyClicked |= isOpen;
        return isOpen;
    }

    private async Task<string?> Follow(string link, bool mayCount)
    {
        try
        {
            var address = new Uri(link);
            using var question = new HttpRequestMessage(HttpMethod.Get, address);
            if (!mayCount) question.Headers.Add("DNT", "1");
            using var answer = await http.SendAsync(question);
            return answer is { StatusCode: HttpStatusCode.MovedPermanently or HttpStatusCode.Found, Headers.Location: { } target } ? $"{new Uri(address, target)}" : null;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or UriFormatException or InvalidOperationException or NotSupportedException)
        {
            Log.Info($"[CP] {link} does not answer: {error.Message}");
            return null;
        }
    }
}
