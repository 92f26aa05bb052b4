namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>
/// Spawns a scripted opponent's cards on a schedule, without energy or buttons. Each card comes again after its own interval.
/// </summary>
public sealed class PressureAI(ComponentLookup lookup, IEntityFactory factory, int character, List<UnitStats> team)
{
    /// <summary>Cards with an interval up to this many milliseconds do not come.</summary>
    private const int MinFrequency = 30;

    private readonly PressureAIUnit[] units = [.. team.Select(stats => new PressureAIUnit(stats))];
    private int timeElapsed;

    /// <summary>Cards come the more often, the higher the pressure and their ratio and the lower their power.</summary>
    public void SetPressure(int time, float pressure, List<float> ratios, List<bool> immediate)
    {
        for (var i = 0; i < units.Length; i++)
        {
            var ratio = ratios.ElementAtOrDefault(i);
            var spawns = pressure > 0 && ratio > 0;
            units[i].Frequency = spawns ? (int)(units[i].Stats.AICooldown / pressure / ratio) : 0;
            Schedule(units[i], time, spawns && immediate.ElementAtOrDefault(i));
        }
    }

    /// <param name="intervals">In seconds.</param>
    public void SetDirectSpawns(int time, List<float> intervals, List<bool> immediate)
    {
        for (var i = 0; i < units.Length; i++)
        {
            units[i].Frequency = (int)(intervals.ElementAtOrDefault(i) * 1000);
            Schedule(units[i], time, immediate.ElementAtOrDefault(i));
        }
    }

    public void Update(int frameTime)
    {
        timeElapsed += frameTime;
        foreach (var unit in units)
        {
            if (unit.NextSpawn >= timeElapsed || !lookup.Manager.CanCreateUnit)
                continue;
            Spawn(unit.Stats);
            Schedule(unit, timeElapsed, immediate: false);
        }
    }

    private static void Schedule(PressureAIUnit unit, int time, bool immediate) => unit.NextSpawn =
        immediate ? time + 1 :
        unit.Frequency > MinFrequency ? time + unit.Frequency :
        PressureAIUnit.Never;

    private void Spawn(UnitStats stats)
    {
        if (stats is { EffectOnly: true, EffectStats: { } effect })
        {
            factory.CreateEffect(character, FindTarget(effect), effect);
            lookup.Animation.StartStateTransition(character, AnimationStates.CharacterCast);
        }
        else
        {
            factory.CreateUnit(character, stats);
            lookup.Animation.StartStateTransition(character, AnimationStates.CharacterSummon);
        }
    }

    /// <summary>The foremost of the side that the effect is meant for.</summary>
    private int FindTarget(EffectStats effect)
    {
        var opponentsOf = effect.Friendly ? Tools.FlipSide(lookup.Team[character]) : lookup.Team[character];
        return lookup.TargetMemory.NearestTargetFor(opponentsOf, lookup.Position[lookup.GetPlayer(opponentsOf)], targetableOnly: true, filter: null);
    }

    private sealed class PressureAIUnit(UnitStats stats)
    {
        public const int Never = int.MaxValue;

        public UnitStats Stats { get; } = stats;

        /// <summary>Milliseconds between two spawns.</summary>
        public int Frequency { get; set; }

        public int NextSpawn { get; set; } = Never;
    }
}
