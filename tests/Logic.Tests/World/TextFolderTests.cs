/*
 * Compares the game's translated texts with the English ones and checks how gaps are filled. The
 * first test runs once per language over the real content folder, the second on two small files of
 * its own.
 */
using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.World;

public sealed partial class TextFolderTests(ITestOutputHelper output)
{
    private static readonly OrderedDictionary<string, string> English = TextFolder.Read(GameContent.Folder, TextFolder.Complete);

    public static TheoryData<string> Languages => [.. TextFolder.Languages(GameContent.Folder).Where(static language => language != TextFolder.Complete)];

    /// <summary>A text may lack a translation: players read it in English until somebody writes one.</summary>
    [Theory]
    [MemberData(nameof(Languages))]
    public void Translations_show_the_same_values_and_pictures_as_the_English_texts(string language)
    {
        var texts = TextFolder.Read(GameContent.Folder, language);
        // Gaps are only listed in the test's output; they do not fail it.
        foreach (var missing in English.Keys.Except(texts.Keys)) output.WriteLine($"{language} lacks {missing}: {English[missing]}");

        // Delete a translation that has fallen behind, or mend it.
        Assert.Equal([], texts.Where(text => English.TryGetValue(text.Key, out var original) && !Values(original).SetEquals(Values(text.Value))).Select(static text => text.Key));
    }

    [Fact]
    public void What_a_language_lacks_is_there_in_English()
    {
        using var content = new TemporaryFolder();
        content.Write("Texts/Texts_English/a.json", """{ "STR_A": "one", "STR_B": "two\nlines" }""");
        content.Write("Texts/Texts_German/a.json", """{ "STR_A": "eins" }""");

        // Join writes key and value on lines of their own, so the line break inside STR_B must
        // come out as a backslash and an n.
        Assert.Equal("STR_A\neins\nSTR_B\ntwo\\nlines\n", TextFolder.Join(content.Path, "German"));
    }

    /// <summary>
    /// A set, so a translation may reorder or repeat placeholders.
    /// </summary>
    private static HashSet<string> Values(string text) => [.. Value().Matches(text).Select(static value => value.Value)];

    /// <summary>
    /// Matches placeholders such as {*name*} and whole sprite tags.
    /// </summary>
    [GeneratedRegex(@"\{\*\w+\*\}|<sprite[^>]*>")]
    private static partial Regex Value();
}
