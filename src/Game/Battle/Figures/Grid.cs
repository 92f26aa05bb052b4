/*
 * Create replaces all children with empty cells named by their index, and Layout then places them.
 * Cells are found again by that name, so they must not be renamed. After a change of Width or
 * Height Layout is enough; more rows or columns need Create first.
 */
namespace Ostrel.Game.Battle.Figures;

/// <summary>Rows and columns of empty cells round its own place, to be filled by index. Cell 0 is at the upper left.</summary>
public sealed class Grid : Component
{
    /// <summary>World units.</summary>
    public float Width { get; set; }

    public float Height { get; set; }

    public int Rows { get; set; }

    public int Col { get; set; }

    public float CellWidth => Width / Col;

    public float CellHeight => Height / Rows;

    /// <summary>
    /// With 4 columns, x 1 and y 2 is cell 9.
    /// </summary>
    public SceneObject? GetCell(int x, int y) => GetCell(x + y * Col);

    public SceneObject? GetCell(int index) => Object.Child($"{index}");

    public int GetCellCount() => Object.Children.Count;

    public void Create()
    {
        // Goes backwards so that removals do not shift the children still to come.
        for (var i = Object.Children.Count - 1; i >= 0; i--) Object.Children[i].DestroyNow();
        for (var i = 0; i < Rows * Col; i++) _ = new SceneObject(Stage, $"{i}", Object);
        Layout();
    }

    public void Layout()
    {
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Col; column++)
            {
                var cell = GetCell(column, row)!;
                // Gives the centre of the cell: a width of 4 with 4 columns puts them at -1.5,
                // -0.5, 0.5 and 1.5.
                cell.Transform.LocalPosition = new Vector3(
                    (CellWidth - Width) / 2 + column * CellWidth,
                    (Height - CellHeight) / 2 - row * CellHeight,
                    0);
            }
        }
    }
}
