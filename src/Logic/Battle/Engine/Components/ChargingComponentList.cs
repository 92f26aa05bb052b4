namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>A charge that fills over time: a character's energy, or the milliseconds a card has recharged.</summary>
public sealed class ChargingComponentList(EntityManager manager)
    : ComponentList<ChargingComponentList.Charging>("Charging", manager)
{
    /// <param name="ChargeSpeedMs">Charge gained per millisecond.</param>
    /// <param name="SpeedUp">Follows the battle's general speed-up.</param>
    /// <param name="AccelerateBonus">Factor on what time brings.</param>
    public record struct Charging(float ChargeSpeedMs, float CurrentCharge, int MaxCharge, bool SpeedUp, float AccelerateBonus);

    /// <summary>Raised once per filling, by the gain that reaches the maximum.</summary>
    public event Action<int>? OnChargedUp;

    public void IncChargeByTime(int entity, int timeMs, float speedUp)
    {
        ref var charging = ref Components[entity];
        IncChargeByAmount(entity, charging.AccelerateBonus * (charging.ChargeSpeedMs * timeMs * speedUp));
    }

    public void IncChargeByAmount(int entity, float amount)
    {
        ref var charging = ref Components[entity];
        if (charging.CurrentCharge >= charging.MaxCharge)
            return;
        charging.CurrentCharge = Math.Min(charging.CurrentCharge + amount, charging.MaxCharge);
        if (charging.CurrentCharge >= charging.MaxCharge)
            OnChargedUp?.Invoke(entity);
    }

    public void ReduceChargeByAmount(int entity, float amount)
    {
        ref var charging = ref Components[entity];
        charging.CurrentCharge = Math.Max(charging.CurrentCharge - amount, 0);
    }

    public void ResetCharge(int entity) => Components[entity].CurrentCharge = 0;

    public void SetCharge(int entity, float amount) => Components[entity].CurrentCharge = amount;

    public void SetChargeSpeedMs(int entity, float amount) => Components[entity].ChargeSpeedMs = amount;

    public void SetMaxCharge(int entity, int amount)
    {
        ref var charging = ref Components[entity];
        charging.MaxCharge = amount;
        charging.CurrentCharge = Math.Min(charging.CurrentCharge, amount);
    }

    public void MulAccelerateBonus(int entity, float value) => Components[entity].AccelerateBonus *= value;

    public void DivAccelerateBonus(int entity, float value) => Components[entity].AccelerateBonus /= value;
}
