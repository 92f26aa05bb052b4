/*
 * Checks how TextManager finds texts, fills placeholders and chooses between two sources: the JSON
 * that comes with the game, in the content folder, and a table from the server, in the data
 * folder. Load writes the JSON and initialises a new manager, so a server table must be in place
 * before it, or be saved and loaded afterwards. Managers made in the same test share both folders,
 * which shows what outlives a run.
 */
using Ostrel.Frame.Resources;

namespace Ostrel.Game.Tests.Resources;

public sealed class TextManagerTests : IDisposable
{
    private readonly TestFolder content = new();
    private readonly TestFolder data = new();

    public void Dispose()
    {
        content.Dispose();
        data.Dispose();
    }

    [Fact]
    public void Texts_are_found_by_key_and_their_placeholders_filled()
    {
        var texts = Load("""{ "STR_POWER": "Power {*value*} of {*value*}\nfor {*ico_gems*}", "STR_LAST": "odd" }""");

        Assert.Equal("Power 12 of 12\nfor <gem>", texts.GetText("STR_POWER", "value", "12"));
        Assert.Equal("Power 12 of 12\nfor <gem>", texts.GetText("STR_POWER", new Dictionary<string, string> { ["value"] = "12" }));
        // Without a value the caller's placeholder stays as it is, while the icon, which comes
        // from the dictionary given to Init, is still filled in.
        Assert.Equal("Power {*value*} of {*value*}\nfor <gem>", texts.GetText("STR_POWER", "value"));
        Assert.Equal("", texts.GetText("STR_power"));
        Assert.True(texts.HasText("STR_LAST"));
        // The way back from text to key expects the icons filled in but the caller's placeholders
        // untouched.
        Assert.Equal("STR_POWER", texts.GetTextId("Power {*value*} of {*value*}\nfor <gem>"));
        Assert.Null(texts.GetTextId(""));
    }

    /// <summary>
    /// In the first table STR_A comes twice and its last text wins, while STR_C ends the table
    /// without a text and gives "". Windows line ends must not stay on keys or texts, and a blank
    /// line counts as a text.
    /// </summary>
    [Theory]
    [InlineData("STR_A\nfirst\nSTR_B\nb\nSTR_A\nlast\nSTR_C", "last", "b", "")]
    [InlineData("STR_A\r\nwindows\r\nSTR_B\r\n\r\n", "windows", "", "")]
    [InlineData("STR_A\n\n\nSTR_B", "", "", "")]
    public void Lines_of_a_table_are_keys_and_texts_in_turn(string table, string a, string b, string c)
    {
        var texts = Load("{}");
        texts.SaveLocalizationToCache("English", table);
        Assert.True(texts.Load("English"));

        Assert.Equal([a, b, c], [texts.GetText("STR_A"), texts.GetText("STR_B"), texts.GetText("STR_C")]);
    }

    [Fact]
    public void What_an_older_server_does_not_know_yet_comes_from_the_game()
    {
        File.WriteAllText(Path.Combine(data, "Texts_English"), "STR_A\ntheirs");
        var texts = Load("""{ "STR_A": "ours", "STR_B": "new" }""");

        Assert.Equal(("theirs", "new"), (texts.GetText("STR_A"), texts.GetText("STR_B")));
        // The hash is that of the server's table as it was stored, without the texts that the game
        // added.
        Assert.Equal(MD5.Md5Sum("STR_A\ntheirs"), texts.GetMd5Hash("English"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("STR_A\nhal\0\0\0\0")]
    public void A_damaged_table_of_the_server_gives_way_to_the_one_that_came_with_the_game(string damaged)
    {
        File.WriteAllText(Path.Combine(data, "Texts_English"), damaged);
        var texts = Load("""{ "STR_A": "whole" }""");

        Assert.Equal("whole", texts.GetText("STR_A"));
        // The hash now belongs to the game's own table, written as lines of key and text with a
        // line end after the last.
        Assert.Equal(MD5.Md5Sum("STR_A\nwhole\n"), texts.GetMd5Hash("English"));
    }

    [Fact]
    public void A_table_that_cannot_be_written_serves_for_this_run()
    {
        var texts = Load("""{ "STR_A": "old" }""");
        // A folder with something in it stands where the new file would be written, so the saving
        // fails on the disk. This manager must still use the table from memory, and the next one
        // finds only the old text.
        Directory.CreateDirectory(Path.Combine(data, "Texts_English.new", "in the way"));
        texts.SaveLocalizationToCache("English", "STR_A\nnew");
        texts.Load("English");

        Assert.Equal("new", texts.GetText("STR_A"));
        Assert.Equal(MD5.Md5Sum("STR_A\nnew"), texts.GetMd5Hash("English"));
        Assert.Equal("old", Load("""{ "STR_A": "old" }""").GetText("STR_A"));
    }

    [Fact]
    public void A_language_without_texts_is_shown_in_the_default_one()
    {
        var texts = Load("""{ "STR_A": "English" }""", "German");

        // The chosen locale stays German although its texts are English, and the hash for German
        // is empty because there is no such table.
        Assert.Equal("German", texts.CurrentLocale);
        Assert.Equal("English", texts.GetText("STR_A"));
        Assert.Equal([DeviceLanguage.English], texts.Localizations);
        Assert.Equal("", texts.GetMd5Hash("German"));
    }

    [Fact]
    public void Without_any_texts_the_game_says_so()
    {
        var texts = new TextManager(content, data);
        texts.Init("German", "English", new Dictionary<string, string>());

        // With no table at all the answer is "?", unlike the "" for a key that a loaded table
        // lacks.
        Assert.Equal("?", texts.GetText("STR_A"));
    }

    private TextManager Load(string json, string locale = "English")
    {
        // The folder is the English one whatever the locale, which is how a test gets a language
        // without texts.
        var folder = Directory.CreateDirectory(Path.Combine(content, "Texts", "Texts_English")).FullName;
        File.WriteAllText(Path.Combine(folder, "texts.json"), json);
        var texts = new TextManager(content, data);
        texts.Init(locale, "English", new Dictionary<string, string> { ["ico_gems"] = "<gem>" });
        return texts;
    }
}
