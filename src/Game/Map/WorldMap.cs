/*
 * Runs the campaign map from the choice of a region to the last animation on it. Show sets things
 * up once and hands a region to Set, which has the factory build it; the callback then works out
 * the region's story, Enter binds the new region to swiper, page dots and portal, and Play acts
 * the story out step by step. A swipe or a clicked dot sends the old region away first, and
 * ShowNeighbour then leads back to Set. Meanwhile OnUpdate keeps Active in step with what the
 * windows let through, and Play waits until the map is really watched.
 */
using Ostrel.Game.Battle.Figures.Panels;
using Ostrel.Game.Map.Regions;
using Ostrel.Game.Map.Sequences;
using Ostrel.Game.Map.Swiping;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Home;
using Ostrel.Logic.Definitions.Campaign;
using Window = Ostrel.Frame.Ui.Windows.Window;

namespace Ostrel.Game.Map;

/// <summary>
/// The campaign map: one region at a time, with the missions as they stand for the player. It lies behind the main frame
/// and is seen while the section of the map is open and no window hides it.
/// </summary>
public sealed class WorldMap : Component, IMap
{
    /// <summary>The screen before the next battle.</summary>
    public const string VersusWindow = "versuswindow";

    /// <summary>Seconds for which the clouds wait at most until the region behind them is drawn, and the frame's background until all is.</summary>
    private const float LongestDrawing = 2;

    /// <summary>Seconds for a look at where the flag has landed.</summary>
    private const float BeforeNextBattle = 1;

    /// <summary>Seconds for a look at a region that is all awake.</summary>
    private const float BeforeNextRegion = 2.5f;

    /// <summary>
    /// There is one portal for all regions. It is made in Initialize and moves between the island
    /// of the shown region and FinishButtonContainer.
    /// </summary>
    private MapFinishButton finishButton = null!;
    /// <summary>
    /// May still point to a destroyed region while the next one is being made, so ask Alive() or go
    /// through RegionController.
    /// </summary>
    private MapRegionController? actualRegion;
    /// <summary>
    /// Set before the region is built, so it can be ahead of actualRegion.
    /// </summary>
    private LeagueTierPair? current;
    private bool automaticWindowOpen = true;
    private bool isShown;
    /// <summary>
    /// While true, the entrance has the sky to itself and OnLateUpdate leaves it alone.
    /// </summary>
    private bool isEntering;
    private double activeSince;

    /// <summary>Where the region came from: -1 from the right, 1 from the left.</summary>
    private int swipeDirection;

    /// <summary>Comes in place of the neighbour.</summary>
    private LeagueTierPair? chosen;

    public MapFactory Factory = null!;

    public MapHandler Handler = null!;

    public MapSimpleTouchManager TouchManager = null!;

    public MapRegionSwiper RegionSwiper = null!;

    public RegionIntroduction RegionIntroduction = null!;

    public MapEntrance MapEntrance = null!;

    public MapCam MapCamera = null!;

    public MapSky MapSky = null!;

    public PageCounterMapView PageCounter = null!;

    /// <summary>Holds the portal while no region does.</summary>
    public SceneObject FinishButtonContainer = null!;

    public bool Initialized { get; private set; }

    public bool Active { get; private set; }

    /// <summary>
    /// Holds from the start of Play on a region that is introduced until the map goes out of sight
    /// or another region plays.
    /// </summary>
    public bool IsNewLand { get; private set; }

    IMapFactory IMap.Factory => Factory;

    IMapHandler IMap.Handler => Handler;

    public IMapRegionController? RegionController => actualRegion.Alive() ? actualRegion : null;

    public bool SwipeEnabled
    {
        get => RegionSwiper.Enabled;
        set => RegionSwiper.Enabled = value;
    }

    private static UiManager Ui => Root.Instance.UiManager;

    private static WorldMapUtils Campaign => WorldMapUtils.Current;

    private static bool MissionsRepeat => Root.Instance.Experimentation.Passes(Experimentation.RepeatableMissions);

    public void Show(bool show, LeagueTierPair? forcedLeague = null)
    {
        // Asked before isShown changes, so that it happens on coming back and not on each repeated
        // call. At the first showing there is no current region, and Play tells of the portal
        // itself.
        if (show && !isShown && current is { } region) StartTask(TellOfPortalAgain(region));
        isShown = show;
        PlayMusic();
        // With 0 the region comes from neither side, since no neighbour made way for it.
        swipeDirection = 0;
        // The first showing takes a forced region as it is; later ones follow it only if the
        // landing screen experiment passes.
        if (show && !Initialized)
        {
            Initialize();
            Set(forcedLeague ?? FirstRegion());
        }
        else if (show && forcedLeague is { } wanted && Root.Instance.Experimentation.Passes(Experimentation.LandingScreen))
        {
            MapSky.SetPosition(MapSky.Direction.Left, 0.5f);
            Set(wanted);
        }

        SetMapActive(IsSeen());
    }

    public void SetMapActive(bool active)
    {
        // Going out of sight ends the news, even if the introduction has not been played to its
        // end.
        if (Active && !active) IsNewLand = false;
        Active = active;
        MapCamera.Camera.Enabled = active;
        activeSince = Clock.Time;
        // The background comes back at once, but OnUpdate takes it away again only when the map
        // has been drawn or LongestDrawing is over.
        if (!active) Ui.MainFrame?.View.Background.ActiveSelf = true;
    }

    public void CancelAutomaticActions(string name)
    {
        if (name == VersusWindow) automaticWindowOpen = false;
    }

    public bool CanShowNextRegion() => CanShow(Neighbour(next: true));

    public bool CanShowPreviousRegion() => CanShow(Neighbour(next: false));

    public void ShowNextRegion() => ShowNeighbour(next: true);

    public void ShowPreviousRegion() => ShowNeighbour(next: false);

    public void AnimateToNextRegion(bool instant) => Swipe(next: true, instant);

    public void AnimateToPreviousRegion(bool instant) => Swipe(next: false, instant);

    public IEnumerator<Wait> SelectNewMissionAnim(string missionId, Action? finished)
    {
        using (new Cover(unseen: true))
        {
            // The old choice has to be read before the new one is saved over it, or its map icon
            // could not be brought back.
            var previous = RegionController?.GetMission(Campaign.GetLastSelectedMissionId());
            Campaign.SaveLastSelectedMission(missionId);
            previous?.SetMapIconShown(true);
            if (RegionController is { } region) yield return Wait.For(StartTask(FlagMoves.SelectNewMission(region.GetMission(missionId), region.GetMissions())));
        }

        // Called after the cover is gone, and also when there is no region to move a flag on.
        finished?.Invoke();
    }

    protected override void OnUpdate()
    {
        // Acts on a change alone. Called in every frame, SetMapActive would keep resetting
        // activeSince and the background would never go.
        if (Active != IsSeen()) SetMapActive(!Active);

        // In its first frame it has not asked for its pictures yet.
        if (Active && Clock.Time > activeSince && (!Stage.Painter.IsBusy || Clock.Time > activeSince + LongestDrawing)) Ui.MainFrame?.View.Background.ActiveSelf = false;
    }

    protected override void OnLateUpdate()
    {
        if (isEntering || RegionController is not { } region) return;
        // The sky follows the pull: a region 10 wide at x = 5 gives 0.25, and a whole width gives
        // 0.5, the value that ShowNeighbour sets for the next region.
        var x = region.Position.X;
        MapSky.SetPosition(x >= 0 ? MapSky.Direction.Right : MapSky.Direction.Left, MathF.Abs(x / region.Size.X) * 0.5f);
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        if (Ui.MainFrame is { } frame) frame.View.Background.ActiveSelf = true;
        // The handler was added in Initialize, so a map that was never shown has nothing to take
        // back.
        if (Initialized) Root.User.Events.OnQuestProgressUpdated -= ShowQuests;
    }

    /// <summary>
    /// Stricter than Active: any actual window or a loading scene holds the story back, even if the
    /// map can be seen behind it.
    /// </summary>
    private bool IsWatched => Active && !Ui.IsLoadingScene && Ui.WindowManager.GetActualWindow() is null;

    /// <summary>A window that covers everything still shows the map while it opens and closes.</summary>
    private bool IsSeen() =>
        isShown
        && Ui.MainFrame?.GetMiddleContent() is PveContentController
        && !(Ui.WindowManager.ExistsFullScreenWindow(out var window) && window.View.CurrentState == Window.State.Open);

    private void Initialize()
    {
        // Must run once, because a second run would add every handler twice and make a second
        // portal.
        Initialized = true;
        Handler.Map = this;
        TouchManager.OnTouchDown += RegionSwiper.OnTouchDown;
        TouchManager.OnTouchUp += RegionSwiper.OnTouchUp;
        TouchManager.OnTouchMove += RegionSwiper.OnTouchMove;
        RegionSwiper.MapRegionSwipedAway += Handler.OnRegionSwipedAway;
        RegionSwiper.OnStartSwipingAction += Handler.OnRegionSwipeStarted;
        RegionSwiper.OnFinishSwipingAction += Handler.OnRegionSwipeFinished;
        Handler.OnFinishLeagueSucceeded += RegionIntroduction.OnLeagueFinished;
        Handler.OnFinishLeagueSucceeded += () =>
        {
            // It is gone once the player has flown through it.
            finishButton.SetColliderActive(false);
            finishButton.After(1, () => finishButton.SetVisible(false));
        };
        Root.User.Events.OnQuestProgressUpdated += ShowQuests;
        PageCounter.Clicked += GoTo;
        // The portal has to exist before Show calls Set, as Enter and Arrange use it without a
        // check.
        finishButton = Factory.CreateMapFinishButton();
        finishButton.OnClick += Handler.OnFinishButton;
        HoldFinishButton(FinishButtonContainer);
        finishButton.SetVisible(false);
        MapSky.SetPosition(MapSky.Direction.Left, 0.5f);
    }

    /// <summary>Where the player's next mission is; with missions that can be played again, where he played last.</summary>
    private static LeagueTierPair FirstRegion()
    {
        // A region just won comes before everything else. Otherwise it is the player's progress,
        // or, if missions repeat, the region of the next mission when that follows the last
        // finished one, else of the last selected one. If that chapter is locked, the first region
        // of the reached chapter is taken.
        if (Campaign.GetRegionJustWon() is { } left) return left;
        var reached = new LeagueTierPair(Root.User.Progress.MapLeague, Root.User.Progress.MapRegion);
        if (!MissionsRepeat) return reached;
        var next = Campaign.GetLastUnlockedMainPathMissionId();
        var mission = Campaign.IsMissionSubsequent(Campaign.GetLastFinishedMissionId(), next) ? next! : Campaign.GetLastSelectedMissionId();
        var region = Campaign.GetLeagueTierPairForMissionId(mission);
        return Campaign.IsLeagueUnlocked(region.LeagueIndex) ? region : reached with { TierIndex = 1 };
    }

    private LeagueTierPair? Neighbour(bool next) => current is var (league, tier) ? Campaign.GetNeigbourRegion(league, tier, next) : null;

    /// <summary>
    /// False for no neighbour, for the current region and for a locked chapter. The swiper asks
    /// this too, to decide whether a pull may go on or only gives way a little.
    /// </summary>
    private bool CanShow(LeagueTierPair? region) => region is { } wanted && wanted != current && Campaign.IsLeagueUnlocked(wanted.LeagueIndex);

    /// <summary>Without a region that could leave, the neighbour comes at once.</summary>
    private void Swipe(bool next, bool instant)
    {
        if (!CanShow(Neighbour(next))) return;
        // The next region comes from the right, so the present one leaves to the left with -1.
        if (RegionController is null) ShowNeighbour(next);
        else RegionSwiper.Swipe(next ? -1 : 1, instant);
    }

    /// <summary>The region leaves as for its neighbour, and the wanted one comes.</summary>
    private void GoTo(int tier)
    {
        if (current is not { } at || tier == at.TierIndex || !Handler.IsFree) return;
        // Kept until the region has left: from 2, a click on dot 5 swipes as if to 3, and
        // ShowNeighbour then brings 5.
        chosen = at with { TierIndex = tier };
        Swipe(next: tier > at.TierIndex, instant: false);
    }

    private void ShowNeighbour(bool next)
    {
        swipeDirection = next ? -1 : 1;
        var wanted = chosen ?? Neighbour(next);
        // Used up before the early return, so that a later swipe leads to the real neighbour
        // again.
        chosen = null;
        if (wanted is not { } region || region == current) return;
        MapSky.SetPosition(next ? MapSky.Direction.Left : MapSky.Direction.Right, 0.5f);
        Set(region);
    }

    private void Set(LeagueTierPair region)
    {
        // Tiers count from 1, so 0 becomes 1 before the comparison and before it serves as an
        // index.
        region = region with { TierIndex = Math.Max(region.TierIndex, 1) };
        // The region that is shown already, or is being made, is not built again.
        if (region == current) return;
        if (actualRegion.Alive())
        {
            // The portal hangs on the island of the old region and must be moved off before that
            // is destroyed.
            HoldFinishButton(FinishButtonContainer);
            actualRegion.Object.Destroy();
        }

        current = region;
        // Chapter and tier count from 1 but the lists from 0: chapter 2, tier 3 is read from
        // [1][2].
        var tile = Root.User.Data.MapProgress[region.LeagueIndex - 1][region.TierIndex - 1];
        Factory.CreateRegion(tile.MapId, made =>
        {
            // Told once and before Enter, because Play later saves the region as introduced and a
            // story told after that could differ. Enter and the content of the frame thus go by
            // the same one.
            var story = TellStory(region);
            Enter(made, region, tile.MapVariant, story);
            // A region that leads on is soon left by itself, so the frame is not told of it.
            if (!story.LeadsOn) Ui.MainFrame?.MiddleContent<PveContentController>()?.ShowRegion(tile.MapId, story.IsIntroduced, FindShutPortal(region.LeagueIndex, story));
        });
    }

    /// <summary>The league of the arena that a portal in sight still asks for.</summary>
    private static LeagueDefinition? FindShutPortal(int chapter, RegionStory story)
    {
        var arena = Root.User.MainArena;
        // Null means that nothing is missing: either no portal is in sight or the arena league is
        // high enough for it.
        return story.FinishButton == FinishButtonLook.Hidden || Campaign.IsPortalOpen(chapter, Root.User.GetCurrentLeagueIndex(arena))
            ? null
            : Root.User.GetLeagueDefinition(arena, Campaign.GetArenaLeagueForPortal(chapter));
    }

    private void Enter(MapRegionController made, LeagueTierPair region, string? variant, RegionStory story)
    {
        var (league, tier) = region;
        var tiers = Campaign.GetTierInLeagueCount(league);
        actualRegion = made;
        PlayMusic();
        made.SetVariant(variant);
        made.View.SetLeagueTierVisuals(tier, tiers);
        made.Init(Factory, Handler, Root.User.Data, Root.User.GetMapProgress(league, tier), Ids(MissionTypes.MapMain, MissionTypes.MapPvp), Ids(MissionTypes.MapCamp));
        HoldFinishButton(made.View.FinishButtonIsland);
        // The swiper needs the new region before Play starts, since a story that leads on swipes
        // it away.
        RegionSwiper.OnRegionChanged(made);
        PageCounter.Set(tier, tiers);
        // Comes last, because Arrange relies on the missions from Init and on the portal being in
        // its place.
        StartTask(Play(story, made, region));

        List<string> Ids(params MissionTypes[] types) => Campaign.GetMissionDefinitionFor(league, tier, types).ConvertAll(static mission => mission.Id);
    }

    private RegionStory TellStory(LeagueTierPair region) =>
        RegionStory.Tell(Campaign, region, RegionIntroduction.WasRegionIntroducted(region.LeagueIndex, region.TierIndex), MissionsRepeat);

    /// <summary>How a region looks before anything happens on it.</summary>
    private void Arrange(RegionStory story, MapRegionController region)
    {
        var missions = region.GetMissions();
        if (story.FlagAt is { } holder) Campaign.SaveLastSelectedMission(holder);
        FlagMoves.Place(region.GetMission(story.FlagAt), missions);
        // Missions of a new region stay hidden here, and PlayRegionIntroduction lets them pop up
        // one by one.
        foreach (var mission in missions) mission.Object.ActiveSelf = !story.IsIntroduced;
        region.ShowLights(story.Wakes);
        // In an introduction the island is on even without a portal of its own, because the portal
        // is shown there before it hops away. The portal itself stays hidden until then.
        region.View.FinishButtonIsland.ActiveSelf = story.IsIntroduced || story.FinishButton != FinishButtonLook.Hidden;
        finishButton.SetVisible(story is { IsIntroduced: false, FinishButton: not FinishButtonLook.Hidden });
        // A portal that is about to unlock still starts locked, and UnlockFinishButton opens it in
        // view of the player.
        if (story.FinishButton == FinishButtonLook.Unlocked) finishButton.SetUnlockState();
        else finishButton.SetLockState();
        ShowQuests();
    }

    /// <summary>Everything that happens on a region that has just been built, one after the other.</summary>
    private IEnumerator<Wait> Play(RegionStory story, MapRegionController region, LeagueTierPair at)
    {
        Arrange(story, region);
        IsNewLand = story.IsIntroduced;

        // Nothing of it happens behind the player's back.
        isEntering = true;
        // The wait also ends when the region is gone, or this task would hang for as long as the
        // map is not watched.
        if (!IsWatched) yield return Wait.Until(() => IsWatched || !region.Alive());
        if (!region.Alive()) yield break;
        using (new Cover(unseen: true))
        {
            var asked = Clock.Time;
            yield return Wait.NextFrame;
            // The frame before lets the region ask for its pictures; without it the painter could
            // seem idle too early. The clouds then wait 2 seconds at most, counted from before
            // that frame.
            yield return Wait.Until(() => !Stage.Painter.IsBusy || Clock.Time > asked + LongestDrawing);
            // Not waited for yet, so the region comes in while the sky clears. Both must end
            // before isEntering falls.
            var entrance = StartTask(MapEntrance.Play(region.Object, swipeDirection, static () => { }));
            yield return Wait.For(StartTask(MapSky.ClearSky(static () => { }, 0.05f)));
            yield return Wait.For(entrance);
            isEntering = false;
        }

        if (!region.Alive()) yield break;
        if (story.IsIntroduced)
        {
            // Saved before the animation, so an introduction that is broken off counts as seen.
            RegionIntroduction.SaveRegionAsIntroduced(at.TierIndex);
            Root.Instance.Sound.PlaySfx(region.Greeting);
            yield return Wait.For(StartTask(RegionIntroduction.PlayRegionIntroduction(region.GetMissions(), finishButton, story.FinishButton != FinishButtonLook.Hidden)));
        }

        Event.Send(Types.MapRegionReady, $"{at.LeagueIndex}", $"{at.TierIndex}");
        // Not waited for: the lights wake while the story goes on.
        if (story.Wakes is { } won) region.StartTask(region.WakeLights(won));
        // Nothing below happens on such a region: no flag flies, no portal opens and no battle
        // starts.
        if (story.LeadsOn)
        {
            using (new Cover(unseen: true)) yield return Wait.Seconds(BeforeNextRegion);
            if (region.Alive()) AnimateToNextRegion(instant: false);
            yield break;
        }

        // The flag lands before the portal opens, each waited for, so that the player sees them
        // one after the other.
        if (story.Unlocks is { } unlocked) yield return Wait.For(StartTask(UnlockNewMissionAnim(region, story.FlagAt, unlocked)));
        if (story.FinishButton == FinishButtonLook.Unlocking) yield return Wait.For(StartTask(UnlockFinishButton()));
        if (story.FinishButton is FinishButtonLook.Unlocking or FinishButtonLook.Unlocked) Event.Send(Types.MapPortalUnlocked, $"{at.LeagueIndex}", $"{at.TierIndex}");
        if (!story.StartsBattle || !automaticWindowOpen) yield break;
        yield return Wait.Seconds(BeforeNextBattle);
        // A story that starts a battle must name the mission it unlocks. In the second of waiting
        // the player may have left or begun something else, hence the check.
        if (region.Alive() && Handler.IsFree) Handler.StartMission(story.Unlocks!);
    }

    /// <summary>Who comes back to a region finds it as he left it; a lesson may wait for its open portal.</summary>
    private IEnumerator<Wait> TellOfPortalAgain(LeagueTierPair region)
    {
        // Ends without a word if another region is shown in the meantime, for example by a forced
        // one in the same call of Show.
        yield return Wait.Until(() => IsWatched || region != current);
        var (league, tier) = region;
        // While the region is still entering, Play will send this event itself. The story is told
        // anew because the portal may have opened since.
        if (region == current && !isEntering && TellStory(region).FinishButton == FinishButtonLook.Unlocked) Event.Send(Types.MapPortalUnlocked, $"{league}", $"{tier}");
    }

    private IEnumerator<Wait> UnlockNewMissionAnim(MapRegionController region, string? fromMission, string toMission)
    {
        // Saved before the flight, whereas the selection follows once the flag has landed.
        Campaign.SaveLastPlayedMissionSelection(toMission);
        using (new Cover(unseen: true))
        {
            yield return Wait.For(StartTask(FlagMoves.MissionUnlock(region.GetMission(fromMission), region.GetMission(toMission), region.GetMissions())));
            Campaign.SaveLastSelectedMission(toMission);
            yield return Wait.Seconds(0.5f);
        }

        // Kept until the flag has landed, so a flight that is broken off does not use up the
        // finished mission.
        Campaign.ClearLastFinishedMissionId();
        Event.Send(Types.MissionUnlockFinished, "");
    }

    private IEnumerator<Wait> UnlockFinishButton()
    {
        // Marked as played before it starts, so breaking it off does not bring it back.
        Campaign.SavePlayedUnlockFinishButtonAnimation();
        using (new Cover(unseen: true)) yield return Wait.For(StartTask(finishButton.PlayUnlockAnim()));
    }

    private void HoldFinishButton(SceneObject holder)
    {
        // The world place is dropped and the local one set to zero, so the portal sits exactly on
        // its holder wherever that lies.
        finishButton.Object.SetParent(holder, keepWorldPlace: false);
        finishButton.Transform.LocalPosition = Vector3.Zero;
    }

    /// <summary>Each region names its own; the other sections have theirs.</summary>
    private void PlayMusic()
    {
        // Called from Show and from Enter, as either can come last: the map may open on a finished
        // region, or a region may be made while the map is open.
        if (isShown && actualRegion.Alive()) Root.Instance.Sound.ChangeMusic(actualRegion.Music);
    }

    private void ShowQuests()
    {
        // Needs both: the quests of the chapter done and the chapter ready to be finished. Arrange
        // calls this for a new region, and quest progress calls it in between.
        if (current is var (league, _)) finishButton.SetEnpowered(Campaign.LeagueQuestsFinished(league) && Campaign.CanFinishLeague(league));
    }
}
