/*
 * Checks that translated texts fit their labels, and that the tool measuring this room works. The
 * first test runs the tour over the shipped content in its languages. The second fills three
 * labels of known width, exports their capacities to a file, changes the scene and exports again
 * to the same file, so that the merging of both runs can be seen.
 */
using Ostrel.Frame.Resources;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Tools.Texts;

namespace Ostrel.Game.Tests.Ui;

/// <summary>
/// Tests of one xUnit collection do not run side by side, which matters here because they share the
/// static Root.Instance.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class TextRoomTests
{
    [Fact]
    public void Every_text_has_room()
    {
        // The language names found in the content must be names of DeviceLanguage; Enum.Parse
        // throws on one that is not.
        var languages = TextFolder.Languages(ContentFolder.OfProgram.Root).Select(Enum.Parse<DeviceLanguage>);
        var found = TextTour.FindTooLong(ContentFolder.OfProgram, new GameLog(), [.. languages]);
        Assert.True(found.Count == 0, string.Join('\n', found));
    }

    [Fact]
    public void The_room_of_labels_is_measured_and_collected_from_all_screens()
    {
        using var folder = new TestFolder();
        using var game = new TestUi();
        var file = Path.Combine(folder, "room.json");
        var (none, some, much) = (Add("none", 0), Add("some", 120), Add("much", 4000));
        TextSizeChecker.CheckAllTexts(game.Stage, fill: true);
        TextSizeChecker.ExportMaxCharactersForVisibleLabels(game.Stage, file);
        // Filling replaces the text by as many characters as fit: none at width 0, and 85 in the
        // label that is 4000 wide.
        Assert.Equal((0, 85), (none.Text.Length, much.Text.Length));
        Assert.True(some.Measure(some.Text).X <= 120 && some.Measure(some.Text + "x").X > 120);

        Assert.DoesNotContain(some, TextSizeChecker.FindTooLong(game.Stage).Select(static found => found.Label));
        // The filled text is the longest that stays within 120, so any addition makes it too long.
        some.Text += "xx";
        Assert.Contains(some, TextSizeChecker.FindTooLong(game.Stage).Select(static found => found.Label));

        // Another screen, and one label of the first that has become wider.
        some.Object.Name = "other";
        none.Rect.Size = new(4000, 40);
        TextSizeChecker.CheckAllTexts(game.Stage, fill: true);
        TextSizeChecker.RevertTexts(game.Stage);
        // Exporting to the existing file merges. "/none" keeps its 0 although the label is now
        // 4000 wide, "/some" stays although no label bears that name any more, and "/other" is
        // added.
        TextSizeChecker.ExportMaxCharactersForVisibleLabels(game.Stage, file);
        Assert.Equal("Victory!", none.Text);
        // The stage has labels of its own with longer paths; fewer than seven characters leaves
        // just the four expected here.
        var records = IOUtils.Deserialize<List<TextSizeChecker.MaxCharCountInfo>>(file)!.Where(static record => record.TextFieldPath.Length < 7).ToList();
        Assert.Equal(["/none STR_VICTORY 0", $"/some STR_VICTORY {some.Get<TextSizeChecker>()!.MaxCharactersCount}", "/much STR_VICTORY -1", $"/other STR_VICTORY {some.Get<TextSizeChecker>()!.MaxCharactersCount}"],
            records.Select(static record => $"{record.TextFieldPath} {record.TextId} {record.MaxChars}"));

        // The label gets only its text; the records still name it STR_VICTORY.
        Label Add(string name, float width)
        {
            var thing = new SceneObject(game.Stage, name, isRect: true);
            thing.Rect.Size = new(width, 40);
            return (Label)thing.Add(new Label { Text = "Victory!" });
        }
    }
}
