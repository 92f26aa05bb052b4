/*
 * Checks quests from the wording of a task to the windows that list them. The player's progress is
 * written straight into the user by Run, Open shows the landing window, and Items reads back the
 * rows that are switched on. Where the game asks the server, the test changes the user itself and
 * then answers through the line, so the state has to be changed before the answer is given. The
 * clock is that of the TestUi and moves on when a test advances it.
 */
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class QuestTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public QuestTests()
    {
        user = ui.Enter(line, ("Knight1", 1, 0));
        ui.Manager.DoPostInit();
        // The daily quests count as made just now. The test of the new day measures its 24 hours
        // from here.
        user.QuestProgress.DailyRegenerationTimestamp = ui.Time.GetUtcNow().ToUnixTimeMilliseconds();
    }

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// The param decides the wording: empty counts battles, a stage id names the stage or its camp,
    /// and "true" or "false" tells far from close fighters. Type names are matched by case, and a
    /// number does not pass for one, so "WonMissionPVE" and "9" give an empty text while the button
    /// flag stays true. The level is not taken from the count, which is why that text ends in a
    /// space.
    /// </summary>
    [Theory]
    [InlineData("wonMissionPVE", 3, "", "Win 3 battles on the map", false)]
    [InlineData("wonMissionPVE", 1, "l01_t02_pvp12", "Win stage 22 on the map", false)]
    [InlineData("wonMissionPVE", 1, "l01_t02_camp01", "Win the camp in Honey Hollow", false)]
    [InlineData("finishMission", 1, "l01_t02_pvp12", "Win stage 22 in Honey Hollow", true)]
    [InlineData("finishMission", 1, "l01_t02_camp01", "Win the camp in Honey Hollow", true)]
    [InlineData("killedMinionRanged", 5, "true", "Defeat 5 enemies who fight from afar", false)]
    [InlineData("killedMinionRanged", 5, "false", "Defeat 5 enemies who fight up close", false)]
    [InlineData("useSpell", 1, null, "Cast a spell", true)]
    [InlineData("leveledUp", 1, null, "Reach player level ", true)]
    [InlineData("WonMissionPVE", 3, "", "", true)]
    [InlineData("9", 3, "Horde", "", true)]
    public void A_task_tells_what_to_do(string type, int count, string? param, string text, bool hasButton)
    {
        var task = new QuestDefinition.TaskDefinition { Type = type, Count = count, Param = param };
        var told = QuestsUtils.GetTaskDescription(task, Root.Instance.Text, out var hasShowBtn);
        // The colour tags are stripped, so only the words are compared.
        Assert.Equal((text, hasButton), (told.Replace("<color=#FFCA11FF>", "", StringComparison.Ordinal).Replace("</color>", "", StringComparison.Ordinal), hasShowBtn));
    }

    [Fact]
    public void Every_task_of_every_quest_has_its_text()
    {
        var tasks = TestPlayer.World.Quests.Values.SelectMany(static quest => quest.Tasks ?? []);
        // Adds a bare task for each type after the lowest enum value, so types that no quest in
        // the world uses are covered as well. The empty param must still lead to a text.
        var types = Enum.GetValues<QuestDefinition.TaskType>().Skip(1).Select(static type => new QuestDefinition.TaskDefinition { Type = $"{type}", Count = 2, Param = "" });
        Assert.All(tasks.Concat(types), static task =>
        {
            var text = QuestsUtils.GetTaskDescription(task, Root.Instance.Text, out _);
            Assert.NotEmpty(text);
            Assert.DoesNotContain("{*", text, StringComparison.Ordinal);
        });
    }

    [Fact]
    public void Quests_are_sorted_by_how_far_they_are_and_only_those_on_the_board_count()
    {
        Run("Main_Stars6", 1);
        Run("Main_Ring20", 19);
        Run("Daily_Kill30", 30);
        Run("PvpQuestArenaLeague01Easy", 3);
        // "gone" is claimed but must not be counted: one completed quest is expected from two
        // claimed ids.
        user.QuestProgress.Claimed.AddRange(["Main_First", "gone"]);
        var model = new QuestsModel();
        model.Load(user);
        Assert.Equal(["Main_Ring20", "Main_Stars6"], model.ActiveMainQuests.Select(static quest => quest.Def.Id));
        Assert.Equal("Main_First", Assert.Single(model.ClaimedMainQuests).Def.Id);
        Assert.Equal(1, user.GetCompletedQuestsCount());
        Assert.False(user.IsQuestTypeCompleted(QuestDefinition.Main));
    }

    [Fact]
    public void A_reward_is_claimed_once_and_the_next_quest_hangs_in_its_place()
    {
        Run("Main_Level2", 1);
        var window = Open();
        Assert.True(window.mainQuests.Object.IsActive);
        ui.Driver.Tap("BtnClaim_0");
        // The request is already waiting when the quest moves from Progress to Claimed and the
        // event is fired. The window therefore has to cope with the update coming ahead of the
        // answer.
        user.QuestProgress.Progress.Clear();
        user.QuestProgress.Claimed.Add("Main_Level2");
        Run("Main_Free", 0);
        user.Events.FireQuestProgressUpdated();
        var asked = line.Answer<ClaimQuestRewardRequest>(new ClaimQuestRewardResponse { Reward = new Reward { Soft = 80 } });
        ui.Driver.Wait(1);
        Assert.Equal("Main_Level2", asked.QuestId);
        // Nothing else was sent, so one tap has made one claim in spite of the update in between.
        Assert.True(line.IsEmpty);
        Assert.Equal(["Main_Free", "Main_Level2"], Items<MainQuestItemController>(window).Select(static item => item.QProgress.Def.Id));
        Assert.Equal((false, true), (Items<MainQuestItemController>(window)[0].imgTick.ActiveSelf, Items<MainQuestItemController>(window)[1].imgTick.ActiveSelf));
    }

    [Fact]
    public void Whoever_takes_a_reward_further_down_goes_on_from_there()
    {
        var quests = TestPlayer.World.Quests.Values.Where(static quest => quest.QuestType == QuestDefinition.Main).Take(30).ToList();
        // Every task gets its full count, so all thirty quests are ready to be claimed and the
        // list is long enough to scroll.
        foreach (var quest in quests) Run(quest.Id!, [.. quest.Tasks!.Select(static task => task.Count)]);
        var window = Open();
        var list = window.mainQuests.mainQuestScroll;
        list.SetScrollOffset(0.5f);
        ui.Driver.Step();
        var (place, seen) = (list.ScrollArea.ScrolledDown, Numbers());
        // Row 14 has to be in view at half the way down, because its quest is looked up through
        // the button on it.
        var taken = Items<MainQuestItemController>(window).Find(static item => item.BtnClaim.Object.Name == "BtnClaim_14")!.QProgress.Def.Id!;
        user.QuestProgress.Progress.RemoveAll(quest => quest.Id == taken);
        user.QuestProgress.Claimed.Add(taken);
        user.Events.FireQuestProgressUpdated();
        ui.Driver.Wait(1);
        // The names number the rows and not the quests. Equal names and an equal offset mean that
        // the view has not jumped, though one quest has left its place.
        Assert.Equal((place, seen), (list.ScrollArea.ScrolledDown, Numbers()));

        // Sorted, so the order in which the rows hang under the window does not matter.
        string Numbers() => string.Join(' ', Items<MainQuestItemController>(window).Select(static item => item.BtnClaim.Object.Name).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void A_new_day_takes_yesterdays_quests_off_the_board()
    {
        // Each has one step of progress, so the bare numbers tie. The expected order is the
        // reverse of the order of adding, so it cannot come from either of them.
        Run("Daily_Kill100", 1);
        Run("Daily_Rangers", 1);
        Run("Daily_Kill30", 1);
        var window = Open();
        Assert.Equal(["Daily_Kill30", "Daily_Rangers", "Daily_Kill100"], Items<DailyQuestItemController>(window).Select(static item => item.QProgress.Def.Id));
        ui.Time.Advance(TimeSpan.FromHours(23));
        ui.Driver.Wait(1.1f);
        // After 23 hours no refresh may have been asked for yet.
        Assert.True(line.IsEmpty);

        // This makes 24 hours since the timestamp of the constructor, and the window must now ask
        // for a refresh by itself.
        ui.Time.Advance(TimeSpan.FromHours(1));
        ui.Driver.Wait(1.1f);
        // The new day's quests are put in place while the request is still open. The timestamp
        // moves along with them, or the new quests would count as a day old at once.
        user.QuestProgress.Progress.Clear();
        Run("Daily_Spells", 0);
        user.QuestProgress.DailyRegenerationTimestamp = ui.Time.GetUtcNow().ToUnixTimeMilliseconds();
        line.Answer<RefreshRequest>(new EmptyResponse());
        ui.Driver.Step();
        Assert.Equal("Daily_Spells", Assert.Single(Items<DailyQuestItemController>(window)).QProgress.Def.Id);
    }

    [Fact]
    public void A_quest_leads_to_where_its_task_is_done()
    {
        // The first task is done and the second is not, so the tick is expected on the first row
        // and the way to go on the second.
        Run("Region_1_2", 1, 0);
        Run("Daily_LevelUp", 1);
        Open().ShowPage(1);
        ui.Driver.Step();
        ui.Driver.Tap("BtnWhole_0");
        ui.Driver.Wait(0.5f);
        var window = (QuestWindow)ui.Manager.WindowManager.GetActualWindow()!;
        // Rows that are switched off are left out first. Exactly two may remain, one for each task
        // of the quest.
        Assert.Equal([true, false], window.Tasks.FindAll(static task => task.Object.ActiveSelf).Select(static task => task.CompletedCheckmark.ActiveSelf));
        Assert.Equal([false, true], window.Tasks.FindAll(static task => task.Object.ActiveSelf).Select(static task => task.BtnGo.Object.ActiveSelf));
        window.Tasks[1].BtnGo.Click();
        ui.Driver.Wait(0.5f);
        // Going to the task closes the landing window as well as the quest window on top of it.
        Assert.Equal(0, ui.Manager.WindowManager.GetWindowsCount());
    }

    /// <summary>
    /// Takes one number per task, in the order of the quest's tasks.
    /// </summary>
    private void Run(string quest, params int[] progress) => user.QuestProgress.Progress.Add(new QuestProgress.ProgressData { Id = quest, TaskProgress = [.. progress] });

    private QuestsLandingWindow Open()
    {
        var window = QuestsLandingWindow.Open()!;
        ui.Driver.Wait(0.5f);
        return window;
    }

    /// <summary>
    /// The search goes into inactive parents and then looks at the item's own flag. Rows on a page
    /// that is not shown are thus found, while rows that are themselves switched off are not.
    /// </summary>
    private static List<T> Items<T>(QuestsLandingWindow window) where T : QuestBaseItem =>
        [.. window.Object.AllInChildren<T>(includeInactive: true).Where(static item => item.Object.ActiveSelf)];
}
