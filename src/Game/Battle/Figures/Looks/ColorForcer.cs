namespace Ostrel.Game.Battle.Figures.Looks;

/// <summary>Its sprite keeps its colour, whatever happens to those round it.</summary>
public sealed class ColorForcer : Component
{
    private Renderer? renderer;
    private Color color;

    protected override void OnCreated()
    {
        renderer = Get<Renderer>();
        color = renderer?.Color ?? Color.White;
    }

    protected override void OnLateUpdate() => renderer?.Color = color;
}

/// <summary>What is drawn below it keeps its order.</summary>
public sealed class SortingOrderKeeper : Component
{
    private List<(SpriteRenderer Renderer, int Order)> orders = [];

    protected override void OnCreated() => orders = Object.AllInChildren<SpriteRenderer>().ConvertAll(static renderer => (renderer, renderer.SortingOrder));

    protected override void OnLateUpdate()
    {
        foreach (var (renderer, order) in orders) renderer.SortingOrder = order;
    }
}
