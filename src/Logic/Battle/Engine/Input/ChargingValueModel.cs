namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>The charge of an entity as screens read it.</summary>
public sealed class ChargingValueModel(ChargingComponentList charging, int entity) : IRechargeableValue
{
    public float Value => charging[entity].CurrentCharge;

    public int MaxValue => charging[entity].MaxCharge;
}
