using System.Text.RegularExpressions;
using Ostrel.Frame.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Arena;

/// <summary>Where the player stands in the arenas. Leagues count from 0, and whoever has not fought yet is in the first.</summary>
public static class ArenaUtils
{
    public static IData Data => User.Data;

    private static IUser User => Root.Instance.UiManager.Context.User;

    /// <summary>One trophy is enough, whatever else is asked for.</summary>
    public static bool IsOpenFor(IUser user) =>
        user.Trophies.GetValueOrDefault(user.MainArena) > 0 || user.Data.Utils.FulFillRequirements(user.Data.Globals.ArenaLockedLevelOrMission, user);

    public static int GetTrophies(string arenaId) => User.Trophies.GetValueOrDefault(arenaId);

    public static int GetCurrentLeagueIndex(string arenaId) => User.LeagueIndexes.GetValueOrDefault(arenaId);

    public static int GetHighestLeagueIndex(string arenaId) => User.HighestLeagueIndexes.GetValueOrDefault(arenaId);

    public static List<LeagueDefinition> GetLeaguesDefinition(string arenaId) => Data.Leagues[arenaId];

    /// <summary>Null beyond the last league.</summary>
    public static LeagueDefinition? GetLeagueDefinition(string arenaId, int leagueIndex) => GetLeaguesDefinition(arenaId).ElementAtOrDefault(leagueIndex);

    /// <summary>"Arena 6".</summary>
    public static string GetLeagueTitle(int leagueIndex) => $"{Root.Instance.Text.GetText("STR_PVP")} {leagueIndex + 1}";

    /// <summary>The card that winning the league gives, and how many of it.</summary>
    public static (string? Card, string? Amount) GetCardReward(string arena, int leagueIndex)
    {
        var league = GetLeaguesDefinition(arena)[leagueIndex];
        return (league.LeagueVictoryCard, league.LeagueVictoryCardAmount);
    }

    /// <summary>Whether the quest is about battles in this league of the arena.</summary>
    public static bool IsPvpQuestForArenaAndLeague(string questId, string arenaId, int leagueIndex) =>
        Data.Quests[questId].QuestType == "Pvp_" + arenaId && Regex.IsMatch(questId, $"League0?{leagueIndex + 1}(?![0-9])");

    /// <summary>From the easiest on; -1 for what is none of these.</summary>
    public static int GetPVPQuestCategoryOrder(string category) => QuestDefinition.Difficulties.IndexOf(category);
}
