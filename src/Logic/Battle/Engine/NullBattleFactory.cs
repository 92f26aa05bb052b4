namespace Ostrel.Logic.Battle.Engine;

/// <summary>Visuals of a battle that nobody watches: in tests, benchmarks and on the server.</summary>
public sealed class NullBattleFactory : IBattleFactory
{
    /// <summary>By entity id: the next owner of an id takes over its visual.</summary>
    private readonly IVisualUnit?[] visuals = new IVisualUnit?[BattleECSFactory.MaximumEntityCapacity];

    public IVisualUnit CreateUnit(UnitStats stats, int unitId, CombatSide team) => GetVisual(unitId);

    public IVisualUnit CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId) => GetVisual(projectileId);

    public IVisualUnit CreateCharacter(CharacterStats stats, int charId) => GetVisual(charId);

    private IVisualUnit GetVisual(int entity) => visuals[entity] ??= new NullVisualUnit { Id = entity };

    private sealed class NullVisualUnit : IVisualUnit
    {
        public int Id { get; set; }

        public float Position { get; set; }

        public int Health { get; set; }

        public int MaxHealth { get; set; }

        public int Level { get; set; }

        public void SetTeam(CombatSide side)
        {
        }

        public void SetAnimationState(AnimationStates state)
        {
        }

        public T? GetAddon<T>() where T : class => null;
    }
}
