/*
 * Runs the two kinds of story board on a small template with short times and looks at them at
 * chosen moments. Play hooks the end event before it starts the board and returns a list that
 * grows with each end, so a test can see that the end comes once. The waits add up, so changing
 * one of them or a time in the template shifts all later looks.
 */
using Ostrel.Game.Ui.Home;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class StoryBoardTests
{
    /// <summary>
    /// Each picture stands for 1 second and fades for 0.5, so three pictures take 3 x 1 + 2 x 0.5 =
    /// 4 seconds.
    /// </summary>
    private const string Boards = """
        <Rect>
          <Rect name="pictures">
            <StoryBoard images="i-coin, i-gem, i-star" imageTime="1" transitionTime="0.5"/>
            <Rect name="img1"><Image/></Rect>
            <Rect name="img2"><Image/></Rect>
          </Rect>
          <Rect name="comic">
            <ComicsBoard pages="page1, page2" imageTime="1" transitionTime="0.5"/>
            <Rect name="page1"><Rect name="a"><Image/></Rect><Rect name="b"><Image/></Rect></Rect>
            <Rect name="page2"><Rect name="c"><Image/></Rect><Rect name="d"><Image/></Rect></Rect>
          </Rect>
        </Rect>
        """;

    [Fact]
    public void Every_picture_has_its_time_and_the_end_is_told_once()
    {
        using var game = new TestUi(("Boards", Boards));
        game.Templates.Make("Boards", game.Manager.Env.SceneCanvas.TopPanel.Object);
        var board = game.Stage.Find<StoryBoard>()!;
        var ends = Play(game, board);
        // The looks fall at 0.9, 1.25, 1.75 and 3.25 seconds. The first fade runs from 1 to 1.5,
        // so at 1.25 the second image is half visible; at 1.75 the new picture has moved to img1
        // and img2 is clear again.
        Look(game, 0.9f, "i-coin", 1, 0);
        Look(game, 0.35f, "i-coin", 1, 0.5f);
        Look(game, 0.5f, "i-gem", 1, 0);
        Look(game, 1.5f, "i-star", 1, 0);
        Assert.Empty(ends);
        // Brings the time to 4.25, just past the end at 4.
        game.Driver.Wait(1);
        Assert.Single(ends);

        void Look(TestUi game, float later, string picture, float first, float second)
        {
            game.Driver.Wait(later);
            Assert.Equal((Root.Instance.Res.Load<Sprite>($"Sprites/Ui/{picture}"), first), (board.img1.Sprite, board.img1.Color.A));
            // The tolerance allows for frames that do not fall exactly on the middle of the fade.
            Assert.Equal(second, board.img2.Color.A, 0.15f);
            Assert.Equal(second == 0, board.CanChangeImage);
        }
    }

    [Fact]
    public void Panels_come_one_by_one_and_leave_with_their_page()
    {
        using var game = new TestUi(("Boards", Boards));
        game.Templates.Make("Boards", game.Manager.Env.SceneCanvas.TopPanel.Object);
        var ends = Play(game, game.Stage.Find<ComicsBoard>()!);
        // A round takes 1.5 seconds, and the look at 0.7 comes after the 0.5 of fading in. With
        // "c" the whole first page must be gone.
        foreach (var seen in new[] { "a", "ab", "c", "cd" })
        {
            game.Driver.Wait(0.7f);
            // Only a fully opaque panel counts as seen, and one that is not found counts as
            // unseen.
            Assert.Equal(seen, string.Concat("abcd".Where(panel => game.Stage.Find($"{panel}")?.Get<Image>() is { Color.A: 1 })));
            game.Driver.Wait(0.8f);
        }

        Assert.Single(ends);
    }

    private static List<bool> Play(TestUi game, BaseStoryBoard board)
    {
        List<bool> ends = [];
        board.OnFinished += () => ends.Add(true);
        board.StartTask(board.Play());
        return ends;
    }
}
