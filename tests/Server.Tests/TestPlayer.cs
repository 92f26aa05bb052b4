using System.Text.Json;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Speaks the protocol by hand, so that a test can also say what the game's own client never would.</summary>
public sealed class TestPlayer(TestServer server)
{
    public string Key { get; set; } = RequestBatch.NewUserKey;
    public string Session { get; set; } = "";
    public int RequestId { get; set; }

    /// <summary>Every section as it was last sent.</summary>
    public ProfileSections Profile { get; } = new();

    public MatchProfile Match { get; private set; } = new();

    public static async Task<TestPlayer> BeginAsync(TestServer server)
    {
        var player = new TestPlayer(server);
        await player.BootAsync();
        return player;
    }

    public Task<RequestBatchResponse> BootAsync() => SendAsync(
        new UserInfoRequest("2.15.11", "734", "Android", "Desktop", false),
        new GetExperimentsRequest(Experimentation.Experiments));

    public RequestBatch Batch(params ActionRequest[] actions)
    {
        for (var i = 0; i < actions.Length; i++)
            actions[i].Id = i + 1;
        return new RequestBatch(Key, Session, RequestId, null, [.. actions]);
    }

    public async Task<RequestBatchResponse> SendAsync(params ActionRequest[] actions)
    {
        // A battle takes its time.
        if (actions is [FinishMissionRequest or FinishPvpMissionRequest or FinishEventMissionRequest])
            server.Clock.Advance(TimeSpan.FromMinutes(1));
        var reply = await server.SendAsync(Batch(actions));
        RequestId = reply.LastResponseId;
        if (reply.Updates is not { } updates)
            return reply;
        Key = updates.Key ?? Key;
        Session = updates.SessionKey ?? Session;
        Match = updates.MatchProfile ?? Match;
        foreach (var section in typeof(ProfileSections).GetProperties())
        {
            if (updates.UserProfile is not null && section.GetValue(updates.UserProfile) is { } value)
                section.SetValue(Profile, value);
        }
        return reply;
    }

    /// <summary>Sends one action that has to succeed.</summary>
    public async Task<T> AskAsync<T>(ActionRequest<T> action) where T : ActionResponse
    {
        var reaction = Assert.Single((await SendAsync(action)).Reactions);
        var response = (T)action.ParseResponse(reaction.Detail);
        Assert.True(response.Success, response.Message);
        return response;
    }

    /// <summary>Fights a whole battle in the arena, and tells against whom.</summary>
    public async Task<UserInfo> FightAsync(MissionRecordData record)
    {
        const string arena = Globals.FIRST_ARENA;
        var opponent = (await AskAsync(new GetPvpCandidateRequest(arena, false, null, false, false))).Candidate!;
        var begun = await AskAsync(new StartPvpMissionRequest(arena, 0));
        await AskAsync(new FinishPvpMissionRequest(arena, record, begun.PvpMissionId));
        return opponent;
    }

    /// <summary>Joins the emptiest clan that the server suggests, where there is room for others, and tells its key.</summary>
    public async Task<string> JoinClanAsync()
    {
        var clan = (await AskAsync(new GetSuggestedClansRequest())).Clans.MinBy(static clan => clan.MemberCount)!.Key!;
        await AskAsync(new JoinClanRequest(clan, null));
        return clan;
    }

    /// <summary>Sends one action that has to be refused, and nothing may have changed.</summary>
    public async Task<string> RefusedAsync(ActionRequest action)
    {
        var known = JsonSerializer.Serialize(Profile, Wire.Replies);
        var reply = await SendAsync(action);
        var detail = Assert.Single(reply.Reactions).Detail;
        Assert.NotEqual("OK", detail.GetProperty("status").GetString());
        Assert.Equal(known, JsonSerializer.Serialize(Profile, Wire.Replies));

        // Whoever is told why has seen something that was not so: he gets all of it anew.
        Assert.Equal(detail.TryGetProperty("excuse", out _), reply.Updates!.UserProfile!.Property is not null);
        return detail.GetProperty("message").GetString()!;
    }
}
