/*
 * Checks how a row shares out its room and how it fits its height, by changing children and
 * calling LayoutGroup.Rebuild, which does the work at once without a frame. Each test gets a new
 * row of 300 by 60.
 */
using System.Numerics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Ui;

namespace Ostrel.Engine.Tests.Ui;

public class LayoutTests
{
    private readonly SceneObject row = new(new Stage(new ListLog()), "row", isRect: true);

    public LayoutTests() => row.Rect.Size = new Vector2(300, 60);

    [Fact]
    public void Whoever_grew_into_a_neighbours_room_gives_it_back()
    {
        row.Add<RowLayout>();
        var privacy = Child(120);
        var quit = Child(80);
        // The children want 120 + 80 = 200 of 300, and the spare 100 is split evenly: 170 and 130.
        Assert.Equal((170, 130), Widths());

        quit.ActiveSelf = false;
        Assert.Equal(300, Widths().First);
        quit.ActiveSelf = true;
        Assert.Equal((170, 130), Widths());

        // What somebody else gives it counts from then on.
        privacy.Rect.Size = new Vector2(180, 40);
        // Now 180 + 80 leaves 40, so each gets 20 more.
        Assert.Equal((200, 100), Widths());

        (float First, float Second) Widths()
        {
            LayoutGroup.Rebuild(row);
            return (privacy.Rect.Size.X, quit.Rect.Size.X);
        }
    }

    [Fact]
    public void A_stretched_row_shrinks_again_with_its_highest_child()
    {
        row.Add<RowLayout>().Stretch = true;
        row.Add<FitContent>().Horizontal = false;
        Child(100);
        var high = Child(100);
        high.Rect.Size = new Vector2(100, 90);
        LayoutGroup.Rebuild(row);
        Assert.Equal(90, row.Rect.Size.Y);
        high.ActiveSelf = false;
        LayoutGroup.Rebuild(row);
        // Stretching made the other child 90 high as well, but its own height of 40 must count
        // again.
        Assert.Equal(40, row.Rect.Size.Y);
    }

    private SceneObject Child(float width)
    {
        var child = new SceneObject(row.Stage, "child", row, isRect: true);
        child.Rect.Size = new Vector2(width, 40);
        child.Add<LayoutItem>().FlexibleWidth = 1;
        return child;
    }
}
