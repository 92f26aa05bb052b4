/*
 * Drives the server's /friends/ pages over plain HTTP on behalf of a TestPlayer, whose key and
 * session go along in the Authorization header. PostAsync and ReadAsync both go through SendAsync
 * and parse the reply as an Answer. JoinAsync and BefriendAsync combine these pages with requests
 * in the game's own protocol.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Speaks with the server's keeper of accounts and friends as the game does.</summary>
internal static class TestAccounts
{
    public const string Word = "correct horse";

    /// <summary>A new account, and the profile belongs to it.</summary>
    public static async Task<ExternalAccountLoginResponse> JoinAsync(this TestServer server, TestPlayer player, string name)
    {
        // The proof from the page is what the game's login request then presents, and AskAsync
        // fails the test if that login is refused.
        var answer = await server.PostAsync(player, "new", new { name, password = Word });
        return await player.AskAsync(new FacebookLoginRequest(name, answer.Proof!, ""));
    }

    /// <summary>Two players with accounts of these names, one of whom has followed the other's link.</summary>
    public static async Task<(TestPlayer Host, TestPlayer Guest)> BefriendAsync(this TestServer server, string host, string guest)
    {
        var (one, other) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        await server.JoinAsync(one, host);
        await server.JoinAsync(other, guest);
        // Only the last segment of the link goes into the request: "a/b/c" would give "c".
        await other.AskAsync(new AcceptInviteRequest((await server.ReadAsync(one, "invitation")).Link!.Split('/')[^1]));
        return (one, other);
    }

    public static async Task<Answer> PostAsync(this TestServer server, TestPlayer player, string path, object question)
    {
        using var answer = await server.SendAsync(player, path, question);
        Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        return (await answer.Content.ReadFromJsonAsync<Answer>())!;
    }

    /// <summary>
    /// Unlike PostAsync this doesn't check the status, so a refusal with a JSON body comes back as
    /// an Answer too.
    /// </summary>
    public static async Task<Answer> ReadAsync(this TestServer server, TestPlayer player, string path)
    {
        using var answer = await server.SendAsync(player, path, null);
        return (await answer.Content.ReadFromJsonAsync<Answer>())!;
    }

    /// <summary>
    /// A null question makes it a GET, anything else a POST with JSON. The body is fully buffered
    /// before the call completes, so the response outlives the client disposed here; the caller
    /// disposes the response.
    /// </summary>
    public static async Task<HttpResponseMessage> SendAsync(this TestServer server, TestPlayer player, string path, object? question, string from = "127.0.0.1")
    {
        using var http = new HttpClient();
        http.DefaultRequestHeaders.Add("X-Forwarded-For", from);
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Player", $"{player.Key} {player.Session}");
        var address = new Uri(server.Address, $"/friends/{path}");
        return question is null ? await http.GetAsync(address) : await http.PostAsJsonAsync(address, question);
    }

    public sealed record Answer(string? Error, string? Name, string? Proof, string? Link, string? Word, List<Notice>? Notices, int Knocking = 0);

    public sealed record Notice(string Kind, Dictionary<string, string> Values);
}
