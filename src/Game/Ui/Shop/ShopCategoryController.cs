using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Some shelves of the cabinet under one sign. As many as the wares need; what is left over waits for the next time.</summary>
public sealed class ShopCategoryController : UiComponent
{
    private const int MostOnShelf = 5;
    private const float ShelfHeight = 266;
    private const float ShelfWidth = 882;

    /// <summary>From the top of a shelf to its plank.</summary>
    private const float Plank = 248;

    /// <summary>A ware with the room beside it.</summary>
    private const float WareWidth = 218;

    private const float DropTime = 0.3f;
    private const float DropHeight = 16;

    private readonly List<ShopCardController> wares = [];
    private readonly List<ShopCardController> heroes = [];

    public Template WareTemplate { get; set; } = null!;

    public Template HeroTemplate { get; set; } = null!;

    public PooledList shelves = null!;
    public SceneObject pnlItemsGrid = null!;

    /// <summary>An empty category is not there.</summary>
    /// <param name="items">From left to right.</param>
    /// <param name="onClick">The player wants that one.</param>
    /// <param name="refresh">Shows everything anew.</param>
    public void Show(IReadOnlyList<ShopItemData> items, Action<ShopCardController> onClick, Action refresh)
    {
        var rows = (items.Count + MostOnShelf - 1) / MostOnShelf;
        Object.ActiveSelf = rows > 0;
        if (rows == 0) return;
        Rect.Size = new Vector2(Rect.Size.X, rows * ShelfHeight);
        shelves.Show([.. Enumerable.Range(0, rows)], static (shelf, row) => shelf.Rect.AnchoredPosition = new Vector2(0, -row * ShelfHeight));

        var onShelf = (items.Count + rows - 1) / rows;
        var (ware, hero) = (0, 0);
        for (var i = 0; i < items.Count; i++)
        {
            var tile = items[i].Type == ShopItemData.ItemType.HERO ? Take(heroes, hero++, HeroTemplate) : Take(wares, ware++, WareTemplate);
            tile.Init(items[i], refresh);
            var (row, column) = (i / onShelf, i % onShelf);
            Place(tile.Rect, row, column, Math.Min(onShelf, items.Count - row * onShelf));
        }

        Hide(wares, ware);
        Hide(heroes, hero);

        ShopCardController Take(List<ShopCardController> tiles, int index, Template template)
        {
            if (index == tiles.Count)
            {
                var made = template.Make(pnlItemsGrid).Get<ShopCardController>()!;
                made.BtnBuy.Clicked += () => onClick(made);
                tiles.Add(made);
            }

            tiles[index].Object.ActiveSelf = true;
            return tiles[index];
        }
    }

    /// <summary>The wares drop onto their planks, and the tags swing.</summary>
    public void Arrive(float delay)
    {
        pnlItemsGrid.Tween(1, 0, DropTime, way => pnlItemsGrid.Rect.AnchoredPosition = new Vector2(0, DropHeight * way)).Ease(Eases.OutBack).Delay(delay)
            .Then(static () => Root.Instance.Sound.PlaySfx("ShelfDrop"));
        foreach (var tile in wares.Concat(heroes)) tile.SwingTag(delay);
    }

    /// <summary>All stand with their feet on the plank; where five share it they are smaller.</summary>
    private static void Place(RectTransform tile, int row, int column, int count)
    {
        var room = MathF.Min(WareWidth, ShelfWidth / count);
        var scale = room / WareWidth;
        tile.LocalScale = new Vector3(scale, scale, 1);
        tile.AnchoredPosition = new Vector2((column - (count - 1) / 2f) * room, -row * ShelfHeight - Plank + tile.Size.Y / 2 * scale);
    }

    private static void Hide(List<ShopCardController> tiles, int from)
    {
        foreach (var tile in tiles.Skip(from)) tile.Object.ActiveSelf = false;
    }
}
