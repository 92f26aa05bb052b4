namespace Ostrel.Logic.Battle.Engine;

/// <summary>
/// Where the battle gets its visuals from. It asks while it sets up its entities and during its steps, and then places each visual itself.
/// A visual stays valid until the battle reports it destroyed.
/// </summary>
public interface IBattleFactory
{
    /// <param name="team">The owner's side as the battle sees it; which side is shown comes with <see cref="IVisualUnit.SetTeam"/>.</param>
    IVisualUnit CreateUnit(UnitStats stats, int unitId, CombatSide team);

    IVisualUnit CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId);

    IVisualUnit CreateCharacter(CharacterStats stats, int charId);
}
