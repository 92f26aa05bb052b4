using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>Where the player stands in the arenas. Leagues count from 0, and whoever has not fought yet is in the first.</summary>
public static class ArenaUtils
{
    public static int GetTrophies(this IUser user, string arenaId) => user.Trophies.GetValueOrDefault(arenaId);

    public static int GetCurrentLeagueIndex(this IUser user, string arenaId) => user.LeagueIndexes.GetValueOrDefault(arenaId);

    public static int GetHighestLeagueIndex(this IUser user, string arenaId) => user.HighestLeagueIndexes.GetValueOrDefault(arenaId);

    public static List<LeagueDefinition> GetLeaguesDefinition(this IUser user, string arenaId) => user.Data.Leagues[arenaId];

    /// <summary>Null beyond the last league.</summary>
    public static LeagueDefinition? GetLeagueDefinition(this IUser user, string arenaId, int leagueIndex) =>
        user.GetLeaguesDefinition(arenaId).ElementAtOrDefault(leagueIndex);

    /// <summary>The card that winning the league gives, and how many of it.</summary>
    public static (string? Card, string? Amount) GetCardReward(this IUser user, string arena, int leagueIndex)
    {
        var league = user.GetLeaguesDefinition(arena)[leagueIndex];
        return (league.LeagueVictoryCard, league.LeagueVictoryCardAmount);
    }

    /// <summary>The quests that a league gives, the easiest first.</summary>
    public static IEnumerable<QuestDefinition> GetQuestForLeague(this IUser user, string arenaId, int leagueIndex) => user.Data.Quests.Values
        .Where(quest => user.IsPvpQuestForArenaAndLeague(quest.Id, arenaId, leagueIndex))
        .OrderBy(static quest => GetPVPQuestCategoryOrder(quest.Category));

    /// <summary>Whether the quest is about battles in this league of the arena.</summary>
    public static bool IsPvpQuestForArenaAndLeague(this IUser user, string questId, string arenaId, int leagueIndex) =>
        user.Data.Quests[questId].QuestType == QuestDefinition.OfArena(arenaId) && Regex.IsMatch(questId, $"League0?{leagueIndex + 1}(?![0-9])");

    /// <summary>From the easiest on; -1 for what is none of these.</summary>
    public static int GetPVPQuestCategoryOrder(string category) => QuestDefinition.Difficulties.IndexOf(category);

    /// <summary>A chest that is won now has somewhere to go.</summary>
    public static bool ExistsFreeSlot(this IUser user) => user.ChestSlots.Count < ChestSlot.Places;

    /// <summary>How many chests can be opened at this time, in Unix milliseconds.</summary>
    public static int ArenaChestReadyCount(this IUser user, long now) => user.ChestSlots.Count(slot => slot.IsReady(now));

    /// <summary>A chest waits, and nobody is at work on another one.</summary>
    public static bool CanUnlockArenaChest(this IUser user, long now) =>
        user.ChestSlots.Exists(static slot => slot.ChestStatus == ChestSlot.Status.Locked)
        && !user.ChestSlots.Exists(slot => slot.ChestStatus == ChestSlot.Status.Unlocking && !slot.IsReady(now));
}
