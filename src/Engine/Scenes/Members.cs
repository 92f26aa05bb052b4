using System.Collections;

namespace Ostrel.Engine.Scenes;

/// <summary>A list that others may read but not change, walked without leaving anything to collect.</summary>
public readonly struct Members<T> : IReadOnlyList<T>
{
    private readonly List<T> list;

    internal Members(List<T> list) => this.list = list;

    public int Count => list.Count;

    public T this[int index] => list[index];

    public List<T>.Enumerator GetEnumerator() => list.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => list.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => list.GetEnumerator();
}
