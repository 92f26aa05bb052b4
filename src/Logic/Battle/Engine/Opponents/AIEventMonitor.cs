using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Definitions.Ai;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>
/// Watches the battle for the transitions of a script's current state. Some are tested in every step, the first true one is taken;
/// the others fire when a unit appears or dies. The marks of damage and advance last for the whole battle, so each is only passed once.
/// </summary>
/// <param name="trigger">Takes the transition of the index.</param>
public sealed class AIEventMonitor(ComponentLookup lookup, BattleConfig config, ITargetMemory targets, DamageApplicator damage, Action<int> trigger)
{
    private const float NotGiven = 0.001f;

    private readonly List<string> unitList = config.Enemy.Team.ConvertAll(unit => unit.Id);

    /// <summary>By transition; none for those that fire by themselves.</summary>
    private readonly List<Func<int, bool>?> conditions = [];

    private readonly List<Action> cleanups = [];

    /// <summary>The lowest health, as a part of the maximum, that has fired.</summary>
    private float minimumHealthReached = 1;

    /// <summary>The farthest advance seen, from 0 at the own character to 1 at the other.</summary>
    private float maxDistanceReached;

    private bool firstPlayerUnitSpawned;
    private int timeAtReset;

    /// <summary>Counts the states entered: an event still reaches those who listened when it began, also when the first of them left the state.</summary>
    private int stateEntry;

    /// <summary>Forgets the last state's transitions and watches for the new one's.</summary>
    public void Configure(AIState state)
    {
        timeAtReset = 0;
        stateEntry++;
        foreach (var cleanup in cleanups)
            cleanup();
        cleanups.Clear();
        conditions.Clear();
        for (var i = 0; i < state.Transitions.Count; i++)
            conditions.Add(CreateCondition(state.Transitions[i], i));
    }

    public void Evaluate(int time)
    {
        if (timeAtReset == 0)
            timeAtReset = time;
        for (var i = 0; i < conditions.Count; i++)
        {
            if (conditions[i]?.Invoke(time) != true)
                continue;
            trigger(i);
            return;
        }
    }

    private Func<int, bool>? CreateCondition(ScriptedAITransition transition, int index)
    {
        var milliseconds = (int)(transition.Param * 1000);
        var threshold = Rounding.ToNearest(transition.Param);
        switch (transition.Event)
        {
            case ScriptedAIEvent.AIDamaged:
                return _ => IsDamaged(lookup.Logic.EnemyId, transition.Param);
            case ScriptedAIEvent.EnemyDamaged:
                return _ => IsDamaged(lookup.Logic.PlayerId, transition.Param);
            case ScriptedAIEvent.AIUnitReached:
                return _ => IsDistanceCrossed(CombatSide.Player, transition.Param);
            case ScriptedAIEvent.EnemyUnitReached:
                return _ => IsDistanceCrossed(CombatSide.Enemy, transition.Param);
            case ScriptedAIEvent.TimeElapsed or ScriptedAIEvent.GroupTimeElapsed:
                return time => time - timeAtReset > milliseconds;
            case ScriptedAIEvent.TotalTimeElapsed:
                return time => time > milliseconds;
            case ScriptedAIEvent.TotalDamageReceived:
                return _ => threshold <= damage.PlayerDamageCounter;
            case ScriptedAIEvent.HunterScoreReached:
                return _ => threshold <= damage.HunterScore;
            case ScriptedAIEvent.FirstEnemyUnitSpawned:
                WatchFirstUnit(index);
                return null;
            case ScriptedAIEvent.AIUnitKilled:
                WatchKills(CombatSide.Enemy, transition.Param, index);
                return null;
            case ScriptedAIEvent.EnemyUnitKilled:
                WatchKills(CombatSide.Player, transition.Param, index);
                return null;
            default:
                return null;
        }
    }

    private bool IsDamaged(int character, float param)
    {
        var ratio = (float)lookup.Health[character] / lookup.Character[character].Health;
        if (ratio >= (param > NotGiven ? param : 1) || ratio >= minimumHealthReached)
            return false;
        minimumHealthReached = ratio;
        return true;
    }

    /// <summary>Whether the foremost unit that the side can target has come so far.</summary>
    private bool IsDistanceCrossed(CombatSide searchingSide, float param)
    {
        var start = lookup.Position[lookup.GetPlayer(searchingSide)];
        if (!targets.IsTargetAvailableFor(searchingSide, start) || maxDistanceReached > param)
            return false;
        var position = targets.NearestTargetPosFor(searchingSide, start, targetableOnly: true);
        var fromLeft = (position + config.Level.Distance / 2) / config.Level.Distance;
        var progress = searchingSide == CombatSide.Player ? 1 - fromLeft : fromLeft;
        maxDistanceReached = Math.Max(maxDistanceReached, progress);
        return progress > param;
    }

    /// <summary>Fires for the first unit of the human's side, once in a battle.</summary>
    private void WatchFirstUnit(int index)
    {
        var entry = stateEntry;
        lookup.Stats.OnAdded += OnStatsAdded;
        cleanups.Add(() => lookup.Stats.OnAdded -= OnStatsAdded);

        void OnStatsAdded(int entity)
        {
            // Projectiles get the stats of their shooter, but have no health.
            if (entry != stateEntry || firstPlayerUnitSpawned || !lookup.Health.Has(entity) || lookup.Team[entity] == CombatSide.Enemy)
                return;
            firstPlayerUnitSpawned = true;
            trigger(index);
        }
    }

    /// <param name="param">The number of kills, and 256 times the place of the card in the script's team that counts; 0 for any.</param>
    private void WatchKills(CombatSide side, float param, int index)
    {
        var unitIndex = ((int)param >> 8) & 255;
        var killsLeft = (int)param & 255;
        var entry = stateEntry;
        lookup.Health.OnRemoved += OnHealthRemoved;
        cleanups.Add(() => lookup.Health.OnRemoved -= OnHealthRemoved);

        void OnHealthRemoved(int entity)
        {
            if (entry != stateEntry || !lookup.IsUnit(entity))
                return;
            // A unit under mind control still belongs to the side that it came from.
            var counted = lookup.StatusMindControl.Has(entity) ? Tools.FlipSide(side) : side;
            if (counted != lookup.Team[entity])
                return;
            if (counted != CombatSide.Player && unitIndex > 0 && unitList.ElementAtOrDefault(unitIndex - 1) != lookup.Stats[entity].Id)
                return;
            if (killsLeft > 0 && --killsLeft == 0)
                trigger(index);
        }
    }
}
