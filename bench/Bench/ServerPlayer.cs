using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;

namespace Ostrel.Bench;

/// <summary>Plays on a server by hand-made batches.</summary>
/// <param name="address">Of the server.</param>
/// <param name="key">Of the server.</param>
/// <param name="place">Where the player lives; by default with all others on this machine.</param>
internal sealed class ServerPlayer(Uri address, string key, string? place = null)
{
    private static readonly HttpClient Http = new();

    private string session = "";
    private int request;
    private int team;

    public string Key { get; private set; } = RequestBatch.NewUserKey;

    public static async Task<ServerPlayer> Begin(Uri address, string key, string? place = null)
    {
        var player = new ServerPlayer(address, key, place);
        await player.Send(new UserInfoRequest("", "", "", "", false));
        return player;
    }

    /// <summary>What the arena tab and the deck editor ask for.</summary>
    public Task Play() => Send(
        new GetPvpCandidateRequest("arena", false, "", false, false),
        new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false),
        new UpdateTeamRequest(null, 0),
        new UpdateTutorialRequest(new Dictionary<string, bool> { ["Bench"] = team++ % 2 == 0 }));

    public async Task<RequestBatchResponse> Send(params ActionRequest[] actions)
    {
        for (var i = 0; i < actions.Length; i++)
            actions[i].Id = i + 1;
        var data = new RequestBatch(Key, session, request, null, [.. actions]).ToJson();
        using var form = new FormUrlEncodedContent([new("data", data), new("sig", HmacSHA1.CreateToken(data, key)), new("bundle_code", "734")]);
        using var question = new HttpRequestMessage(HttpMethod.Post, new Uri(address, "/api")) { Content = form };
        if (place is not null)
            question.Headers.Add("X-Forwarded-For", place);
        using var answer = await Http.SendAsync(question);
        var reply = RequestBatchResponse.FromJson(await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync());
        if (reply.ResponseCode != RequestBatchResponse.Ok)
            throw new InvalidOperationException($"The server answered {reply.ResponseCode}.");
        request = reply.LastResponseId;
        Key = reply.Updates!.Key ?? Key;
        session = reply.Updates.SessionKey ?? session;
        return reply;
    }
}
