using System.Globalization;
using Ostrel.Logic.Battle.Rules;
using static Ostrel.Logic.Battle.Engine.MissionRecordEventTypes;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Shortcuts for whoever tests the game. What they do is recorded as if it had been fought for.</summary>
public static class BattleCheats
{
    private const int MoreHp = 10_000;

    /// <summary>One blow of many: the server believes in no single one that fells an avatar.</summary>
    private const int Blow = 20;

    /// <summary>What would be left of a battle that nobody has fought: the opponent's avatar takes blows until it falls.</summary>
    /// <param name="health">Of the avatar.</param>
    public static MissionRecordData RecordVictory(int health)
    {
        return new() { Events = [Happens(PlayerSpawn, health), .. Enumerable.Repeat(Happens(HealthDamage, Blow), health / Blow + 1), Happens(PlayerDeath, 0)] };

        static MissionRecordEvent Happens(MissionRecordEventTypes what, int value) =>
            new() { Time = MissionRecordData.ShortestVictory, EventType = what, Side = CombatSide.Enemy, Value = value.ToString(CultureInfo.InvariantCulture) };
    }

    extension(BattleLogic logic)
    {
        /// <summary>The opponent's avatar falls.</summary>
        public void WinGame()
        {
            var (avatar, health) = (logic.OpposingCharacter, logic.Lookup.Health);
            logic.Lookup.Character[avatar].Untouchable = false;
            var context = new Now(logic);
            while (!logic.GameOver && health.Has(avatar))
            {
                var before = health[avatar];
                logic.Lookup.StatusManager.RemoveStatus(avatar, UnitStatuses.Invulnerable);
                logic.Hits.DamageApplicator.ReduceHealth(context, -1, avatar, Blow, skipSkills: true, spellSource: false);
                if (health.Has(avatar) && health[avatar] >= before) return;
            }
        }

        public void KillAllUnits()
        {
            logic.KillAllTeamUnits(player: true);
            logic.KillAllTeamUnits(player: false);
        }

        /// <param name="player">Those of the player, or else his opponent's.</param>
        public void KillAllTeamUnits(bool player)
        {
            var lookup = logic.Lookup;
            var side = lookup.Team[player ? logic.LocalCharacter : logic.OpposingCharacter];
            var units = new List<int>();
            logic.Manager.RunOn(lookup.Stats.Id | lookup.Health.Id | lookup.Visual.Id, 0, units.Add);
            foreach (var unit in units)
            {
                if (lookup.IsUnit(unit) && lookup.Team[unit] == side) logic.Hits.DamageApplicator.CheatKillUnit(unit);
            }
        }

        public void GiveMoreHp() => logic.Lookup.Health[logic.LocalCharacter] += MoreHp;

        public void GiveEnemyMoreHp() => logic.Lookup.Health[logic.OpposingCharacter] += MoreHp;
    }

    private sealed class Now(BattleLogic logic) : IRunContext
    {
        public int FrameTime => BattleLogic.FRAME_LIMIT_MS;

        public int TotalTime => logic.PlayTime;

        public EntityManager Manager => logic.Manager;
    }
}
