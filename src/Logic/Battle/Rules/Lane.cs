namespace Ostrel.Logic.Battle.Rules;

/// <summary>Directions and bounds of the lane: the player's side walks toward higher positions, every other side toward
/// lower ones.</summary>
internal static class Lane
{
    /// <summary>Where a unit heads, and where a missing target is taken to be.</summary>
    private const float FarAway = 1000;


    public static int Direction(CombatSide side) => side == CombatSide.Player ? 1 : -1;

    /// <summary>The side that fights this one; the neutral fight the player.</summary>
    public static CombatSide Opponent(CombatSide side) =>
        side == CombatSide.Player ? CombatSide.Enemy : CombatSide.Player;

    /// <summary>A point that lies the distance ahead of the position, as the side looks.</summary>
    public static float Ahead(CombatSide side, float position, float distance) => position + Direction(side) * distance;

    public static float FarEnd(CombatSide side) => Direction(side) * FarAway;

    /// <summary>Walking toward the other end.</summary>
    public static MovingComponentList.Movement Forward(CombatSide side, float speed) =>
        new(Direction(side) * speed, FarEnd(side));

    /// <summary>Whether the entity is a unit that may not leave the stretch between the two characters.</summary>
    public static bool Confines(ComponentLookup lookup, int entity) =>
        lookup.IsUnit(entity) && !lookup.IsProjectile(entity) &&
        lookup.Stats[entity] is { CanLeaveBattlefield: false } stats && stats.Id != Builder.Id;
}
