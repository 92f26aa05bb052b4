/*
 * Builds the battle records that other tests hand in as finished missions. Won and Lost get a
 * complete record from Fought, and With and Without then change that same record and return it, so
 * calls can be chained.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Server.Tests;

/// <summary>Short battle records, as the game writes them.</summary>
internal static class Records
{
    public static MissionRecordData Won(params string[] killed) => Fought(CombatSide.Enemy, killed);

    public static MissionRecordData Lost() => Fought(CombatSide.Player, []);

    public static MissionRecordData With(this MissionRecordData record, MissionRecordEventTypes type, CombatSide side, string value = "", string value2 = "", int entity = 50)
    {
        // The new event goes in before the last one and takes its time, so the death that ends the
        // battle stays last. Won("a", "b") thus ends with a, b and the enemy's death, all at
        // 60,000. The record must already hold an event.
        record.Events.Insert(record.Events.Count - 1, new MissionRecordEvent { Time = record.Events[^1].Time, EventType = type, Side = side, Value = value, Value2 = value2, Entity = entity });
        return record;
    }

    private static MissionRecordData Fought(CombatSide loser, string[] killed)
    {
        var record = new MissionRecordData();
        record.Events.Add(new MissionRecordEvent { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Player, Entity = 1, Value = "100" });
        record.Events.Add(new MissionRecordEvent { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Enemy, Entity = 2, Value = "100" });
        if (loser == CombatSide.Enemy)
        {
            // Thirty hits of 1000 fall from 30,000 to 59,000, before the death at 60,000; a lost
            // battle has none.
            for (var hit = 0; hit < 30; hit++)
                record.Events.Add(new MissionRecordEvent { Time = 30_000 + 1000 * hit, EventType = MissionRecordEventTypes.HealthDamage, Side = CombatSide.Enemy, Entity = 2, Value = "1000" });
        }
        record.Events.Add(new MissionRecordEvent { Time = 60_000, EventType = MissionRecordEventTypes.PlayerDeath, Side = loser, Entity = loser == CombatSide.Player ? 1 : 2 });
        foreach (var unit in killed)
            record.With(MissionRecordEventTypes.UnitDeath, CombatSide.Enemy, unit);
        return record;
    }

    /// <summary>Without the last events.</summary>
    public static MissionRecordData Without(this MissionRecordData record, int last)
    {
        // Without(1) on a fresh record takes away the deciding death; a number above the count of
        // events throws.
        record.Events.RemoveRange(record.Events.Count - last, last);
        return record;
    }
}
