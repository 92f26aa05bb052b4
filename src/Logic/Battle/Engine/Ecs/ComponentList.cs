namespace Ostrel.Logic.Battle.Engine.Ecs;

/// <summary>One kind of data for every entity. An entity has it while the list's bit is set in its mask.</summary>
public abstract class BaseComponentList
{
    protected BaseComponentList(string name, EntityManager manager)
    {
        Name = name;
        Manager = manager;
        Id = manager.GetFreeMask();
    }

    public event Action<int>? OnAdded;

    public event Action<int>? OnRemoved;

    public string Name { get; }

    /// <summary>The list's single bit in the entity masks.</summary>
    public ulong Id { get; }

    protected EntityManager Manager { get; }

    public abstract void InitStorage(int capacity);

    /// <summary>Whether the entity has the component now; a value read without it is a leftover.</summary>
    public bool Has(int entity) => Manager.EntityHas(entity, Id);

    public abstract void RemoveComponent(int entity);

    /// <summary>Removes the component from an entity that may not have it.</summary>
    public void Drop(int entity)
    {
        if (Has(entity))
            RemoveComponent(entity);
    }

    protected void RaiseAdded(int entity) => OnAdded?.Invoke(entity);

    protected void RaiseRemoved(int entity) => OnRemoved?.Invoke(entity);
}

/// <summary>
/// A value per entity id in one array. Reading never fails: without the component it gives the value left there last.
/// The indexer changes neither mask nor raises events; it updates what the entity already has.
/// </summary>
public abstract class ComponentList<T>(string name, EntityManager manager) : BaseComponentList(name, manager)
{
    /// <summary>The values by entity id; a reference to an element changes one field in place.</summary>
    public T[] Components { get; private set; } = [];

    public T this[int entity]
    {
        get => Components[entity];
        set => Components[entity] = value;
    }

    public override void InitStorage(int capacity) => Components = new T[capacity];

    public void AddComponent(int entity, T value)
    {
        Components[entity] = value;
        Manager.AddComponent(entity, Id);
        RaiseAdded(entity);
    }

    public override void RemoveComponent(int entity)
    {
        Manager.RemoveComponent(entity, Id);
        RaiseRemoved(entity);
    }
}

/// <summary>
/// Like <see cref="ComponentList{T}"/> for components that few entities carry at a time: reading an entity that has none fails,
/// and a removed value is gone once the listeners have seen it.
/// </summary>
public abstract class SmallComponentList<T>(string name, EntityManager manager) : BaseComponentList(name, manager)
    where T : class
{
    // References for the whole world take less room and time than any map of the few that are set.
    private T?[] components = [];

    public T this[int entity]
    {
        get => components[entity] ?? throw new KeyNotFoundException($"Entity {entity} has no {Name}.");
        set => components[entity] = value;
    }

    public override void InitStorage(int capacity) => components = new T?[capacity];

    /// <summary>The stored value or none, whatever the entity's mask says.</summary>
    public T? Find(int entity) => components[entity];

    public void AddComponent(int entity, T value)
    {
        components[entity] = value;
        Manager.AddComponent(entity, Id);
        RaiseAdded(entity);
    }

    public override void RemoveComponent(int entity)
    {
        Manager.RemoveComponent(entity, Id);
        RaiseRemoved(entity);
        components[entity] = null;
    }
}

public abstract class IntComponentList(string name, EntityManager manager) : ComponentList<int>(name, manager)
{
    /// <summary>Gives the entity the value unless it has a larger one.</summary>
    protected void AddOrRaise(int entity, int value)
    {
        if (Has(entity))
            this[entity] = Math.Max(this[entity], value);
        else
            AddComponent(entity, value);
    }
}

public abstract class FloatComponentList(string name, EntityManager manager) : ComponentList<float>(name, manager);
