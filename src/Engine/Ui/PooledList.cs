using Ostrel.Engine.Templates;

namespace Ostrel.Engine.Ui;

/// <summary>Children made from one template, as many as there is data; those left over wait switched off for the next time.</summary>
public sealed class PooledList : Component
{
    private readonly List<SceneObject> rows = [];

    public Template Row { get; set; } = null!;

    /// <summary>Shows one row for each item, in order.</summary>
    public void Show<T>(IReadOnlyList<T> items, Action<SceneObject, T> fill)
    {
        rows.RemoveAll(static row => !row.Alive());
        for (var i = 0; i < items.Count; i++)
        {
            if (i == rows.Count) rows.Add(Row.Make(Object));
            rows[i].ActiveSelf = true;
            fill(rows[i], items[i]);
        }

        for (var i = items.Count; i < rows.Count; i++) rows[i].ActiveSelf = false;
    }
}
