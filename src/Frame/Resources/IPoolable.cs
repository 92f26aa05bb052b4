namespace Ostrel.Frame.Resources;

/// <summary>The component through which an object takes part in an <see cref="ObjectPool"/>.</summary>
public interface IPoolable
{
    /// <summary>Where the object waits while it is free.</summary>
    Transform? ContainerTransform { get; set; }

    /// <summary>A free object is switched off and waits; one in use is active and stands where its user puts it.</summary>
    bool FreeInPool { get; set; }

    /// <summary>Whether the object belongs to a pool.</summary>
    bool UsingPoolSystem { get; set; }

    /// <summary>Forgets what the last use has left behind.</summary>
    void Reset();

    /// <summary>Goes back to the pool, or out of the world without one.</summary>
    void Destroy();
}

/// <summary>The base of the game's own poolable components.</summary>
public abstract class PoolableSceneObject : BehaviourBase, IPoolable
{
    private bool freeInPool;

    public Transform? ContainerTransform { get; set; }

    public bool UsingPoolSystem { get; set; }

    public bool FreeInPool
    {
        get => freeInPool;
        set
        {
            freeInPool = value;
            Object.ActiveSelf = !value;
            Object.SetParent(value ? ContainerTransform?.Object : null);
        }
    }

    public virtual void Reset()
    {
    }

    void IPoolable.Destroy()
    {
        if (!UsingPoolSystem)
        {
            Object.Destroy();
            return;
        }

        if (FreeInPool) return;
        Object.StopTasks();
        Reset();
        FreeInPool = true;
    }
}
