using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>All figures of a battle, in the order they came.</summary>
public sealed class BattleVisualManager(IResourceManager resources)
{
    public List<Visual> VisualEntities { get; } = [];

    public void Add(IVisualUnit unit)
    {
        var visual = (Visual)unit;
        VisualEntities.Add(visual);
        visual.OnAdd();
    }

    /// <summary>The figure is gone in any case; false when it was none of these.</summary>
    public bool Remove(IVisualUnit unit)
    {
        var visual = (Visual)unit;
        var wasThere = VisualEntities.Remove(visual);
        resources.DestroySceneObject(visual.Object);
        return wasThere;
    }

    public void RemoveAll()
    {
        foreach (var visual in VisualEntities.ToArray()) resources.DestroySceneObject(visual.Object);
        VisualEntities.Clear();
    }
}
