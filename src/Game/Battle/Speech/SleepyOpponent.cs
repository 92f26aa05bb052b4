using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Game.Visuals;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Ai;

namespace Ostrel.Game.Battle.Speech;

/// <summary>An opponent whose script lets him oversleep snores until he notices that there is a battle.</summary>
public sealed class SleepyOpponent(IBattleSession session, Visual enemy)
{
    private const string Asleep = "asleep";
    private const int LongestNap = 120;
    private const int WakingUp = 2;

    private BattleSpeechBubble? bubble;

    public void Init()
    {
        if (session.BattleMode != BattleModes.Pve || session.BattleConfig.Enemy.AISetup is not { OverrideWithPvpAI: false } script) return;
        Follow(script, script.BeginningState);
        session.BattleLogic.Events.OnAIStateMachineChanged += (_, state) => Follow(script, state);
    }

    private void Follow(ScriptedAIPattern script, int state)
    {
        var (wasAsleep, isAsleep) = (bubble is not null, script.States.GetValueOrDefault(state)?.Name == Asleep);
        if (wasAsleep == isAsleep) return;
        if (isAsleep)
        {
            Show("sleep", LongestNap);
            return;
        }

        Show("wow", WakingUp);
        bubble = null;
    }

    private void Show(string face, int duration)
    {
        if (!bubble.Alive())
        {
            if (enemy.Poi("speech") is not { } mouth) return;
            bubble = Root.Instance.Res.Instantiate<BattleSpeechBubble>("Prefabs/Battle/Taunts/SpeechBubble");
            bubble.Init(mouth);
        }

        bubble.ShowEmoticon(Root.Instance.Res.LoadTemplate($"Prefabs/Battle/Taunts/{face}")!.Make(), duration, session, isPlayer: false);
        Root.Instance.Sound.PlaySfx($"taunt_{face}");
    }
}
