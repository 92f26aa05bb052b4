namespace Ostrel.Logic.Battle.Engine;

/// <summary>Makes every entity of a battle, with its visual where it has one. All operations return the new entity.</summary>
public interface IEntityFactory
{
    int CreateEntity();

    int CreateCharacter(CharacterStats stats, float position, CombatSide side);

    /// <summary>A card in the owner's hand or deck; it starts fully charged.</summary>
    int CreateUnitButton(UnitStats stats, int owner);

    /// <summary>The button of a skill that the player fires by hand from a unit; it starts empty.</summary>
    int CreateUnitSkillButton(EffectStats effect, int owner);

    /// <summary>A unit just in front of its owner and on the owner's side; a builder when the stats say so.</summary>
    int CreateUnit(int owner, UnitStats stats, float positionOffset = 0, bool skipSkills = false);

    /// <summary>An untargetable builder that walks ahead and builds the product.</summary>
    int CreateBuilderUnit(int owner, UnitStats product);

    /// <summary>A unit at exactly the position, without the skills that act on creation.</summary>
    int SpawnUnitAt(int owner, UnitStats stats, float position);

    int CreateProjectile(int source, int target);

    /// <summary>An effect where the source stands, aimed at an entity or at none (-1).</summary>
    int CreateEffect(int source, int target, EffectStats stats);

    /// <summary>An effect at a lane position.</summary>
    int CreateEffect(CombatSide side, float position, EffectStats stats);
}
