/*
 * Holds the drawn region templates and mission prefabs against the campaign data of
 * TestPlayer.World. The main theory runs once for each region in MapProgress, loads its template
 * and checks texts, slots, lights and distances against the missions of that league and tier. The
 * other tests go through the missions and chests of the whole world and look for their cut scenes
 * and icons. New campaign data or a redrawn region can fail here without any change in code.
 */
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Map;
using Ostrel.Game.Map.Missions;
using Ostrel.Game.Map.Regions;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Map;

/// <summary>Compares the drawn regions with the campaign that is played on them.</summary>
[Collection(TestGame.Collection)]
public sealed class RegionTemplateTests
{
    /// <summary>Units of the world between two missions, so that both can be clicked.</summary>
    private const float Apart = 0.75f;

    public static TheoryData<int, int> Regions
    {
        // xUnit reads this static property without an instance of the class, so it may use
        // TestPlayer.World but nothing that a TestUi sets up.
        get
        {
            var regions = new TheoryData<int, int>();
            foreach (var (i, tiles) in TestPlayer.World.MapProgress.Index())
            {
                // Leagues and tiers count from 1 while the lists count from 0: the first tile of
                // the first list becomes (1, 1), and the test subtracts 1 again to find it.
                for (var tier = 1; tier <= tiles.Count; tier++) regions.Add(i + 1, tier);
            }

            return regions;
        }
    }

    [Theory, MemberData(nameof(Regions))]
    public void A_region_has_a_name_a_story_and_a_place_for_every_mission(int league, int tier)
    {
        using var ui = new TestUi();
        var tile = TestPlayer.World.MapProgress[league - 1][tier - 1];
        // Text keys carry the map's id in capitals, so the id is raised before the lookup.
        Assert.All((string[])["STR_REGION", "STR_STORY"], text => Assert.True(Root.Instance.Text.HasText($"{text}_{tile.MapId.ToUpperInvariant()}"), text));
        var template = ui.Templates.Load(MapFactory.GetMapReagionFullPath(tile.MapId));
        Assert.True(template is not null, $"there is no region {tile.MapId}");
        var region = template.Make().Get<MapRegionController>()!;
        Assert.Contains(region.Variants, variant => variant.Name == tile.MapVariant);
        Assert.Equal(region.View.PveSlots.Count, region.View.CampIslands.Count);

        var missions = TestPlayer.World.Missions.Values.Where(mission => mission.League == league && mission.Tier == tier).ToList();
        // Main missions stand on PvpSlots and camps on PveSlots, whatever the names suggest. A
        // region may have more slots than missions, but not fewer.
        var (path, camps) = (missions.Count(static mission => WorldMapUtils.IsMainMission(mission.MissionType)), missions.Count(static mission => mission.MissionType == MissionTypes.MapCamp));
        Assert.True(path <= region.View.PvpSlots.Count, $"{tile.MapId} has {region.View.PvpSlots.Count} places for {path} missions");
        Assert.True(camps <= region.View.PveSlots.Count, $"{tile.MapId} has {region.View.PveSlots.Count} places for {camps} camps");

        // Every victory lights something, and the last one the landmark.
        var lights = region.Object.AllInChildren<MapLight>(includeInactive: true).Select(static light => light.Victory).Distinct().Order();
        // Victories count from 0 without gaps: ten main missions need lights for 0 to 9. Several
        // lights may share a victory, and those that start inactive count too.
        Assert.Equal(Enumerable.Range(0, path), lights);

        // Missions fill the slots from the front, so only the first ones of each list are
        // measured; spare slots may lie anywhere.
        var places = region.View.PvpSlots.Take(path).Concat(region.View.PveSlots.Take(camps)).Select(PlaceOf).ToList();
        Assert.All(places, place => Assert.True(region.View.Border.Catches(place), $"{place} lies outside"));
        // Each place is compared with those before it, which covers every pair once and never a
        // place with itself. A distance of exactly 0.75 is still enough.
        Assert.All(places.Index(), one => Assert.DoesNotContain(places.Take(one.Index), other => Vector2.Distance(one.Item, other) < Apart));

        static Vector2 PlaceOf(MapSlot slot) => slot.Transform.World.Translation;
    }

    [Fact]
    public void Whoever_guards_a_golden_chest_is_introduced()
    {
        using var ui = new TestUi();
        var looks = ui.Templates.Load("Prefabs/Battle/Env/MissionEnvParam")!.Get<MissionEnvParam>()!;
        // Only main missions with the Goldenchest icon are asked; the mission's id is the message,
        // so a failure names the one without a cut scene.
        Assert.All(TestPlayer.World.Missions.Values.Where(static mission => mission is { MissionType: MissionTypes.MapMain, MapIcon: "Goldenchest" }), mission => Assert.True(looks.UsesBossCutScene(mission.Id), mission.Id));
    }

    [Fact]
    public void Every_mission_icon_has_a_picture()
    {
        using var ui = new TestUi();
        var icons = ui.Templates.Load("Prefabs/Map/Mission")!.Get<BaseMission>()!.MapIcons.ConvertAll(static icon => icon.Name);
        var world = TestPlayer.World;
        // Camps and missions without an icon name are left out, since they ask for no picture
        // here. The comparison minds capitals.
        Assert.All(world.Missions.Values.Where(static mission => mission.League > 0 && mission.MissionType != MissionTypes.MapCamp && !string.IsNullOrEmpty(mission.MapIcon)), mission =>
            Assert.Contains("MapIcon_" + mission.MapIcon, icons));
        // An override chest has no icon name of its own: it leads to the slot chest it overrides,
        // whose type makes the name. A type Golden gives MapIcon_Goldenchest, and capitals are
        // ignored.
        Assert.All(world.OverrideChests, chest => Assert.Contains($"MapIcon_{world.SlotChests[chest.Value.Overriden].ChestType}chest", icons, StringComparer.OrdinalIgnoreCase));
    }
}
