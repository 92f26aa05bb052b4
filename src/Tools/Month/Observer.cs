/*
 * Samples the player's state while the game runs and turns it into a day's record of news,
 * pictures, final standing and things ahead. Look compares what All lists with one set of things
 * already met and notes only the additions; that set, the gem counters and the screen being timed
 * live on from day to day, so a thing is new only once per observer. Look puts a picture off until
 * the screen has rested, whereas TakePicture asks for one at once. Conclude uses the gem total
 * that Look has built up, so gems received after the last look are missing from it.
 */
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Tools.Bot;

namespace Ostrel.Tools.Month;

/// <summary>Looks over the player's shoulder and remembers all that he has ever met, so that it knows what is new.</summary>
public sealed class Observer(Stage stage, string pictures)
{
    /// <summary>
    /// Holds back only the pictures that Look takes; those asked for from outside are still made,
    /// but count towards it.
    /// </summary>
    private const int PicturesPerDay = 12;

    /// <summary>Times of the server are only nearly the same on the device each time.</summary>
    private const double MsPerHour = 3_600_000;

    /// <summary>Until a window has come to rest.</summary>
    private const int FramesToRest = 30;

    /// <summary>
    /// The kind is part of the key, so level 3 and league 3 do not hide each other.
    /// </summary>
    private readonly HashSet<(string Kind, string Id)> met = [];
    private string? shown;

    /// <summary>Something new that has no picture yet.</summary>
    private string? unseen;

    /// <summary>
    /// The frame of the look that first saw this screen, not the one in which it opened.
    /// </summary>
    private long shownSince;

    /// <summary>All gems that he has ever received, and how many he had at the last look.</summary>
    private int gained;
    /// <summary>
    /// Starts at 0, so the first look counts the whole opening balance as received.
    /// </summary>
    private int gems;

    /// <summary>
    /// Asked anew at each use, because the observer lives on through the restarts between the days.
    /// </summary>
    private static IUser User => TestBot.User;

    public void Look(DiaryDay day)
    {
        if (Root.IsQuitting || !Root.Instance.BootFinished) return;
        // Only rises count, and spending leaves the sum alone: looks at 100, 40 and 90 gems give
        // 100 + 0 + 50 = 150. Gains and spending between two looks are seen only as their
        // difference.
        gained += Math.Max(0, User.HardCurrency - gems);
        gems = User.HardCurrency;
        var top = Root.Instance.UiManager.WindowManager.GetActualWindow()?.Name ?? Root.Instance.UiManager.MainFrame?.GetActiveButtonId();
        if (top != shown) (shown, shownSince) = (top, stage.Clock.Frame);
        // Several things may be new in one look; all go into the day, but the last one gives its
        // name to the single picture.
        foreach (var (kind, id, name) in All())
        {
            if (met.Add((kind, id))) day.New.Add((kind, unseen = name));
        }

        // Leaving here keeps the unseen name, so its picture is only postponed. A window that
        // closes before it has rested is not noted as a screen either.
        if (top is null or KXUiConfig.Window.LoadingWindow || stage.Clock.Frame - shownSince < FramesToRest || stage.Painter.PictureIsWanted) return;
        if (met.Add(("Screens", top))) day.New.Add(("Screens", unseen = top));
        if (unseen is null) return;
        // Once the day is full the name is dropped all the same: the thing stays in the day's news
        // without a picture.
        if (day.Pictures.Count < PicturesPerDay) TakePicture(day, unseen);
        unseen = null;
    }

    public void TakePicture(DiaryDay day, string name)
    {
        // The count is read before the entry is added, so the first picture of day 3 starts with
        // "03-1". A slash in a name would be taken for a folder.
        day.Pictures.Add($"{day.Number:00}-{day.Pictures.Count + 1} {name.Replace('/', ' ')}.jpg");
        stage.Painter.SavePicture(Path.Combine(pictures, day.Pictures[^1]));
    }

    /// <summary>How the day has ended.</summary>
    public void Conclude(DiaryDay day, MonthPlayer player)
    {
        var (user, map) = (User, User.Campaign);
        // OfType leaves out null entries, so they do not weigh on the average.
        var team = user.GetTeam(user.Teams.CurrentTeam).OfType<CardInfo>().ToList();
        // MonthRun reads the last two entries by their position from the end, so the two gem lines
        // must stay last and in this order.
        day.Standing.AddRange(
        [
            (MonthPlayer.Map, ResultsOf(MonthPlayer.Map)),
            (MonthPlayer.Arena, ResultsOf(MonthPlayer.Arena)),
            ("level", $"{user.Level}"),
            ("deck", $"{team.Average(MonthPlayer.LevelOf):0.0}"),
            ("cards", $"{user.Cards.Count}"),
            ("missions", $"{user.Progress.CompletedMissions.Count}"),
            ("league", $"{user.GetCurrentLeagueIndex(user.MainArena) + 1}"),
            ("trophies", $"{user.GetTrophies(user.MainArena)}"),
            ("coins", $"{user.SoftCurrency}"),
            ("gems", $"{user.HardCurrency}"),
            ("gems earned", $"{gained - player.GemsForPennies}"),
            ("for pennies", $"{player.GemsForPennies}"),
        ]);
        // A null or empty mission id takes the second text.
        if (!TestBot.IsEndOfMap) day.Ahead.Add(map.GetLastUnlockedMainPathMissionId() is { Length: > 0 } mission ? $"the next battle, {mission}" : "the portal to the next chapter");
        if (user.GetLeagueDefinition(user.MainArena, user.GetCurrentLeagueIndex(user.MainArena) + 1) is { } league)
            day.Ahead.Add($"the next league, {league.Start - user.GetTrophies(user.MainArena)} trophies away");
        // Unlike in All, events that are still waiting are wanted here. Those without a definition
        // are left out, since their names are looked up by id.
        foreach (var active in user.LiveOpsEvents.Where(active => user.Data.LiveOpsEvents.ContainsKey(active.Id)))
            day.Ahead.Add($"{Text(user.Data.LiveOpsEvents[active.Id].Name)} ({active.Status})");
        if (user.ChestSlots.Count > 0) day.Ahead.Add($"{user.ChestSlots.Count} chests on the fence");
        var quests = new QuestsModel();
        quests.Load(user);
        // The three nearest to completion; P0 turns a ratio of 0.5 into 50 percent.
        foreach (var quest in quests.ActiveMainQuests.OrderByDescending(QuestsUtils.GetQuestProgressRatio).Take(3))
            day.Ahead.Add($"{Text(quest.Def.QuestNameID)} ({QuestsUtils.GetQuestProgressRatio(quest):P0})");

        // Compares whole pairs of place and outcome, giving "won : lost", such as "3 : 1".
        string ResultsOf(string place) => $"{player.Battles.Count(battle => battle == (place, true))} : {player.Battles.Count(battle => battle == (place, false))}";
    }

    private static string Text(string key) => Root.Instance.Text.GetText(key);

    /// <summary>Everything that the player has or can do at this moment.</summary>
    private static IEnumerable<(string Kind, string Id, string Name)> All()
    {
        var (user, data) = (User, User.Data);
        yield return ("Levels", $"{user.Level}", $"{user.Level}");
        foreach (var (id, card) in user.Cards)
        {
            var name = Text(data.Units[id].Name);
            yield return ("Cards", id, name);
            // The number of stars is part of the id, so each rise is news again. The first star
            // comes with the card and is not told twice.
            if (card.Stars > 1) yield return ("Stars", $"{id} {card.Stars}", $"{name} {card.Stars}");
        }

        // Chapters count from 1, their list from 0. Earlier chapters give all their tiles, the
        // current one only those reached: with MapLeague 2 and MapRegion 3, all of chapter 1 and
        // three tiles of chapter 2.
        foreach (var chapter in Enumerable.Range(1, user.Progress.MapLeague))
        {
            var tiles = data.MapProgress[chapter - 1];
            foreach (var tile in tiles.Take(chapter < user.Progress.MapLeague ? tiles.Count : user.Progress.MapRegion))
                yield return ("Lands", tile.MapId, Text($"STR_REGION_{tile.MapId.ToUpperInvariant()}"));
        }

        if (user.IsArenaUnlocked)
        {
            // The index counts from 0 and the shown leagues from 1: a highest index of 2 gives
            // leagues 1, 2 and 3.
            foreach (var league in Enumerable.Range(1, user.GetHighestLeagueIndex(user.MainArena) + 1)) yield return ("Leagues", $"{league}", $"{league}");
            foreach (var type in Enum.GetValues<LiveOpsBooster.BoosterTypes>())
            {
                // The start, rounded to the hour, is part of the id: 3,599,800 and 3,600,400 ms
                // both give 1 and count as the same bonus, while a later start is news.
                if (user.GetLiveOpsBooster(type) is { } bonus && bonus.IsRunning(Root.Instance.Stage.Clock.UnixMilliseconds))
                    yield return ("Bonuses", $"{type} {Math.Round(bonus.StartTime / MsPerHour)}", $"{type}".Replace('_', ' ').ToLowerInvariant());
            }
        }

        // An event that is only announced is something to look forward to.
        foreach (var active in user.LiveOpsEvents.Where(active => active.Status != ActiveLiveOpsEvent.Statuses.WAITING && !EventWindowOpener.IsLocked && data.LiveOpsEvents.ContainsKey(active.Id)))
            yield return ("Events", $"{active.Id} {Math.Round(active.StartTime / MsPerHour)}", Text(data.LiveOpsEvents[active.Id].Name));
        // A claimed id without a definition gives null here and is passed over, which keeps the
        // lookup by id below from failing.
        foreach (var id in user.QuestProgress.Claimed.Where(id => data.Quests.GetValueOrDefault(id)?.QuestType == QuestDefinition.Main))
            yield return ("Quests done", id, Text(data.Quests[id].QuestNameID));
        // Letters are told apart by id but named by their type, so the same name can appear more
        // than once in a day.
        foreach (var letter in user.Inbox.Messages.Values) yield return ("Post", $"{letter.Id}", letter.GetType().Name);
        foreach (var (name, requirement) in Sections(data.Globals))
        {
            if (data.Utils.FulFillRequirements(requirement, user)) yield return ("Open now", name, name);
        }
    }

    /// <summary>
    /// The name serves as the id as well, so two sections must not share one.
    /// </summary>
    private static IEnumerable<(string Name, Requirement Requirement)> Sections(Globals globals) =>
    [
        ("shop", globals.ShopLockedLevelOrMission),
        ("cards", globals.PartyLockedLevelOrMission),
        ("clans", globals.ClanLockedLevelOrMission),
        ("arena", globals.ArenaLockedLevelOrMission),
        ("events", globals.EventsLockedLevelOrMission),
        ("wardrobe", globals.OstrelSkinsLockedLevelOrMission),
        ("quests", globals.QuestsLockedLevelOrMission),
    ];
}
