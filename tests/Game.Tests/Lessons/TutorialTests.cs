/*
 * Checks the order, the memory and the clean-up of lessons by dispatching events to a Tutorial, or
 * by running a Script directly, without playing the game. Begin builds the Tutorial from a user,
 * the saver and a list of parts; what user and saver are to know must be set before. SilentLine
 * takes the place of the server, and Take hands out the request that was sent to it. For the tests
 * of order, Read turns a short notation into parts that write their beginning and end into the
 * shared log.
 */
using Ostrel.Game.Battle.Speech;
using Ostrel.Game.Lessons;
using Ostrel.Game.Map;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Tests.Ui;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>
/// The order of lessons. "a 1>2" is the lesson a, which a click on 1 begins and one on 2 ends (* is anything); after "!"
/// stands what breaks it off, "?" says that its conditions do not hold, "&amp;" joins lessons that follow one another.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class TutorialTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test and each row of data, so these fields start empty
    /// every time.
    /// </summary>
    private readonly TestUi ui = new();
    private readonly List<string> log = [];
    private readonly MemorySaver saver = new();

    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData("a 1>2; b 2>3", "1 2 3", "+a -a =a +b -b =b", "one event ends a lesson and begins the next")]
    [InlineData("a 1>9; b 2>3", "1 2 3", "+a", "nothing begins while a lesson runs")]
    [InlineData("a 1>*; b 5>6", "1 7", "+a -a =a", "without an end the next event is it")]
    [InlineData("a? 1>2; b 1>2", "1", "+b", "conditions are asked, in the order of the lessons")]
    [InlineData("a 1>2", "1 2 1 2", "+a -a =a", "a lesson is given once")]
    [InlineData("a 1>2!8", "1 8 2 1 2", "+a -a +a -a =a", "one that was broken off begins anew")]
    [InlineData("a 1>2", "1 scene 2 1 2", "+a -a +a -a =a", "no lesson outlives its scene")]
    [InlineData("a 1>2 & b 2>3 & c 4>5", "1 2 3 4 5", "+a -a +b -b +c -c =a,b,c", "joined lessons count when the last is done")]
    [InlineData("a 1>2 & b 3>4; c 9>8", "1 2 9 3 4 9", "+a -a +b -b =a,b +c", "others wait for a joined one")]
    [InlineData("a 1>2 & b 3>4; c 9>8", "1 2 scene 9 8 1", "+a -a +c -c =c +a", "unless its scene has gone; then all of them begin anew")]
    public void Lessons_follow_one_another(string lessons, string clicks, string expected, string why)
    {
        var line = new SilentLine();
        var tutorial = Begin(TestPlayer.Create(new NetActions(line, saver)), Read(lessons));
        log.Clear();
        // Beginning already reports the unfinished lessons to the server; that request is taken
        // away so that the loop sees only those caused by clicks.
        line.Take();
        foreach (var click in clicks.Split(' '))
        {
            ui.Manager.EventDispatcher.Dispatch(click == "scene" ? new Event(Types.SceneLoaded, "elsewhere") : new Event(Types.Click, click));
            // The request is read after the dispatch, when the next lesson may already have begun.
            // Its entry is therefore put behind the last "-": in the first row, click 2 leaves "+a
            // -a +b", which becomes "+a -a =a +b".
            if (!line.IsEmpty) log.Insert(log.FindLastIndex(static entry => entry[0] == '-') + 1, $"={string.Join(',', ((UpdateTutorialRequest)line.Take()).Tutorial.Keys)}");
        }

        Assert.True(expected == string.Join(' ', log), $"{why}: {string.Join(' ', log)}");
        // The last "+" or "-" tells whether a lesson is still running: after "+b" the step must be
        // "b", after "-b" it must be empty. Entries with "=" are passed over.
        Assert.Equal(log.FindLast(static entry => entry[0] is '+' or '-') is ['+', .. var id] ? id : "", tutorial.GetActualTutorialStep());
    }

    [Fact]
    public void A_quest_is_begun_then_done_and_a_card_counts_from_its_level_on()
    {
        var user = TestPlayer.Create(new NetActions(new SilentLine(), saver), ("Knight1", 3, 0));
        var quest = user.Data.Quests.Values.First(static quest => quest.QuestType == QuestDefinition.Main);
        // Both conditions look at the user each time they are asked, so the same two objects are
        // checked again after each change below.
        Condition active = new QuestActiveCondition(user, quest.Id), completed = new QuestCompletedCondition(user, quest.Id);
        // No progress entry yet: the quest is neither active nor completed.
        Assert.Equal((false, false), (active.IsFulfilled(), completed.IsFulfilled()));
        var progress = new QuestProgress.ProgressData { Id = quest.Id, TaskProgress = [.. quest.Tasks!.Select(static _ => 0)] };
        user.QuestProgress.Progress.Add(progress);
        Assert.Equal((true, false), (active.IsFulfilled(), completed.IsFulfilled()));
        // The largest int reaches whatever number a task asks for. A completed quest no longer
        // counts as active.
        progress.TaskProgress = [.. quest.Tasks!.Select(static _ => int.MaxValue)];
        Assert.Equal((false, true), (active.IsFulfilled(), completed.IsFulfilled()));
        Assert.Equal((true, false), (new MinionLevelCondition(user, 3).IsFulfilled(), new MinionLevelCondition(user, 4).IsFulfilled()));
        Assert.False(new And(new UserCondition(user), new UserCondition(user, static player => player.Cards.Count == 1, static player => player.Vip)).IsFulfilled());
        // With null in place of a battle the condition fails, even though it asks for "not
        // paused".
        Assert.False(new GamePausedCondition(static () => null, isPaused: false).IsFulfilled());
    }

    /// <summary>
    /// In the third row the server's false outweighs the won battle, in the fourth its true
    /// outweighs the device's false. Where the server has an answer nothing is sent; where it has
    /// none, the result found is sent, be it true or false. A null in the last column stands for
    /// "nothing sent".
    /// </summary>
    [Theory]
    [InlineData(null, null, "l00_t00_tut1001", true, true)]
    [InlineData(null, null, "", false, false)]
    [InlineData(false, null, "l00_t00_tut1001", false, null)]
    [InlineData(true, false, "", true, null)]
    [InlineData(null, true, "", true, true)]
    public void What_the_player_knows_comes_from_the_server_else_from_the_device_else_from_his_battles(bool? server, bool? device, string won, bool isDone, bool? sent)
    {
        var line = new SilentLine();
        var user = TestPlayer.Create(new NetActions(line, saver));
        if (server is { } told) user.Tutorial[KXTutorial.TutOneMission] = told;
        if (device is { } kept) saver.Save(KXTutorial.TutOneMission, kept);
        if (won.Length > 0) user.Progress.CompletedMissions.Add(won);
        var tutorial = Begin(user, new([new(KXTutorial.TutOneMission)], []));
        Assert.Equal(isDone, tutorial.IsTutorialPartFinished(KXTutorial.TutOneMission));
        Assert.Equal(isDone, tutorial.TutorialFinished);
        Assert.Equal(sent, line.IsEmpty ? null : ((UpdateTutorialRequest)line.Take()).Tutorial[KXTutorial.TutOneMission]);
        // An unknown id counts as finished, so whoever asks for a lesson that does not exist is
        // not held up.
        Assert.True(tutorial.IsTutorialPartFinished("no such lesson"));
        // Known units depend on the won battle alone: the third row knows the peasant though the
        // lesson is not done, the last does not though it is.
        Assert.Equal(won.Length > 0, IntrodactibleUnits.Load(saver).Knows("Peasant1"));
    }

    /// <summary>
    /// The event alone marks the lesson as learned, though it was never begun.
    /// </summary>
    [Theory]
    [InlineData(KXTutorial.UpgradeUnit, Types.UnitLeveledUp, "Knight1")]
    [InlineData(KXTutorial.ShopFreeItems, Types.ActionFinished, "FreeChestCollected")]
    [InlineData(KXTutorial.PortalIntroduction, Types.Click, MapHandler.FinishLeague)]
    public void A_lesson_that_was_learned_on_the_way_is_not_given(string lesson, Types type, string what)
    {
        var line = new SilentLine();
        var tutorial = Begin(TestPlayer.Create(new NetActions(line, saver)), new([new(lesson), new("other")], []));
        line.Take();
        ui.Manager.EventDispatcher.Dispatch(new Event(type, what));
        Assert.Equal([lesson], ((UpdateTutorialRequest)line.Take()).Tutorial.Keys);
        ui.Manager.EventDispatcher.Dispatch(new Event(type, what));
        // The same event again must not send anything, as the lesson is already learned.
        Assert.True(line.IsEmpty);
        tutorial.FinishTutorial();
        // Finishing reports both lessons, including the one that was already sent.
        Assert.Equal(2, ((UpdateTutorialRequest)line.Take()).Tutorial.Count);
    }

    /// <summary>They were broken off, or the program ended before the server had told of the victory.</summary>
    [Fact]
    public void No_lesson_waits_for_a_battle_that_is_won()
    {
        var user = TestPlayer.Create(new NetActions(new SilentLine(), saver));
        foreach (var lesson in (ReadOnlySpan<string>)["a", "b", "c"]) user.Tutorial[lesson] = false;
        user.Progress.CompletedMissions.Add("l01_t01_pve03");
        // Only the battle of "a" is won. "b" has none of its own but is joined to "a" and finishes
        // with it, while "c" stays open because its battle is not among the completed missions.
        var tutorial = Begin(user, new([new("a") { Battle = "l01_t01_pve03" }, new("b"), new("c") { Battle = "l01_t01_pvp05" }], [["a", "b"]]));
        ui.Manager.EventDispatcher.Dispatch(new Event(Types.SceneLoaded, "MapScene"));
        Assert.Equal(["a", "b"], new[] { "a", "b", "c" }.Where(tutorial.IsTutorialPartFinished));
    }

    /// <summary>
    /// The iterator's using blocks are what gives things back, so the script has to leave them on
    /// each way out: at the end, by Stop from outside, by an exception and by Stop from within a
    /// step.
    /// </summary>
    [Fact]
    public void Whatever_a_lesson_holds_is_given_back_however_it_ends()
    {
        foreach (var end in (ReadOnlySpan<string>)["done", "stopped", "failed", "stops itself"])
        {
            var held = 0;
            Exception? error = null;
            Script script = null!;
            // Steps uses the variable script before it is assigned. That works because an
            // iterator's body does not run until Start asks for its first step.
            script = new Script(Steps(), caught => error = caught);
            script.Start();
            // Start runs on as long as steps are over at once. Only "stopped" reaches a step that
            // does not call goOn, and waits there with the outer and the inner hold.
            Assert.Equal(end is "done" or "failed" or "stops itself" ? 0 : 2, held);
            // For the three that have already ended this is a second ending; the count must stay
            // at 0 and not fall below it.
            script.Stop();
            Assert.Equal(0, held);
            Assert.Equal(end == "failed", error is not null);

            IEnumerable<Step> Steps()
            {
                using var outer = Hold();
                yield return OverAtOnce;
                using (Hold())
                {
                    if (end == "stopped") yield return static _ => Undo.Nothing;
                    // Here Stop is called while the iterator itself is running; both holds must
                    // still be back when Start returns, and no error may be reported.
                    if (end == "stops itself") script.Stop();
                    if (end == "failed") throw new InvalidOperationException();
                    yield return OverAtOnce;
                }
            }

            Undo Hold()
            {
                held++;
                return new Undo(() => held--);
            }
        }

        // Calls goOn before its own result is returned, so the script must cope with a step that
        // is over before there is anything to dispose.
        static IDisposable OverAtOnce(Action goOn)
        {
            goOn();
            return Undo.Nothing;
        }
    }

    private Tutorial Begin(IUser user, (List<Part> Parts, List<IReadOnlyList<string>> Joined) lessons)
    {
        // The last argument runs each action at once, whatever comes with it, so effects are
        // visible as soon as Dispatch returns.
        var tutorial = new Tutorial(user, saver, ui.Manager.EventDispatcher, static (action, _) => action());
        tutorial.Init(new(lessons.Parts.ToDictionary(static part => part.Id), lessons.Joined));
        return tutorial;
    }

    /// <summary>
    /// Parts keep the order of the text, and only groups of two or more are listed as joined: "a
    /// 1&gt;2 &amp; b 3&gt;4; c 9&gt;8" gives the parts a, b, c and the one group a, b.
    /// </summary>
    private (List<Part> Parts, List<IReadOnlyList<string>> Joined) Read(string lessons)
    {
        var groups = lessons.Split("; ").Select(group => group.Split(" & ").Select(ReadPart).ToList()).ToList();
        return ([.. groups.SelectMany(static group => group)], [.. groups.Where(static group => group.Count > 1).Select(static group => group.ConvertAll(static part => part.Id))]);
    }

    private Part ReadPart(string text)
    {
        // Ids and clicks are single characters. The start is counted from the end, so a "?" after
        // the id does not matter: in "a? 1>2" it is third from last, in "a 1>2!8" fifth from last,
        // both times 1.
        var (id, start, end) = (text[..1], text[^(text.Contains('!') ? 5 : 3)..][0], text[text.IndexOf('>') + 1]);
        return new Part(id)
        {
            Conditions = text.Contains('?') ? [new Never()] : [],
            StartTriggers = [new(Types.Click, $"{start}")],
            EndTriggers = end == '*' ? [] : [new(Types.Click, $"{end}")],
            ResetTriggers = text.Contains('!') ? [new(Types.Click, text[^1..])] : [],
            StartActions = Steps,
        };

        IEnumerable<Step> Steps()
        {
            log.Add($"+{id}");
            // Logged when the iterator is disposed, whether the lesson was completed or broken
            // off; only a following "=" shows that it counts as learned.
            using var held = new Undo(() => log.Add($"-{id}"));
            // This step does not go on by itself, so the lesson lasts until an event ends it or
            // breaks it off.
            yield return static _ => Undo.Nothing;
        }
    }

    private sealed class Never : Condition
    {
        public override bool IsFulfilled() => false;
    }
}
