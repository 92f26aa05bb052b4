using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Map.Missions;

namespace Ostrel.Game.Map.Regions;

/// <summary>What a region is made of, and what of it is seen in which part of a chapter.</summary>
public sealed class MapRegionView : Component
{
    /// <summary>Very wide screens show that much more of the sea.</summary>
    private const float MoreOnWideScreens = 2;

    /// <summary>How far the region reaches.</summary>
    public BoxCollider Border = null!;

    /// <summary>Holds the places of the camps.</summary>
    public SceneObject PveSlotsRoot = null!;

    /// <summary>Holds the places of the main path.</summary>
    public SceneObject PvpSlotsRoot = null!;

    /// <summary>One under each camp.</summary>
    public List<SceneObject> CampIslands = [];

    /// <summary>Between the missions of the main path.</summary>
    public MapWay Way = null!;

    /// <summary>Under the portal to the next chapter.</summary>
    public SceneObject FinishButtonIsland = null!;

    public List<SceneObject> StartLeagueGos = [];

    public List<SceneObject> FinishLeagueGos = [];

    /// <summary>The way from the region before.</summary>
    public SceneObject? PathStart;

    /// <summary>The way to the next region.</summary>
    public SceneObject? PathContinue;

    public List<MapSlot> PvpSlots { get; } = [];

    public List<MapSlot> PveSlots { get; } = [];

    /// <summary>What the camera shows of it.</summary>
    public Vector2 RealSize => Border.Size + new Vector2(Utils.UltraWide(Stage) ? MoreOnWideScreens : 0, 0);

    public void SetLeagueTierVisuals(int currentTier, int totalTiers)
    {
        foreach (var part in StartLeagueGos) part.ActiveSelf = currentTier == 1;
        foreach (var part in FinishLeagueGos) part.ActiveSelf = currentTier == totalTiers;
        if (PathStart is not null) PathStart.ActiveSelf = currentTier != 1;
        if (PathContinue is not null) PathContinue.ActiveSelf = currentTier != totalTiers;
    }

    public void SetCampIslandVisible(int campIndex, bool visible) => CampIslands[campIndex].ActiveSelf = visible;

    protected override void OnCreated()
    {
        PvpSlots.AddRange(PvpSlotsRoot.AllInChildren<MapSlot>(includeInactive: true));
        PveSlots.AddRange(PveSlotsRoot.AllInChildren<MapSlot>(includeInactive: true));
        FitCamera();
        Object.Add<ResolutionTracker>().ResolutionChanged += FitCamera;
    }

    private void FitCamera() => Stage.Find<MapCam>()?.AllignWith(Border.Offset, RealSize);
}
