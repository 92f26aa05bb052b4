using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Balance;

/// <summary>Somebody who still learns: for a part of each battle he does what is best, otherwise he wonders what to do.</summary>
internal sealed class Learner(double skill, Random luck)
{
    private const double Thought = 12;

    private double thoughtEnds;

    /// <summary>Gives what is called after each frame.</summary>
    public Action Watch(BattleLogic battle) => () =>
    {
        if (battle.PlayTime / 1000.0 is var now && now < thoughtEnds) return;
        thoughtEnds = now + Thought * (0.5 + luck.NextDouble());
        battle.SetAutoplay(luck.NextDouble() < skill);
    };
}
