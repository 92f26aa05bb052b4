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
        for (var hour = 0; hour < 366 * 24; hour++)
        {
            var time = begin.AddHours(hour);
            Assert.True(events.Exists(entry => (time - entry.First).TotalHours % entry.EveryHours < entry.RunHours), $"Nothing is on at {time:u}");
        }

        var types = events.CountBy(entry => world.LiveOpsEvents[entry.Event].EventType).ToDictionary();
        Assert.Equal(4, types.Count);
        Assert.All(types.Values, count => Assert.True(count >= 2));
    }

    [Fact]
    public async Task Who_has_no_points_has_no_place()
    {
        await using var server = await TestServer.StartAsync();
        server.Clock.Advance(TimeSpan.FromDays(5));
        var player = await TestPlayer.BeginAsync(server);
        var id = player.Profile.LiveOpsEvents!.ActiveEvents!.First(running => running.Status == ActiveLiveOpsEvent.Statuses.READY && running.Id is "event_pinata" or "event_pillows").Id!;
        await player.AskAsync(new EnterLiveOpsEventRequest(id));
        var board = await player.AskAsync(new GetLeaderboardRequest(null, LeaderboardTypes.LiveOps, 0, id, false));
        Assert.Equal(0, board.PlayersPosition);
        Assert.NotEmpty(board.Records);
        Assert.DoesNotContain(board.Records, record => record.Key == player.Key);
    }
}
