/*
 * Checks that a PreBattleModel draws repeatable random numbers from its seed, and which fields of
 * the versus screen or of an event reach the battle in the different modes.
 */
using Ostrel.Game.Battle;

namespace Ostrel.Game.Tests.Battle;

public class PreBattleModelTests
{
    private static readonly UserInfo Rival = new() { Key = "rival" };

    [Fact]
    public void The_same_seed_gives_the_same_battle_and_a_new_one_starts_anew()
    {
        var (one, other) = (new PreBattleModel { Seed = 42 }, new PreBattleModel { Seed = 42 });
        Assert.Equal(Draw(one), Draw(other));
        // Setting the same seed again must start the sequence over; otherwise the model would go
        // on with its sixth number and differ from a new one.
        one.Seed = 42;
        Assert.Equal(Draw(one), Draw(new PreBattleModel { Seed = 42 }));

        static string Draw(PreBattleModel model) => string.Join(' ', Enumerable.Range(0, 5).Select(_ => model.BattleRandom.Next(1000)));
    }

    [Fact]
    public void What_is_known_of_the_players_goes_into_battles_between_them()
    {
        // Without IsPvp or SyncPvp the battle is against the computer, so arena, opponent and side
        // are dropped although they were given.
        var mission = PreBattleModel.CreateFromVersusScreenModel(new() { MissionId = "m", Arena = "Map", Opponent = Rival, AsEnemyPlayer = true, Seed = 42 });
        Assert.Equal((BattleModes.Pve, "m", "", null, false), (mission.Mode, mission.MissionId, mission.Arena, mission.Opponent, mission.AsEnemyPlayer));

        var arena = PreBattleModel.CreateFromVersusScreenModel(new() { IsPvp = true, Arena = "arena", Opponent = Rival, Seed = 42 });
        Assert.Equal((BattleModes.Pvp, "arena", Rival, 42), (arena.Mode, arena.Arena, arena.Opponent, arena.Seed));

        // Both clients of a battle in real time have to build the same one.
        var live = PreBattleModel.CreateFromVersusScreenModel(new() { SyncPvp = true, Arena = "arena", Opponent = Rival, Seed = 42, AsEnemyPlayer = true });
        // SyncPvp chooses the mode without IsPvp, and here AsEnemyPlayer is kept, unlike in the
        // mission above.
        Assert.Equal((BattleModes.Sync, "arena", Rival, 42, true), (live.Mode, live.Arena, live.Opponent, live.Seed, live.AsEnemyPlayer));

        // An event is also Pve, yet it keeps its arena, which a mission loses.
        var race = PreBattleModel.CreateForEvent(new() { EventId = "race", Arena = "Event", MissionId = "m" });
        Assert.Equal((BattleModes.Pve, "Event", "race"), (race.Mode, race.Arena, race.EventId));
    }
}
