using Ostrel.Game.Core;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Map;

/// <summary>What the map knows about the campaign, from the definitions, the player's progress and what this device remembers.</summary>
public sealed class WorldMapUtils(IUser user, IDataSaver saver)
{
    private static readonly MissionTypes[] MainPath = [MissionTypes.MapMain, MissionTypes.MapPvp];

    private List<Mission>? sortedMissions;

    /// <summary>The campaign of the logged-in player.</summary>
    public static WorldMapUtils Current => new(Root.Instance.UiManager.Context.User, Root.Instance.DataSaver);

    private IData Data => user.Data;

    private Progress Progress => user.Progress;

    /// <summary>The first region is all there is until the player has come so far.</summary>
    private bool IsWorldOpen => user.IsMissionFinished(Data.Globals.AssetBundlesCheck);

    // The campaign

    public int GetLeaguesCount() => IsWorldOpen ? Data.MapProgress.Count : 1;

    public int GetTierInLeagueCount(int leagueIndex) => leagueIndex == 1 && !IsWorldOpen ? 1 : Data.MapProgress[leagueIndex - 1].Count;

    public bool IsLastTier(int league, int tier) => tier >= GetTierInLeagueCount(league);

    /// <summary>Where the chapter ends.</summary>
    public LeagueTierPair GetLastRegion(int league) => GetLeagueTierPairForMissionId(Data.MapLeagueRewards[league - 1].LastMission);

    /// <summary>The region beside this one, or itself at the ends of the campaign. Whether it is unlocked does not matter.</summary>
    public LeagueTierPair GetNeigbourRegion(int currentLeague, int currentTier, bool next)
    {
        if (next)
        {
            if (currentTier < GetTierInLeagueCount(currentLeague)) return new(currentLeague, currentTier + 1);
            return currentLeague < GetLeaguesCount() ? new(currentLeague + 1, 1) : new(currentLeague, GetTierInLeagueCount(currentLeague));
        }

        if (currentTier > 1) return new(currentLeague, currentTier - 1);
        return currentLeague > 1 ? new(currentLeague - 1, GetTierInLeagueCount(currentLeague - 1)) : new(currentLeague, 1);
    }

    // Missions

    /// <summary>The region's missions of these types in their order.</summary>
    public List<Mission> GetMissionDefinitionFor(int league, int tier, params IReadOnlyCollection<MissionTypes> missionTypes) =>
        [.. Data.Missions.Values.Where(mission => mission.League == league && mission.Tier == tier && missionTypes.Contains(mission.MissionType)).OrderBy(static mission => mission.Order)];

    /// <summary>All missions by league, tier and order; those of one league unless it is -1.</summary>
    public List<Mission> GetSortedMissions(int league = -1) =>
        [.. Data.Missions.Values.Where(mission => league == -1 || mission.League == league).OrderBy(static mission => (mission.League, mission.Tier, mission.Order))];

    /// <summary>The missions that this one unlocks.</summary>
    public List<string> GetNextMissions(string missionId) => Data.Missions.ContainsKey(missionId)
        ? [.. Data.Missions.Values.Where(mission => mission.PreviousMissionId == missionId).Select(static mission => mission.Id)]
        : [];

    public int GetMainMissionInTierCount(int leagueIndex, int tierIndex) => GetMissionDefinitionFor(leagueIndex, tierIndex, MainPath).Count;

    /// <summary>The mission's place on the main path of its region, from 0; -1 when it is not on it. The mission must exist.</summary>
    public int GetMainMissionInTierOrder(string missionId)
    {
        var mission = Data.Missions[missionId];
        return PlaceOf(missionId, other => other.League == mission.League && other.Tier == mission.Tier);
    }

    /// <summary>The same within its chapter.</summary>
    public int GetMainMissionInLeagueOrder(string missionId)
    {
        var league = Data.Missions[missionId].League;
        return PlaceOf(missionId, other => other.League == league);
    }

    /// <summary>The same within the whole campaign; players count from 1.</summary>
    public int GetMainMissionAbsoluteOrder(string missionId) => PlaceOf(missionId, static _ => true);

    public bool ExistsMissionDefinition(string? missionId) => missionId is not null && Data.Missions.ContainsKey(missionId);

    public static bool IsMainMission(MissionTypes type) => MainPath.Contains(type);

    /// <summary>Whether the first mission unlocks the second.</summary>
    public bool IsMissionSubsequent(string? missionId1, string? missionId2) =>
        ExistsMissionDefinition(missionId1) && ExistsMissionDefinition(missionId2) && Data.Missions[missionId2!].PreviousMissionId == missionId1;

    public LeagueTierPair GetLeagueTierPairForMissionId(string missionId)
    {
        var mission = Data.Missions[missionId];
        return new(mission.League, mission.Tier);
    }

    /// <summary>Whether the player stands before this mission and it is one of the last two on the main path of its region.</summary>
    public bool IsMissionActive(string missionId)
    {
        var mission = Data.Missions[missionId];
        return IsMainMission(mission.MissionType)
            && user.GetMapProgress().Missions.GetValueOrDefault(missionId) is { State: Def.MissionState.Unlocked }
            && GetMainMissionInTierCount(mission.League, mission.Tier) - GetMainMissionInTierOrder(missionId) is 1 or 2;
    }

    // The player's progress

    public int GetCurrentLeague() => Progress.MapLeague;

    public bool IsCurrentLeague(int league) => league == Progress.MapLeague;

    public bool IsLeagueUnlocked(int leagueIndex) => Progress.LeaguesFinished + 1 >= leagueIndex;

    public bool IsLeagueFinished(int league) => Progress.LeaguesFinished >= league;

    /// <summary>Everything is won, and the player has not been through the portal yet.</summary>
    public bool CanFinishLeague(int league) => IsLastMissionInLeagueFinished(league) && !IsLeagueFinished(league);

    public bool IsLastMissionInLeagueFinished(int league) => user.IsMissionFinished(Data.MapLeagueRewards[league - 1].LastMission);

    /// <summary>Whether the rewards of all quests of the chapter's regions were taken.</summary>
    public bool LeagueQuestsFinished(int league) => Data.MapProgress[league - 1].TrueForAll(tile => user.QuestProgress.Claimed.Contains(tile.TileQuestId ?? ""));

    /// <summary>The farthest region of the chapter in which the player has a mission; the first one when there is none.</summary>
    public int TierForLastFinishedOrUnlockedMission(int league)
    {
        for (var tier = Data.MapProgress[league - 1].Count; tier > 1; tier--)
        {
            if (user.GetMapProgress(league, tier).Missions.Values.Any(static mission => mission.State != Def.MissionState.Locked)) return tier;
        }

        return 1;
    }

    /// <summary>The mission on the main path that the player has to win next in the region he has reached.</summary>
    public string? GetLastUnlockedMainPathMissionId() =>
        user.GetMapProgress().Missions.Values.FirstOrDefault(static mission => mission.State == Def.MissionState.Unlocked && IsMainMission(mission.Type))?.Id;

    // What this device remembers

    /// <summary>Where the player's flag stands.</summary>
    public string GetLastSelectedMissionId() => Saved(WorldMapDef.KEY_LAST_SELECTED_MISSION_ID) is { } saved && ExistsMissionDefinition(saved)
        ? saved
        : user.GetMapProgress().Missions.Values.FirstOrDefault(static mission => mission.State == Def.MissionState.Unlocked)?.Id ?? Globals.FirstMissionId;

    public void SaveLastSelectedMission(string missionId) => saver.Save(WorldMapDef.KEY_LAST_SELECTED_MISSION_ID, missionId);

    /// <summary>The mission won last, until the map has shown what it unlocked.</summary>
    public string? GetLastFinishedMissionId() => Saved(WorldMapDef.KEY_LAST_FINISHED_MISSION);

    public void ClearLastFinishedMissionId() => saver.DeleteKey(WorldMapDef.KEY_LAST_FINISHED_MISSION);

    /// <summary>The mission whose unlocking was shown last, or the empty text.</summary>
    public string GetLastPlayedMissionSelection() => Saved(WorldMapDef.KEY_LAST_PLAYED_ANIM_MISSION) ?? "";

    public void SaveLastPlayedMissionSelection(string missionId) => saver.Save(WorldMapDef.KEY_LAST_PLAYED_ANIM_MISSION, missionId);

    public bool WasUnlockFinishButtonAnimationPlayed() => saver.HasKey(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION);

    public void SavePlayedUnlockFinishButtonAnimation() => saver.Save(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION, 1);

    public void ClearPlayedUnlockFinishButtonAnimation() => saver.DeleteKey(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION);

    private string? Saved(string key) => saver.HasKey(key) ? saver.GetString(key) : null;

    private int PlaceOf(string missionId, Func<Mission, bool> among)
    {
        sortedMissions ??= GetSortedMissions();
        return sortedMissions.Where(mission => mission.Tier != 0 && IsMainMission(mission.MissionType) && among(mission)).ToList().FindIndex(mission => mission.Id == missionId);
    }
}

/// <summary>The keys under which the map remembers things on this device.</summary>
public static class WorldMapDef
{
    public const string KEY_LAST_SELECTED_MISSION_ID = "SelectedMission";
    public const string KEY_LAST_PLAYED_ANIM_MISSION = "LastPlayedAnimMission";
    public const string KEY_LAST_FINISHED_MISSION = "LastFinishedMission";
    public const string KEY_PLAYED_FINISH_UNLOCK_ANIMATION = "UnlockFinishButtonAnimationPlayed";
    public const string KEY_REGION_INTRODUCTIONS = "RegionIntroduction";
}
