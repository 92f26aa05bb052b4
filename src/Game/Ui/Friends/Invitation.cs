using Ostrel.Frame.Core.DeepLinks;
using Ostrel.Frame.Net;
using Ostrel.Game.Services.Core.Requests;

namespace Ostrel.Game.Ui.Friends;

/// <summary>A link that leads to a friend: the page "http://192.168.1.20:8080/come/K7QMW2PXYZ", or what the button on it opens.</summary>
/// <param name="Server">Where he plays.</param>
/// <param name="Code">His own.</param>
public sealed record Invitation(Uri Server, string Code)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    /// <summary>Null for any other link, and for one that nobody can follow: every page can have one.</summary>
    public static Invitation? Read(string text)
    {
        if (!Uri.TryCreate(text, UriKind.Absolute, out var link)) return null;
        if (IsWeb(link)) return link.AbsolutePath.Split('/') is ["", "come", { Length: > 0 } code] ? new Invitation(new Uri(link.GetLeftPart(UriPartial.Authority)), code) : null;
        return link.Scheme == AppDeepLinker.Scheme && link.Host == "invite" ? ReadButton(link) : null;
    }

    /// <summary>The way to that server; null when it does not answer, or nobody there invites like that.</summary>
    public async Task<ServerAddress?> Open()
    {
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = !Server.IsLoopback }) { Timeout = Patience };
        var route = new Route("come/{code}?game=1", new Dictionary<string, string> { ["{code}"] = Code });
        return await new JsonApiGetRequest<Answer>(http, () => Task.FromResult($"{Server}"), route).SendAsync().ConfigureAwait(false) is { Key: { Length: > 0 } key } ? new ServerAddress(Server, key) : null;
    }

    private static Invitation? ReadButton(Uri link)
    {
        try
        {
            var values = AppDeepLinker.GetUriParams(link);
            return values.TryGetValue("inviter", out var inviter) && values.TryGetValue("server", out var address) && Uri.TryCreate(Uri.UnescapeDataString(address), UriKind.Absolute, out var server) && IsWeb(server)
                ? new Invitation(server, inviter)
                : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    private static bool IsWeb(Uri link) => link.Scheme == Uri.UriSchemeHttp || link.Scheme == Uri.UriSchemeHttps;

    private sealed record Answer(string? Key);
}
