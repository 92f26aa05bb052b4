/*
 * Checks the calendar of events against the game's definitions, and then how a player enters an
 * event, stands on its board and passes from one phase to the next. The calendar is read straight
 * from the server's content, while the other tests go through requests to a started server. Those
 * advance the server's clock themselves, since phases depend on it.
 */
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;

namespace Ostrel.Server.Tests;

/// <summary>What the calendar holds, and how players stand in its events.</summary>
public sealed class SeasonTests
{
    [Fact]
    public async Task Something_is_on_at_every_hour_of_a_year_and_each_type_takes_turns()
    {
        await using var server = await TestServer.StartAsync();
        var world = await server.WorldAsync();
        var events = ServerContent.Load(new ServerOptions { DataFolder = "" }.ContentFolder).Calendar.Events;
        var begin = new DateTimeOffset(2027, 1, 1, 0, 0, 0, TimeSpan.Zero);
        // 366 days make 8784 hours, so a leap year would be covered too.
        for (var hour = 0; hour < 366 * 24; hour++)
        {
            var time = begin.AddHours(hour);
            // The remainder is the time since the entry's latest start. With a start every 48
            // hours and a run of 24, hour 50 gives 2 and is on, while hour 30 is not.
            Assert.True(events.Exists(entry => (time - entry.First).TotalHours % entry.EveryHours < entry.RunHours), $"Nothing is on at {time:u}");
        }

        // An event that is not named here never takes place.
        Assert.Equal(world.LiveOpsEvents.Keys.Order(), events.Select(static entry => entry.Event).Order());
        Assert.All(events.CountBy(entry => world.LiveOpsEvents[entry.Event].EventType), static type => Assert.True(type.Value >= 2, $"{type.Key} has no other to take turns with"));
    }

    [Fact]
    public async Task Who_has_no_points_has_no_place()
    {
        await using var server = await TestServer.StartAsync();
        server.Clock.Advance(TimeSpan.FromDays(5));
        var player = await TestPlayer.BeginAsync(server);
        // The "or" belongs to the pattern after "is", so READY is demanded of both events.
        var id = player.Profile.LiveOpsEvents!.ActiveEvents!.First(running => running.Status == ActiveLiveOpsEvent.Statuses.READY && running.Id is "event_pinata" or "event_pillows").Id!;
        await player.AskAsync(new EnterLiveOpsEventRequest(id));
        var board = await player.AskAsync(new GetLeaderboardRequest(null, LeaderboardTypes.LiveOps, 0, id, false));
        // Position 0 means no place. The board must still have records, or the missing player
        // would prove nothing.
        Assert.Equal(0, board.PlayersPosition);
        Assert.NotEmpty(board.Records);
        Assert.DoesNotContain(board.Records, record => record.Key == player.Key);
    }

    [Fact]
    public async Task The_next_phase_is_neither_fought_nor_bought_before_its_time()
    {
        const string bakery = "event_bakery";
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new EnterLiveOpsEventRequest(bakery));
        var gate = player.Profile.LiveOpsEvents!.ActiveEvents!.Find(static running => running.Id == bakery)!.Phases[0];
        // Each round earns one step and claims its reward, the first four by fighting and any
        // further ones by skipping, until the phase's limit is reached.
        for (var step = 0; step < gate.PointsLimit; step++)
        {
            if (step < 4)
            {
                await player.AskAsync(new StartEventMissionRequest(bakery, 0));
                server.Clock.Advance(TimeSpan.FromMinutes(3));
                await player.AskAsync(new FinishEventMissionRequest(bakery, Records.Won()));
            }
            else
            {
                await player.AskAsync(new SkipLiveOpsStepRequest(bakery));
            }

            await player.AskAsync(new ClaimLiveOpsRewardRequest(bakery));
        }

        // With the limit reached, both ways onward are refused; a day later the same skip is
        // accepted.
        await player.RefusedAsync(new StartEventMissionRequest(bakery, 0));
        await player.RefusedAsync(new SkipLiveOpsStepRequest(bakery));
        server.Clock.Advance(TimeSpan.FromDays(1));
        await player.AskAsync(new SkipLiveOpsStepRequest(bakery));
    }
}
