using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>How far a player has come on the map.</summary>
public interface ICampaignProgress
{
    /// <summary>The chapter that the player is in, from 1.</summary>
    int MapLeague { get; }

    /// <summary>The region reached there, from 1.</summary>
    int MapRegion { get; }

    /// <summary>Chapters whose portal the player has been through.</summary>
    int LeaguesFinished { get; }

    /// <summary>Whether the win is on record. Those of the chapters behind the player need not be.</summary>
    bool HasRecord(string missionId);
}

/// <summary>One region of the campaign; both numbers count from 1.</summary>
public readonly record struct LeagueTierPair(int LeagueIndex, int TierIndex);

/// <summary>The rules of the campaign for one player. The screens ask them, and so does the server.</summary>
public class Campaign(IData data, ICampaignProgress progress)
{
    private static readonly MissionTypes[] MainPath = [MissionTypes.MapMain, MissionTypes.MapPvp];

    private List<Mission>? mainMissions;

    protected IData Data => data;

    /// <summary>The first region is all there is until the player has come so far.</summary>
    private bool IsWorldOpen => HasWon(data.Globals.AssetBundlesCheck);

    // The map

    public int GetLeaguesCount() => IsWorldOpen ? data.MapProgress.Count : 1;

    public int GetTierInLeagueCount(int leagueIndex) => leagueIndex == 1 && !IsWorldOpen ? 1 : data.MapProgress[leagueIndex - 1].Count;

    public bool IsLastTier(int league, int tier) => tier >= GetTierInLeagueCount(league);

    /// <summary>Where the chapter ends.</summary>
    public LeagueTierPair GetLastRegion(int league) => GetLeagueTierPairForMissionId(data.MapLeagueRewards[league - 1].LastMission);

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
        [.. data.Missions.Values.Where(mission => mission.League == league && mission.Tier == tier && missionTypes.Contains(mission.MissionType)).OrderBy(static mission => mission.Order)];

    /// <summary>All missions by league, tier and order; those of one league unless it is -1.</summary>
    public List<Mission> GetSortedMissions(int league = -1) =>
        [.. data.Missions.Values.Where(mission => league == -1 || mission.League == league).OrderBy(static mission => (mission.League, mission.Tier, mission.Order))];

    /// <summary>The missions that this one unlocks.</summary>
    public List<string> GetNextMissions(string missionId) => data.Missions.ContainsKey(missionId)
        ? [.. data.Missions.Values.Where(mission => mission.PreviousMissionId == missionId).Select(static mission => mission.Id)]
        : [];

    public int GetMainMissionInTierCount(int leagueIndex, int tierIndex) => GetMissionDefinitionFor(leagueIndex, tierIndex, MainPath).Count;

    /// <summary>The mission's place on the main path of its region, from 0; -1 when it is not on it. The mission must exist.</summary>
    public int GetMainMissionInTierOrder(string missionId)
    {
        var mission = data.Missions[missionId];
        return PlaceOf(missionId, other => other.League == mission.League && other.Tier == mission.Tier);
    }

    /// <summary>The same within its chapter.</summary>
    public int GetMainMissionInLeagueOrder(string missionId)
    {
        var league = data.Missions[missionId].League;
        return PlaceOf(missionId, other => other.League == league);
    }

    /// <summary>The same within the whole campaign; players count from 1.</summary>
    public int GetMainMissionAbsoluteOrder(string missionId) => PlaceOf(missionId, static _ => true);

    public bool ExistsMissionDefinition(string? missionId) => missionId is not null && data.Missions.ContainsKey(missionId);

    public static bool IsMainMission(MissionTypes type) => MainPath.Contains(type);

    /// <summary>Whether the first mission unlocks the second.</summary>
    public bool IsMissionSubsequent(string? missionId1, string? missionId2) =>
        ExistsMissionDefinition(missionId1) && ExistsMissionDefinition(missionId2) && data.Missions[missionId2!].PreviousMissionId == missionId1;

    public LeagueTierPair GetLeagueTierPairForMissionId(string missionId)
    {
        var mission = data.Missions[missionId];
        return new(mission.League, mission.Tier);
    }

    // The player's way

    /// <summary>Missions of the chapters behind the player count as won without a record.</summary>
    public bool HasWon(string missionId) =>
        progress.HasRecord(missionId) || data.Missions.TryGetValue(missionId, out var mission) && IsBehind(mission, progress.MapLeague);

    /// <summary>Whether the mission belongs to a chapter before this one.</summary>
    public static bool IsBehind(Mission mission, int league) => mission.League >= 1 && mission.League < league;

    public Def.MissionState GetState(Mission mission)
    {
        if (HasWon(mission.Id)) return Def.MissionState.Finished;
        return string.IsNullOrEmpty(mission.PreviousMissionId) || HasWon(mission.PreviousMissionId) ? Def.MissionState.Unlocked : Def.MissionState.Locked;
    }

    /// <summary>Whether its battle may begin. A chapter waits until the player has come through the portal of the one before.</summary>
    public bool CanPlay(Mission mission, bool missionsRepeat) =>
        mission.League <= progress.MapLeague && (GetState(mission) == Def.MissionState.Unlocked || missionsRepeat && HasWon(mission.Id));

    /// <summary>The missions of a region as they stand for the player.</summary>
    public MapProgress GetMapProgress(int league, int tier) => new(league, tier, data.Missions.Values
        .Where(mission => mission.League == league && mission.Tier == tier)
        .ToDictionary(static mission => mission.Id, mission => new Def.MissionParam
        {
            Id = mission.Id,
            State = GetState(mission),
            Path = Def.MissionPath.Special,
            Type = mission.MissionType,
        }));

    /// <summary>The region that the player has reached once the main path of those before it is won.</summary>
    public int GetReachedTier()
    {
        var tiers = data.MapProgress.ElementAtOrDefault(progress.MapLeague - 1)?.Count ?? 0;
        var tier = progress.MapRegion;
        while (tier < tiers && GetMissionDefinitionFor(progress.MapLeague, tier, MainPath).TrueForAll(mission => HasWon(mission.Id))) tier++;
        return tier;
    }

    /// <summary>The mission on the main path that the player has to win next in the region he has reached.</summary>
    public string? GetLastUnlockedMainPathMissionId() => FindUnlocked(static mission => IsMainMission(mission.MissionType));

    /// <summary>Whether the player stands before this mission and it is one of the last two on the main path of its region.</summary>
    public bool IsMissionActive(string missionId)
    {
        var mission = data.Missions[missionId];
        return IsMainMission(mission.MissionType)
            && (mission.League, mission.Tier) == (progress.MapLeague, progress.MapRegion)
            && GetState(mission) == Def.MissionState.Unlocked
            && GetMainMissionInTierCount(mission.League, mission.Tier) - GetMainMissionInTierOrder(missionId) is 1 or 2;
    }

    /// <summary>The farthest region of the chapter in which the player has a mission; the first one when there is none.</summary>
    public int TierForLastFinishedOrUnlockedMission(int league)
    {
        for (var tier = data.MapProgress[league - 1].Count; tier > 1; tier--)
        {
            if (GetMapProgress(league, tier).Missions.Values.Any(static mission => mission.State != Def.MissionState.Locked)) return tier;
        }

        return 1;
    }

    // Chapters

    public int GetCurrentLeague() => progress.MapLeague;

    public bool IsCurrentLeague(int league) => league == progress.MapLeague;

    public bool IsLeagueUnlocked(int leagueIndex) => progress.LeaguesFinished + 1 >= leagueIndex;

    public bool IsLeagueFinished(int league) => progress.LeaguesFinished >= league;

    /// <summary>Everything is won, and the player has not been through the portal yet.</summary>
    public bool CanFinishLeague(int league) => IsLastMissionInLeagueFinished(league) && !IsLeagueFinished(league);

    public bool IsLastMissionInLeagueFinished(int league) => HasWon(data.MapLeagueRewards[league - 1].LastMission);

    /// <summary>The league of the arena, from 0, without which the chapter's portal stays shut: the next chapter asks for it.</summary>
    public int GetArenaLeagueForPortal(int league) => data.MapProgress.ElementAtOrDefault(league)?[0].UnlockedInLeague ?? 0;

    public bool IsPortalOpen(int league, int arenaLeague) => arenaLeague >= GetArenaLeagueForPortal(league);

    /// <summary>The first mission of the region reached that the player can enter and has not won.</summary>
    protected string? FindUnlocked(Func<Mission, bool> wanted) => data.Missions.Values
        .FirstOrDefault(mission => (mission.League, mission.Tier) == (progress.MapLeague, progress.MapRegion) && wanted(mission) && GetState(mission) == Def.MissionState.Unlocked)?.Id;

    private int PlaceOf(string missionId, Func<Mission, bool> among)
    {
        mainMissions ??= GetSortedMissions().FindAll(static mission => mission.Tier != 0 && IsMainMission(mission.MissionType));
        return mainMissions.Where(among).ToList().FindIndex(mission => mission.Id == missionId);
    }
}
