/*
 * Plays the arena on a test server: who stands in its leagues, what a season and a chest pay, and
 * whom a player meets. Each test starts a server and a player of its own. Where time matters, the
 * test moves the server's clock and sends a request afterwards, then reads the result from the
 * reply or from the player's profile. Local functions repeat the steps that a test needs several
 * times.
 */
using Ostrel.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;

namespace Ostrel.Server.Tests;

public sealed class ArenaTests
{
    private const string Arena = Globals.FIRST_ARENA;

    /// <summary>
    /// Looks at the leagues, lets 40 days go by and looks again. Which people move is not fixed, so
    /// the checks after the head count ask only that somebody is new, somebody rose, somebody fell
    /// and somebody changed his body.
    /// </summary>
    [Fact]
    public async Task Every_league_has_its_people_and_they_live_on()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var leagues = (await server.WorldAsync()).Leagues[Arena].Count;
        var before = await LookAsync();
        // One day at a time with a request each, not a single leap of 40 days.
        for (var day = 0; day < 40; day++)
        {
            server.Clock.Advance(TimeSpan.FromDays(1));
            await player.AskAsync(new RefreshRequest());
        }

        var after = await LookAsync();
        Assert.All(before.Concat(after), people => Assert.True(people.Count >= 15, $"{people.Count}"));
        // ToDictionary throws on a repeated key, so this also demands that nobody stands in two
        // leagues at once.
        var old = before.SelectMany(people => people).ToDictionary(person => person.Id!);
        // Those seen both times, in whichever league they are now.
        var same = after.SelectMany(people => people).Where(person => old.ContainsKey(person.Id!)).ToList();
        Assert.Contains(after.SelectMany(people => people), person => !old.ContainsKey(person.Id!));
        Assert.Contains(same, person => person.Trophies > old[person.Id!].Trophies + 50);
        Assert.Contains(same, person => person.Trophies < old[person.Id!].Trophies - 50);
        Assert.Contains(same, person => person.Customization.BodyId != old[person.Id!].Customization.BodyId);

        async Task<List<List<GetLeaderboardResponse.Record>>> LookAsync()
        {
            var boards = new List<List<GetLeaderboardResponse.Record>>();
            for (var league = 0; league < leagues; league++)
                boards.Add((await player.AskAsync(new GetLeaderboardRequest(Arena, LeaderboardTypes.League, league, null, false))).Records);
            return boards;
        }
    }

    /// <summary>
    /// Without a battle 30 days bring no prize. After one victory 28 days bring the first, one day
    /// more nothing new, and another 28 the second.
    /// </summary>
    [Fact]
    public async Task A_season_pays_each_player_once_for_his_place()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        Assert.Empty(await PrizesAfterAsync(days: 30));
        await player.FightAsync(Records.Won());
        var prize = Assert.Single(await PrizesAfterAsync(days: 28));
        Assert.True(prize.Reward is { Soft: > 0, Hard: > 0 });
        Assert.Equal("1", prize.Params[3]);
        Assert.Single(await PrizesAfterAsync(days: 1));
        Assert.Equal(2, (await PrizesAfterAsync(days: 28)).Count);

        // A machine with an empty battery begins long before the first season.
        await server.RestartAsync(DateTimeOffset.UnixEpoch);
        await player.BootAsync();
        // Still the same two letters: a clock that fell back pays no season again.
        Assert.Equal(2, (await PrizesAfterAsync(days: 1)).Count);

        // Returns the letters in the box, old ones included, so the counts above add up instead of
        // starting afresh.
        async Task<List<LocalizedMessage>> PrizesAfterAsync(int days)
        {
            server.Clock.Advance(TimeSpan.FromDays(days));
            await player.AskAsync(new RefreshRequest());
            return [.. player.Profile.Inbox!.Messages.Values.OfType<LocalizedMessage>()];
        }
    }

    [Fact]
    public async Task A_chest_holds_twice_the_coins_while_the_booster_runs()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // Which booster comes is not in the test's hands, so time goes on in half days until the
        // wanted one is there. The battle has to wait for it.
        while (!player.Profile.LiveOpsEvents!.AssignedBoosters.Exists(booster => booster.BoosterType == LiveOpsBooster.BoosterTypes.ARENA_GOLD))
        {
            server.Clock.Advance(TimeSpan.FromHours(12));
            await player.AskAsync(new RefreshRequest());
        }

        await player.FightAsync(Records.Won());
        var slot = Assert.Single(player.Profile.Property!.ChestSlots!);
        var chest = (await server.WorldAsync()).SlotChests[slot.ChestId!];
        var opened = await player.AskAsync(new OpenChestRequest(slot.SlotId, true));
        // A chest of 10 to 20 coins must now give 20 to 40.
        Assert.InRange(opened.Reward.Soft, 2 * chest.MinSC, 2 * chest.MaxSC);
    }

    [Fact]
    public async Task Opponents_are_as_successful_as_the_player_and_stay_until_they_were_fought()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // The strength of the player's first team with its cards at level 1, as the measure for
        // the opponents below.
        var power = World.Load(ContentFolder.OfProgram.Root).Data.Utils.CalculateTeamPowerOrsk(player.Profile.Units!.Teams[0].Select(static slot => new PublicUnit { Id = slot.Id, Level = 1 }));
        for (var battle = 0; battle < 12; battle++)
        {
            var candidate = await FindAsync();
            Assert.InRange(candidate.LastKnownTrophies[Arena], Trophies() - 150, Trophies() + 150);
            // Asking again without a battle must bring the same opponent; otherwise a player could
            // go on asking until he likes one.
            Assert.Equal(candidate.Key, (await FindAsync()).Key);

            // He climbs without better cards. A single level of a card may be too much.
            Assert.InRange(candidate.TeamPower, 1, power * 1.25);

            // The very first one is a beginner, too.
            Assert.Equal(battle == 0, candidate.Units.Count < CardTeams.MaxInTeam);
            // The battle ends this opponent's stay, and the victory raises the trophies that the
            // range above follows.
            await player.FightAsync(Records.Won());
        }

        // Whoever leaves in the middle of a battle has lost it, whether he looks for the next opponent or begins anew.
        var lost = 0;
        // Both ways back must cost trophies. The variable lost is overwritten each time, so it
        // ends with the loss of the second way, the start of the game, and that is the number the
        // letter must give.
        foreach (var comeBack in (Func<Task>[])[FindAsync, player.BootAsync])
        {
            await FindAsync();
            var had = Trophies();
            await player.AskAsync(new StartPvpMissionRequest(Arena, 0));
            await comeBack();
            Assert.True(Trophies() < had);
            lost = had - Trophies();
        }

        // In the menu he sees the trophies fall. After a start he reads of it, once.
        await player.BootAsync();
        // The second start in a row must not add a letter, and the loss that showed during the
        // search has none.
        var letter = Assert.Single(player.Profile.Inbox!.Messages.Values.OfType<LocalizedMessage>(), static letter => letter.Text == "STR_ARENA_LEFT");
        Assert.Equal(["param1", $"{lost}"], letter.Params);

        // Gives 0 as long as the arena has no entry yet.
        int Trophies() => player.Match.Trophies.GetValueOrDefault(Arena);

        async Task<UserInfo> FindAsync() => (await player.AskAsync(new GetPvpCandidateRequest(Arena, false, null, false, false))).Candidate!;
    }

    [Fact]
    public async Task After_three_defeats_in_a_row_the_next_opponent_is_weak()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // Twelve victories lead the player away from the beginner whom he meets first, so that the
        // figures below compare ordinary opponents.
        for (var battle = 0; battle < 12; battle++)
            await player.FightAsync(Records.Won());
        var (usual, weak) = (0, 0);
        // The opponent after three defeats is met in the fourth battle, and winning it ends the
        // run, so each round starts anew.
        for (var round = 0; round < 4; round++)
        {
            for (var battle = 0; battle < 3; battle++)
                usual += (await player.FightAsync(Records.Lost())).TeamPower;
            weak += (await player.FightAsync(Records.Won())).TeamPower;
        }

        // usual sums twelve battles and weak four, hence the division by 3. With usual at 1200,
        // weak must stay below 360.
        Assert.True(weak < 0.9 * usual / 3, $"{weak} {usual / 3}");
    }
}
