/*
 * Checks how replies of the game server become response objects, above all when members are
 * missing, null, empty or spelled differently. The tests feed a JSON text to Read, which lets the
 * matching request parse it, and then look at the typed result. Some also write the result with
 * Wire.Replies, to show that reading and writing agree. Player and Reward are sample texts shared
 * by several tests, so a change to either reaches all of their users.
 */
using System.Text.Json;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Tests.Protocol;

public sealed class ResponseTests
{
    /// <summary>
    /// The empty nick and the empty visual are deliberate inputs: they bring out the fallback name
    /// and body that a later test expects.
    /// </summary>
    private const string Player = """{"key":"u1","id":"P1","nick":"","level":3,"trophies":{"arena":30},"leagueIndexes":{},"visual":{},"team":[{"prototypeId":"Knight1","level":2,"equippedPerks":["p"]}]}""";
    /// <summary>
    /// Written back and compared as a whole string, so its member order and spacing must stay
    /// exactly as the serializer produces them.
    /// </summary>
    private const string Reward = """{"SC":1,"HC":2,"Xp":3,"Units":{"Knight1":3},"LeveledCards":[{"typeId":"Elf1","level":4,"count":1}],"OstrelGear":["hat"]}""";

    [Fact]
    public void Rewards_may_be_missing_empty_or_null_in_their_own_ways()
    {
        // The same reply is read in two ways: finishing a mission yields null for both reward and
        // chest type, while doing a mission yields an empty reward and keeps "Gold".
        Assert.Null(Read(new FinishMissionRequest("m", new MissionRecordData(), true), """{"chestType":"Gold"}""").Reward);
        Assert.Null(Read(new FinishMissionRequest("m", new MissionRecordData(), true), """{"chestType":"Gold"}""").ChestType);
        Assert.False(Read(new DoMissionRequest("m", 1), """{"chestType":"Gold"}""").Reward!.HasReward);
        Assert.Equal("Gold", Read(new DoMissionRequest("m", 1), """{"chestType":"Gold"}""").ChestType);
        // For a bought offer an empty string and null both mean an empty reward, never a null one,
        // but an object without its members is an error.
        Assert.False(Read(new BuyOfferRequest("o"), """{"reward":""}""").Reward.HasReward);
        Assert.False(Read(new BuyOfferRequest("o"), """{"reward":null}""").Reward.HasReward);
        Assert.Throws<JsonException>(() => Read(new BuyOfferRequest("o"), """{"reward":{}}"""));
        Assert.Equal(7, Read(new ClaimLiveOpsRewardRequest("e"), """{"rewardTierIndex":7}""").RewardTierIndex);

        var reward = Read(new BuyOfferRequest("o"), $$"""{"reward":{{Reward}}}""").Reward;
        Assert.Equal((1, 2, 3, 3, "Elf1", 4, "hat"), (reward.Soft, reward.Hard, reward.Experience, reward.Units["Knight1"], reward.LeveledCards[0].Id, reward.LeveledCards[0].Level, reward.OstrelGear[0]));
        Assert.Equal(Reward, JsonSerializer.Serialize(reward, Wire.Replies));
    }

    [Fact]
    public void An_arena_battle_ends_with_or_without_a_slot_and_a_new_league()
    {
        // The last argument and the arena stay the same for both replies, so the differences below
        // come from the reply alone.
        var request = new FinishPvpMissionRequest("arena", new MissionRecordData(), 1);

        var lost = Read(request, $$"""{"trophies":-5,"newLeagueReached":false,"leagueReward":{{Reward}}}""");
        var won = Read(request, $$"""{"trophies":20,"newLeagueReached":true,"slotId":2,"leagueReward":{{Reward}}}""");

        // A missing slotId reads as -1. The league reward is dropped when newLeagueReached is
        // false, even though the reply carries one.
        Assert.Equal((-1, null, false), (lost.SlotId, lost.LeagueReward, lost.Reward.HasReward));
        Assert.Equal((2, 1), (won.SlotId, won.LeagueReward!.Soft));
        Assert.Throws<JsonException>(() => Read(request, """{"newLeagueReached":false}"""));
    }

    [Fact]
    public void A_player_without_a_name_goes_by_the_id_and_survives_the_way_back()
    {
        // The nick is empty, so Name falls back to the id "P1", and the empty visual gives the
        // body "OstrelMale". The checks look at the copy that was written and read again, so the
        // fallbacks must survive that too.
        var info = Read(new GetUserDetailsRequest("u1"), $$"""{"info":{{Player}}}""").Info!;
        var back = JsonSerializer.Deserialize<UserInfo>(JsonSerializer.Serialize(info, Wire.Replies), Wire.Replies)!;

        Assert.Equal(("P1", "OstrelMale", 30, "Knight1", "p"), (back.Name, back.Customization.BodyId, back.LastKnownTrophies["arena"], back.Units[0].Id, back.Units[0].EquippedPerks[0]));
        Assert.Null(Read(new GetUserDetailsRequest("u1"), "{}").Info);
    }

    [Fact]
    public void A_leaderboard_is_sorted_and_keeps_the_servers_places()
    {
        static string Row(int trophies) => $$"""{"level":1,"visual":{},"trophies":{{trophies}} }""";

        var board = Read(new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false), $$"""{"records":[{{Row(10)}},{{Row(30)}},{{Row(30)}}],"position":3}""");

        // Rows arrive with 10, 30 and 30 trophies and get places 1, 2 and 3 from that order.
        // Sorting by trophies, highest first, moves the rows but not their places, and the two
        // equal rows keep their order.
        Assert.Equal([(30, 2), (30, 3), (10, 1)], board.Records.Select(row => (row.Trophies, row.Position)));
        Assert.Equal(3, board.PlayersPosition);
        // A reply without records gives an empty list, so callers need no null check.
        Assert.Empty(Read(new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, true), "{}").Records);
    }

    [Fact]
    public void A_clan_shows_its_chest_only_while_there_is_one()
    {
        // Both constants are parts of one object's body. The chest part starts with a comma so
        // that it can be appended to the clan part.
        const string clan = "\"usePassword\":false,\"members\":[" + Player + "]";
        const string chest = """
            ,"clanChestStartTime":1000,"clanChestEndTime":2000,"clanChestGraceEndTime":3000,"clanChestClaimed":false,"clanChestContributors":{"u1":5},"clanChestState":"CLAIMING"
            """;
        static string Reply(string clan) => "{\"clan\":{" + clan + "}}";
        var request = new GetClanInfoRequest("c");

        // Without chest members the state reads as NONE and nobody takes part, yet IsEventActive
        // is true.
        var quiet = Read(request, Reply(clan)).Clan!.ClanChest;
        Assert.Equal((ClanChestEvent.EventState.NONE, true, false), (quiet.State, quiet.IsEventActive, quiet.AmIParticipating("u1")));

        var response = Read(request, Reply(clan + chest));
        response.ToLocalTime(ClockAheadBy(TimeSpan.FromDays(40)));
        // Times are in milliseconds. The 40 days add 3,456,000,000, more than an int can hold, so
        // the long literal is needed and the time itself must be 64 bits wide.
        Assert.Equal(1000 + 40L * 24 * 3600 * 1000, response.Clan!.ClanChest.StarTime);
        Assert.True(response.Clan.ClanChest.AmIParticipating("u1"));

        // The state goes out as its name, not its number, and comes in only with the exact case.
        var written = JsonSerializer.SerializeToElement(response.Clan, Wire.Replies);
        Assert.Equal("CLAIMING", written.GetProperty("clanChestState").GetString());
        Assert.Throws<JsonException>(() => Read(request, Reply(clan + chest.Replace("CLAIMING", "claiming"))));
    }

    /// <summary>
    /// Names are matched by case, so "valid" falls back to Invalid, as null does. Digits in a
    /// string are taken as the enum's number, which makes "3" Expired.
    /// </summary>
    [Theory]
    [InlineData("\"Valid\"", ConsumePromoCodeResponse.Results.Valid)]
    [InlineData("\"valid\"", ConsumePromoCodeResponse.Results.Invalid)]
    [InlineData("\"3\"", ConsumePromoCodeResponse.Results.Expired)]
    [InlineData("null", ConsumePromoCodeResponse.Results.Invalid)]
    public void A_promo_code_that_is_not_known_to_be_valid_is_invalid(string result, ConsumePromoCodeResponse.Results expected) =>
        Assert.Equal(expected, Read(new ConsumePromoCodeRequest("c"), $$"""{"Result":{{result}}}""").Result);

    [Fact]
    public void Friends_come_only_with_their_code()
    {
        var request = new FindFacebookFriendsRequest();

        // With code 2 the friends are null although the reply holds an empty list, and the call
        // still counts as a success. With code 0 the list is required, and the code itself may not
        // be missing.
        var expired = Read(request, """{"status":"OK","responseCode":2,"friends":[]}""");
        Assert.Equal((2, null, true), (expired.ResponseCode, expired.Friends, expired.Success));
        Assert.Single(Read(request, $$"""{"responseCode":0,"friends":[{{Player}}]}""").Friends!);
        Assert.Throws<JsonException>(() => Read(request, """{"responseCode":0}"""));
        Assert.Throws<JsonException>(() => Read(request, """{"friends":[]}"""));
        // A response without friends must still write its code under the camel-case name.
        Assert.Equal(1, JsonSerializer.SerializeToElement(new FindFacebookFriendsResponse { ResponseCode = 1 }, Wire.Replies).GetProperty("responseCode").GetInt32());
    }

    [Fact]
    public void A_name_is_rejected_by_any_other_word_than_OK()
    {
        var request = new UpdateUserAvatarRequest("a", null, new Dictionary<string, string>());

        // The comparison is case-sensitive, so "ok" means rejected, while a reply without userNick
        // rejects nothing.
        Assert.True(Read(request, """{"userNick":"ok"}""").NickRejected);
        Assert.False(Read(request, """{"userNick":"OK"}""").NickRejected);
        Assert.False(Read(request, "{}").NickRejected);
    }

    /// <summary>
    /// Sets the server's time to the local time minus the offset, which puts the local clock ahead
    /// by that much. The fake time provider stands still, so the difference is exact.
    /// </summary>
    private static ServerClock ClockAheadBy(TimeSpan offset)
    {
        var time = new FakeTimeProvider();
        var clock = new ServerClock(time);
        clock.SetServerTime(time.GetUtcNow() - offset);
        return clock;
    }

    /// <summary>
    /// T is inferred from the request, so a test gets the response type that belongs to it.
    /// ParseResponse receives only the detail element, without any envelope around it.
    /// </summary>
    private static T Read<T>(ActionRequest<T> request, string detail) where T : ActionResponse =>
        (T)request.ParseResponse(JsonSerializer.Deserialize<JsonElement>(detail));
}
