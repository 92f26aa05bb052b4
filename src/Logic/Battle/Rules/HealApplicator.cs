/*
 * Raises health up to the entity's maximum and reports only heals that found health missing.
 */
namespace Ostrel.Logic.Battle.Rules;

/// <summary>The only way health goes up.</summary>
public sealed class HealApplicator(ComponentLookup lookup)
{
    public event Action<int>? OnHealed;

    public void Heal(int entity, int amount)
    {
        if (!lookup.Health.Has(entity)) return;
        var health = lookup.Health[entity];
        var maxHealth = lookup.MaxHealth(entity);
        if (health >= maxHealth) return;
        // Adding as long keeps a huge amount from overflowing before the cap applies.
        lookup.Health[entity] = (int)Math.Min((long)health + amount, maxHealth);
        OnHealed?.Invoke(entity);
    }
}
