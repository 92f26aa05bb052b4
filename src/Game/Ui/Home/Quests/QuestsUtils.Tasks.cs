/*
 * Turns a quest's task into the sentence the player reads, and into a jump to the place where it
 * is done. GetTaskDescription and GoToQuestTask both turn the type text into a TaskType first; the
 * one has Describe choose a text key and its placeholders, the other has GetLink choose a deep
 * link. Nothing is stored here: units, missions and map places are looked up through Root.User, so
 * tasks that name these need a user. A new TaskType needs an arm in Describe, which throws without
 * one, and one in GetLink unless the battle view will do.
 */
using System.Globalization;
using Ostrel.Frame.Resources;
using Ostrel.Game.Ui.Hud;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition.TaskType;

namespace Ostrel.Game.Ui.Home.Quests;

public static partial class QuestsUtils
{
    /// <summary>Of numbers and names in the text of a task.</summary>
    private const string Highlight = "#FFCA11FF";

    /// <summary>Ends the key of a text that says "once" in place of "1 times".</summary>
    private const string Once = "_ONE";

    /// <summary>These are done wherever the player is, or on the map, from where the quests are opened.</summary>
    private static readonly HashSet<TaskType> WithoutButton =
        [gotSoft, wonMissionPVE, killedMinionInFaction, killedMinionRanged, killedMinion, killedMinionType, setNick];

    private static IData Data => Root.User.Data;

    /// <summary><see cref="none"/> for a text that is the name of no type.</summary>
    public static TaskType GetTaskTypeFromString(string text) => Enum.TryParse(text, out TaskType type) && $"{type}" == text ? type : none;

    /// <summary>What the player is to do; empty for a task of an unknown type.</summary>
    /// <param name="task">One of a quest.</param>
    /// <param name="texts">In whose language.</param>
    /// <param name="hasShowBtn">Whether a button leads to where it is done.</param>
    /// <param name="colour">Of numbers and names.</param>
    public static string GetTaskDescription(TaskDefinition task, ITextManager texts, out bool hasShowBtn, string colour = Highlight)
    {
        var type = GetTaskTypeFromString(task.Type);
        // Set before the early return below, since an out parameter needs a value on each way out.
        hasShowBtn = !WithoutButton.Contains(type);
        if (type == none) return "";
        var (name, tokens) = Describe(type, task, texts);
        // A gotSoft task gives STR_QUEST_TASK_GOT_SOFT_NEW. With a Count of 1 it becomes
        // STR_QUEST_TASK_GOT_SOFT_NEW_ONE, but only if that text exists; a task without such a
        // text keeps the plain key.
        var key = $"STR_QUEST_TASK_{name}";
        if (task.Count == 1 && texts.HasText(key + Once)) key += Once;
        // GetText takes names and values in turn, so each pair is flattened into two entries. Only
        // the value is wrapped in the colour, as the name has to match its placeholder.
        return texts.GetText(key, [.. tokens.SelectMany(token => new[] { token.Name, $"<color={colour}>{token.Value}</color>" })]);
    }

    /// <summary>Leaves the quests and opens the place where the task is done.</summary>
    public static void GoToQuestTask(TaskDefinition task)
    {
        // Windows are closed before the link is followed; the other way round, a window that the
        // link opens would be closed with the rest.
        Root.Instance.UiManager.WindowManager.CloseAllWindows();
        // A gotSoft task leads to the coins in the shop. killedMinion has no link, so the battle
        // view opens, and so it does for a type text that names no TaskType, which arrives here as
        // none.
        if (GetLink(GetTaskTypeFromString(task.Type)) is { } link) Root.Instance.DeepLinker.LinkTo($"qmr://{link}");
        else HudHelper.OpenMainFrameContent(ObjectNames.MainFrame.Battle);
    }

    /// <summary>Null for what is done on the map.</summary>
    private static string? GetLink(TaskType type) => type switch
    {
        gotSoft => "openshop?category=coins",
        gotHard or boughtHard => "openshop?category=gems",
        spentSoft or collectFreeItems => "openshop?category=offers",
        spentHard or gotMinionWithRarity or gotMinion or gotMinionType or claimedFreeChest => "openshop?category=chests",
        leveledUp or customizeOstrel => "openprofile",
        wonMissionPVP or playMissionPVP or wonTrophies or reachedTrophiesArena or reachArenaLeagueX or openChestInArena => "openarena",
        changedPartySize or minionLeveledUp or useSpell or leveledMinionFromFaction or evolveMinion => "openparty",
        facebookLogin or findFacebookFriends => "facebooklogin",
        requestCard or donateCard or joinClan or getClanChest or donateCardsOfRarity => "openclan",
        participateInEvent => "openliveopsevent",
        _ => null,
    };

    /// <summary>The end of the text's key, and what stands in its placeholders.</summary>
    private static (string Key, (string Name, string Value)[] Tokens) Describe(TaskType type, TaskDefinition task, ITextManager texts)
    {
        // A missing Param becomes empty, so the lookups and placeholders below get a string.
        var param = task.Param ?? "";
        // This reads Param itself, so an empty text means any unit or level, while null does not;
        // the arms that compare param with an empty text take both alike.
        var isForAny = task.Param == "";
        // Written without regard to the device's culture and without separators, so 1200 gives
        // "1200".
        var value = ("value", task.Count.ToString(CultureInfo.InvariantCulture));
        // The order of the arms counts for wonMissionPVE, which stands in three. A stage above 0
        // takes the first, so an order of 4 reads as mission 5. Otherwise a known region gives
        // FINISH_CAMP, since the stage was already found not to be above 0, and with no region the
        // plain count is told. finishMission skips the first arm, so with a region and a stage
        // above 0 it gets FINISH_MISSION with both. The none type does not come this far, as
        // GetTaskDescription returns before.
        return type switch
        {
            gotSoft => ("GOT_SOFT_NEW", [value]),
            gotHard => ("GOT_HARD_NEW", [value]),
            spentSoft => ("SPENT_SOFT_NEW", [value]),
            spentHard => ("SPENT_HARD_NEW", [value]),
            boughtHard => ("BOUGHT_HARD", []),
            leveledUp => isForAny ? ("LEVELED_UP", []) : ("LEVELED_UP_TO_LEVEL", [("level", param)]),
            wonMissionPVP => ("WON_MISSION_PVP_NEW", [value]),
            wonMissionPVE when GetStage(param) is > 0 and var stage => ("WON_MISSION_PVE_PARAM", [("mission", $"{stage}")]),
            killedMinionInFaction => ("KILLED_MINION_IN_FACTION_NEW", [value, ("faction", TextUtils.GetUnitFaction(param, texts))]),
            killedMinionRanged => (param == "true" ? "KILLED_MINION_RANGED_NEW" : "KILLED_MINION_CLOSE_COMBAT_NEW", [value]),
            killedMinion => isForAny ? ("KILLED_MINION_NEW", [value]) : ("KILLED_MINION_NAME_NEW", [("hero", GetUnitName()), value]),
            killedMinionType => ("KILLED_MINION_TYPE_NEW", [("type", TextUtils.GetUnitClass(param, texts)), value]),
            gotMinionWithRarity => ("GOT_MINION_WITH_RARITY_NEW", [("rarity", TextUtils.GetUnitRarity(param, texts)), value]),
            gotMinion => ("GOT_MINION_NEW", [value]),
            changedPartySize => ("CHANGED_PARTY_SIZE", [("count", param)]),
            minionLeveledUp => isForAny ? ("MINION_LEVELED_UP_NEW", [value]) : ("MINION_LEVELED_UP_TO_LEVEL", [("level", param)]),
            playMissionPVP => ("PLAY_MISSION_PVP", []),
            gotMinionType => ("GOT_MINION_TYPE_NEW", [("type", TextUtils.GetUnitClass(param, texts)), value]),
            facebookLogin => ("FACEBOOK_LOGIN", []),
            findFacebookFriends => ("FIND_FACEBOOK_FRIENDS", []),
            setNick => ("SET_NICK", []),
            claimedFreeChest => ("CLAIMED_FREE_CHEST_NEW", [value]),
            wonTrophies => ("WON_TROPHIES_NEW", [value]),
            requestCard => ("REQUEST_CARD_NEW", [value]),
            donateCard => ("DONATE_CARD_NEW", [value]),
            useSpell => param == "" ? ("USE_ANYSPELL_NEW", [value]) : ("USE_SPELL_NEW", [("spellName", TextUtils.GetSpellName(param, texts)), value]),
            leveledMinionFromFaction => ("FACTION_MINION_LEVEL_UP", [("faction", TextUtils.GetUnitFaction(param, texts)), value]),
            reachedTrophiesArena => ("REACH_TROPHIES", [value]),
            joinClan => ("JOIN_CLAN", []),
            getClanChest => ("GET_CLAN_CHEST", []),
            participateInEvent => ("PARTICIPATE_IN_EVENT", []),
            customizeOstrel => ("CUSTOMIZE_OSTREL", []),
            evolveMinion => ("EVOLVE_MINION", []),
            winSnakeMathcesInRow => ("WIN_SNAKE_IN_ROW", [value]),
            collectFreeItems => ("COLLECT_FREE_ITEMS", [value]),
            finishSnakeChapters => param == "" ? ("FINISH_MAP_CHAPTERS", [value]) : ("FINISH_MAP_CHAPTER_X", [("value", param)]),
            donateCardsOfRarity => ("DONATE_RARITY_CARDS", [("rarity", TextUtils.GetUnitRarity(param, texts)), value]),
            reachArenaLeagueX => ("REACH_ARENA_LEAGUE", [("league", param)]),
            openChestOnSnake => ("OPEN_CHEST_ON_MAP", [("type", TextUtils.GetChestType(param)), value]),
            openChestInArena => param == "" ? ("OPEN_ANYCHEST_IN_ARENA", [value]) : ("OPEN_CHEST_IN_ARENA", [("type", TextUtils.GetChestType(param)), value]),
            watchAds => ("WATCH_ADS", [value]),
            winMatchWithCommon => ("WIN_MATCH_WITH_COMMON_MINIONS", [("amount", param)]),
            winMatchWithRare => ("WIN_MATCH_WITH_RARE_MINIONS", [("amount", param)]),
            winMatchWithEpic => ("WIN_MATCH_WITH_EPIC_MINIONS", [("amount", param)]),
            winMatchWithLegendary => ("WIN_MATCH_WITH_LEGENDARY_MINIONS", [("amount", param)]),
            winMatchWithUltimate => ("WIN_MATCH_WITH_ULTIMATE_MINIONS", [("amount", param)]),
            finishMission or wonMissionPVE when FindRegion() is { } region => GetStage(param) is > 0 and var stage
                ? ("FINISH_MISSION", [("value", $"{stage}"), ("region", region)])
                : ("FINISH_CAMP", [("region", region)]),
            finishMission or wonMissionPVE => ("WON_MISSION_PVE_NEW", [value]),
            friendInvite => ("SHARE_MESSAGE", []),
            _ => throw new NotSupportedException($"{type} has no text"),
        };

        // An id that Data.Units lacks hands an empty name to TextUtils instead of throwing. In
        // FindRegion, a mission that Data.Missions lacks gives null, and the switch goes on to its
        // next arm. League and Tier count from 1 and the lists from 0, so League 2 and Tier 3 look
        // up MapProgress[1][2].
        string GetUnitName() => TextUtils.GetUnitName(Data.Units.TryGetValue(param, out var unit) ? unit.Name : "", 1, texts);

        // The number that stands on the map; 0 for a camp.
        static int GetStage(string mission) => Root.User.Campaign.GetMainMissionAbsoluteOrder(mission) + 1;

        // The id of a mission tells the player nothing, so it is named by its place on the map.
        string? FindRegion() => Data.Missions.TryGetValue(param, out var mission)
            && Data.MapProgress.ElementAtOrDefault(mission.League - 1)?.ElementAtOrDefault(mission.Tier - 1) is { } tile
                ? texts.GetText($"STR_REGION_{tile.MapId.ToUpperInvariant()}")
                : null;
    }
}
