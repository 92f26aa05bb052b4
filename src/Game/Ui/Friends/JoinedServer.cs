using System.Text.Json;
using Ostrel.Frame.Net;

namespace Ostrel.Game.Ui.Friends;

/// <summary>Whoever has followed an invitation plays on that server from then on. The game's folder remembers it.</summary>
public static class JoinedServer
{
    private const string FileName = "server.json";

    /// <summary>Whoever's first knocks are lost on the way knocks again after three seconds.</summary>
    private static readonly TimeSpan PatienceToReach = TimeSpan.FromSeconds(5);
    private static readonly JsonSerializerOptions Strict = new() { RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true };

    /// <summary>
    /// Where the player plays; null at home, as most do. An invitation leads only newcomers to its server at once: whoever has a
    /// game already is asked in there.
    /// </summary>
    /// <param name="patience">How long a server that can be reached may take, as it may only be busy.</param>
    /// <returns>The server, or the one that should be it but does not answer.</returns>
    public static async Task<(ServerAddress? Server, ServerAddress? Sleeping)> Choose(string folder, string? link, TimeSpan patience)
    {
        var isNewcomer = !File.Exists(Path.Combine(folder, DeviceDataSaver.FileName));
        if (isNewcomer && link is not null && Invitation.Read(link) is { } invitation && await invitation.Open() is { } inviting)
        {
            Remember(folder, inviting);
            return (inviting, null);
        }

        var known = Find(folder);
        return known is null || await Answers(known, patience) ? (known, null) : (null, known);
    }

    /// <summary>Null for who plays at home.</summary>
    public static ServerAddress? Find(string folder)
    {
        try
        {
            return JsonSerializer.Deserialize<ServerAddress>(File.ReadAllBytes(Path.Combine(folder, FileName)), Strict);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }

    /// <summary>Its key is for this user only.</summary>
    public static void Remember(string folder, ServerAddress server) => SafeFile.Write(Path.Combine(folder, FileName), file => JsonSerializer.Serialize(file, server));

    public static void Forget(string folder) => File.Delete(Path.Combine(folder, FileName));

    /// <summary>The player finds himself in his own game, and is told why.</summary>
    public static void TellThatItSleeps(Root root, ServerAddress server) => root.UiManager.Turns.Ask(
        Speaker.Introduction, "ServerSleeps", () => MessageController.Open(new() { Message = root.Text.GetText("STR_SERVER_SLEEPS", "server", server.Address.Authority) }));

    /// <summary>Whether it understands this game. By now something else may live at that address, or a server with another key.</summary>
    private static async Task<bool> Answers(ServerAddress server, TimeSpan patience)
    {
        var knock = new RequestBatch("", "", 0, null, [new RefreshRequest { Id = 1 }]).ToJson();
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = !server.Address.IsLoopback, ConnectTimeout = PatienceToReach }) { Timeout = patience };
        try
        {
            using var request = WwwRequests.CreateServerPostRequest($"{server.Address}".TrimEnd('/') + "/api", [new("data", knock), new("sig", HmacSHA1.CreateToken(knock, server.SigningKey))]);
            using var answer = await http.SendAsync(request).ConfigureAwait(false);
            return RequestBatchResponse.FromJson(WwwRequests.GetResponse(await answer.Content.ReadAsByteArrayAsync().ConfigureAwait(false))).ResponseCode == RequestBatchResponse.Start;
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException or JsonException or InvalidDataException)
        {
            return false;
        }
    }
}
