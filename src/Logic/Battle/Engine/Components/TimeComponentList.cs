/*
 * Keeps a movement and an attack rate per entity; the increases and decreases go through Change as
 * signed amounts. From rates of 1 and 1, IncreaseAllBy 0.5 and then DecreaseAttackBy 0.25 leave
 * movement at 1.5 and attack at 1.25.
 */
namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>How fast time passes for an entity. Changes add up, so they can be taken back in any order.</summary>
public sealed class TimeComponentList(EntityManager manager) : ComponentList<TimeComponentList.Times>("Time", manager)
{
    public record struct Times(float Movement, float Attack);

    /// <summary>
    /// Raised by Change only, with both new rates; writing through the indexer or AddComponent does
    /// not raise it.
    /// </summary>
    public event Action<int, Times>? OnChanged;

    public void IncreaseMovementBy(int entity, float coef) => Change(entity, coef, 0);

    public void DecreaseMovementBy(int entity, float coef) => Change(entity, -coef, 0);

    public void IncreaseAttackBy(int entity, float coef) => Change(entity, 0, coef);

    public void DecreaseAttackBy(int entity, float coef) => Change(entity, 0, -coef);

    public void IncreaseAllBy(int entity, float coef) => Change(entity, coef, coef);

    public void DecreaseAllBy(int entity, float coef) => Change(entity, -coef, -coef);

    private void Change(int entity, float movement, float attack)
    {
        // Times is a struct, so without the reference the additions would go to a copy and be
        // lost.
        ref var times = ref Components[entity];
        times.Movement += movement;
        times.Attack += attack;
        OnChanged?.Invoke(entity, times);
    }
}
