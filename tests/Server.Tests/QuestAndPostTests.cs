/*
 * Checks, against a started server, that a letter pays out once, that the opening missions
 * complete their quest and leave an invitation to the arena, and that daily quests are renewed. A
 * test starts its own server, lets a player begin on it, sends requests and then reads
 * player.Profile, which has to follow what the server answered. Tests share no state, and days
 * pass by advancing the server's clock.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

public sealed class QuestAndPostTests
{
    [Fact]
    public async Task What_lies_in_a_letter_is_paid_when_it_is_put_away_and_never_again()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var letter = player.Profile.Inbox!.Messages.Values.OfType<DefaultTextMessage>().First(static letter => letter.Reward is not null);
        var coins = player.Profile.Property!.Soft;
        // The same id stands twice in one request, yet one reward is expected: a letter with 100
        // coins pays 100, not 200.
        Assert.Equal(letter.Reward!.Soft, (await player.AskAsync(new DeleteInboxMessagesRequest([letter.Id, letter.Id]))).Reward.Soft);
        // A letter already put away and an id that the box does not hold are both accepted, but
        // they bring nothing.
        Assert.False((await player.AskAsync(new DeleteInboxMessagesRequest([letter.Id, 999]))).Reward.HasReward);
        await player.BootAsync();
        Assert.Equal((coins + letter.Reward.Soft, false), (player.Profile.Property.Soft, player.Profile.Inbox.Messages.ContainsKey(letter.Id)));
    }

    [Fact]
    public async Task Nobody_is_sent_to_the_tailor_or_the_arena_who_has_been_there()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var world = await server.WorldAsync();
        await player.AskAsync(new UpdateUserAvatarRequest("", null, new Dictionary<string, string> { ["shorts"] = "green_shorts" }));
        // Missions are played by their Order, so that each is started after those before it.
        foreach (var mission in world.Missions.Values.Where(static mission => mission is { League: 1, Tier: 1, MissionType: not MissionTypes.MapCamp }).OrderBy(static mission => mission.Order))
        {
            // For a fight against another player, a candidate is asked for before the mission is
            // started.
            if (mission.MissionType == MissionTypes.MapPvp)
                await player.AskAsync(new GetPvpCandidateRequest(world.Globals.MapArena, false, mission.Id, true, false));
            await player.AskAsync(new StartMissionRequest(mission.Id, 0, mission.MissionType != MissionTypes.MapPvp));
            await player.AskAsync(new FinishMissionRequest(mission.Id, Records.Won(), true));
        }
        Assert.Equal([1], player.Profile.QuestProgress!.Progress.Find(static quest => quest.QuestId == "Main_Look")!.Progress);
        Assert.Contains(player.Profile.Inbox!.Messages.Values, IsInvitation);
        await player.FightAsync(Records.Won());
        Assert.DoesNotContain(player.Profile.Inbox.Messages.Values, IsInvitation);

        static bool IsInvitation(BaseInboxMessage letter) => letter.Url == "qmr://openarena";
    }

    [Fact]
    public async Task Every_day_brings_another_quest_of_each_difficulty_whether_the_player_is_there_or_not()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var quests = (await server.WorldAsync()).Quests;
        for (var day = 0; day < 5; day++)
        {
            var renewed = player.Profile.QuestProgress!.Regeneration.Daily;
            // Today() builds a new list from the profile at every call, so this one keeps the old
            // quests while the profile moves on.
            var yesterday = Today();
            server.Clock.Advance(TimeSpan.FromDays(1));
            // Days 0, 2 and 4 are renewed by a refresh within the session, days 1 and 3 by a new
            // boot; both ways have to move the renewal time by exactly 86,400,000 milliseconds.
            if (day % 2 == 0) await player.AskAsync(new RefreshRequest());
            else await player.BootAsync();
            Assert.Equal(renewed + TimeSpan.FromDays(1).TotalMilliseconds, player.Profile.QuestProgress.Regeneration.Daily);
            Assert.Equal(["Easy", "Normal", "Hard"], Today().Select(static quest => quest.Category));
            Assert.Empty(Today().Intersect(yesterday));
        }

        List<QuestDefinition> Today() => [.. player.Profile.QuestProgress!.Progress.Select(running => quests[running.QuestId]).Where(static quest => quest.QuestType == "Daily")];
    }
}
