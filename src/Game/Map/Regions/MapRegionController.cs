using Ostrel.Game.Map.Missions;
using Ostrel.Game.Ui;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Map.Regions;

/// <summary>One region of the map: fills the places of its template with the missions of the definitions.</summary>
public sealed class MapRegionController : Component, IMapRegionController
{
    /// <summary>Seconds between two lights that one victory wakes.</summary>
    private const float BetweenLights = 0.25f;

    private readonly List<BaseMission> mainMissions = [];
    private readonly List<BaseMission> sideMissions = [];
    private readonly List<MapLight> lights = [];

    public MapRegionView View = null!;

    public List<Variant> Variants = [];

    public string Music { get; set; } = "MapMusic";

    /// <summary>The sound that is heard at its first sight.</summary>
    public string Greeting = "";

    public string Variant { get; private set; } = "";

    public Vector2 Size => View.Border.Size;

    public Vector3 Position
    {
        get => Transform.Position;
        set => Transform.Position = value;
    }

    /// <param name="factory">Makes the missions.</param>
    /// <param name="handler">Hears of taps on them.</param>
    /// <param name="data">The definitions.</param>
    /// <param name="mapProgress">How the region's missions stand for the player.</param>
    /// <param name="pvpMissionIds">The main path.</param>
    /// <param name="pveMissionIds">The camps beside it.</param>
    public void Init(IMapFactory factory, IMapHandler handler, IData data, MapProgress mapProgress, IReadOnlyList<string> pvpMissionIds, IReadOnlyList<string> pveMissionIds)
    {
        ApplySlotsIds(View.PvpSlots, pvpMissionIds);
        ApplySlotsIds(View.PveSlots, pveMissionIds);
        CreateMissions(View.PvpSlots, mainMissions);
        CreateMissions(View.PveSlots, sideMissions);
        View.Way.Lead(mainMissions.ConvertAll(static mission => mission.Transform.Position));
        for (var i = 0; i < View.PveSlots.Count; i++) View.SetCampIslandVisible(i, View.PveSlots[i].Id.Length > 0);

        var loader = new MissionFromDbLoader(data);
        foreach (var mission in sideMissions) loader.LoadSideMission(mission, mapProgress);
        foreach (var mission in mainMissions) loader.LoadMainMission(mission, mapProgress);
        foreach (var mission in GetMissions()) mission.OnClick += handler.OnMissionClick;
        foreach (var mission in mainMissions) mission.FlagGo.OnClick += handler.OnPortraitClick;
        lights.AddRange(Object.AllInChildren<MapLight>());

        void CreateMissions(List<MapSlot> slots, List<BaseMission> missions)
        {
            foreach (var slot in slots)
            {
                if (slot.Id.Length == 0) continue;
                var mission = factory.CreateMission(slot.Pvp, slot.Id);
                slot.InsertMission(mission);
                missions.Add(mission);
            }
        }
    }

    public List<BaseMission> GetMissions() => [.. mainMissions, .. sideMissions];

    public BaseMission? GetMission(string? missionId) => GetMissions().Find(mission => mission.Id == missionId);

    /// <summary>Every victory has lit something here.</summary>
    /// <param name="waking">The mission whose lights stay dark, since they are about to wake.</param>
    public void ShowLights(string? waking)
    {
        foreach (var light in lights) light.Show(MissionOf(light) is { State: Def.MissionState.Finished } mission && mission.Id != waking);
    }

    /// <summary>The lights of a mission that was won go on before the player's eyes.</summary>
    public IEnumerator<Wait> WakeLights(string missionId)
    {
        foreach (var light in lights)
        {
            if (MissionOf(light).Id != missionId) continue;
            light.Wake();
            Root.Instance.Sound.PlaySfx("MapUnlock");
            yield return Wait.Seconds(BetweenLights);
        }
    }

    public void SetVariant(string? name) => Variant = VariantApplicator.Apply(Variants, name);

    /// <summary>A region may have fewer missions than places.</summary>
    private BaseMission MissionOf(MapLight light) => mainMissions.ElementAtOrDefault(light.Victory - 1) ?? mainMissions[^1];

    private static void ApplySlotsIds(List<MapSlot> slots, IReadOnlyList<string> ids)
    {
        foreach (var (slot, id) in slots.Zip(ids)) slot.Object.Name = ObjectNames.Map.Mission + (slot.Id = id);
    }
}
