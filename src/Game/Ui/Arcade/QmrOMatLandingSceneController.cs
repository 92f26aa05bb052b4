using static Ostrel.Game.Ui.Arcade.QmrOMatKXUiConfig.Window;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>Lets the next two players choose their teams.</summary>
public sealed class QmrOMatLandingSceneController : UiSceneController
{
    public override void Init()
    {
        // One that waits for a battle which never began is still there.
        Context.WindowManager.CloseWindow(QmrOMatVersusWindow, immediately: true);
        QmrOMatVersusController.Open(null);
    }
}
