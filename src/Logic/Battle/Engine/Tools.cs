using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Small questions about entities, in the form in which skills are put together from them.</summary>
public static class Tools
{
    /// <summary>The opposing side; the neutral one has none and stays.</summary>
    public static CombatSide FlipSide(CombatSide side) => side switch
    {
        CombatSide.Player => CombatSide.Enemy,
        CombatSide.Enemy => CombatSide.Player,
        _ => side,
    };
}
