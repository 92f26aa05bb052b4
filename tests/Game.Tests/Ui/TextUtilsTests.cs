/*
 * Pins down the helpers that turn ids, numbers and perk data into text for the player, and those
 * that change case or split table lines. Expected names are looked up by key in the text manager,
 * so the tests hold whatever the wording is. Perk descriptions are tried first with a tiny
 * language and made-up constructs, where the numbers can be followed, and then with the perks of
 * the real world.
 */
using System.Text.Json;

namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class TextUtilsTests
{
    [Fact]
    public void Ids_have_names()
    {
        using var game = new TestUi();
        var texts = game.Manager.Context.TextManager;
        foreach (var (key, text) in new[]
        {
            ("STR_CHEST_NAME_ALMIGHTY", TextUtils.GetChestType("supermagical_3")),
            ("STR_CHEST_NAME_MIGHTY", TextUtils.GetChestType("magical")),
            ("STR_SILVER_CHEST", TextUtils.GetChestType("silver giant")),
            ("STR_CHEST_BRONZE_CHEST", TextUtils.GetChestType("Silver")),
            ("STR_ULTIMATE", TextUtils.GetRarityByIndex(7)),
            ("STR_COMMON", TextUtils.GetRarityByIndex(-1)),
            ("STR_COMMON", TextUtils.GetUnitRarity("rare")),
            ("STR_HORDE", TextUtils.GetUnitFaction("horde")),
            ("STR_HERO_FALLBACK_NAME", TextUtils.GetUnitName("STR_NOBODY1", 2)),
        })
        {
            // Without this, an empty text on both sides would pass the comparison below.
            Assert.NotEqual("", text);
            Assert.Equal(texts.GetText(key), text);
        }

        // Digits are grouped by threes with spaces and the sign stays in front; 999 needs no
        // group.
        Assert.Equal(["-1 234", "999", "1 234 567"], new[] { -1234, 999, 1234567 }.Select(TextUtils.GetNumberWithSpacing));
        Assert.Equal("banner_German.jpg", TextUtils.InsertBeforeSuffix("_German", "banner.jpg"));
        // The insertion goes before the suffix, so a name without a dot is refused.
        Assert.Throws<ArgumentException>(() => TextUtils.InsertBeforeSuffix("_German", "banner"));
    }

    [Fact]
    public void Perks_tell_the_numbers_that_hold()
    {
        using var game = new TestUi();
        var texts = game.Manager.Context.TextManager;
        // The cached language alternates a key line and a text line. It sets the decimal sign to a
        // comma, which is why 0.125 comes out as "12,5". Load must follow, or the manager would go
        // on with its former texts.
        texts.SaveLocalizationToCache("English", "STR_TEST\n{*counter*} {*ratio*}{*value*}\nSTR_DECIMAL_SIGN\n,\n");
        texts.Load("English");
        foreach (var (id, construct, text) in new[]
        {
            ("_ArrowKnee", """{ "Counter": 3, "Ratio": 1.05 }""", "3 5{*value*}"),
            ("Not_Today", """{ "Type": "SelfRessurection", "Ratio": 0.4 }""", "{*counter*} {*ratio*}40"),
            ("Lucky", """{ "Type": "StatusAttack", "Chance": 0.125 }""", "{*counter*} {*ratio*}12,5"),
            ("In_the_zone", """{ "Composition": [{ "Maximum": 2 }] }""", "{*counter*} {*ratio*}200"),
            ("Plain", """{ "Type": "Multishot" }""", "{*counter*} {*ratio*}{*value*}"),
        })
        {
            // This Data knows one construct, stored under the perk's id. Numbers are shown as
            // percentages where they are shares: Ratio 1.05 gives the 5 above 1, Ratio 0.4 of a
            // SelfRessurection gives 40, and a Maximum of 2 gives 200, while Counter 3 stays 3. A
            // placeholder without a number is left standing.
            var data = new Data();
            data.PerkConstructs[id] = JsonDocument.Parse(construct).RootElement;
            var perk = new PerkDefinition { Id = id, Description = "STR_TEST" };
            Assert.Equal(text, TextUtils.GetPerkDescription(perk, "Common", data));
        }
    }

    [Fact]
    public void Every_perk_of_the_world_tells_all_its_numbers()
    {
        using var game = new TestUi();
        foreach (var perk in TestPlayer.World.Perks.Values)
        {
            var text = TextUtils.GetPerkDescription(perk, "Rare", TestPlayer.World);
            // A "{*" left over means a number that was not found, and a leading "STR_" means a key
            // without a text. The message names the perk, since the loop stops at the first
            // failure.
            Assert.True(text.Length > 0 && !text.Contains("{*", StringComparison.Ordinal) && !text.StartsWith("STR_", StringComparison.Ordinal), $"{perk.Id}: {text}");
        }
    }

    /// <summary>
    /// Sentence case also lowers what was large and starts again after a full stop. Blank text is
    /// trimmed to nothing, and letters with accents change too.
    /// </summary>
    [Theory]
    [InlineData(TextCaseFormat.SentenceCase, "hello. WORLD.", "Hello. World.")]
    [InlineData(TextCaseFormat.SentenceCase, "  ", "")]
    [InlineData(TextCaseFormat.TitleCase, "ONE curtain", "One Curtain")]
    [InlineData(TextCaseFormat.UpperCase, "Élan", "ÉLAN")]
    public void Letters_can_be_small_or_large(TextCaseFormat format, string text, string expected) => Assert.Equal(expected, TextUtility.ToCase(text, format));

    /// <summary>
    /// Commas inside quotes do not split, a doubled quote stands for one, and empty fields at
    /// either end are kept: ",b," has three.
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("a,b", "a|b")]
    [InlineData(",b,", "|b|")]
    [InlineData("a,\"x,y\",c", "a|x,y|c")]
    [InlineData("\"she said \"\"moo\"\"\",b", "she said \"moo\"|b")]
    public void A_line_of_a_table_is_taken_apart(string line, string fields) => Assert.Equal(fields, string.Join('|', TextUtility.SplitCsvLine(line)));
}
