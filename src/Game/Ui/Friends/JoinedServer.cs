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
    /// <returns>The server, or where the one is that should be it but does not answer.</returns>
    public static async Task<(ServerAddress? Server, Uri? Sleeping)> Choose(string folder, string? link, TimeSpan patience)
    {
        var isNewcomer = !File.Exists(Path.Combine(folder, DeviceDataSaver.FileName));
        if (isNewcomer && link is not null && Invitation.Read(link) is { } invitation)
        {
            if (await invitation.Open() is not { } inviting) return (null, invitation.Server);
            Remember(folder, inviting);
            return (inviting, null);
        }

        var known = Find(folder);
        return known is null || await Answers(known, patience) ? (known, null) : (null, known.Address);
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

    /// <summary>Its key is for this user only. On a full disk he plays there until he ends the game.</summary>
    public static void Remember(string folder, ServerAddress server)
    {
        try
        {
            SafeFile.Write(Path.Combine(folder, FileName), file => JsonSerializer.Serialize(file, server));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Logging.Get("default").Error($"{server.Address} cannot be remembered: {error.Message}");
        }
    }

    public static void Forget(string folder) => File.Delete(Path.Combine(folder, FileName));

    /// <summary>
    /// Starts the game on the chosen server. Until one far away has answered, the player sees that the game begins; when it
    /// does not answer, he is told so before he finds himself in his own game.
    /// </summary>
    public static void Begin(Task<(ServerController Server, Uri? Sleeping)> choice)
    {
        if (choice is { IsCompletedSuccessfully: true, Result: (var awake, null) })
        {
            Root.Setup = Root.Setup.On(awake);
            Root.Setup.Templates.LoadScene("Scenes/Start");
            return;
        }

        LevelLoadingVisual.Show();
        var root = Root.Instance;
        root.Scheduler.Follow(choice, made =>
        {
            var (server, sleeping) = made.Result;
            Root.Setup = Root.Setup.On(server);
            if (sleeping is null) root.Restart();
            else UiMessageBox.OpenMessage("", root.Text.GetText("STR_SERVER_SLEEPS", "server", sleeping.Authority), root.Restart);
        });
    }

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
