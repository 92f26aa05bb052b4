/*
 * Plays lessons without real screens: events go in through a dispatcher, and a PlayedStage carries
 * out what the lesson asks, one step for each call of Play. Begin must come first in a test, since
 * it builds a fresh player, dispatcher, context and tutorial and fills the two fields the tests
 * use afterwards. The tests check that lessons end, that they can be broken off at any step, and
 * that nothing on the stage stays held.
 */
using Ostrel.Game.Lessons;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Tests.Ui;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>Every lesson, played to its end on a stage without screens, and broken off at each of its steps.</summary>
[Collection(TestGame.Collection)]
public sealed class LessonTests : IDisposable
{
    private readonly TestUi ui = new();
    /// <summary>
    /// Set by Begin, as is the context, and replaced each time it is called; events sent through an
    /// older dispatcher would not reach the new lesson.
    /// </summary>
    private EventDispatcher events = null!;
    private LessonContext context = null!;

    public void Dispose() => ui.Dispose();

    /// <summary>What begins each lesson, with the table's values: * is its trigger, 1 and 2 are its conditions.</summary>
    public static TheoryData<string, Types, string, string?> Lessons => new()
    {
        { KXTutorial.TutOneMission, Types.BattleLoaded, "1", null },
        { KXTutorial.FirstMission_V2, Types.MapRegionReady, "=1", "=1" },
        { KXTutorial.LandingFirstMission, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.Lightning, Types.BattleLoaded, "1", null },
        { KXTutorial.Swipe, Types.BattleLoaded, "1", null },
        { KXTutorial.Zoom, Types.ActionFinished, "=Part4_Swipe", null },
        { KXTutorial.QuietRoad, Types.ActionFinished, "=Zoom", null },
        { KXTutorial.GoodPrice, Types.BattleLoaded, "1", null },
        { KXTutorial.UpgradeUnit, Types.WindowOpen, "=VersusWindow 3x2", null },
        { KXTutorial.ManualSkill, Types.BattleLoaded, "=any", null },
        { KXTutorial.ShopFreeItems, Types.MainFrameSectionLoaded, "=PveContentLanding", null },
        { KXTutorial.ShopFreeChest, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.LandingArena, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.ArenaUnlocked, Types.SceneLoaded, "*", null },
        { KXTutorial.ChangeUnit, Types.SceneLoaded, "*", null },
        { KXTutorial.ChangeUnitReminder, Types.WindowOpenFinished, "*", null },
        { KXTutorial.PvpMapIntroduction, Types.SceneLoaded, "*", null },
        { KXTutorial.PortalIntroduction, Types.MapPortalUnlocked, "=1", "2" },
        { KXTutorial.PlayerName, Types.SceneLoaded, "=MapScene", null },
        { KXTutorial.Customisation, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.ClanUnlocked, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.NewQuests, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.NewQuestsCompleted, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.PushNotifications, Types.MainFrameSectionLoaded, "*", null },
        { KXTutorial.RateApp, Types.SceneLoaded, "*", null },
    };

    [Theory]
    [MemberData(nameof(Lessons))]
    public void Each_lesson_can_be_learned_and_left_at_any_moment(string id, Types type, string param, string? param2)
    {
        // Single also demands that the table has exactly one enabled row for the lesson.
        var step = TestPlayer.World.TutorialFlow.Single(row => row.Id == id && row.Enabled);
        var begin = new Event(type, Read(param), param2 is null ? null : Read(param2));
        // Counts the steps of the full run; the second half of the test uses it as the number of
        // places to break off.
        var length = 0;
        var (tutorial, stage) = Begin(step);
        events.Dispatch(begin);
        Assert.Equal(id, tutorial.GetActualTutorialStep());
        // The limit of 100 turns a lesson that hangs into a failed assertion and not an endless
        // loop.
        for (; length < 100 && !tutorial.IsTutorialPartFinished(id); length++)
        {
            // Lessons in battles end with the battle.
            if (!stage.Play()) events.Dispatch(new Event(Types.MissionWon, ""));
            // The window's opening is followed by the news that it is ready, which the lesson
            // waits for. It is sent once, after the first step.
            if (type == Types.WindowOpen && length == 0) events.Dispatch(new Event(Types.WindowOpenFinished, ObjectNames.Versus.Ready));
            if (id == KXTutorial.Swipe && length == 0) events.Dispatch(new Event(Types.BattleIntroFinished, ""));
        }

        // The message lists what is still held, which shows the step at which the lesson got
        // stuck.
        Assert.True(tutorial.IsTutorialPartFinished(id), $"{id} does not end; held: {string.Join(", ", stage.Held)}");
        while (stage.Play()) Assert.True(length++ < 200);
        // Checked only after the remaining steps are played, because a lesson can count as
        // finished while its last steps are still to come.
        Assert.Empty(stage.Held);
        // Looks at the translated text and not the key, so a line that is too short or too long
        // for the speaker is noticed.
        Assert.All(stage.Said, key => Assert.InRange(Root.Instance.Text.GetText(key).Length, 10, 70));

        foreach (var end in (Event[])[new(Types.SceneLoaded, "elsewhere"), new(Types.BattleQuit, ""), new(Types.BattleFinished, "Lost")])
        {
            // A change of scene ends any lesson, but the two battle events are tried only on
            // lessons that begin with a loaded battle.
            if (end.Type != Types.SceneLoaded && type != Types.BattleLoaded) continue;
            // Each point of breaking off needs a new player and stage. With a length of 5 the
            // lesson is left after 0, 1, 2, 3 and 4 steps.
            for (var steps = 0; steps < length; steps++)
            {
                (tutorial, stage) = Begin(step);
                events.Dispatch(begin);
                for (var i = 0; i < steps; i++) stage.Play();
                events.Dispatch(end);
                // An empty step means that no lesson is running any more.
                Assert.Equal("", tutorial.GetActualTutorialStep());
                Assert.Empty(stage.Held);
            }
        }

        // Turns a mark of the data above into a value: "1" gives the row's first condition, and
        // "=Zoom" falls to the last case, which drops the first character and gives "Zoom".
        string? Read(string text) => text switch
        {
            "*" => step.Trigger,
            "1" => step.Condition1,
            "2" => step.Condition2,
            _ => text[1..],
        };
    }

    [Theory]
    [InlineData(KXTutorial.TutOneMission)]
    [InlineData(KXTutorial.Lightning)]
    public void No_battle_stands_still_for_a_card_that_cannot_be_played_any_more(string id)
    {
        var step = TestPlayer.World.TutorialFlow.Find(row => row.Id == id)!;
        var (tutorial, stage) = Begin(step);
        // Set before the battle is loaded, so that the lesson meets it from its first step.
        stage.IsHasty = true;
        events.Dispatch(new Event(Types.BattleLoaded, step.Condition1));
        for (var i = 0; i < 100 && stage.Play(); i++)
        {
        }

        // It was set to true above, so finding it false shows that the hasty moment really came
        // during the run.
        Assert.False(stage.IsHasty);
        Assert.Empty(stage.Held);
        // The lesson has let go of the battle but is not over, since no event that ends it was
        // sent.
        Assert.Equal(id, tutorial.GetActualTutorialStep());
    }

    [Theory]
    [InlineData("Peasant1 Lightning1", "STR_TUT_CARD_AGAIN STR_TUTORIAL_ENERGY1 STR_TUTORIAL_ENERGY2 STR_TUTORIAL_ENERGY3 STR_TUT_LIGHTNING")]
    [InlineData("Goblin1 Archer1 Lightning1", "STR_TUTORIAL_ENERGY1 STR_TUTORIAL_ENERGY2 STR_TUTORIAL_ENERGY3 STR_TUT_LIGHTNING")]
    [InlineData("Goblin1 Peasant1", "STR_TUT_CARD_AGAIN STR_TUTORIAL_ENERGY1 STR_TUTORIAL_ENERGY2 STR_TUTORIAL_ENERGY3")]
    [InlineData("Goblin1", "STR_TUTORIAL_ENERGY1 STR_TUTORIAL_ENERGY2 STR_TUTORIAL_ENERGY3")]
    public void Nobody_is_shown_another_card_than_is_spoken_of(string hand, string said)
    {
        var step = TestPlayer.World.TutorialFlow.Find(static row => row.Id == KXTutorial.Lightning)!;
        var (_, stage) = Begin(step);
        // The hand has to be laid out before the event, because the lesson begins during Dispatch.
        stage.Hand = [.. hand.Split(' ')];
        events.Dispatch(new Event(Types.BattleLoaded, step.Condition1));
        for (var i = 0; i < 100 && stage.Play(); i++)
        {
        }

        // A line said again counts once, and the order is that of first hearing. Without
        // Lightning1 in the hand, STR_TUT_LIGHTNING must not be said.
        Assert.Equal(said.Split(' '), stage.Said.Distinct());
        Assert.Empty(stage.Held);
    }

    [Theory]
    [InlineData(7, "VersusWindow 3x2", true)]
    [InlineData(6, "VersusWindow 3x2", false)]
    [InlineData(7, "CardInfoWindow", false)]
    public void Who_has_more_cards_than_places_is_reminded_once(int cards, string window, bool isReminded)
    {
        // A step with nothing but an id is enough here, because Reminders starts the lesson and
        // not the table's trigger.
        var (tutorial, stage) = Begin(new() { Id = KXTutorial.ChangeUnit });
        var user = (User)context.User;
        // Begin marks all missions as completed, so that is taken back before the cards are cut
        // down to the wanted number.
        user.Progress.CompletedMissions = [];
        while (user.Cards.Count > cards) user.Cards.Remove(user.Cards.Keys.Last());
        // The instance is not kept: it listens to the dispatcher from its constructor on, so it
        // must exist before the window opens.
        _ = new Reminders(context, events);
        // The window opens twice; a second reminder would put the two lines into Said again and
        // break the comparison.
        for (var times = 0; times < 2; times++)
        {
            events.Dispatch(new Event(Types.WindowOpen, window));
            while (stage.Play())
            {
            }
        }

        Assert.Equal(isReminded ? ["STR_TUT_V4_CHANGE_UNITa", "STR_TUT_CHANGE_UNIT"] : [], stage.Said);
        Assert.Equal(isReminded, tutorial.IsTutorialPartFinished(KXTutorial.ChangeUnit));
        Assert.Empty(stage.Held);
    }

    /// <summary>Somebody who is ready for that lesson.</summary>
    private (Tutorial Tutorial, PlayedStage Stage) Begin(TutorialStep step)
    {
        Root.Instance.Experimentation.Data = new() { [Experimentation.TrophyArena] = true };
        var saver = new MemorySaver();
        // The first eight units and Peasant1, without doubles. False sorts before true and OrderBy
        // is stable, so Peasant1 comes first and the others keep their order.
        var user = TestPlayer.Create(new NetActions(new Answered(), saver), [.. TestPlayer.World.Units.Keys.Take(8).Append("Peasant1").Distinct().OrderBy(static id => id != "Peasant1").Select(static id => (id, 1, 50))]);
        user.Profile.SoftCurrency = 10000;
        user.Progress.PvpBattlesWon = 50;
        (user.Offers.CardOffers, user.Offers.CardOfferPurchases) = ([new() { PrototypeId = "Knight1" }], [0]);
        user.Progress.CompletedMissions = [.. TestPlayer.World.Missions.Keys];
        // A daily quest with high progress in three tasks gives the quest lessons something to
        // show.
        user.QuestProgress.Progress.Add(new() { Id = TestPlayer.World.Quests.First(static quest => quest.Value.QuestType == "Daily").Key, TaskProgress = [1000, 1000, 1000] });
        // No lesson of the table counts as learned, so none is passed over for that reason.
        foreach (var other in TestPlayer.World.TutorialFlow) user.Tutorial[other.Id] = false;
        user.Tutorial[step.Id] = false;
        events = new EventDispatcher(ui.Stage.Log);
        // The scheduler runs the action at once and ignores its second argument, so the tests need
        // no passing of time.
        var tutorial = new Tutorial(user, saver, events, static (action, _) => action());
        var stage = new PlayedStage(events);
        // These two lessons belong to a player for whom the experiments do not pass; the others
        // get a yes to every name.
        var landing = step.Id is not (KXTutorial.FirstMission_V2 or KXTutorial.ArenaUnlocked);
        context = new LessonContext(stage, user, new Flags(landing), saver, tutorial);
        // The part is made from the context, so the context must be complete before this line.
        var part = TutorialFactory.CreateTutPart(context, step)!;
        // The lesson's own battle must still be ahead of the player, though all the others are
        // won.
        if (part.Battle is { } battle) user.Progress.CompletedMissions.Remove(battle);
        // Only this part is handed over, so no other lesson can answer the same event.
        tutorial.Init(new(new() { [step.Id] = part }, []));
        return (tutorial, stage);
    }

    private sealed class Flags(bool landing) : IExperimentation
    {
        /// <summary>
        /// The name is ignored: one answer holds for all experiments during a test.
        /// </summary>
        public bool Passes(string? name) => landing;
    }

    private sealed class Answered : IRequestQueue
    {
        /// <summary>
        /// Takes the request and never calls the callback, so the player's actions change only what
        /// they change without an answer.
        /// </summary>
        public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse => new();

        public void FlushRequests()
        {
        }
    }
}
