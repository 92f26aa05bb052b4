/*
 * Runs the real game texts through Talk and TextTables, to check that a chat message leads to
 * answers on the expected topic and that each language can be found by its own code.
 */
using Ostrel.Engine;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Server.Content;

namespace Ostrel.Server.Tests;

public sealed class TalkTests
{
    private static readonly TextTables Texts = new(ContentFolder.OfProgram.Root);
    private static readonly Talk Talk = new(Texts);

    /// <summary>
    /// Korean "또 졌다" must give topic 6, while "좋아졌다", which ends in the same letters, must give 9.
    /// </summary>
    [Theory]
    [InlineData("Hello! Who is awake?", "English", 2)]
    [InlineData("I thank you, good night", "English", 4)]
    [InlineData("What a nice signpost", "English", 9)]
    [InlineData("Wer ist da?", "German", 7)]
    [InlineData("DANKE", "German", 3)]
    [InlineData("hello?", "Klingon", 2)]
    [InlineData("みんな、おやすみ", "Japanese", 4)]
    [InlineData("또 졌다", "Korean", 6)]
    [InlineData("좋아졌다", "Korean", 9)]
    public void Clan_mates_listen_in_the_players_language(string said, string language, int topic) =>
        Assert.All(Talk.AnswersTo(said, language), key => Assert.StartsWith($"STR_TALK_ANSWER_{topic}_", key));

    /// <summary>
    /// Each code stands second, after "tlh", so Choose has to pass over that entry.
    /// </summary>
    [Fact]
    public void Browsers_find_every_language() => Assert.All(
        TextFolder.Languages(ContentFolder.OfProgram.Root), static language => Assert.Equal(language, Texts.Choose(["tlh", Texts.Find("STR_LANGUAGE_CODE", language)!])));
}
