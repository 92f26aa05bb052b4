namespace Ostrel.Logic.Battle.Engine.Ecs;

/// <summary>Which entities a processor works on: all bits of the first mask, none of the second.</summary>
public readonly record struct Filter(ulong IncludeMask, ulong ExcludeMask)
{
    public static Filter CreateFilter(BaseComponentList included) => new(EntityManager.AliveBit | included.Id, 0);

    public static Filter CreateFilter(ReadOnlySpan<BaseComponentList> included, ReadOnlySpan<BaseComponentList> excluded)
    {
        ulong include = EntityManager.AliveBit, exclude = 0;
        foreach (var list in included)
            include |= list.Id;
        foreach (var list in excluded)
            exclude |= list.Id;
        return new Filter(include, exclude);
    }

    public bool Matches(ulong mask) => (mask & (IncludeMask | ExcludeMask)) == IncludeMask;
}
