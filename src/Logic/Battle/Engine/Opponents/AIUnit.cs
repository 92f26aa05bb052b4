using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>What a weighted opponent thinks of one of its cards.</summary>
public sealed class AIUnit(ComponentLookup lookup, IBattleUiButtonModel button, int levelLength)
{
    public IBattleUiButtonModel Button { get; } = button;

    public UnitStats Stats { get; } = lookup.Stats[button.Entity];

    /// <summary>Finds the place for a card that must be aimed.</summary>
    public PlacementEvaluator? SpellAnalyser { get; } =
        lookup.Stats[button.Entity] is { EffectOnly: true } or { Placeable: true } ? new PlacementEvaluator(lookup, button.Entity, levelLength) : null;

    public float WeightModifier { get; set; }

    /// <summary>The card's units alive on the lane.</summary>
    public int LivingCount { get; set; }

    /// <summary>The card is in the hand.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>The last score; higher is better.</summary>
    public float Value { get; set; }

    public override string ToString() => $"{Stats.Id} {Value}";
}
