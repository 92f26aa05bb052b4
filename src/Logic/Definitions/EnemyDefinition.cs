namespace Ostrel.Logic.Definitions;

/// <summary>An enemy team. Missions and battles share one object: never change it after load.</summary>
public sealed class EnemyDefinition
{
    public string Name { get; set; } = "";
    public string SkinId { get; set; } = "";
    public bool Boss { get; set; }
    public List<EnemyUnit>? Units { get; set; }
    public int Health { get; set; }
    public int Level { get; set; }
    public float ProjectilePower { get; set; }

    /// <summary>How hard a scripted opponent pushes; also the power coefficient of its units.</summary>
    public float SpawnPressure { get; set; }

    /// <summary>One card of the team. Overrides of 0 leave the card's own value.</summary>
    public sealed class EnemyUnit
    {
        public string UnitId { get; set; } = "";
        public int Level { get; set; }
        public UnitClasses UnitClass { get; set; }
        public float DamageModifier { get; set; }
        public float HealthModifier { get; set; }
        public int EnergyOverride { get; set; }
        public int CooldownOverride { get; set; }
        public float MovementSpeedOverride { get; set; }
        public float WeightModifier { get; set; }
        public List<string>? ExtraPerks { get; set; }

        public enum UnitClasses
        {
            Regular = 0,
            Miniboss = 1,
            Boss = 2,
        }
    }
}
