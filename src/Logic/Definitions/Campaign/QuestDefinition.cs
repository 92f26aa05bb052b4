using System.Collections.Immutable;

namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>A quest: one of the day, a main one, or one of a league.</summary>
public sealed class QuestDefinition
{
    /// <summary>The type of the main quests.</summary>
    public const string Main = "Static";

    /// <summary>The type of those that come anew each day.</summary>
    public const string Daily = "Daily";

    /// <summary>Their categories, from the easiest on.</summary>
    public static readonly ImmutableArray<string> Difficulties = ["Easy", "Normal", "Hard"];

    /// <summary>The type of those that an arena's leagues give.</summary>
    public static string OfArena(string arenaId) => "Pvp_" + arenaId;

    public string Id { get; set; } = "";
    public string QuestDescID { get; set; } = "";
    public string QuestNameID { get; set; } = "";
    public string QuestType { get; set; } = "";
    public string QuestIcon { get; set; } = "";
    public string Category { get; set; } = "";
    public string? RewardChest { get; set; }
    public string? RewardCard { get; set; }
    public int RewardAmount { get; set; }
    public int RewardSC { get; set; }
    public int RewardHC { get; set; }

    /// <summary>Conditions that make the quest available.</summary>
    public List<ConditionDefinition>? Unlock { get; set; }

    /// <summary>Conditions that take the quest away.</summary>
    public List<ConditionDefinition>? Lock { get; set; }

    public List<TaskDefinition>? Tasks { get; set; }

    /// <summary>Whether every task was done as often as it asks.</summary>
    /// <param name="progress">One count per task.</param>
    public bool IsCompleted(IReadOnlyList<int> progress) => Tasks is null || !Tasks.Where((task, i) => progress.ElementAtOrDefault(i) < task.Count).Any();

    public sealed class ConditionDefinition
    {
        public string Type { get; set; } = "";
        public string Op { get; set; } = "";
        public string Value { get; set; } = "";
    }

    public sealed class TaskDefinition
    {
        /// <summary>The name of a <see cref="TaskType"/>.</summary>
        public string Type { get; set; } = "";

        public int Count { get; set; }

        /// <summary>What the task is about: a faction, a unit type, a rarity.</summary>
        public string? Param { get; set; }

        public int SkipPrice { get; set; }
    }

    public enum TaskType
    {
        none = 0,
        gotSoft = 1,
        gotHard = 2,
        spentSoft = 3,
        spentHard = 4,
        boughtHard = 5,
        leveledUp = 6,
        wonMissionPVP = 7,
        wonMissionPVE = 8,
        killedMinionInFaction = 9,
        killedMinionRanged = 10,
        killedMinion = 11,
        killedMinionType = 12,
        gotMinionWithRarity = 13,
        gotMinion = 14,
        changedPartySize = 15,
        minionLeveledUp = 16,
        playMissionPVP = 17,
        gotMinionType = 18,
        facebookLogin = 19,
        findFacebookFriends = 20,
        setNick = 21,
        claimedFreeChest = 22,
        wonTrophies = 23,
        requestCard = 24,
        donateCard = 25,
        useSpell = 26,
        leveledMinionFromFaction = 27,
        reachedTrophiesArena = 28,
        joinClan = 29,
        getClanChest = 30,
        participateInEvent = 31,
        customizeOstrel = 32,
        evolveMinion = 33,
        winSnakeMathcesInRow = 34,
        collectFreeItems = 35,
        finishSnakeChapters = 36,
        donateCardsOfRarity = 37,
        reachArenaLeagueX = 38,
        openChestOnSnake = 39,
        openChestInArena = 40,
        watchAds = 41,
        winMatchWithCommon = 42,
        winMatchWithRare = 43,
        winMatchWithEpic = 44,
        winMatchWithLegendary = 45,
        winMatchWithUltimate = 46,
        finishMission = 47,
        friendInvite = 48,
    }
}
