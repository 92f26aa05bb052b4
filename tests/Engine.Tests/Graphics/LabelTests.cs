/*
 * Checks how text is measured, broken into lines, ordered and searched for links. Most tests use a
 * Label of size 20 in a box 200 wide and 100 high, prepared by the constructor. Those that need
 * the place of each letter go to TextLayout directly, mostly through Lines, which sets the text at
 * size 100 and shows line ends as bars. Widths come from the fonts themselves, so limits are
 * either measured first or given as ranges.
 */
using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Text;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Graphics;

public class LabelTests
{
    /// <summary>
    /// The height of one line at size 20, which is 24.
    /// </summary>
    private const float Line = 20 * 1.2f;
    private readonly ListLog log = new();
    private readonly Label label;

    public LabelTests()
    {
        var thing = new SceneObject(new Stage(log), "label", isRect: true);
        thing.Rect.SizeDelta = new Vector2(200, 100);
        label = thing.Add<Label>();
        label.Size = 20;
    }

    /// <summary>
    /// The size of 200% is taken from the label's 20 and so equals 40. A tag need not be closed,
    /// and a "&lt;" before a space is plain text. The space at the end of the last row takes no
    /// room.
    /// </summary>
    [Theory]
    [InlineData("Open <size=200%>wide</size> now", "Open <size=40>wide</size> now")]
    [InlineData("20 <s>30</s> <color=#F8575C>red <#FFFFFF80>pale", "20 30 red pale")]
    [InlineData("<color=\"white\">white</color>", "white")]
    [InlineData("a<br>b", "a\nb")]
    [InlineData("3 < 5 and 7 > 5", "3 < 5 and 7 > 5 ")]
    public void Tags_take_no_room_of_their_own(string rich, string same) =>
        Assert.Equal(label.Measure(same), label.Measure(rich));

    [Fact]
    public void Unknown_tags_stand_as_written_and_plain_text_keeps_them_all()
    {
        Assert.True(label.Measure("<wizard>").X > label.Measure("wizard").X);
        label.RichText = false;
        // With rich text off, even a known tag is shown, so the whole is wider than three letters.
        Assert.True(label.Measure("<s>x</s>").X > label.Measure("x").X * 3);
    }

    [Fact]
    public void Lines_break_at_gaps_and_long_words_anywhere()
    {
        label.Wrap = true;
        label.Text = "Seven brave dwarves marched on";
        Assert.Equal(2 * Line, label.PreferredHeight, 0.01f);
        Assert.InRange(label.TextSize.X, 100, 200);
        // Without a gap to break at, forty letters are torn wherever the line is full.
        label.Text = new string('W', 40);
        Assert.InRange(label.TextSize.X, 150, 200);
        Assert.True(label.TextSize.Y > 2 * Line);

        label.Wrap = false;
        // Now the text may shrink down to size 10. One line that is too wide at size 20 is made to
        // fill the 200 closely.
        label.SmallestSize = 10;
        label.Text = "Seven brave dwarves marched";
        Assert.InRange(label.TextSize.X, 180, 200.5f);
        label.Wrap = true;
        label.Text = "Ask Donaudampfschifffahrtskapitän";
        // Two lines at full size would be 48 high. Less than that shows that the text shrank to
        // keep the long word whole instead of tearing it.
        Assert.InRange(label.TextSize.Y, Line, 2 * Line - 1);
        label.Wrap = false;
        // In a wider box the same text goes beyond 200 again, so the smaller size was not kept.
        label.Rect.SizeDelta = new Vector2(1000, 100);
        Assert.InRange(label.TextSize.X, 220, 400);
    }

    [Theory]
    [InlineData(HorizontalAlign.Left, "Seven brave dwarves|marched on")]
    [InlineData(HorizontalAlign.Center, "Seven brave|dwarves marched on")]
    public void No_word_is_left_alone_in_the_last_line_except_while_somebody_writes_it(HorizontalAlign align, string lines)
    {
        const string text = "Seven brave dwarves marched on";
        // Measured at size 20 and scaled to 100, with 1 to spare, this leaves room for all words
        // but the last.
        var width = label.Measure("Seven brave dwarves marched").X * 100 / label.Size + 1;
        Assert.Equal("Seven brave dwarves marched|on", Lines(text, width, align, isWritten: true));
        // Aligned left, just one word comes down to join the last. Centred, the two lines are made
        // more even. While the text is being written, neither happens.
        Assert.Equal(lines, Lines(text, width, align));
    }

    [Fact]
    public void A_word_of_one_letter_goes_with_the_next() =>
        Assert.Equal("Tarcza|w górę", Lines("Tarcza w górę", label.Measure("Tarcza w").X * 100 / label.Size + 20, HorizontalAlign.Left));

    /// <summary>Ten letters wide.</summary>
    [Theory]
    [InlineData("一二三四五六七八九十一二三四", "一二三四五六七八九十|一二三四")]
    [InlineData("一二三四五六七八九十。一二三", "一二三四五六七八|九十。一二三")]
    [InlineData("一二三四五六七八九「十一二」", "一二三四五六七八九|「十一二」")]
    [InlineData("一二三四五六七八九十一。", "一二三四五六七八九|十一。")]
    [InlineData("これからみんなで広場に行こう。", "これからみんなで|広場に行こう。")]
    [InlineData("作戦はないの。クリックして！", "作戦はないの。|クリックして！")]
    [InlineData("もらえるのはトロフィーだけ。", "もらえるのは|トロフィーだけ。")]
    [InlineData("明日の朝までにお客さまが来る。", "明日の朝までに|お客さまが来る。")]
    [InlineData("一二三四五六七八九12点", "一二三四五六七八九|12点")]
    [InlineData("一二三四五六 -- Ostrel --home", "一二三四五六 -- Ostrel|--home")]
    [InlineData("一二三四五六七八 Ostrel 九", "一二三四五六七八|Ostrel 九")]
    [InlineData("나는오늘아침에 일찍일어났다", "나는오늘아침에|일찍일어났다")]
    public void Chinese_and_Japanese_lines_end_between_letters_but_not_everywhere(string text, string lines) =>
        Assert.Equal(lines, Lines(text, 10.2f * 100 * EastAsia.Size, HorizontalAlign.Left));

    [Theory]
    [InlineData(3 * Line, 3)]
    [InlineData(2 * Line, 2)]
    public void A_Japanese_word_is_torn_only_where_there_is_no_room_for_another_line(float height, int lines)
    {
        // Kept whole, the three phrases of 8, 5 and 7 letters need a line each. In a box for two
        // lines that is too much, so a phrase is torn and the text fits in two.
        label.Rect.SizeDelta = new Vector2(200, height);
        (label.Wrap, label.Text) = (true, "二回数えました。できれば、もう一回だけ。");
        Assert.Equal(lines * Line, label.TextSize.Y, 0.01f);
    }

    [Fact]
    public void Letters_that_belong_together_stand_closer()
    {
        // These pairs are kerned and so narrower than their letters apart. The pairs further down
        // must be exactly as wide as the sum.
        Assert.True(label.Measure("AV").X < label.Measure("A").X + label.Measure("V").X - 0.2f);
        Assert.True(label.Measure("To").X < label.Measure("T").X + label.Measure("o").X - 0.2f);
        foreach (var pair in new[] { "HH", "oo", "11", "17" }) Assert.Equal(label.Measure(pair).X, label.Measure(pair[..1]).X + label.Measure(pair[1..]).X, 0.01f);
    }

    [Fact]
    public void A_link_is_found_where_it_is_seen()
    {
        label.Align = HorizontalAlign.Left;
        label.Text = "Read the <link=\"terms\">terms</link> first";
        // Points are counted from the middle of the box, so the text begins at x = -100. Adding 10
        // lands inside the linked word.
        var start = label.Measure("Read the ").X;
        Assert.Equal("terms", label.LinkAt(new Vector2(-100 + start + 10, 0)));
        Assert.Null(label.LinkAt(new Vector2(-95, 0)));
        // The one line reaches only 12 up and down from the middle, so 30 misses it.
        Assert.Null(label.LinkAt(new Vector2(-100 + start + 10, 30)));
        // New text must forget the old link, even at the same point.
        label.Text = "Now without";
        Assert.Null(label.LinkAt(new Vector2(-100 + start + 10, 0)));
    }

    /// <summary>
    /// The point tested lies 3 from the left edge, so it tells which piece stands leftmost. After a
    /// Hebrew beginning that is the last word, but digits and Latin words keep their own order: in
    /// "12" and "3" the 1 stays left, and "abc 12" begins with abc. A text that begins in Latin
    /// runs from the left.
    /// </summary>
    [Theory]
    [InlineData("\u05D0\u05D1 <link=x>\u05D2\u05D3</link>", true)]
    [InlineData("<link=x>\u05D0\u05D1</link> \u05D2\u05D3", false)]
    [InlineData("\u05D0\u05D1 abc <link=x>\u05D2\u05D3</link>", true)]
    [InlineData("\u05D0\u05D1 <link=x>12</link>3", true)]
    [InlineData("\u05D0\u05D1 12<link=x>3</link>", false)]
    [InlineData("\u05D0\u05D1 abc <link=x>12</link>", false)]
    [InlineData("abc <link=x>\u05D2\u05D3</link>", false)]
    public void Hebrew_runs_from_right_to_left_and_what_stands_in_it_does_not(string text, bool isFirstSeen)
    {
        label.Align = HorizontalAlign.Left;
        label.Text = text;
        Assert.Equal(isFirstSeen ? "x" : null, label.LinkAt(new Vector2(-97, 0)));
    }

    /// <summary>
    /// Each letter gets the form that fits its neighbours. In the second row two letters merge into
    /// one sign, and in the third the vowel mark between two letters does not keep them from
    /// joining.
    /// </summary>
    [Theory]
    [InlineData("\u0645\u0631\u062D\u0628\u0627", "\uFEE3\uFEAE\uFEA3\uFE92\uFE8E")]
    [InlineData("\u0633\u0644\u0627\u0645!", "\uFEB3\uFEFC\uFEE1!")]
    [InlineData("\u0628\u064E\u0628 \u0628", "\uFE91\u064E\uFE90 \uFE8F")]
    [InlineData("plain", "plain")]
    public void Arabic_letters_join(string written, string seen) => Assert.Equal(seen, RightToLeft.Join(written));

    /// <summary>
    /// A skin tone, a joined family or a pair of flag letters counts as one picture, and "spark" is
    /// shown where there is no picture for it. The digit with its key sign stays a plain digit.
    /// Three spaces in a row are a space letter between two joining ones.
    /// </summary>
    [Theory]
    [InlineData("\U0001F600", "laugh")]
    [InlineData("\U0001F44D\U0001F3FD\u2764\uFE0F", "thumb heart")]
    [InlineData("\U0001F468\u200D\U0001F469\u200D\U0001F467 \U0001F1EB\U0001F1F7", "spark   spark")]
    [InlineData("1\uFE0F\u20E3 \u4E00", "1   \u4E00")]
    public void Whatever_belongs_to_an_emoji_is_one_picture(string text, string seen)
    {
        using var content = new TempContent([.. new[] { "laugh", "thumb", "heart", "spark" }.Select(static name => ($"Sprites/Text/emo_{name}.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 64 64'/>"))]);
        label.Stage.Painter.UseContent(content.Folder);
        var layout = new TextLayout(label.Stage.Painter.Fonts);
        layout.Fit(new TextShape(text, label.Stage.Painter.Fonts.Load(TextStyle.ReadingFont), 100, 0, 1, HorizontalAlign.Left, IsWritten: false, IsRich: false, 0));
        Assert.Equal(seen, string.Join(' ', layout.Letters.ToArray().Select(static letter => letter.Sprite?.Name.Split('_')[^1] ?? $"{letter.Rune}")));
    }

    [Fact]
    public void A_missing_font_is_reported_and_replaced()
    {
        label.Font = "Gothic";
        Assert.True(label.Measure("text").X > 0);
        Assert.Contains("Gothic", Assert.Single(log.Lines));
    }

    /// <summary>As a text of 100 pixels has them.</summary>
    private string Lines(string text, float width, HorizontalAlign align, bool isWritten = false)
    {
        // Letters at the same height form a line. The gap at which a line was broken is still
        // among its letters, so it is trimmed.
        var fonts = label.Stage.Painter.Fonts;
        var layout = new TextLayout(fonts);
        layout.Fit(new TextShape(text, fonts.Load(TextStyle.ReadingFont), 100, width, 1, align, isWritten, IsRich: false, fonts.Version));
        return string.Join('|', layout.Letters.ToArray().GroupBy(static letter => letter.Place.Y, static letter => letter.Rune).Select(static line => string.Concat(line).TrimEnd()));
    }
}
