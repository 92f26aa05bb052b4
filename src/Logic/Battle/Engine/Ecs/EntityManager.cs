using System.Numerics;

namespace Ostrel.Logic.Battle.Engine.Ecs;

/// <summary>
/// The battle world. Everything on the lane is a small integer id with one 64-bit mask:
/// bit 0 marks a live entity, every further bit a component it has. -1 stands for no entity.
/// </summary>
public sealed class EntityManager
{
    public const int ComponentLimit = 62;

    internal const ulong AliveBit = 1;
    private const int IdsKeptFromUnits = 60;
    private const int IdsKeptFromProjectiles = 10;

    private readonly ulong[] entities;

    /// <summary>How many entities have each bit: most filters ask for a component that nobody has at the moment.</summary>
    private readonly int[] bitCounts = new int[ComponentLimit + 1];
    private readonly Dictionary<Type, BaseComponentList> componentLists = [];
    private readonly Stack<int> freeIdStack;
    private int entityWatermark;
    private ulong currentMask = AliveBit;

    public EntityManager(int capacity)
    {
        entities = new ulong[capacity];
        FilteredEntities = new int[capacity];
        freeIdStack = new Stack<int>(capacity);
        for (var id = capacity - 1; id >= 0; id--)
            freeIdStack.Push(id);
    }

    /// <summary>Raised before the entity goes: all its components can still be read.</summary>
    public event Action<int>? OnEntityDestroyed;

    public int EntityCapacity => entities.Length;

    /// <summary>The ids found by the last <see cref="FilterEntities"/>, ascending. Shared: read it before anything filters again.</summary>
    public int[] FilteredEntities { get; }

    public int FilteredCount { get; private set; }

    public bool CanCreateUnit => freeIdStack.Count > IdsKeptFromUnits;

    public bool CanCreateProjectile => freeIdStack.Count > IdsKeptFromProjectiles;

    /// <summary>The next free component bit; every component list takes one when it is made.</summary>
    public ulong GetFreeMask() => currentMask <<= 1;

    public void AddComponentList(BaseComponentList list)
    {
        if (componentLists.Count == ComponentLimit)
            throw new NotSupportedException("Manager reached maximum number of supported components");
        componentLists.Add(list.GetType(), list);
        list.InitStorage(entities.Length);
    }

    public T GetList<T>() where T : BaseComponentList => (T)componentLists[typeof(T)];

    /// <summary>Fails when the world is full: creators ask <see cref="CanCreateUnit"/> or <see cref="CanCreateProjectile"/> first.</summary>
    public int CreateEntity()
    {
        var id = freeIdStack.Pop();
        SetMask(id, AliveBit);
        entityWatermark = Math.Max(entityWatermark, id);
        return id;
    }

    /// <summary>Frees the id for reuse. Component values stay behind: only the mask tells what an entity has.</summary>
    public void DeleteEntity(int id)
    {
        // A second deletion would hand the same id out twice.
        if ((entities[id] & AliveBit) == 0)
            return;
        OnEntityDestroyed?.Invoke(id);
        freeIdStack.Push(id);
        SetMask(id, 0);
    }

    /// <summary>Called by the component lists only, like <see cref="RemoveComponent"/>.</summary>
    public void AddComponent(int id, ulong mask) => SetMask(id, entities[id] | mask);

    public void RemoveComponent(int id, ulong mask) => SetMask(id, entities[id] & ~mask);

    public bool EntityHas(int id, ulong mask) => (entities[id] & mask) == mask;

    public bool Matches(int id, Filter filter) => filter.Matches(entities[id]);

    public void FilterEntities(Filter filter)
    {
        FilteredCount = 0;
        if (!IsAnywhere(filter.IncludeMask))
            return;
        var count = 0;
        var masks = entities.AsSpan(0, entityWatermark + 1);
        for (var id = 0; id < masks.Length; id++)
        {
            if (filter.Matches(masks[id]))
                FilteredEntities[count++] = id;
        }
        FilteredCount = count;
    }

    /// <summary>Visits every match, also those that the action itself creates further up.</summary>
    public void RunOn(ulong includeMask, ulong excludeMask, Action<int> action)
    {
        var filter = new Filter(includeMask, excludeMask);
        for (var id = 0; id <= entityWatermark; id++)
        {
            if (filter.Matches(entities[id]))
                action(id);
        }
    }

    private void SetMask(int id, ulong mask)
    {
        for (var changed = entities[id] ^ mask; changed != 0; changed &= changed - 1)
        {
            var bit = BitOperations.TrailingZeroCount(changed);
            bitCounts[bit] += ((mask >> bit) & 1) != 0 ? 1 : -1;
        }
        entities[id] = mask;
    }

    private bool IsAnywhere(ulong mask)
    {
        for (; mask != 0; mask &= mask - 1)
        {
            if (bitCounts[BitOperations.TrailingZeroCount(mask)] == 0)
                return false;
        }
        return true;
    }
}
