/*
 * Plays the arcade mode for two from the keyboard: choosing teams, fighting, the end of the battle
 * and the choice that follows it. The constructor swaps the usual Root for QmrOMatRoot and waits
 * for the versus window, so each test starts at the choice of teams. Keys go through the driver,
 * and results are read from the windows, the battle session and the HUD. Session and Hud look up
 * their object at each use, so they follow the game from one battle to the next.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui.Arcade;
using Ostrel.Logic.Battle.Engine.Components;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Ui.Arcade;

/// <summary>Two players at one keyboard.</summary>
[Collection(TestGame.Collection)]
public sealed class ArcadeTests : IDisposable
{
    private const string Versus = "QmrOMatVersusWindow";

    private readonly TestUi game = new();

    public ArcadeTests()
    {
        // The root that TestUi set up has to go first, so that Root.Instance can become the
        // arcade's own.
        Root.Instance.Object.DestroyNow();
        QmrOMatRoot.Begin(game.Stage);
        game.Driver.WaitUntil(() => IsOpen(Versus));
        // Keys pressed just after the window opens choose nothing, as the first test shows, so
        // that time is waited out here.
        game.Driver.Wait(1.5f);
    }

    private BattleSession Session => game.Stage.Find<BattleSession>()!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Both_choose_a_team_and_fight_again_and_again()
    {
        // Back from the first team is the last; a quick second press counts no more, not even the other player's.
        game.Driver.Press(KeyboardKey.Q);
        game.Driver.Press(KeyboardKey.Q);
        game.Driver.Press(KeyboardKey.X);
        game.Driver.Wait(0.3f);
        Press(KeyboardKey.X, KeyboardKey.Y, KeyboardKey.Q);
        // Y alone does not start the battle; it begins only when N has been pressed too.
        Assert.Null(game.Stage.Find<BattleSession>());
        Press(KeyboardKey.N);
        game.Driver.WaitUntil(() => !IsOpen(Versus), 30);
        Assert.Equal("Goblin1 Druid1 Wall1 Mortar1 Barrel1 FirePillar1", string.Join(' ', Session.BattleConfig.Player.Team.Select(card => card.Id)));
        Assert.Equal("Alchemist1", Session.BattleConfig.Enemy.Team[0].Id);

        var logic = Session.BattleLogic;
        Assert.Equal(Session.BattleConfig.Player.Stats.InitialEnergy, Session.BattleConfig.Enemy.Stats.InitialEnergy);
        // Full energy on both sides lets each player afford a figure at once.
        logic.TutorialAccess.SetEnergy(logic.PlayerId, 10);
        logic.TutorialAccess.SetEnergy(logic.EnemyId, 10);
        game.Driver.WaitUntil(() => Hud.GetButtonCntr(0)!.CanUse);
        Press(KeyboardKey.Q, KeyboardKey.Z);
        Assert.Equal((1, 1), (CountUnits(CombatSide.Player), CountUnits(CombatSide.Enemy)));

        // Spells need no pointer.
        game.Driver.WaitUntil(() => Hud.BattleUiModel.UnitButtons[5].Available);
        var energy = Hud.BattleUiModel.Energy.Value;
        Press(KeyboardKey.Y);
        // Y must cost more than 2 energy, so a small change during the pause in Press cannot pass
        // for the spell.
        Assert.True(Hud.BattleUiModel.Energy.Value < energy - 2);

        // Without its health component the player's side has lost, which ends the battle at once
        // and makes the second player the winner.
        logic.Lookup.Health.RemoveComponent(logic.PlayerId);
        game.Driver.WaitUntil(() => IsOpen("QmrOMatWinLoseWindow"));
        Assert.Equal("PLAYER2 WINS!", game.Stage.Find("lblDefeat")!.Get<Engine.Graphics.Label>()!.Text);

        // Who still hammers on his keys has chosen nothing.
        game.Driver.WaitUntil(() => IsOpen(Versus));
        game.Driver.Press(KeyboardKey.Y);
        game.Driver.Wait(1);
        Press(KeyboardKey.W, KeyboardKey.Y, KeyboardKey.N);
        game.Driver.WaitUntil(() => !IsOpen(Versus), 30);
        // W could still change the team, so the early Y had not settled the choice.
        Assert.Equal("Alchemist1", Session.BattleConfig.Player.Team[0].Id);
        Assert.False(Session.BattleLogic.GameOver);
    }

    [Fact]
    public void A_battle_without_end_leads_back_to_the_teams()
    {
        Press(KeyboardKey.Y, KeyboardKey.N);
        game.Driver.WaitUntil(() => !IsOpen(Versus), 30);
        // The battle is left without a winner, by closing its windows and loading its scene anew;
        // this must lead to the versus window and not to another fight.
        Root.Instance.UiManager.WindowManager.CloseAllWindows();
        Game.Ui.SceneUtils.LoadSceneWithSplash("Battle", skipFade: true);
        game.Driver.WaitUntil(() => IsOpen(Versus));
        Assert.Equal("QmrOMatLanding", game.Stage.SceneName);
    }

    private static QmrOMatGameSceneController Hud => Root.Instance.UiManager.GetController<QmrOMatGameSceneController>()!;

    private static bool IsOpen(string window) => Root.Instance.UiManager.WindowManager.IsOpen(window);

    private int CountUnits(CombatSide side) => Session.BattleVisual.Manager.VisualEntities.Count(visual => visual.Type == Visual.VisType.Unit && visual.Side == side);

    /// <summary>
    /// The pause after each key is long enough for the next one to count; keys that follow at once
    /// are ignored while choosing teams.
    /// </summary>
    private void Press(params KeyboardKey[] keys)
    {
        foreach (var key in keys)
        {
            game.Driver.Press(key);
            game.Driver.Wait(0.4f);
        }
    }
}
