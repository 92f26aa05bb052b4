using Microsoft.Extensions.Logging.Abstractions;
using Ostrel.Logic.Definitions;
using Ostrel.Server.Content;
using Ostrel.Server.Friends;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Balance;

/// <summary>
/// The first battles of new players in the arena, against the opponents that the game's own server finds for them. They come
/// with what the map has given them until it opens, and raise whatever cards they can.
/// </summary>
internal static class ArenaReport
{
    private const int BattlesEach = 10;

    public static void Print(Data data, string contentFolder, int players)
    {
        var world = World.Load(contentFolder);
        var results = new List<Result[]>();
        var trophies = new List<int>();
        for (var i = 0; i < players; i++)
        {
            // Each is alone among made-up players, as on a machine of his own.
            var folder = Directory.CreateTempSubdirectory("ostrel-arena-").FullName;
            using (var store = GameStore.Open(folder, NullLogger.Instance, FriendsTables.All))
            {
                var clock = new SimulatedClock(DateTimeOffset.UtcNow.Date);
                var player = new SimulatedPlayer(data, new BatchDesk(store, world, clock, NullLogger.Instance), clock);
                player.PlayMapUntilArenaOpens();
                results.Add([.. Enumerable.Range(0, BattlesEach).Select(battle => player.FightInArena(i * BattlesEach + battle))]);
                trophies.Add(player.Trophies);
            }

            Directory.Delete(folder, recursive: true);
        }

        Console.WriteLine("| battle | won |\n|---|---|");
        for (var battle = 0; battle < BattlesEach; battle++)
            Console.WriteLine($"| {battle + 1} | {results.Average(row => (int)row[battle] * 50.0):0} % |");
        Console.WriteLine($"\n{results.SelectMany(row => row).Average(result => (int)result * 50.0):0} % of all; then they have {trophies.Average():0} trophies.");
    }
}
