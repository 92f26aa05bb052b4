/*
 * Lists the chests that ChestDropUtils finds for one league, each as a ChestDropItem made from the
 * template and spread over two rows.
 */
using Ostrel.Engine.Templates;

namespace Ostrel.Game.Ui.Arena.Chests;

/// <summary>The chests that a league gives, whose index it gets.</summary>
public sealed class ChestDropsWindow : GameWindow<ChestDropsWindow, int>
{
    private const int ChestsPerRow = 3;

    public Template DropTemplate { get; set; } = null!;

    public Label leagueNumber = null!;
    public SceneObject row1 = null!;
    public SceneObject row2 = null!;
    public CButton closeButton = null!;

    protected override void Show()
    {
        closeButton.Clicked += Close;
        leagueNumber.Text = TextUtils.GetLeagueTitle(Param);
        // Counts the items made so far: with five chests, 0 to 2 go into the first row, 3 and 4
        // into the second.
        var shown = 0;
        foreach (var chest in ChestDropUtils.GetChestDrops(Context.User.Data, Param))
            DropTemplate.Make(shown++ < ChestsPerRow ? row1 : row2).Get<ChestDropItem>()!.Init(chest);
    }
}
