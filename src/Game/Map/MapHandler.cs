using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Home.Chapters;
using Ostrel.Game.Ui.Players;
using Ostrel.Game.Ui.Versus;

namespace Ostrel.Game.Map;

/// <summary>Opens battles, the profile and the way out of a chapter when the player taps on the map.</summary>
public sealed class MapHandler : Component, IMapHandler
{
    /// <summary>Under this name the click on the portal is known.</summary>
    public const string FinishLeague = "FinishLeagueButton";

    private bool missionsEnabled = true;

    /// <summary>The server has closed the chapter; its reward comes next.</summary>
    public event Action? OnFinishLeagueSucceeded;

    public IMap Map { get; set; } = null!;

    private static UiManager Ui => Root.Instance.UiManager;

    /// <summary>Nothing that happens just now and no window keeps the player from the map.</summary>
    public bool IsFree => Map.Active && !Ui.Env.SceneCanvas.NetActionLoading.IsActive && Ui.WindowManager.GetActualWindow() is null;

    public bool CanProcessTouchOnTheMap() => IsFree && !Utils.IsPointerOverUIObject(Stage);

    public void OnMissionClick(string missionId)
    {
        if (!missionsEnabled) return;
        Event.Send(Types.Click, missionId);
        if (CanProcessTouchOnTheMap()) StartTask(Map.SelectNewMissionAnim(missionId, () => StartMission(missionId)));
    }

    public void OnPortraitClick()
    {
        if (missionsEnabled && CanProcessTouchOnTheMap()) PlayerProfileWindow.Open();
    }

    public void OnRegionSwipedAway(IMapRegionController region, int direction)
    {
        if (direction > 0) Map.ShowPreviousRegion();
        else if (direction < 0) Map.ShowNextRegion();
    }

    public void OnRegionSwipeStarted() => missionsEnabled = false;

    public void OnRegionSwipeFinished() => missionsEnabled = true;

    /// <summary>Opens the last screen before the battle. Against a player the server finds an opponent first.</summary>
    public void StartMission(string missionId)
    {
        if (Root.User.Data.Missions[missionId].MissionType != MissionTypes.MapPvp)
        {
            VersusWindowLauncher.LaunchForPveBattle(missionId);
            return;
        }

        Root.User.Actions
            .GetPvpCandidate(Root.User.Data.Globals.MapArena, refresh: false, missionId, map: true, adWatched: false, reply =>
                VersusWindowLauncher.LaunchForMapPvpBattle(missionId, reply.Candidate))
            .Covered();
    }

    /// <summary>The player wants to leave the chapter. The next one may need a higher league of the arena.</summary>
    public void OnFinishButton()
    {
        var (campaign, chapter) = (WorldMapUtils.Current, Root.User.Progress.MapLeague);
        if (!campaign.IsPortalOpen(chapter, Root.User.GetCurrentLeagueIndex(Root.User.MainArena)))
        {
            ChapterLockedWindow.Open(campaign.GetArenaLeagueForPortal(chapter));
            return;
        }

        if (!missionsEnabled) return;
        Event.Send(Types.Click, FinishLeague);
        if (!CanProcessTouchOnTheMap()) return;
        Root.User.Actions
            .FinishMapLeague(reply =>
            {
                OnFinishLeagueSucceeded?.Invoke();
                ShowLeagueReward(reply);
            })
            .Covered();
    }

    private void ShowLeagueReward(FinishMapLeagueResponse reply)
    {
        var hasChest = reply.Reward is { } reward && (reward.Units.Count > 0 || reward.Soft > 0 || reward.Hard > 0);
        var param = new FinishLeagueRewController.FinishChapterParams(reply.Reward, reply.ChestType, () => ShowLeagueIntro(openedFromChest: hasChest));
        if (FinishLeagueRewController.Open(param, addBG: false) is null) param.OnWindowClose();
    }

    /// <summary>Tells of the next chapter, then goes there.</summary>
    private void ShowLeagueIntro(bool openedFromChest)
    {
        var isLast = Root.User.Progress.MapLeague == Root.User.Progress.LeaguesFinished;
        var param = new LeagueIntroWindowController.Params($"{Root.User.Progress.MapLeague}", openedFromChest, isLast);
        Action next = isLast ? GoOn : ShowEpisode;
        if (LeagueIntroWindowController.Open(param, addBG: false) is { } intro) intro.View.CloseStart += _ => next();
        else next();
    }

    private void ShowEpisode()
    {
        var chapter = Root.User.Data.MapLeagueRewards[Root.User.Progress.MapLeague - 1];
        if (EpisodeWindow.Open(new(chapter.Icon ?? "", Root.Instance.Text.GetText(chapter.Name)), addBG: false) is { } title) title.View.CloseStart += _ => GoOn();
        else GoOn();
    }

    private void GoOn()
    {
        var campaign = WorldMapUtils.Current;
        campaign.ClearPlayedUnlockFinishButtonAnimation();
        if (campaign.GetLastUnlockedMainPathMissionId() is { } next) campaign.SaveLastSelectedMission(next);
        Map.CancelAutomaticActions(WorldMap.VersusWindow);
        if (Root.Instance.Experimentation.Passes(Experimentation.LandingScreen)) Ui.MainFrame?.SetButtonActive(ObjectNames.MainFrame.Landing);
        else Map.AnimateToNextRegion(instant: false);
    }
}
