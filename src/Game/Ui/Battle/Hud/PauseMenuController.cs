/*
 * Lets the player go on with a paused battle or leave it. Init takes the battle from PauseParams
 * and sets up the switches, buttons and warnings of PauseMenuView. Continue and Quit are the two
 * ways out, and the pause is lifted under PauseOwner, the name it is held by. Quit branches: an
 * event battle is resumed and ended by the session, another one is quit at once and a scene is
 * loaded.
 */
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ads;
using Ostrel.Game.Battle;
using Ostrel.Game.Lessons;
using Ostrel.Logic.Definitions;

namespace Ostrel.Game.Ui.Battle.Hud;

/// <summary>Sound, music, and the way back into the battle or out of it.</summary>
public sealed class PauseMenuController : WindowController
{
    /// <summary>In whose name the battle is paused.</summary>
    public const string PauseOwner = "PauseMenu";

    private IBattleSession battle = null!;

    private PauseMenuView PauseView => (PauseMenuView)View;

    public override void Init(object? param)
    {
        // Has to come first, because IsForTrophies and both ways out read this field.
        battle = ((PauseParams)param!).Battle;
        SoundSwitches.Init(PauseView.sfxCntr, PauseView.musicCntr);
        PauseView.BtnHome.Clicked += Quit;
        if (!KnowsTheWay) PauseView.BtnHome.Enable(false);
        PauseView.BtnContinue.BackKeyInTutorial = true;
        PauseView.BtnContinue.Clicked += Continue;
        Get<FullScreenWindowCloser>()!.OnClick += Continue;
        PauseView.PnlTrophyWarning.ActiveSelf = IsForTrophies;
        PauseView.PnlBeatEmUpWarning.ActiveSelf = battle.BattleParams.Arena == Globals.EVENT
            && battle.User.Data.LiveOpsEvents.GetValueOrDefault(battle.BattleParams.EventId) is { CountsScore: true };
    }

    /// <summary>
    /// The arena is tested for both modes, as "or" belongs to the pattern. A Pvp battle in another
    /// arena shows no trophy warning and leads back to "Battle".
    /// </summary>
    private bool IsForTrophies => battle.BattleMode is BattleModes.Pvp or BattleModes.Sync && battle.BattleParams.Arena == battle.User.MainArena;

    /// <summary>Whoever still learns to fight stays until the battle is over.</summary>
    private static bool KnowsTheWay => Tutorial.Running is not { } tutorial || (tutorial.FlowV3.IsTutV3Finished && tutorial.IsTutorialPartFinished(KXTutorial.Lightning));

    /// <summary>
    /// The battle is resumed only in the callback, so it stays paused until AdHelper calls back.
    /// </summary>
    private void Continue()
    {
        Close();
        AdHelper.Interrupt(AdPlaces.INT_UnpauseBattle, () => battle.Resume(PauseOwner));
    }

    private void Quit()
    {
        Context.WindowManager.CloseWindow(Name, immediately: true);
        if (battle.BattleParams.EventId.Length > 0)
        {
            // The points so far count, so the battle comes to its end.
            battle.Resume(PauseOwner);
            // Returns without loading a scene, which is left to the end of the event battle.
            battle.QuitEventBattle();
            return;
        }

        battle.Quit();
        SceneUtils.LoadSceneWithSplash(IsForTrophies ? "YVArena" : "Battle", skipFade: true);
    }

    public sealed record PauseParams(IBattleSession Battle);
}

public sealed class PauseMenuView : Window
{
    public SwitchController sfxCntr = null!;
    public SwitchController musicCntr = null!;
    public CButton BtnContinue = null!;
    public CButton BtnHome = null!;

    /// <summary>Leaving costs trophies.</summary>
    public SceneObject PnlTrophyWarning = null!;

    /// <summary>Leaving ends the count.</summary>
    public SceneObject PnlBeatEmUpWarning = null!;
}
