/*
 * Presents one card or skill entity to whoever plays the side: cost, name and stars are read once
 * at construction, so the entity needs its stats by then, while charge, uses and availability are
 * looked up on each access and presses go on to the BattleUiModel.
 */
namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>A button over its entity; the side's model decides what it does.</summary>
public sealed class BattleUiButtonModel(BattleUiModel model, ComponentLookup lookup, int entity, IBattleUiButtonModel? skillButton)
    : IBattleUiButtonModel
{
    public event Action? OnChange;

    public int Entity => entity;

    public int Cost { get; } = lookup.Stats[entity].Cost;

    public string ImageName { get; } = lookup.Stats[entity].Id;

    public int Stars { get; } = lookup.Stats[entity].Stars;

    public bool Available => !Lock && model.IsUnitAvailable(entity);

    /// <summary>
    /// A maximum below 1 counts as full, which avoids dividing by zero.
    /// </summary>
    public float ChargeState => lookup.Charging[entity] is { MaxCharge: >= 1 } charge ? charge.CurrentCharge / charge.MaxCharge : 1;

    public int RemainingUses => model.GetUnitUses(entity);

    public bool Lock { get; set; }

    public IBattleUiButtonModel? SkillButtonModel => skillButton;

    public void Use() => model.CastCard(entity);

    public void InternalUse()
    {
        model.CastCard(entity);
        OnChange?.Invoke();
    }

    public void InternalUse(float position)
    {
        model.CastPositionalCard(entity, position);
        OnChange?.Invoke();
    }
}
