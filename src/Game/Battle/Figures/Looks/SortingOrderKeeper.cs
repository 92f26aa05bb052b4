/*
 * Notes the order of the sprites found at creation and writes it back at each late update, over
 * changes made earlier in the frame.
 */
namespace Ostrel.Game.Battle.Figures.Looks;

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
