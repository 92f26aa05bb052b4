/*
 * Runs a scripted opponent with two helpers: an AIEventMonitor tells when a transition of the
 * current state fires, and a PressureAI spawns cards at the rate that state sets. In each frame
 * the monitor is evaluated first and may call back into TriggerEvent, which picks the next state
 * and enters it; the spawner then works on the schedule in force. Transition indexes refer to
 * currentState, so the monitor has to be configured for that same state, which EnterState takes
 * care of.
 */
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Definitions.Ai;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>
/// Plays the right side of a campaign battle by a script: a graph of states, each of which says how hard to press, and whose transitions
/// are taken when something happens.
/// </summary>
public sealed class AIStateMachine : AIModule
{
    private const int RatioScale = 5;

    private readonly ScriptedAIPattern pattern;
    private readonly PressureAI spawner;
    private readonly AIEventMonitor eventMonitor;
    private readonly BattleRandom rng;
    private AIState currentState;
    private int timeElapsed;

    public AIStateMachine(
        ComponentLookup lookup, ScriptedAIPattern pattern, PressureAI spawner, BattleConfig config, ITargetMemory targets,
        DamageApplicator damage, BattleRandom rng) : base(lookup)
    {
        this.pattern = pattern;
        this.spawner = spawner;
        this.rng = rng;
        eventMonitor = new AIEventMonitor(lookup, config, targets, damage, TriggerEvent);
        ReportDeadEnds();
        currentState = pattern.States.TryGetValue(pattern.BeginningState, out var first) ? first : pattern.States.First().Value;
        EnterState(currentState);
    }

    protected override void Update(IRunContext context)
    {
        if (!Lookup.Health.Has(Lookup.Logic.PlayerId) || !Lookup.Health.Has(Lookup.Logic.EnemyId))
            return;
        // Set before Evaluate, since a transition that fires in there schedules the new state's
        // spawns from this time.
        timeElapsed = context.TotalTime;
        eventMonitor.Evaluate(timeElapsed);
        spawner.Update(context.FrameTime);
    }

    private void TriggerEvent(int transitionIndex)
    {
        var transition = currentState.Transitions[transitionIndex];
        var next = transition.NextRandomState is { Count: > 0 } random ? random[rng.Next(random.Count)] : transition.NextState;
        // An unknown id leaves the current state and its spawn schedule as they are.
        if (!pattern.States.TryGetValue(next, out var state))
            return;
        EnterState(state);
        Lookup.Logic.Events.AIStateMachineChanged(Lookup.Logic.EnemyId, next);
    }

    private void ReportDeadEnds()
    {
        foreach (var (id, state) in pattern.States)
        {
            foreach (var next in state.Transitions.SelectMany(transition => transition.NextRandomState ?? [transition.NextState]))
            {
                if (next != ScriptedAITransition.None && !pattern.States.ContainsKey(next))
                    Logging.Get("ai").Error($"State {id} of the script \"{pattern.Name}\" leads to {next}, which does not exist: that way is not taken.");
            }
        }
    }

    private void EnterState(AIState state)
    {
        currentState = state;
        eventMonitor.Configure(state);
        if (pattern.DirectSpawnRate)
        {
            spawner.SetDirectSpawns(timeElapsed, state.FixedSpawnRate, state.ImmediateSpawns);
            return;
        }
        // Only proportions count: ratios of 1, 1 and 2 become 1.25, 1.25 and 2.5. If all are zero
        // the quotients are NaN, which fails SetPressure's test for a ratio above zero, so no card
        // comes.
        var sum = (float)state.Ratios.Sum();
        spawner.SetPressure(timeElapsed, state.Pressure, state.Ratios.ConvertAll(ratio => ratio / sum * RatioScale), state.ImmediateSpawns);
    }
}
