/*
 * Pins the JSON that client and server exchange: a batch of requests one way, a reply with updates
 * and reactions the other. Valid texts must survive a round trip unchanged. Damage is treated
 * differently by direction: a request that cannot be read is replaced on its own and the rest of
 * the batch goes on, while an incomplete reply is refused as a whole.
 */
using System.Text.Json;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Tests.Protocol;

public class BatchTests
{
    [Fact]
    public void A_batch_travels_with_every_member_and_map_keys_as_they_are()
    {
        // The last two requests share the type get_leaderboard but have different members, so
        // reading the batch back has to tell them apart by content.
        var batch = new RequestBatch("new", "", 0, null,
        [
            new StartMissionRequest("l01_t01_pve01", 0, true) { Id = 1 },
            new UpdateTutorialRequest(new Dictionary<string, bool> { ["UpgradeUnit"] = true }) { Id = 2 },
            new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false) { Id = 3 },
            new GetClansLeaderboardRequest(LeaderboardTypes.Clans) { Id = 4 },
        ]);

        var json = batch.ToJson();

        // The exact text fixes names, order and form: a request's own members come before id and
        // type, enums travel as numbers and nulls are written out. Member names start in lower
        // case, but a map key such as UpgradeUnit keeps its spelling.
        Assert.Equal(
            """{"key":"new","sessionKey":"","requestId":0,"version":null,"actions":["""
            + """{"levelId":"l01_t01_pve01","teamIndex":0,"pveCamp":true,"friendId":null,"id":1,"type":"start_mission"},"""
            + """{"tutorial":{"UpgradeUnit":true},"id":2,"type":"update_tutorial"},"""
            + """{"arena":"arena","leaderboard":1,"league":0,"event":null,"positionOnly":false,"id":3,"type":"get_leaderboard"},"""
            + """{"leaderboard":3,"id":4,"type":"get_leaderboard"}]}""",
            json);
        Assert.Equal(json, RequestBatch.FromJson(json).ToJson());
    }

    /// <summary>
    /// In turn: an unknown type, a missing member, a member of the wrong kind, null where a value
    /// is required, a number sent as text, null inside a list, and a type that is no text.
    /// </summary>
    [Theory]
    [InlineData("""{"id":1,"type":"format_disk"}""")]
    [InlineData("""{"id":1,"type":"buy_coins"}""")]
    [InlineData("""{"id":1,"type":"buy_coins","amount":"many"}""")]
    [InlineData("""{"id":1,"type":"get_clan_info","key":null}""")]
    [InlineData("""{"id":1,"type":"get_leaderboard","leaderboard":"3"}""")]
    [InlineData("""{"type":"update_team","teamIndex":0,"teams":[[null]],"id":1}""")]
    [InlineData("""{"type":{"id":2},"id":1}""")]
    public void An_action_that_cannot_be_read_stands_alone_as_unreadable(string action)
    {
        var batch = RequestBatch.FromJson($$"""{"key":"u","sessionKey":"s","requestId":3,"version":"1","actions":[{{action}},{"id":2,"type":"refresh"}]}""");

        var unreadable = Assert.IsType<UnreadableRequest>(batch.Actions[0]);
        // The id is rescued from the broken action, so an answer can still be matched to it.
        Assert.Equal(1, unreadable.Id);
        // Messages of System.Text.Json can name the .NET type that failed; the error must not
        // carry such names.
        Assert.DoesNotContain("Ostrel.", unreadable.Error, StringComparison.Ordinal);
        Assert.IsType<RefreshRequest>(batch.Actions[1]);
    }

    [Fact]
    public void A_reply_is_read_as_it_was_written()
    {
        var reply = new RequestBatchResponse
        {
            LastResponseId = 4,
            ResponseCode = RequestBatchResponse.Ok,
            Time = new DateTimeOffset(2030, 1, 1, 12, 0, 0, TimeSpan.Zero),
            Updates = new BatchUpdates
            {
                WorldVersion = "1",
                UserProfile = new ProfileSections { Property = new PropertySection { Soft = 5 }, Visual = new CustomizationConfig { BodyId = "OstrelMale" } },
                MatchProfile = new MatchProfile { Trophies = { ["arena"] = 30 } },
            },
            Reactions =
            [
                RequestBatchResponse.Reaction.To(1, new StartPvpMissionResponse
                {
                    MissionTemplate = "template", EnvSetup = new MissionEnvSetup { EnvironmentId = "Forest", Length = 20 }, PvpMissionId = 1L << 40, Seed = 7,
                }),
                RequestBatchResponse.Reaction.To(2, new OpenChestResponse { Reward = new Reward { Soft = 3, Units = { ["Archer"] = 2 } } }),
            ],
        };

        var read = RequestBatchResponse.FromJson(reply.ToJson());

        // Comparing texts covers every written member at once; the lines below look at what equal
        // texts would not reveal.
        Assert.Equal(reply.ToJson(), read.ToJson());
        // A section that was not sent stays null and does not turn into an empty one.
        Assert.Null(read.Updates!.UserProfile!.Property!.ChestSlots);
        // A reaction carries its detail without naming a response type. The request that asked
        // knows the type, so it does the parsing. The mission id of 1L << 40 would not fit an int.
        var start = (StartPvpMissionResponse)new StartPvpMissionRequest("arena", 0).ParseResponse(read.Reactions[0].Detail);
        Assert.Equal((1L << 40, 7, "Forest", 20), (start.PvpMissionId, start.Seed, start.EnvSetup.EnvironmentId, start.EnvSetup.Length));
        Assert.True(start.Success);
        var chest = (OpenChestResponse)new OpenChestRequest(9, true).ParseResponse(read.Reactions[1].Detail);
        // Slot 9 is nowhere in the reply; it comes from the request that parsed it.
        Assert.Equal((9, 3, 2), (chest.SlotId, chest.Reward.Soft, chest.Reward.Units["Archer"]));
    }

    /// <summary>
    /// The first two are no JSON at all, and the next three each lack a required member at the top.
    /// The last is complete there and fails deeper down, on a property section that brings nothing
    /// but hard.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("<!DOCTYPE html>")]
    [InlineData("""{"responseCode":"OK"}""")]
    [InlineData("""{"responseId":1,"responseCode":"OK","updates":{}}""")]
    [InlineData("""{"responseId":1,"responseCode":"OK","time":"2030-01-01T12:00:00Z"}""")]
    [InlineData("""{"responseId":1,"responseCode":"OK","time":"2030-01-01T12:00:00Z","updates":{"userProfile":{"property":{"hard":1}}}}""")]
    public void A_reply_that_is_not_whole_is_refused(string text) => Assert.Throws<JsonException>(() => RequestBatchResponse.FromJson(text));
}
