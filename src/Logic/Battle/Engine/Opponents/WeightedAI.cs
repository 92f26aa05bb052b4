using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>Plays a side like a player: gives every card a value, and presses the buttons of the best ones that it can afford.</summary>
public abstract class WeightedAI : AIModule
{
    /// <summary>Farther than any lane reaches.</summary>
    private const float WholeLane = 30;

    private readonly FilterUnitOnly filterUnitsOnly = new();
    private readonly List<int> targetBuffer = [];
    private readonly int levelLength;

    /// <summary>By living unit, the card that it was counted on.</summary>
    private readonly AIUnit?[] countedOn;

    protected WeightedAI(ComponentLookup lookup, BattleConfig config, ITargetMemory targets, int characterId, int enemyId) : base(lookup)
    {
        Targets = targets;
        CharacterId = characterId;
        EnemyId = enemyId;
        levelLength = config.Level.Distance;
        BattleModel = lookup.Logic.GetBattleModel(characterId)!;
        countedOn = new AIUnit?[lookup.Manager.EntityCapacity];
        lookup.Visual.OnAdded += OnVisualAdded;
        lookup.Health.OnRemoved += OnUnitDestroyed;
    }

    protected ITargetMemory Targets { get; }

    protected int CharacterId { get; }

    protected int EnemyId { get; }

    protected IBattleUiModel BattleModel { get; }

    /// <summary>The cards, best first after a decision.</summary>
    protected AIUnit[] Units { get; set; } = [];

    protected ChargingComponentList.Charging Energy => Lookup.Charging[CharacterId];

    /// <summary>A card is worth more, the rarer its units are among all that live.</summary>
    protected int TotalLivingUnits { get; private set; }

    /// <summary>The card that is about to be played.</summary>
    protected AIUnit? PreparedUnit { get; set; }

    protected int TimeElapsed { get; set; }

    /// <summary>Nothing prepared is played before this time.</summary>
    protected int WaitUntilTimeElapsed { get; set; }

    protected abstract float ScoreUnitValue(AIUnit unit);

    /// <summary>Analyses the buttons' cards, then their manual skills.</summary>
    protected AIUnit[] AnalyzeTeam(IReadOnlyList<IBattleUiButtonModel> buttons) =>
    [
        .. buttons.Concat(buttons.Select(button => button.SkillButtonModel).OfType<IBattleUiButtonModel>())
            .Select(button => new AIUnit(Lookup, button, levelLength)),
    ];

    /// <summary>Gives all cards their values and sorts them.</summary>
    protected void RankCards()
    {
        foreach (var unit in Units)
            unit.Value = ScoreUnitValue(unit);
        // Values can be equal or undefined, and every machine must see the same order.
        Units.AsSpan().Sort(static (a, b) => b.Value.CompareTo(a.Value) is not 0 and var order ? order : a.Button.Entity.CompareTo(b.Button.Entity));
    }

    /// <summary>What may be spent of an amount of energy: where little energy recharges slowly, some is kept.</summary>
    protected int GetSpendable(float energy)
    {
        var reserve = Lookup.GlobalParams.NonLinearEnergies is [var first, ..] ? MathF.Floor(first.BelowEnergyPercent * Energy.MaxCharge) : 0;
        return (int)(energy - reserve);
    }

    /// <summary>There will never be enough energy for the card, so it is no use to wait for it.</summary>
    protected bool IsOutOfReach(AIUnit unit) => unit.Stats.Cost > GetSpendable(Energy.MaxCharge);

    protected float GetRepresentation(AIUnit unit) =>
        (float)Math.Max(TotalLivingUnits, 1) / Units.Length / Math.Max(unit.LivingCount, 1);

    /// <summary>What the spell would do to the units that it can reach from the position.</summary>
    protected float WeighSpell(AIUnit unit, float position, float range)
    {
        var side = Lookup.Team[Lookup.EffectStats[unit.Button.Entity].Friendly ? EnemyId : CharacterId];
        Targets.GetAllTargetsFor(side, position, range, filterUnitsOnly, targetBuffer);
        unit.SpellAnalyser!.Evaluate(targetBuffer);
        return unit.SpellAnalyser.Weight;
    }

    protected float WeighPlacement(AIUnit unit)
    {
        Targets.GetAllTargets(-WholeLane, WholeLane, filterUnitsOnly, targetBuffer);
        unit.SpellAnalyser!.Evaluate(targetBuffer);
        return unit.SpellAnalyser.Weight;
    }

    protected static void Press(AIUnit unit)
    {
        if (unit.SpellAnalyser is { } analyser)
            unit.Button.InternalUse(analyser.BestPosition);
        else
            unit.Button.InternalUse();
    }

    private void OnVisualAdded(int entity)
    {
        if (!Lookup.IsUnit(entity) || !Lookup.Health.Has(entity) || Lookup.Team[entity] != Lookup.Team[CharacterId])
            return;
        if (FindCard(Lookup.Stats[entity].Id) is not { } card)
            return;
        countedOn[entity] = card;
        card.LivingCount++;
        TotalLivingUnits++;
    }

    private AIUnit? FindCard(string id)
    {
        foreach (var unit in Units)
        {
            if (unit.Stats.Id == id)
                return unit;
        }
        return null;
    }

    private void OnUnitDestroyed(int entity)
    {
        if (countedOn[entity] is not { } card)
            return;
        countedOn[entity] = null;
        card.LivingCount--;
        TotalLivingUnits--;
    }
}
