using Ostrel.Engine.Templates;

namespace Ostrel.Frame.Resources;

/// <summary>Objects that are used again and again wait here instead of being destroyed: one <see cref="MicroPool"/> for each template.</summary>
public sealed class ObjectPool : Component
{
    private readonly Dictionary<Template, MicroPool> pools = [];
    private IResourceManager resManager = null!;

    /// <summary>Free objects hang here. Pools keep the container that they were created with.</summary>
    public Transform? PoolTransform { get; set; }

    /// <summary>What the pools hold now.</summary>
    public Stats Data => new([.. pools.Select(static pool => new Stats.MicroPoolRec(pool.Key.Name, pool.Value.FreeCount, pool.Value.TotalCount, pool.Value.MaxCount))]);

    public void Init(IResourceManager resManager) => this.resManager = resManager;

    public MicroPool? GetMicroPool(Template template) => pools.GetValueOrDefault(template);

    /// <summary>Makes a pool with so many objects in it, or fits an existing one to these counts and returns false.</summary>
    public bool CreatePool(Template template, int initialCount, int maxCount)
    {
        if (GetMicroPool(template) is { } existing)
        {
            existing.MaxCount = maxCount;
            existing.Shrink();
            existing.PoolInstances(initialCount - existing.TotalCount);
            return false;
        }

        var pool = pools[template] = new MicroPool(template, resManager, PoolTransform) { InitialCount = initialCount, MaxCount = maxCount };
        pool.PoolInstances(initialCount);
        return true;
    }

    /// <summary>Puts these objects into the template's pool; true when it is a new one.</summary>
    public bool CreatePool(Template template, IReadOnlyCollection<SceneObject> instances, int maxCount)
    {
        var isNew = !pools.TryGetValue(template, out var pool);
        pool ??= pools[template] = new MicroPool(template, resManager, PoolTransform) { InitialCount = instances.Count, MaxCount = maxCount };
        pool.PoolExistingInstances(instances);
        return isNew;
    }

    public void Shrink()
    {
        foreach (var pool in pools.Values) pool.Shrink();
    }

    /// <summary>Destroys all pools with their objects, used ones too, except those whose template has one of these names.</summary>
    public void ReleaseAll(IReadOnlyList<string> except) =>
        Release(template => !except.Contains(template.Name, StringComparer.OrdinalIgnoreCase));

    /// <summary>Destroys the pools whose template has that name; false when there is none.</summary>
    public bool Release(string poolName) => Release(template => template.Name.Equals(poolName, StringComparison.OrdinalIgnoreCase));

    private bool Release(Predicate<Template> chosen)
    {
        var released = pools.Keys.Where(template => chosen(template)).ToList();
        foreach (var template in released)
        {
            pools[template].Release();
            pools.Remove(template);
        }

        return released.Count > 0;
    }

    public sealed record Stats(IReadOnlyList<Stats.MicroPoolRec> PoolRecs)
    {
        public sealed record MicroPoolRec(string Name, int Free, int Total, int Max);
    }

    /// <summary>The objects of one template, in the order in which they were made.</summary>
    public sealed class MicroPool(Template template, IResourceManager resManager, Transform? container)
    {
        private const int Unbounded = -1;

        private readonly List<PoolObject> instances = [];

        public int MaxCount { get; set; } = Unbounded;

        /// <summary>How many are kept when the pool shrinks.</summary>
        public int InitialCount { get; set; }

        public int FreeCount => Members.Count(static member => member.Free);

        public int TotalCount => Members.Count;

        /// <summary>Without those that someone has destroyed.</summary>
        private List<PoolObject> Members
        {
            get
            {
                instances.RemoveAll(static member => !member.Obj.Alive());
                return instances;
            }
        }

        /// <summary>A free object, by preference the one of that name, or a new one; null when the pool is full.</summary>
        public SceneObject? GetObject(string? hint = null)
        {
            var members = Members;
            var chosen = string.IsNullOrEmpty(hint) ? null : members.Find(member => member.Free && member.Obj.Name == hint);
            chosen ??= members.Find(static member => member.Free);
            if (chosen is null) return MaxCount != Unbounded && members.Count >= MaxCount ? null : Add(resManager.Instantiate(template, useObjectPool: false), free: false).Obj;
            chosen.Poolable.FreeInPool = false;
            chosen.Obj.Transform.Placement = chosen.Rest;
            return chosen.Obj;
        }

        public void PoolInstances(int count)
        {
            for (var i = 0; i < count; i++) Add(resManager.Instantiate(template, useObjectPool: false), free: true);
        }

        public void PoolExistingInstances(IEnumerable<SceneObject> instanceList)
        {
            foreach (var instance in instanceList) Add(instance, free: true);
        }

        /// <summary>Destroys free objects until only <see cref="InitialCount"/> are left; used ones stay.</summary>
        public void Shrink()
        {
            var members = Members;
            foreach (var member in members.Where(static member => member.Free).Take(members.Count - InitialCount).ToList())
            {
                member.Obj.Destroy();
                members.Remove(member);
            }
        }

        /// <summary>Destroys all objects; the pool can be filled again.</summary>
        public void Release()
        {
            foreach (var member in Members) member.Obj.Destroy();
            instances.Clear();
        }

        private PoolObject Add(SceneObject thing, bool free)
        {
            var poolable = thing.Get<IPoolable>() ?? throw new InvalidOperationException($"The template \"{template.Path}\" has nothing poolable.");
            poolable.UsingPoolSystem = true;
            poolable.ContainerTransform = container;
            var member = new PoolObject(thing, poolable, thing.Transform.Placement);
            poolable.FreeInPool = free;
            instances.Add(member);
            return member;
        }

        /// <param name="Obj">What is used again.</param>
        /// <param name="Poolable">Its part in the pool.</param>
        /// <param name="Rest">How it lay when it was new: whoever used it last may have turned or shrunk it.</param>
        private sealed record PoolObject(SceneObject Obj, IPoolable Poolable, Placement Rest)
        {
            public bool Free => Poolable.FreeInPool;
        }
    }
}
