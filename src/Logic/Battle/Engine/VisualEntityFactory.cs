/*
 * Builds each entity through the base factory first and then attaches a visual to the id that
 * comes back. The order matters, because Show reads the team that the entity already has. Lane
 * positions pass through ToVisual, while positions read from another visual are already converted
 * and are used as they are.
 */
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Gives characters, units and projectiles a visual, placed as the local player sees them: always fighting from the left.</summary>
public sealed class VisualEntityFactory(
    IBattleFactory visualFactory, ComponentLookup lookup, ProcessorScheduler scheduler, SkillLogic skillLogic)
    : LogicEntityFactory(lookup, scheduler, skillLogic)
{
    public override int CreateCharacter(CharacterStats stats, float position, CombatSide side)
    {
        var character = base.CreateCharacter(stats, position, side);
        Show(character, visualFactory.CreateCharacter(stats, character), Lookup.Logic.ToVisual(position));
        Lookup.Animation.AddComponent(character, default);
        return character;
    }

    public override int CreateUnit(int owner, UnitStats stats, float positionOffset = 0, bool skipSkills = false)
    {
        // A unit with a builder range is replaced by its builder here; positionOffset and
        // skipSkills are not passed on.
        if (stats.BuilderRange > 0)
            return CreateBuilderUnit(owner, stats);
        var unit = base.CreateUnit(owner, stats, positionOffset, skipSkills);
        return ShowUnit(unit, stats, stats.Level, owner, Lookup.Visual[owner].Position);
    }

    /// <summary>
    /// The visual is made from the builder's stats but shows the level of the product.
    /// </summary>
    public override int CreateBuilderUnit(int owner, UnitStats product) =>
        ShowUnit(base.CreateBuilderUnit(owner, product), GetBuilderStats(product), product.Level, owner, Lookup.Visual[owner].Position);

    public override int SpawnUnitAt(int owner, UnitStats stats, float position) =>
        ShowUnit(base.SpawnUnitAt(owner, stats, position), stats, stats.Level, owner, Lookup.Logic.ToVisual(position));

    public override int CreateProjectile(int source, int target)
    {
        // Source and target must both have visuals already, since the new one is made from them
        // and starts at the shooter's position.
        var projectile = base.CreateProjectile(source, target);
        var shooter = Lookup.Visual[source];
        Show(projectile, visualFactory.CreateProjectile(shooter, Lookup.Visual[target], projectile), shooter.Position);
        return projectile;
    }

    private int ShowUnit(int unit, UnitStats stats, int level, int owner, float position)
    {
        var visual = visualFactory.CreateUnit(stats, unit, Lookup.Team[owner]);
        visual.Level = level;
        Show(unit, visual, position);
        Lookup.Animation.AddComponent(unit, default);
        return unit;
    }

    private void Show(int entity, IVisualUnit visual, float position)
    {
        // With flipped sides a Player entity is shown as Enemy and the reverse. Only the visual is
        // told; the Team component keeps the real side.
        var side = Lookup.Team[entity];
        visual.SetTeam(Lookup.Logic.FlippedSides ? Tools.FlipSide(side) : side);
        visual.Position = position;
        Lookup.Visual.AddComponent(entity, visual);
    }
}
