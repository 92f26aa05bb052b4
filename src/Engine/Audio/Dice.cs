namespace Ostrel.Engine.Audio;

/// <summary>Small, fast random numbers that are the same on every run.</summary>
internal struct Dice(uint seed)
{
    private uint state = (seed * 2654435761u) | 1;

    /// <summary>From -1 to 1.</summary>
    public float Signed()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state * (1f / 2147483648f);
    }
}
