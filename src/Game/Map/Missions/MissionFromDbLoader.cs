/*
 * Fills missions from the definitions and the player's progress. Side missions get only a picture
 * and a state; main ones also get a number and, through IconOf, what their icon tells when it is
 * held. A mission needs its Id first, and one without a progress entry is left as it was.
 */
using Ostrel.Logic.Definitions.Campaign;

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
        // League and Tier count from 1, the lists from 0.
        mission.SetMapIcon(IconOf(mission, dbData.MapProgress[mapProgress.League - 1][mapProgress.Tier - 1]));
        // Comes after IconOf, which may change MapIconName, because SetState tints the disc by the
        // ending of that name; SetMapIconShown in turn reads the picture and the state.
        mission.SetState(entry.State);
        mission.SetMapIconShown(true);
        mission.SetOrder(WorldMapUtils.Current.GetMainMissionAbsoluteOrder(mission.Id) + 1);
    }

    /// <summary>Gems come before coins, and both before the chest that every such mission gives.</summary>
    private string IconOf(BaseMission mission, ProgressTile region)
    {
        var icon = mission.MapIcon;
        if (Root.Instance.Experimentation.Passes(Experimentation.RewardsOnMap)
            && dbData.SpecialMissionRewards.TryGetValue(mission.Id, out var rewards)
            && rewards is { OneTimeHC: >= 1 } or { OneTimeSC: > 0 })
        {
            icon.Rewards = popup =>
            {
                popup.SetGuaranteedReward(rewards.OneTimeSC, rewards.OneTimeHC);
                popup.SetPossibleReward();
            };
            // With 5 gems and 100 coins the gems give the picture, though the popup gets both
            // amounts.
            return rewards.OneTimeHC >= 1 ? "shop_gems_pack" : "shop_coins_pack";
        }

        var name = dbData.Missions[mission.Id].MapIcon;
        if (string.IsNullOrEmpty(name)) return "";
        var chest = dbData.SlotChests[region.GetChest(name) ?? ""];
        if (dbData.OverrideChests.TryGetValue(mission.Id, out var other))
        {
            chest = dbData.SlotChests[other.Overriden];
            var type = chest.ChestType;
            // A chest type "gold" gives "MapIcon_Goldchest", whose ending makes SetState tint the
            // disc.
            mission.MapIconName = $"MapIcon_{(type.Length == 0 ? "" : char.ToUpperInvariant(type[0]) + type[1..] + "chest")}";
        }

        icon.Rewards = popup => popup.Show(chest, dbData.Utils);
        return mission.MapIconName;
    }
}
