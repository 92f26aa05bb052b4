using Ostrel.Game.Map;
using Ostrel.Game.Map.Missions;
using Ostrel.Game.Map.Regions;
using Ostrel.Game.Ui.Home.Landing;

namespace Ostrel.Game.Ui;

/// <summary>The campaign map of the scene, which lies behind the main frame.</summary>
public interface IMap
{
    /// <summary>The player looks at the home screen or the map, and neither is in the middle of something or new to him.</summary>
    static bool IsPlayerHome => Root.Instance.UiManager.MainFrame?.GetMiddleContent() is LandingController landing
        ? !landing.IsPlayingChapterUnlock
        : Root.Instance.Stage.Find<IMap>() is { Active: true, RegionController: not null, IsNewLand: false };

    bool Active { get; }

    /// <summary>It has been shown once.</summary>
    bool Initialized { get; }

    IMapFactory Factory { get; }

    IMapHandler Handler { get; }

    /// <summary>Keeps the map from going on by itself: "versuswindow" for the battle that comes next.</summary>
    void CancelAutomaticActions(string name);

    /// <summary>The region on screen; null until the first one stands.</summary>
    IMapRegionController? RegionController { get; }

    /// <summary>The player sees the region for the first time.</summary>
    bool IsNewLand { get; }

    /// <summary>Whether the player may leave the region.</summary>
    bool SwipeEnabled { get; set; }

    /// <summary>Shows or hides the map. Without a region it stays where it is.</summary>
    void Show(bool show, LeagueTierPair? forcedLeague = null);

    void ShowNextRegion();

    void ShowPreviousRegion();

    void AnimateToPreviousRegion(bool instant);

    void AnimateToNextRegion(bool instant);

    void SetMapActive(bool active);

    /// <summary>Moves the player's flag to a mission.</summary>
    IEnumerator<Wait> SelectNewMissionAnim(string missionId, Action? finished);
}

/// <summary>Turns what the player does on the map into what happens.</summary>
public interface IMapHandler
{
    /// <summary>Whether a touch means the map and nothing in front of it.</summary>
    bool CanProcessTouchOnTheMap();

    void OnMissionClick(string missionId);

    void OnPortraitClick();

    /// <param name="region">The region that left the screen.</param>
    /// <param name="direction">-1 to the left, 1 to the right.</param>
    void OnRegionSwipedAway(IMapRegionController region, int direction);

    void OnRegionSwipeStarted();

    void OnRegionSwipeFinished();
}

/// <summary>Makes the pieces of the map.</summary>
public interface IMapFactory
{
    BaseMission CreateMission(bool main, string id);

    MapFinishButton CreateMapFinishButton();

    /// <summary>Answers in a later frame, with another region when that one cannot be read.</summary>
    void CreateRegion(string templatePath, Action<MapRegionController> onFinished);
}

public interface IMapRegionController
{
    Vector2 Size { get; }

    Vector3 Position { get; set; }

    void SetVariant(string? name);

    /// <summary>The name of the variant that is seen.</summary>
    string Variant { get; }

    /// <summary>The main path first, then the camps.</summary>
    List<BaseMission> GetMissions();

    BaseMission? GetMission(string? missionId);
}
