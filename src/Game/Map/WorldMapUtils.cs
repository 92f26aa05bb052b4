namespace Ostrel.Game.Map;

/// <summary>The campaign with what this device remembers of it.</summary>
public sealed class WorldMapUtils(IUser user, IDataSaver saver) : Campaign(user.Data, user.Progress)
{
    /// <summary>The campaign of the logged-in player.</summary>
    public static WorldMapUtils Current => new(Root.User, Root.Instance.DataSaver);

    /// <summary>Whether the rewards of all quests of the chapter's regions were taken.</summary>
    public bool LeagueQuestsFinished(int league) => Data.MapProgress[league - 1].TrueForAll(tile => user.IsQuestClaimed(tile.TileQuestId ?? ""));

    /// <summary>Where the player's flag stands.</summary>
    public string GetLastSelectedMissionId() => saver.FindString(WorldMapDef.KEY_LAST_SELECTED_MISSION_ID) is { } saved && ExistsMissionDefinition(saved)
        ? saved
        : FindUnlocked(static _ => true) ?? Globals.FirstMissionId;

    public void SaveLastSelectedMission(string missionId) => saver.Save(WorldMapDef.KEY_LAST_SELECTED_MISSION_ID, missionId);

    /// <summary>The mission won last, until the map has shown what it unlocked.</summary>
    public string? GetLastFinishedMissionId() => saver.FindString(WorldMapDef.KEY_LAST_FINISHED_MISSION);

    public void ClearLastFinishedMissionId() => saver.DeleteKey(WorldMapDef.KEY_LAST_FINISHED_MISSION);

    /// <summary>
    /// The region whose last battle was won just now, while the next one of the chapter has not been shown. The player sees it
    /// wake before he goes on.
    /// </summary>
    public LeagueTierPair? GetRegionJustWon()
    {
        if (GetLastUnlockedMainPathMissionId() is not { } next || GetLastPlayedMissionSelection() == next) return null;
        var won = GetLastFinishedMissionId();
        if (!IsMissionSubsequent(won, next)) return null;
        var (left, reached) = (GetLeagueTierPairForMissionId(won!), GetLeagueTierPairForMissionId(next));
        return left.LeagueIndex == reached.LeagueIndex && left != reached ? left : null;
    }

    /// <summary>The mission whose unlocking was shown last, or the empty text.</summary>
    public string GetLastPlayedMissionSelection() => saver.FindString(WorldMapDef.KEY_LAST_PLAYED_ANIM_MISSION) ?? "";

    public void SaveLastPlayedMissionSelection(string missionId) => saver.Save(WorldMapDef.KEY_LAST_PLAYED_ANIM_MISSION, missionId);

    public bool WasUnlockFinishButtonAnimationPlayed() => saver.HasKey(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION);

    public void SavePlayedUnlockFinishButtonAnimation() => saver.Save(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION, 1);

    public void ClearPlayedUnlockFinishButtonAnimation() => saver.DeleteKey(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION);
}

/// <summary>The keys under which the map remembers things on this device.</summary>
public static class WorldMapDef
{
    public const string KEY_LAST_SELECTED_MISSION_ID = KXUiConfig.DataKey.SelectedMission;
    public const string KEY_LAST_PLAYED_ANIM_MISSION = KXUiConfig.DataKey.LastPlayedAnimMission;
    public const string KEY_LAST_FINISHED_MISSION = KXUiConfig.DataKey.LastFinishedMission;
    public const string KEY_PLAYED_FINISH_UNLOCK_ANIMATION = KXUiConfig.DataKey.UnlockFinishButtonAnimationPlayed;
    public const string KEY_REGION_INTRODUCTIONS = KXUiConfig.DataKey.RegionIntroduction;
}
