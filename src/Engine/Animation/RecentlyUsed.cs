namespace Ostrel.Engine.Animation;

/// <summary>Things that are made when they are asked for, and forgotten when so many others were asked for since.</summary>
internal sealed class RecentlyUsed<T>(int most)
{
    private readonly OrderedDictionary<string, T> things = [];

    public T Get(string key, Func<T> make)
    {
        if (!things.Remove(key, out var thing)) thing = make();
        things[key] = thing;
        if (things.Count > most) things.RemoveAt(0);
        return thing;
    }
}
