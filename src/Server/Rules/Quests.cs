/*
 * Keeps a player's quests: which run, how far each task is, and when daily ones are replaced.
 * RenewQuests swaps the daily quests once a day has passed, begins the other quests whose
 * conditions hold, then raises progress to what the profile already proves. Between such calls,
 * Count and Restart change progress as things happen, both reaching the matching tasks through
 * Tasks. The methods share the lists Progress and Claimed in visit.Quests; the definitions in
 * visit.Data are only read.
 */
using System.Globalization;
using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Rules;

/// <summary>Which quests a player has, and what counts for them.</summary>
internal static class Quests
{
    /// <summary>
    /// In milliseconds, the unit of visit.Now and the regeneration times.
    /// </summary>
    private static readonly long Day = (long)TimeSpan.FromDays(1).TotalMilliseconds;

    /// <summary>Adds to every running task of the kind. A task with a parameter asks <paramref name="about"/> whether this was it.</summary>
    public static void Count(this Visit visit, TaskType type, int amount = 1, Func<string, bool>? about = null)
    {
        // A negative amount would otherwise lower what has been reached.
        if (amount <= 0)
            return;
        foreach (var (task, progress, index) in visit.Tasks(type))
        {
            // A task with a parameter does not move when the caller passes no test. Progress stops
            // at the goal: 4 of 5 plus 3 gives 5.
            if (string.IsNullOrEmpty(task.Param) || about?.Invoke(task.Param) == true)
                progress[index] = Math.Min(task.Count, progress[index] + amount);
        }
    }

    /// <summary>Sets the running tasks of the kind back to nothing, unless they are done.</summary>
    public static void Restart(this Visit visit, TaskType type)
    {
        foreach (var (task, progress, index) in visit.Tasks(type))
        {
            // A task at its goal keeps it, so a later setback cannot undo it.
            if (progress[index] < task.Count)
                progress[index] = 0;
        }
    }

    /// <summary>Brings new quests, takes outlived ones away and notes what already stands.</summary>
    public static void RenewQuests(this Visit visit)
    {
        var quests = visit.Quests;
        if (visit.Now - quests.Regeneration.Daily >= Day)
        {
            var definitions = visit.Data.Quests;
            // Has to be collected before the removals below, which would leave nothing to compare
            // the new choice with.
            var yesterday = quests.Progress.Select(static quest => quest.QuestId).Concat(quests.Claimed).ToHashSet();
            // Unfinished daily quests go too. A quest whose definition is gone stays, since its
            // type cannot be told.
            quests.Progress.RemoveAll(quest => definitions.TryGetValue(quest.QuestId, out var definition) && definition.QuestType == Daily);
            quests.Claimed.RemoveAll(id => definitions.TryGetValue(id, out var definition) && definition.QuestType == Daily);
            foreach (var category in Difficulties)
            {
                var choice = definitions.Values.Where(quest => quest.QuestType == Daily && quest.Category == category && visit.IsOpen(quest)).ToList();
                // Yesterday's quests are left out only if another remains; a category with a
                // single open quest repeats it rather than staying empty.
                if (choice.Exists(quest => !yesterday.Contains(quest.Id)))
                    choice.RemoveAll(quest => yesterday.Contains(quest.Id));
                if (choice.Count > 0)
                    visit.Begin(choice[visit.Random.Next(choice.Count)]);
            }
            // Moves on by whole days only: 2.5 days after the last time it advances by 2, and the
            // next renewal is due in half a day.
            quests.Regeneration = quests.Regeneration with { Daily = LatestStep(quests.Regeneration.Daily, Day) };
        }
        if (visit.Now - quests.Regeneration.Weekly >= 7 * Day)
            quests.Regeneration = quests.Regeneration with { Weekly = LatestStep(quests.Regeneration.Weekly, 7 * Day) };

        foreach (var quest in visit.Data.Quests.Values)
        {
            // Daily quests are left to the draw above. Checking both claimed and running ones
            // keeps a quest from being begun twice, however often this runs.
            if (quest.QuestType != Daily && !quests.Claimed.Contains(quest.Id) && visit.FindQuest(quest.Id) is null && visit.IsOpen(quest))
                visit.Begin(quest);
        }
        foreach (var running in quests.Progress)
        {
            if (!visit.Data.Quests.TryGetValue(running.QuestId, out var quest) || quest.Tasks is null)
                continue;
            // Progress only rises here: with 300 of 500 noted and a standing of 250, it stays 300.
            // A standing above the goal is cut to it.
            for (var i = 0; i < quest.Tasks.Count; i++)
                running.Progress[i] = Math.Max(running.Progress[i], Math.Min(quest.Tasks[i].Count, visit.Standing(quest.Tasks[i])));
        }

        // Keeps the hour of the day; a profile from long ago starts with today.
        long LatestStep(long last, long step) => last + (visit.Now - last) / step * step;
    }

    public static QuestProgressSection.Quest? FindQuest(this Visit visit, string questId) =>
        visit.Quests.Progress.Find(quest => quest.QuestId == questId);

    /// <summary>
    /// One zero for each task: entry i belongs to task i, and both Tasks and RenewQuests index by
    /// that.
    /// </summary>
    private static void Begin(this Visit visit, QuestDefinition quest) =>
        visit.Quests.Progress.Add(new QuestProgressSection.Quest(quest.Id, [.. new int[quest.Tasks?.Count ?? 0]]));

    /// <summary>
    /// Yields the stored progress list itself, so writing to it changes the profile. It runs lazily
    /// over the quests in progress, so none may be added or removed during the loop.
    /// </summary>
    private static IEnumerable<(TaskDefinition Task, List<int> Progress, int Index)> Tasks(this Visit visit, TaskType type)
    {
        var name = type.ToString();
        foreach (var running in visit.Quests.Progress)
        {
            if (!visit.Data.Quests.TryGetValue(running.QuestId, out var quest) || quest.Tasks is null)
                continue;
            for (var i = 0; i < quest.Tasks.Count; i++)
            {
                if (quest.Tasks[i].Type == name)
                    yield return (quest.Tasks[i], running.Progress, i);
            }
        }
    }

    /// <summary>
    /// All unlock conditions must hold and no lock condition may; a missing list hinders nothing.
    /// </summary>
    private static bool IsOpen(this Visit visit, QuestDefinition quest) =>
        (quest.Unlock ?? []).TrueForAll(visit.Holds) && !(quest.Lock ?? []).Exists(visit.Holds);

    /// <summary>Conditions compare "level", "trophies" or "league" with a number, or ask for a finished "mission" or claimed "quest".</summary>
    private static bool Holds(this Visit visit, ConditionDefinition condition)
    {
        // Each kind is reduced to an order around 0. Missions and quests give 0 when done and 1
        // when not, so "=" asks for done and "!=" for not done. Leagues are stored from 0 but
        // compared from 1.
        return condition.Type.ToLowerInvariant() switch
        {
            "mission" => Compare(visit.HasWon(condition.Value) ? 0 : 1),
            "quest" => Compare(visit.Quests.Claimed.Contains(condition.Value) ? 0 : 1),
            "level" => Compare(visit.Info.Level.CompareTo(Number())),
            "trophies" => Compare(visit.Trophies.CompareTo(Number())),
            "league" => Compare((visit.HighestLeague + 1).CompareTo(Number())),
            _ => throw new InvalidDataException($"A quest's condition compares \"{condition.Type}\", which is not known."),
        };

        // Called only by the numeric kinds, because the value of the others is an id.
        int Number() => int.Parse(condition.Value, CultureInfo.InvariantCulture);

        // The player's value stands on the left: level 7 against ">=" and "5" gives a positive
        // order, which holds.
        bool Compare(int order) => condition.Op switch
        {
            "" or "=" or "==" => order == 0,
            "!=" => order != 0,
            ">" => order > 0,
            ">=" => order >= 0,
            "<" => order < 0,
            "<=" => order <= 0,
            _ => throw new InvalidDataException($"A quest's condition compares by \"{condition.Op}\", which is not known."),
        };
    }

    /// <summary>How far a task is by what the player already has, whenever it was won.</summary>
    private static int Standing(this Visit visit, TaskDefinition task)
    {
        var param = task.Param ?? "";
        // Gives an absolute standing, not an increase; the caller caps it. Kinds that fall through
        // to 0, such as leveledUp without a parameter, advance only through Count.
        return task.Type switch
        {
            nameof(TaskType.leveledUp) when param != "" => Reached(visit.Info.Level),
            nameof(TaskType.minionLeveledUp) when param != "" => visit.Units.All.Count(card => card.Level >= Number()),
            nameof(TaskType.reachedTrophiesArena) => visit.Trophies,
            nameof(TaskType.reachArenaLeagueX) => Reached(visit.HighestLeague + 1),
            nameof(TaskType.finishMission) => visit.HasWon(param) ? task.Count : 0,
            nameof(TaskType.wonMissionPVE) when param != "" => visit.HasWon(param) ? task.Count : 0,
            nameof(TaskType.finishSnakeChapters) => param == "" ? visit.Progress.LeaguesFinished : Reached(visit.Progress.LeaguesFinished),
            nameof(TaskType.changedPartySize) => Reached(visit.Units.Teams.Max(team => team.Count)),
            nameof(TaskType.joinClan) => visit.Match.ClanKey is null ? 0 : task.Count,
            nameof(TaskType.setNick) => string.IsNullOrEmpty(visit.Info.Nick) ? 0 : task.Count,
            nameof(TaskType.customizeOstrel) => visit.Look.SpriteOptions.Count > 0 ? task.Count : 0,
            _ => 0,
        };

        int Number() => int.Parse(param, CultureInfo.InvariantCulture);

        // All or nothing: with parameter "3", a highest league index of 2 counts as 3 and fills
        // the task, while an index of 1 gives 0.
        int Reached(int value) => value >= Number() ? task.Count : 0;
    }
}
