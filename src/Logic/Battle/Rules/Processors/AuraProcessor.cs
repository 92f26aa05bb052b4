/*
 * Works in two phases. First every carrier's auras pulse: healing, fire and custom auras act at
 * once, while status auras only lay a field in the evaluator of the side that receives them. Then
 * each side's units are swept in order of position, and every status is switched on or off by the
 * fields covering the unit. All fields must be laid before the sweep, since it sorts them and only
 * moves forward.
 */
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>One beat of all auras: they burn, heal, wake perks, and spread statuses.</summary>
public sealed class AuraProcessor(
    ComponentLookup lookup, HitCalculator hitCalculator, SkillLogic skillLogic, TargetMemoryProcessor targetMemory)
    : GameProcessor(lookup, Filter.CreateFilter(lookup.Aura))
{
    private static readonly UnitStatuses[] Statuses = [.. Enum.GetValues<UnitStatuses>().Where(s => s != UnitStatuses.None)];

    private readonly AuraEvaluator playerAuras = new();
    private readonly AuraEvaluator enemyAuras = new();

    protected override void Run(IRunContext context)
    {
        // The evaluators are kept between beats, so last beat's fields must go first.
        playerAuras.Reset();
        enemyAuras.Reset();
        var manager = context.Manager;
        for (var i = 0; i < manager.FilteredCount; i++)
        {
            var entity = manager.FilteredEntities[i];
            // A carrier that dies of another's aura takes its own with it.
            for (var aura = 0; Lookup.Aura.Has(entity) && aura < Lookup.Aura[entity].Count; aura++)
                Pulse(context, entity, Lookup.Aura[entity][aura]);
        }
        Spread(playerAuras, targetMemory.PlayerSortedPositions);
        Spread(enemyAuras, targetMemory.EnemySortedPositions);
    }

    private void Pulse(IRunContext context, int entity, AuraComponentList.Info aura)
    {
        var side = Lookup.Team[entity];
        var position = Lookup.Position[entity];
        switch (aura.AuraType)
        {
            case AuraTypes.CustomPulsingAura:
                using (var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnAuraPulse, entity, -1, context))
                    skillLogic.Evaluate(skill);
                break;
            case AuraTypes.HealingAura:
                hitCalculator.SplashHeal(side, position, aura.Range, PowerOf(entity, aura), ignoreCharacters: true);
                break;
            case AuraTypes.FireAura:
                hitCalculator.HitInArea(
                    context, entity, position - aura.Range, position + aura.Range, PowerOf(entity, aura));
                break;
            case AuraTypes.StatusAura when side != CombatSide.Neutral:
                // The field goes to those who receive the status: a hostile one from the player's
                // side lands in enemyAuras, a helpful one in playerAuras. Neutral carriers lay no
                // field.
                var receiver = StatusManager.IsStatusHostile(aura.Status) ? Tools.FlipSide(side) : side;
                var auras = receiver == CombatSide.Player ? playerAuras : enemyAuras;
                auras.AddAuraField(aura.Status, position - aura.Range, position + aura.Range);
                break;
        }
    }

    /// <summary>
    /// Aura power is a multiple of the carrier's attack, cut to a whole number: 0.25 of 30 gives 7.
    /// </summary>
    private int PowerOf(int entity, AuraComponentList.Info aura) => (int)(aura.Power * Lookup.Stats[entity].Attack);

    /// <summary>
    /// Needs the positions in ascending order, because the evaluator cannot go back. A carrier at
    /// 10 with range 3 covers a unit at 13 but not one at 7.
    /// </summary>
    private void Spread(AuraEvaluator auras, ReadOnlySpan<UnitPosition> side)
    {
        auras.Preprocess();
        foreach (ref readonly var entry in side)
        {
            auras.MoveTo(entry.Position);
            if (!Lookup.IsUnit(entry.Id)) continue;
            foreach (var status in Statuses)
            {
                // Called with false as well, which is how a unit that left the field, or whose
                // carrier is gone, loses the status. The positions may still list units that lost
                // their health during the pulses, and those get false too.
                Lookup.StatusManager.ToggleAuraStatus(
                    entry.Id, status, auras.Gives(status) && Lookup.Health.Has(entry.Id));
            }
        }
    }
}
