/*
 * Builds a Landscape from a small layers file and checks which objects it makes, where they stand
 * and what it reports about a faulty line. The scene object is made with assembling set, gets its
 * component and is then awakened, so the file name is known before the landscape reads it.
 */
using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Graphics;

public class LandscapeTests
{
    private const string Picture = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><rect width="10" height="10" fill="#3f7fe8"/></svg>""";

    [Fact]
    public void Camps_keep_to_the_ends_of_the_lane_and_what_has_no_room_is_left_out()
    {
        // The line "units" parts what is drawn behind the units from what comes in front. The
        // tents stand near the two ends of a lane 3840 wide, the stump about halfway out on the
        // right and the sign near the middle.
        using var content = new TempContent(
            ("Bg/wood/wood.layers", """
                lane 3840 horizon 400        // a comment
                layer sky.svg 0.04 0 above #7f9fe8
                prop ../tent.svg -1790 460 1
                prop ../tent.svg 1790 460 -1 #3f7fe8=#e8504a
                prop ../stump.svg 1060 428 0.8
                prop ../sign.svg -30 424 0.7
                units
                layer sky.svg 1.3 14 bottom
                """),
            ("Bg/wood/sky.svg", Picture),
            ("Bg/tent.svg", Picture),
            ("Bg/stump.svg", Picture),
            ("Bg/sign.svg", Picture));
        var log = new ListLog();
        var stage = new Stage(log);
        stage.Painter.UseContent(content.Folder);
        var place = new SceneObject(stage, "place", assembling: true);
        var landscape = new Landscape { File = "Bg/wood/wood.layers" };
        place.Add(landscape);
        place.Awaken();
        // The length is set after awakening, and the step lets the landscape arrange itself for
        // it.
        landscape.Length = 17;
        stage.Step();

        Assert.Empty(log.Lines);
        Assert.Equal(["BehindUnits", "sky"], place.Children.Select(static child => child.Name));
        var behind = place.Children[0];
        Assert.Equal(["sky", "tent", "tent", "stump", "sign"], behind.Children.Select(static child => child.Name));
        // Half of 17 is 8.5, so the tents stand right at the ends of the shorter lane. They share
        // a name and are therefore picked by index.
        Assert.Equal((-8.5f, 8.5f), (behind.Children[1].Transform.Position.X, behind.Children[2].Transform.Position.X));
        Assert.Equal(-1f, behind.Children[1].Transform.Position.Y, 0.001f);
        // The stump finds no room at this length. Its object still exists but is switched off.
        Assert.Equal((false, true), (behind.Child("stump")!.ActiveSelf, behind.Child("sign")!.ActiveSelf));
    }

    /// <summary>
    /// Lines are counted from 1, and an unknown first word is answered with the words that may
    /// begin a line.
    /// </summary>
    [Theory]
    [InlineData("lane 3840 horizon 400\nlayer sky.svg fast 0", "line 2: \"layer sky.svg fast 0\"")]
    [InlineData("tree oak.svg 0 0", "a line begins with lane, recolour")]
    public void Mistakes_are_named_by_line(string text, string expected)
    {
        using var content = new TempContent(("bad.layers", text));
        var log = new ListLog();
        var stage = new Stage(log);
        stage.Painter.UseContent(content.Folder);
        var place = new SceneObject(stage, "place", assembling: true);
        place.Add(new Landscape { File = "bad.layers" });
        place.Awaken();
        // Awakening must not throw; the mistake appears as the single line in the log.
        Assert.Contains(expected, Assert.Single(log.Lines));
    }
}
