/*
 * Tests the ranking list, which shows many players with few row objects by using them again while
 * it scrolls. The tests fill it through Show, either with plain entries or with titled bands, and
 * read back what is visible through Rows and Seen. Scrolling sets the position of the scroll area
 * and steps one frame, in which the rows are laid out anew.
 */
using Ostrel.Game.Ui.Rankings;

namespace Ostrel.Game.Tests.Ui.Rankings;

[Collection(TestGame.Collection)]
public sealed class RankingListTests : IDisposable
{
    private const int RowsInView = 8;

    private readonly TestUi game = new();
    private readonly RankingList list;

    public RankingListTests()
    {
        list = Root.Instance.Res.Instantiate<RankingList>("Prefabs/Ui/Components/Rankings/RankingList");
        list.Object.SetParent(game.Manager.Env.SceneCanvas.TopPanel.Object, keepWorldPlace: false);
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0, 1)]
    [InlineData(500, 500)]
    [InlineData(1000, 1000)]
    public void A_thousand_players_take_a_handful_of_rows_and_begin_at_the_own_one(int own, int seen)
    {
        list.Show(Players(1000, own));
        Assert.Contains(seen, Seen());
        Scroll(1);
        Assert.Contains(1, Seen());
        for (var place = 1f; place >= 0; place -= 0.01f) Scroll(place);
        Assert.Contains(1000, Seen());
        // Inactive rows count too, so after scrolling through all 1000 players at most 16 row
        // objects may exist.
        Assert.InRange(list.Object.AllInChildren<RankingRow>(includeInactive: true).Count, 1, 2 * RowsInView);
    }

    [Fact]
    public void Bands_stand_under_their_headers_and_say_what_was_clicked()
    {
        // A band without players keeps its header, and one without a title gets none: the last "1"
        // clicked is the row of the untitled band.
        var bands = new[] { new RankingBand("Gold", Players(2, own: 0)), new RankingBand("Silver", []), new RankingBand("", Players(1, own: 0)) };
        var clicked = new List<string>();
        list.RowClicked += entry => clicked.Add(entry.Key);
        list.HeaderClicked += band => clicked.Add(band.Title);
        list.Show(bands);
        foreach (var row in Rows()) row.Get<Engine.Ui.Button>()!.Click();
        Assert.Equal(["Gold", "1", "2", "Silver", "1"], clicked);

        // The player stands far behind the best.
        list.Show([.. Players(2, own: 0), .. Players(78, own: 78)[^1..]]);
        Assert.Equal([1, 2, 0, 78], Seen());

        // A shorter list leaves nothing behind.
        list.Show(Players(1, own: 0));
        Assert.Equal([1], Seen());
        Assert.Equal("4999", Rows().Single().trophies!.Text);
    }

    /// <summary>
    /// Trophies fall with the place, 4999 for the first. Places begin at 1, so own: 0 marks nobody.
    /// </summary>
    private static List<RankingEntry> Players(int count, int own) =>
        [.. Enumerable.Range(1, count).Select(place => new RankingEntry($"{place}", place, $"Player {place}", 5000 - place) { IsOwn = place == own })];

    private void Scroll(float place)
    {
        // 1 is the top of the list and 0 its end.
        list.scrollArea.VerticalPosition = place;
        game.Driver.Step();
    }

    /// <summary>
    /// Rows are reused, so their order among the children says nothing; the height on screen does.
    /// Inactive ones are left out.
    /// </summary>
    private IEnumerable<RankingRow> Rows() => list.Object.AllInChildren<RankingRow>().OrderByDescending(static row => row.Rect.AnchoredPosition.Y);

    private List<int> Seen() => [.. Rows().Select(static row => row.Entry?.Position ?? 0)];
}
