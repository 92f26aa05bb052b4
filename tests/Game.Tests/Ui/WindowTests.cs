using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Ui.Framework.Windows;

namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class WindowTests
{
    [Fact]
    public void A_question_is_opened_answered_and_gone()
    {
        using var game = new TestUi();
        var answers = new List<string>();
        UiMessageBox.OpenYesNoMessage("Shall we?", () => answers.Add("yes"), () => answers.Add("no"));
        game.Driver.Wait(0.5f);

        Assert.Equal("Shall we?", game.Stage.Find("lblQuestion")!.Get<Engine.Graphics.Label>()!.Text);
        game.Driver.Tap("BtnOK");
        game.Driver.Wait(0.5f);

        Assert.Equal(["yes"], answers);
        Assert.False(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.QuestionWindow));
        Assert.Null(game.Stage.Find(KXUiConfig.Window.QuestionWindow));
    }
}
