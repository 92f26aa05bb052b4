using Ostrel.Logic.Battle.Rules;

namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>The auras that an entity emits.</summary>
public sealed class AuraComponentList(EntityManager manager) : SmallComponentList<List<AuraComponentList.Info>>("Aura", manager)
{
    public record struct Info(AuraTypes AuraType, float Range, float Power, UnitStatuses Status);

    /// <summary>Raised with the entity and the new aura's index in its list.</summary>
    public event Action<int, int>? OnAuraAdded;

    public void AddAura(int entity, Info info)
    {
        if (Has(entity))
        {
            this[entity].Add(info);
        }
        else
        {
            // The first aura is announced as an aura like any other, not as a new component of the list.
            this[entity] = [info];
            Manager.AddComponent(entity, Id);
        }
        OnAuraAdded?.Invoke(entity, this[entity].Count - 1);
    }
}
