using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Text;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Graphics;

public class LabelTests
{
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
        Assert.True(label.Measure("<s>x</s>").X > label.Measure("x").X * 3);
    }

    [Fact]
    public void Lines_break_at_gaps_and_long_words_anywhere()
    {
        label.Wrap = true;
        label.Text = "Seven brave dwarves marched on";
        Assert.Equal(2 * Line, label.PreferredHeight, 0.01f);
        Assert.InRange(label.TextSize.X, 100, 200);
        label.Text = new string('W', 40);
        Assert.InRange(label.TextSize.X, 150, 200);
        Assert.True(label.TextSize.Y > 2 * Line);

        label.Wrap = false;
        label.SmallestSize = 10;
        label.Text = "Seven brave dwarves marched";
        Assert.InRange(label.TextSize.X, 180, 200.5f);
        label.Rect.SizeDelta = new Vector2(1000, 100);
        Assert.InRange(label.TextSize.X, 220, 400);
    }

    [Fact]
    public void Letters_that_belong_together_stand_closer()
    {
        Assert.True(label.Measure("AV").X < label.Measure("A").X + label.Measure("V").X - 0.2f);
        Assert.True(label.Measure("To").X < label.Measure("T").X + label.Measure("o").X - 0.2f);
        foreach (var pair in new[] { "HH", "oo", "11", "17" }) Assert.Equal(label.Measure(pair).X, label.Measure(pair[..1]).X + label.Measure(pair[1..]).X, 0.01f);
    }

    [Fact]
    public void A_link_is_found_where_it_is_seen()
    {
        label.Align = HorizontalAlign.Left;
        label.Text = "Read the <link=\"terms\">terms</link> first";
        var start = label.Measure("Read the ").X;
        Assert.Equal("terms", label.LinkAt(new Vector2(-100 + start + 10, 0)));
        Assert.Null(label.LinkAt(new Vector2(-95, 0)));
        Assert.Null(label.LinkAt(new Vector2(-100 + start + 10, 30)));
        label.Text = "Now without";
        Assert.Null(label.LinkAt(new Vector2(-100 + start + 10, 0)));
    }

    [Fact]
    public void A_missing_font_is_reported_and_replaced()
    {
        label.Font = "Gothic";
        Assert.True(label.Measure("text").X > 0);
        Assert.Contains("Fonts/Gothic.ttf", Assert.Single(log.Lines));
    }
}
