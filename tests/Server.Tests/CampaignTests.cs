/*
 * Plays the campaign against a freshly started server and checks what it pays, refuses and opens.
 * In each test a new player sends a start request and then a finish request with a battle record,
 * and the server decides from that record whether the mission was won. Requests that must fail go
 * through RefusedAsync, the others through AskAsync, and the player's profile is read after the
 * replies to see what they changed. The order of calls matters: a mission opens only after the one
 * before it, and a chapter closes only after its missions.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

public sealed class CampaignTests
{
    private const string First = Globals.FirstMissionId;
    private const string Second = "l01_t01_pve02";

    [Fact]
    public async Task A_won_mission_pays_out_once_and_opens_the_next()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // Numbers taken before the battle, because the gains are checked further down as
        // differences against the same profile.
        var (coins, kills) = (player.Profile.Property!.Soft, player.Profile.Progress!.MinionsKilled);
        // The same request goes through at the end of the test, so only the victory in between can
        // have opened the mission.
        await player.RefusedAsync(new StartMissionRequest(Second, 0, true));

        var start = await player.AskAsync(new StartMissionRequest(First, 0, true));
        Assert.Equal(First, start.MissionTemplate);
        Assert.True(start.EnvSetup.Length >= 17);

        // Older games let a click through their loading screen, which opens the arena.
        await player.AskAsync(new GetPvpCandidateRequest(Globals.FIRST_ARENA, false, null, false, false));
        var finish = await player.AskAsync(new FinishMissionRequest(First, Records.Won("Orc1", "Orc1"), true));

        Assert.True(finish.Reward!.Soft > 0);
        Assert.NotEmpty(finish.Reward.Units);
        Assert.Equal(coins + finish.Reward.Soft, player.Profile.Property.Soft);
        // Units maps a card's type to the copies won. The player may have owned some before, hence
        // "at least": 3 owned and 2 won make 5, which passes.
        Assert.All(finish.Reward.Units, won => Assert.Contains(player.Profile.Units!.All, card => card.TypeId == won.Key && card.Count >= won.Value));
        Assert.Contains(player.Profile.Progress.Records, won => won.MissionId == First);
        Assert.Equal(kills + 2, player.Profile.Progress.MinionsKilled);

        // The mission was finished once and not started again, so a second finish has nothing to
        // close and cannot pay again.
        await player.RefusedAsync(new FinishMissionRequest(First, Records.Won(), true));
        await player.AskAsync(new StartMissionRequest(Second, 0, true));
    }

    /// <summary>
    /// The text says what is wrong with the record and is shown when the assertion on the reward
    /// fails. Several rows take a won record and spoil one thing in it. In the row about time, a
    /// spawn without a time stands in front and the other events move 600,000 later, so that the
    /// record covers more time than has passed on the server since the start.
    /// </summary>
    public static TheoryData<string, MissionRecordData> RecordsThatWinNothing => new()
    {
        { "lost", Records.Lost() },
        { "empty", new MissionRecordData() },
        { "a card that is not in the deck", Records.Won().With(MissionRecordEventTypes.CardUsed, CombatSide.Player, "Queen1") },
        { "beaten at once", new MissionRecordData { Events = [new() { EventType = MissionRecordEventTypes.PlayerDeath, Side = CombatSide.Enemy, Entity = 2 }] } },
        { "beaten without a blow", new MissionRecordData { Events = [.. Records.Won().Events.Where(happened => happened.EventType != MissionRecordEventTypes.HealthDamage)] } },
        { "a blow that no card strikes", Records.Won().With(MissionRecordEventTypes.HealthDamage, CombatSide.Enemy, "1000000", entity: 2) },
        { "more time than there was", new MissionRecordData { Events = [new() { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Enemy, Entity = 2 }, .. Records.Won().Events.Select(happened => { happened.Time += 600_000; return happened; })] } },
        { "time runs backwards", new MissionRecordData { Events = [.. Records.Won().Events.AsEnumerable().Reverse()] } },
        { "quit", Records.Won().With(MissionRecordEventTypes.PlayerQuits, CombatSide.Player).Without(1) },
    };

    [Theory, MemberData(nameof(RecordsThatWinNothing))]
    public async Task Who_won_is_read_from_the_record(string why, MissionRecordData record)
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var before = player.Profile.Property;

        await player.AskAsync(new StartMissionRequest(First, 0, true));
        // A record that wins nothing is still answered and not refused. The missing reward is the
        // sign of defeat, and no entry is added to the player's records.
        var finish = await player.AskAsync(new FinishMissionRequest(First, record, true));

        Assert.True(finish.Reward is null, why);
        Assert.Equal(before, player.Profile.Property);
        Assert.Empty(player.Profile.Progress!.Records);
    }

    [Fact]
    public async Task The_whole_campaign_can_be_won_chapter_by_chapter()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var world = await server.WorldAsync();
        // Chapters count from 1 but MapProgress from 0, so the entry at index "chapter" belongs to
        // the chapter after the current one.
        var chapters = world.MapProgress.Count;

        for (var chapter = 1; chapter <= chapters; chapter++)
        {
            Assert.Equal(chapter, player.Profile.Progress!.MapLeague);
            await player.RefusedAsync(new FinishMapLeagueRequest());
            // Tier comes before order, since the missions of one tier must be won before the
            // region moves on to the next.
            foreach (var mission in world.Missions.Values.Where(mission => mission.League == chapter).OrderBy(mission => (mission.Tier, mission.Order)))
            {
                // Camps are left out of this check. For the others the region must already have
                // reached their tier through the victories before them.
                if (mission.MissionType != MissionTypes.MapCamp)
                    Assert.Equal(mission.Tier, player.Profile.Progress.MapRegion);
                if (mission.MissionType == MissionTypes.MapPvp)
                {
                    // A duel on the map needs its opponent before it is started. With a TeamPower
                    // of 100 and a MaxTeamPower of 120, anything from 70 to 132 is accepted.
                    var candidate = (await player.AskAsync(new GetPvpCandidateRequest(world.Globals.MapArena, false, mission.Id, true, false))).Candidate!;
                    // With the few cards that the first opponents have, a deck cannot come closer.
                    Assert.InRange(candidate.TeamPower, mission.TeamPower * 0.7, mission.MaxTeamPower * 1.1);
                }
                await player.AskAsync(new StartMissionRequest(mission.Id, 0, mission.MissionType != MissionTypes.MapPvp));
                Assert.NotNull((await player.AskAsync(new FinishMissionRequest(mission.Id, Records.Won(), true))).Reward);
            }
            // The next chapter can ask for a league in the first arena. Until it is reached the
            // chapter cannot be closed, so the player fights on. After the last chapter there is
            // no next entry, the demand is 0 and the loop does not run.
            for (var asked = world.MapProgress.ElementAtOrDefault(chapter)?[0].UnlockedInLeague ?? 0; player.Match.LeagueIndexes.GetValueOrDefault(Globals.FIRST_ARENA) < asked;)
            {
                await player.RefusedAsync(new FinishMapLeagueRequest());
                await player.FightAsync(Records.Won());
            }
            Assert.True((await player.AskAsync(new FinishMapLeagueRequest())).Reward.HasReward);
        }

        Assert.Equal(chapters, player.Profile.Progress!.LeaguesFinished);
        // After the last chapter the map stays where it is and does not move to a chapter that
        // does not exist.
        Assert.Equal(chapters, player.Profile.Progress.MapLeague);
        await player.RefusedAsync(new FinishMapLeagueRequest());
    }

    [Fact]
    public async Task A_tester_who_opens_everything_has_the_last_battle_left()
    {
        await using var server = await TestServer.StartAsync(cheats: true);
        var player = await TestPlayer.BeginAsync(server);
        var world = await server.WorldAsync();
        var (letters, last) = (player.Profile.Inbox!.Messages.Count, world.Missions[world.MapLeagueRewards[^1].LastMission]);

        // Asked twice on purpose: the second time must neither push the map past the last battle
        // nor leave more letters in the inbox.
        await player.AskAsync(new ApplyCheatRequest(true, null, null, 0));
        await player.AskAsync(new ApplyCheatRequest(true, null, null, 0));
        await player.BootAsync();
        Assert.Equal((last.League, last.Tier), (player.Profile.Progress!.MapLeague, player.Profile.Progress.MapRegion));
        Assert.Equal(letters, player.Profile.Inbox.Messages.Count);

        await player.RefusedAsync(new FinishMapLeagueRequest());
        await player.AskAsync(new StartMissionRequest(last.Id, 0, true));
        // The record is made from the health of the enemy's team, so that the damage in it fits
        // this opponent.
        Assert.NotNull((await player.AskAsync(new FinishMissionRequest(last.Id, BattleCheats.RecordVictory(last.EnemyTeam!.Health), true))).Reward);
        await player.AskAsync(new FinishMapLeagueRequest());
    }
}
