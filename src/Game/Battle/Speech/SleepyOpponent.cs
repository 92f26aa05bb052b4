/*
 * Shows a sleeping face on the enemy when its AI script enters the state named "asleep", and a
 * surprised one when it leaves it. Init follows the script only in Pve battles where it is not
 * overridden by the PvP AI.
 */
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Definitions.Ai;

namespace Ostrel.Game.Battle.Speech;

/// <summary>An opponent whose script lets him oversleep snores until he notices that there is a battle.</summary>
public sealed class SleepyOpponent(IBattleSession session, Visual enemy)
{
    private const string Asleep = "asleep";
    private const int LongestNap = 120;
    private const int WakingUp = 2;

    private bool isAsleep;

    public void Init()
    {
        if (session.BattleMode != BattleModes.Pve || session.BattleConfig.Enemy.AISetup is not { OverrideWithPvpAI: false } script) return;
        // The beginning state is handled directly, so an opponent can snore before any change is
        // reported.
        Follow(script, script.BeginningState);
        session.BattleLogic.Events.OnAIStateMachineChanged += (_, state) => Follow(script, state);
    }

    private void Follow(ScriptedAIPattern script, int state)
    {
        var wasAsleep = isAsleep;
        // A state that the script does not list counts as awake. Since isAsleep starts false, an
        // opponent who begins awake shows no face.
        isAsleep = script.States.GetValueOrDefault(state)?.Name == Asleep;
        if (isAsleep == wasAsleep) return;
        var (face, duration) = isAsleep ? ("sleep", LongestNap) : ("wow", WakingUp);
        BattleSpeechBubble.Of(enemy)?.ShowFace(face, duration, session, isPlayer: false);
    }
}
