using System.Globalization;
using System.Net.Http.Headers;
using System.Text.Json;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>Carries texts to the game server and back, and tells apart the ways in which that can fail.</summary>
public sealed class ServerConnection(ServerController server, HttpMessageHandler handler, TimeProvider time) : IDisposable
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(20);

    /// <summary>How long a server may stay away after the player was told, and how often it is looked for meanwhile.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(1);

    private static readonly BaseLog Log = Logging.Get("net");

    private readonly HttpClient http = new(handler) { Timeout = System.Threading.Timeout.InfiniteTimeSpan };
    private volatile bool isDisposed;

    /// <summary>In which the player reads what the server sends.</summary>
    public string Language { get; set; } = TextFolder.Complete;

    public void Dispose()
    {
        isDisposed = true;
        http.Dispose();
    }

    /// <summary>Posts a signed batch and returns the body of its reply.</summary>
    public Task<string> SendRequestBatch(string data) => Transfer(WwwRequests.CreateServerPostRequest(server.Url + "/api",
    [
        new("data", data),
        new("sig", HmacSHA1.CreateToken(data, server.SigningKey)),
        new("bundle_code", $"{Version_Platform.BundleCode}"),
        new("lang", Language),
    ]));

    /// <summary>Posts a batch whose failure the player knows of: he is not told of the same one again at once.</summary>
    public async Task<string> SendRequestBatchAgain(string data)
    {
        var begun = time.GetTimestamp();
        while (true)
        {
            try
            {
                return await SendRequestBatch(data).ConfigureAwait(false);
            }
            catch (NetException error) when (error.Code == NetException.NoConnection && time.GetElapsedTime(begun) < Patience)
            {
                await Task.Delay(Pause, time).ConfigureAwait(false);
            }
        }
    }

    /// <summary>The world document of this version.</summary>
    public Task<string> DownloadWorld(string? version) =>
        Transfer(WwwRequests.CreateServerGetRequest($"{server.Url}/world?version={Uri.EscapeDataString(version ?? "")}"));

    /// <summary>The text table of a language; nothing when the device's own, with that MD5, is the newest.</summary>
    public Task<string> DownloadTexts(string language, string hash) => Transfer(WwwRequests.CreateServerGetRequest(
        $"{server.Url}/localization?lang={Uri.EscapeDataString(language)}&hash={hash}"));

    /// <summary>A page that browsers are shown, too.</summary>
    public Task<string> DownloadPage(string path) => Transfer(WwwRequests.CreateServerGetRequest(server.Url + path));

    /// <summary>A number that changes with a clan's chat; null when the server does not tell. It is asked all the time, so that is no error.</summary>
    public async Task<long?> ReadChatVersion(string clan)
    {
        var answer = await Ask($"/clanchatpolling?key={Uri.EscapeDataString(clan)}", http.GetStringAsync).ConfigureAwait(false);
        return long.TryParse(answer, NumberStyles.Integer, CultureInfo.InvariantCulture, out var version) ? version : null;
    }

    /// <summary>A picture that the server publishes; null when it has none of that name, or does not answer.</summary>
    /// <param name="path">A folder and a file in it, such as "Events/party_English.png".</param>
    public Task<byte[]?> DownloadPicture(string path) => Ask($"/Data/{path}", http.GetByteArrayAsync);

    /// <summary>What one of the server's services answers this player. With a question something may change there.</summary>
    public async Task<T> AskService<T>(string path, object? question, string userKey, string sessionKey) where T : class
    {
        var request = question is null
            ? WwwRequests.CreateServerGetRequest(server.Url + path)
            : WwwRequests.CreateServerPostRequest(server.Url + path, JsonSerializer.Serialize(question, question.GetType(), Wire.Replies));
        request.Headers.Authorization = new AuthenticationHeaderValue("Player", $"{userKey} {sessionKey}");
        var answer = await Transfer(request).ConfigureAwait(false);
        try
        {
            return JsonSerializer.Deserialize<T>(answer, Wire.Replies) ?? throw new JsonException();
        }
        catch (JsonException error)
        {
            throw new NetException("STR_NO_SERVER", NetException.UnreadableReply, inner: error);
        }
    }

    /// <summary>Whether the game server can be reached.</summary>
    public Task<bool> Answers() => NetworkUtils.CheckConnectionByGetHtml(http, new Uri(server.Url + "/"), GameServerPage.Marker, time);

    /// <summary>What the server has at that path; null when it has nothing there, or does not answer.</summary>
    private async Task<T?> Ask<T>(string path, Func<Uri, CancellationToken, Task<T>> get) where T : class
    {
        using var timeout = new CancellationTokenSource(Timeout, time);
        try
        {
            return await get(new Uri(server.Url + path), timeout.Token).ConfigureAwait(false);
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            return null;
        }
    }

    private async Task<string> Transfer(HttpRequestMessage request)
    {
        using var timeout = new CancellationTokenSource(Timeout, time);
        var path = request.RequestUri!.AbsolutePath;
        try
        {
            using var response = await http.SendAsync(request, timeout.Token).ConfigureAwait(false);
            var status = (int)response.StatusCode;
            if (status < 400) return WwwRequests.GetResponse(await response.Content.ReadAsByteArrayAsync(timeout.Token).ConfigureAwait(false));
            Log.Error($"{path} was answered with status {status}");
            throw status switch
            {
                ServerStatus.WrongKey => new NetException("STR_WRONG_KEY", status),
                ServerStatus.Failure => new NetException("STR_SERVER_INTERNAL_ERROR", status, reset: true),
                ServerStatus.NoRoom => new NetException("STR_CANNOT_SAVE", status),
                ServerStatus.UnknownPlayer => new NetException("STR_USER_DATA_NOT_FOUND", status),
                ServerStatus.OldClient or ServerStatus.OldVersion => new NetException("STR_OLD_CLIENT", status),
                _ => new NetException("STR_NO_SERVER", status),
            };
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            // Whoever begins anew waits for nothing more.
            if (!isDisposed) Log.Error($"{path} was not answered: {error.Message}");
            throw new NetException("STR_NO_CONNECTION", NetException.NoConnection, inner: error);
        }
        finally
        {
            request.Dispose();
        }
    }
}
