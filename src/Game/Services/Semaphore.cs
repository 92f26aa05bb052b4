namespace Ostrel.Game.Services;

/// <summary>Closed as long as anybody wants it to be. Not for threads.</summary>
public sealed class Semaphore
{
    public event Action? Locked;

    public event Action? Unlocked;

    /// <summary>So many want it.</summary>
    public int Value { get; private set; }

    public bool IsLocked => Value > 0;

    public void Raise()
    {
        if (Value++ == 0) Locked?.Invoke();
    }

    public void Release()
    {
        if (Value == 0) Exceptions.Throw(new InvalidOperationException("Semaphore exception: Value is 0 when trying to release"));
        else if (--Value == 0) Unlocked?.Invoke();
    }
}
