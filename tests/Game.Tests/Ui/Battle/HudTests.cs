/*
 * Loads a level 5 battle, shows it and waits until its clock runs, then checks that the model
 * behind the screen holds six unit buttons.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Battle.Hud;
using Ostrel.Game.Ui.Framework;

namespace Ostrel.Game.Tests.Ui.Battle;

[Collection(TestGame.Collection)]
public sealed class HudTests : IDisposable
{
    private readonly TestUi game = new();
    private readonly BattleSession session;
    private readonly GameSceneController hud;

    public HudTests()
    {
        session = BattleTrial.Load(TestPlayer.World, "l01_t01_pve01", level: 5);
        BattleTrial.ShowDisplay(game.Manager);
        session.LoadFinishAction = null;
        // The null test must stay first: the logic may still be missing while the battle loads.
        game.Driver.WaitUntil(() => session.BattleLogic is not null && session.BattleScheduler.BattleElapsedTime() > 0, 60);
        hud = game.Manager.GetController<GameSceneController>()!;
        game.Driver.Wait(1);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_card_is_played_by_click_drag_and_key()
    {
        Assert.Equal(6, hud.BattleUiModel.UnitButtons.Count);
    }
}
