using Ostrel.Game.Core;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Map.Missions;

/// <summary>Tells the missions of a region how they stand and what they give.</summary>
public sealed class MissionFromDbLoader(IData dbData)
{
    public void LoadSideMission(BaseMission mission, MapProgress mapProgress)
    {
        if (!mapProgress.Missions.TryGetValue(mission.Id, out var entry)) return;
        mission.SetMapIcon(dbData.Missions[mission.Id].MapIcon);
        mission.SetState(entry.State);
    }

    public void LoadMainMission(BaseMission mission, MapProgress mapProgress)
    {
        if (!mapProgress.Missions.TryGetValue(mission.Id, out var entry)) return;
        mission.MapIconName = "MapIcon_" + dbData.Missions[mission.Id].MapIcon;
        mission.SetMapIcon(IconOf(mission));
        mission.SetState(entry.State);
        mission.SetMapIconShown(true);
        mission.SetOrder(WorldMapUtils.Current.GetMainMissionAbsoluteOrder(mission.Id) + 1);
    }

    private string IconOf(BaseMission mission)
    {
        if (Root.Instance.Experimentation.Passes(Experimentation.RewardsOnMap) && dbData.SpecialMissionRewards.TryGetValue(mission.Id, out var rewards))
        {
            if (rewards.OneTimeHC >= 1) return "shop_gems_pack";
            if (rewards.OneTimeSC > 0) return "shop_coins_pack";
        }

        if (string.IsNullOrEmpty(dbData.Missions[mission.Id].MapIcon)) return "";
        if (!dbData.OverrideChests.TryGetValue(mission.Id, out var other)) return mission.MapIconName;
        var type = dbData.SlotChests[other.Overriden].ChestType;
        return mission.MapIconName = $"MapIcon_{(type.Length == 0 ? "" : char.ToUpperInvariant(type[0]) + type[1..] + "chest")}";
    }
}
