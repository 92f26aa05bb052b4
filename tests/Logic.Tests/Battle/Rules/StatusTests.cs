/*
 * Plays one short fight for each status and compares what was told, in order, with a single line
 * of text. The status is added before the battle runs, its effect on the pace is read at once, and
 * the run then goes on past its end. Since order counts, a blow that moves to the other side of
 * the loss of the status fails the case too.
 */
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules;
using static Ostrel.Logic.Battle.Rules.UnitStatuses;

namespace Ostrel.Logic.Tests.Battle.Rules;

/// <summary>What every status does to the unit that has it.</summary>
public class StatusTests
{
    /// <summary>"me" has the status for a second and a half, with an enemy before it. Each of them strikes once when it can.</summary>
    [Theory]
    [InlineData(Slow, 0, "pace 0.7 and 0.7, me -10, foe -10, me loses Slow")]
    [InlineData(Fear, 0, "pace 1 and 3, me -10, me loses Fear")]
    [InlineData(Berserk, 0, "pace 1.5 and 1.5, foe -10, me -10, me loses Berserk")]
    [InlineData(Enraged, 0, "pace 1 and 1, foe -30!, me -10, me loses Enraged")]
    [InlineData(Dazed, 0, "pace 1 and 1, me -10, me loses Dazed, foe -10")]
    [InlineData(Haste, 0, "pace 1 and 1.25, foe -10, me -10, me loses Haste")]
    [InlineData(Invulnerable, 0, "pace 1 and 1, foe -10, me loses Invulnerable")]
    [InlineData(Poison, 0, "pace 1 and 1, me -5, foe -10, me -10, me -5, me loses Poison")]
    [InlineData(PoisonImmunity, 0, "pace 1 and 1, foe -10, me -10, me loses PoisonImmunity")]
    [InlineData(Chicken, 0, "pace 1 and 1, me -10, me loses Chicken, foe -10")]
    [InlineData(Unstoppable, 1, "pace 1 and 1, foe -10, me -10, me loses Unstoppable")]
    [InlineData(Zombie, 0, "pace 1 and 1, foe -10, me -10, me loses Zombie")]
    [InlineData(MindControl, 0, "pace 1 and 1, me loses MindControl")]
    [InlineData(Stealth, 0, "pace 1 and 1, foe -10")]
    [InlineData(Frozen, 1, "pace 1 and 1, me -10, me loses Frozen, foe -10")]
    [InlineData(Frozen, 3, "pace 1 and 1, me -6!, me -13!, me -6!, me loses Frozen, foe -10")]
    [InlineData(Decay, 0, "pace 1 and 1, me -5, foe -10, me -10, me loses Decay")]
    [InlineData(MindControlImmunity, 0, "pace 1 and 1, foe -10, me -10, me loses MindControlImmunity")]
    public void Status_acts(UnitStatuses status, float power, string story)
    {
        var battle = new LaneBattle();
        var me = battle.Unit("me", CombatSide.Player, 0, stats => stats.Speed = 0.001f);
        battle.Unit("foe", CombatSide.Enemy, 0.5f);
        battle.Lookup.StatusManager.AddStatus(me, status, 1500, 0, power);
        var pace = battle.Lookup.Time[me];
        // Told before the run, so it stands between the gaining of the status and the first blow.
        // Haste, for one, gives "1 and 1.25": it quickens movement and leaves attacks alone.
        battle.Tell($"pace {pace.Attack} and {pace.Movement}");
        // The 500 left after the status ends show what it held back: a Dazed unit lands its blow
        // on foe just after the loss.
        battle.Run(2000);
        Assert.Equal($"me gets {status}, {story}", battle.Story);
        // Whatever the status did to the pace must be undone by now, as with the 0.7 of Slow.
        Assert.Equal(new TimeComponentList.Times(1, 1), battle.Lookup.Time[me]);
    }
}
