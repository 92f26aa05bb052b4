namespace Ostrel.Game.Battle.Figures;

/// <summary>Puts a whole tree on one sorting layer, and on the object layer of the same name.</summary>
public sealed class SortingLayer : BehaviourBase
{
    public DrawLayer sortingLayerName;

    public void ApplySortingLayer(DrawLayer layer)
    {
        Utils.SetSortingLayer(Object, layer);
        Utils.SetLayer(Object, $"{layer}");
        sortingLayerName = layer;
    }

    public void ApplySortingOrderOffset(int sortingOrderOffset) => Utils.SetSortingOrderOffset(sortingOrderOffset, Object);

    protected override void OnCreated() => ApplySortingLayer(sortingLayerName);
}

/// <summary>Tells between which orders the sprites below it are drawn.</summary>
public sealed class SortingOrder : BehaviourBase
{
    public void GerMinMaxSortingOrder(out int min, out int max)
    {
        var orders = Object.AllInChildren<SpriteRenderer>().ConvertAll(static renderer => renderer.SortingOrder);
        (min, max) = (orders.Min(), orders.Max());
    }
}
