namespace Ostrel.Logic.Battle.Engine;

/// <summary>
/// The only source of randomness of a battle: the same seed gives the same draws on every machine, so every draw counts,
/// and none may be left out. Knuth's subtractive generator, as Numerical Recipes has it under the name ran3.
/// </summary>
public sealed class BattleRandom
{
    private const int Modulus = int.MaxValue;
    private const int SeedBase = 161803398;

    private readonly int[] table = new int[56];
    private int originalSeed;
    private int inext;
    private int inextp;

    public BattleRandom()
    {
    }

    public BattleRandom(int seed) => Init(seed);

    public void Init(int seed)
    {
        originalSeed = seed;
        var mj = SeedBase - (seed == int.MinValue ? int.MaxValue : Math.Abs(seed));
        var mk = 1;
        table[55] = mj;
        for (var i = 1; i < 55; i++)
        {
            var ii = 21 * i % 55;
            table[ii] = mk;
            mk = mj - mk;
            if (mk < 0)
                mk += Modulus;
            mj = table[ii];
        }
        for (var round = 0; round < 4; round++)
        {
            for (var i = 1; i < 56; i++)
            {
                table[i] = unchecked(table[i] - table[1 + ((i + 30) % 55)]);
                if (table[i] < 0)
                    table[i] += Modulus;
            }
        }
        inext = 0;
        inextp = 21;
    }

    /// <summary>A generator that starts again at the first draw of this one's seed.</summary>
    public BattleRandom CreateNewFromSameSeed() => new(originalSeed);

    /// <summary>From 0 up to the largest int, that one excluded.</summary>
    public int Next()
    {
        if (++inext == 56)
            inext = 1;
        if (++inextp == 56)
            inextp = 1;
        var result = unchecked(table[inext] - table[inextp]);
        if (result == Modulus)
            result--;
        if (result < 0)
            result += Modulus;
        return table[inext] = result;
    }

    /// <summary>From 0 up to the range, the range excluded; 0 for a range of 0.</summary>
    public int Next(int range)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(range);
        return (int)(NextDouble() * range);
    }

    /// <summary>From the minimum up to the maximum, the maximum excluded unless both are equal.</summary>
    public int Next(int min, int max)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(min, max);
        var distance = (long)max - min;
        return distance <= Modulus
            ? (int)(NextDouble() * distance) + min
            : (int)((long)(NextLargeRangeSample() * distance) + min);
    }

    /// <summary>From 0 up to 1, that one excluded.</summary>
    public double NextDouble() => Next() * (1.0 / Modulus);

    public void NextBytes(byte[] buffer)
    {
        ArgumentNullException.ThrowIfNull(buffer);
        for (var i = 0; i < buffer.Length; i++)
            buffer[i] = unchecked((byte)Next());
    }

    private double NextLargeRangeSample()
    {
        var result = Next();
        if (Next() % 2 == 0)
            result = -result;
        return (result + (Modulus - 1.0)) / ((2.0 * Modulus) - 1);
    }
}
