/*
 * Tries single conditions and steps of skills by hand, on a battle with one unit on each side, the
 * two placed 1 apart. xUnit builds the class anew for each case, so counters, targets and
 * cooldowns set by one test do not reach another. Each test takes a context from the cache, passes
 * it to Check or Execute, and gives it back by disposing it.
 */
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Tests.Battle.Rules;

/// <summary>What perks are made of, where no perk of the game shows it yet.</summary>
public class SkillBlockTests
{
    private readonly LaneBattle battle = new(new() { ["Perk"] = "{'Type':'UnitSpell','Event':'OnHitting'}" });
    private readonly SkillContextCache cache;
    private readonly int me;
    private readonly int foe;

    public SkillBlockTests()
    {
        cache = new SkillContextCache(battle.Lookup.Manager, battle.Lookup);
        me = battle.Unit("me", CombatSide.Player, 0, stats => stats.Perks = ["Perk"]);
        foe = battle.Unit("foe", CombatSide.Enemy, 1, stats => stats.UnitType = UnitTypes.Tank);
    }

    private SkillContext Event() => cache.GetSkillContext(SkillEvents.OnHitting, me, foe, battle.Now);

    /// <summary>
    /// Each character of the text is one call of Check, x where it must hold. With a limit of 3 the
    /// third call holds; Repeat makes the sixth and ninth hold too, and StayEnabled each one from
    /// the third on. A limit of 0 does not hold even with Repeat.
    /// </summary>
    [Theory]
    [InlineData(3, false, false, "..x......")]
    [InlineData(3, true, false, "..x..x..x")]
    [InlineData(3, false, true, "..xxxxxxx")]
    [InlineData(1, false, false, "x........")]
    [InlineData(0, true, false, ".........")]
    public void Counter_holds(int limit, bool repeat, bool stay, string checks)
    {
        using var context = Event();
        var counter = new ConditionCounter(limit) { Repeat = repeat, StayEnabled = stay };
        Assert.Equal(checks, string.Concat(checks.Select(_ => counter.Check(context) ? 'x' : '.')));
    }

    /// <summary>
    /// The position in the text is the stored counter, compared with 1: "xx." for LesserOrEqual
    /// means that 0 and 1 hold and 2 does not.
    /// </summary>
    [Theory]
    [InlineData(NumericOperators.Lesser, "x..")]
    [InlineData(NumericOperators.LesserOrEqual, "xx.")]
    [InlineData(NumericOperators.Equal, ".x.")]
    [InlineData(NumericOperators.GreaterOrEqual, ".xx")]
    [InlineData(NumericOperators.Greater, "..x")]
    public void Counter_is_compared(NumericOperators comparison, string holds)
    {
        using var context = Event();
        var condition = new ConditionIfCounter(comparison, 1);
        for (var count = 0; count < 3; count++)
        {
            battle.Lookup.ActiveSkill.SetCounter(me, 0, count);
            Assert.Equal(holds[count] == 'x', condition.Check(context));
        }
    }

    [Fact]
    public void Attack_target_is_in_range_up_to_the_limit()
    {
        using var context = Event();
        var condition = new ConditionCurrentTargetInRange();
        // The foe in the context is not enough: the condition needs an attack target set on the
        // unit itself.
        Assert.False(condition.Check(context));
        battle.Lookup.Target.AddComponent(me, foe);
        Assert.True(condition.Check(context));
        // At a distance of exactly 1 the target still counted; a hundredth more is out.
        battle.Lookup.Position[foe] = 1.01f;
        Assert.False(condition.Check(context));
    }

    [Fact]
    public void Units_are_told_by_their_type()
    {
        using var context = Event();
        Assert.True(new ConditionUnitTypeMatch(UnitTypes.Tank).Check(context));
        Assert.False(new ConditionUnitTypeMatch(UnitTypes.Ranger).Check(context));
    }

    [Fact]
    public void Steps_act_on_the_targets_that_are_left()
    {
        battle.Run(33);
        battle.Events.OnPerkButtonAdded += (_, icon) => battle.Tell($"button {icon}");
        battle.Events.OnPerkButtonRemoved += _ => battle.Tell("no button");
        using var context = Event();
        context.EffectTargets.AddRange([me, foe]);
        // This has to come first: the steps share one list of targets, and the disabling below
        // would otherwise reach me as well.
        new SkillRemoveSourceFromTargets().Execute(context);
        new SkillDisable(500).Execute(context);
        new SkillInitPerkButton("Boom").Execute(context);
        new SkillRemovePerkButton().Execute(context);
        Assert.Equal(500, battle.Lookup.Cooldown[foe]);
        Assert.False(battle.Lookup.Cooldown.Has(me));
        Assert.Equal("button Boom, no button", battle.Story);
    }

    [Fact]
    public void Reused_context_remembers_nothing()
    {
        // The block ends before the next context is asked for, so that the cache has a used one to
        // hand out again.
        using (var used = Event())
        {
            used.Value = 5;
            used.Interrupting = used.HitByProjectile = true;
            used.EffectTarget = me;
            used.EffectTargets.Add(foe);
        }
        using var context = Event();
        Assert.Equal((0, false, false, -1, 0),
            (context.Value, context.Interrupting, context.HitByProjectile, context.EffectTarget, context.EffectTargets.Count));
    }
}
