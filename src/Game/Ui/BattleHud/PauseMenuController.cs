using Ostrel.Game.Battle;
using Ostrel.Game.Services.Ads;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>Sound, music, and the way back into the battle or out of it.</summary>
[WindowName(KXUiConfig.Window.PauseMenuWindow)]
public sealed class PauseMenuController : GameWindow<PauseMenuController, IBattleSession, PauseMenuView>
{
    /// <summary>In whose name the battle is paused.</summary>
    public const string PauseOwner = "PauseMenu";

    private IBattleSession Battle => Param;

    private bool IsForTrophies => Battle.BattleParams.IsForTrophies(Battle.User);

    /// <summary>Whoever still learns to fight stays until the battle is over.</summary>
    private static bool KnowsTheWay => Root.Instance.UiManager.Tutorial is not { KnowsFighting: false };

    protected override void Show()
    {
        SoundSwitches.Init(View.sfxCntr, View.musicCntr);
        View.BtnHome.Clicked += Quit;
        if (!KnowsTheWay) View.BtnHome.Enable(false);
        View.BtnContinue.BackKeyInTutorial = true;
        View.BtnContinue.Clicked += Continue;
        Get<FullScreenWindowCloser>()!.OnClick += Continue;
        View.PnlTrophyWarning.ActiveSelf = IsForTrophies;
        View.PnlBeatEmUpWarning.ActiveSelf = Battle.BattleParams.Arena == Globals.EVENT
            && Battle.User.Data.LiveOpsEvents.GetValueOrDefault(Battle.BattleParams.EventId) is { CountsScore: true };
        View.PnlRest.ActiveSelf = !View.PnlTrophyWarning.ActiveSelf && !View.PnlBeatEmUpWarning.ActiveSelf;
    }

    private void Continue()
    {
        Close();
        AdHelper.Interrupt(AdPlaces.INT_UnpauseBattle, () => Battle.Resume(PauseOwner));
    }

    private void Quit()
    {
        CloseNow();
        if (Battle.BattleParams.EventId.Length > 0)
        {
            // The points so far count, so the battle comes to its end.
            Battle.Resume(PauseOwner);
            Battle.QuitEventBattle();
            return;
        }

        Battle.Quit();
        SceneUtils.LoadSceneWithSplash(IsForTrophies ? ObjectNames.MainFrame.YVArena : ObjectNames.MainFrame.Battle, skipFade: true);
    }
}

public sealed class PauseMenuView : Window
{
    public SwitchController sfxCntr = null!;
    public SwitchController musicCntr = null!;
    public CButton BtnContinue = null!;
    public CButton BtnHome = null!;

    /// <summary>Leaving costs nothing.</summary>
    public SceneObject PnlRest = null!;

    /// <summary>Leaving costs trophies.</summary>
    public SceneObject PnlTrophyWarning = null!;

    /// <summary>Leaving ends the count.</summary>
    public SceneObject PnlBeatEmUpWarning = null!;
}
