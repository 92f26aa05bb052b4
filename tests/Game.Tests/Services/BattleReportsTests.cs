/*
 * Checks what BattleReports, AnalyticsManager, the tutorial and the zoom collector tell the
 * analytics services. The constructor registers a Notebook as the only service, initialises the
 * core and makes sure that Root has a BattleReports; from then on events sent through the game
 * arrive in the Notebook, where tests read them by name. Initializer and Root are static and
 * outlive a test, so Dispose clears the one, and a Root that has quit is destroyed by the test
 * itself.
 */
using Ostrel.Game.Lessons;
using Ostrel.Game.Map;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Tests.Ui;
using Ostrel.Tools;

namespace Ostrel.Game.Tests.Services;

[Collection(TestGame.Collection)]
public sealed class BattleReportsTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly Notebook reports = new();
    private readonly CoreInitializer core;

    public BattleReportsTests()
    {
        SdkCore.Initializer = core = new CoreInitializer([new(typeof(Notebook), () => reports)], new Config(new PropertyTree()), ui.Time);
        core.Initialize().Wait();
        // Root may still have one from an earlier test, and a second would listen to the same
        // battles.
        if (Root.Instance.Object.Get<BattleReports>() is null) Root.Instance.Object.Add(new BattleReports());
    }

    public void Dispose()
    {
        // The static reference goes first, so that nothing reaches the core through it while it is
        // being disposed.
        SdkCore.Initializer = null;
        core.Dispose();
        ui.Dispose();
    }

    /// <summary>However a battle ends, it is told once, with all that is known of it.</summary>
    [Theory]
    [InlineData("won", "passed")]
    [InlineData("lost", "failed")]
    [InlineData("drawn", "draw")]
    [InlineData("given up", "not finished")]
    [InlineData("begun anew", "not finished")]
    [InlineData("left for another scene", "not finished")]
    [InlineData("program closed", "not finished")]
    [InlineData("won, program closed before the server's answer", "passed")]
    [InlineData("live opponent gone", "passed")]
    public void Each_end_of_a_battle_is_told_once_and_whole(string end, string result)
    {
        var session = BattleTrial.Load(TestPlayer.World, "l01_t01_pve02", level: 5);
        // The battle has to run for a while, as a duration above 0 is expected at the end.
        ui.Driver.WaitUntil(() => session.BattleScheduler.BattleElapsedTime() > 1000, 60);
        var team = reports.Of("level_start_unit").Count;
        Assert.True(team > 0);
        Assert.Equal("battle_load_time", reports.Events[0].Name);
        var start = Assert.Single(reports.Of("level_start"));
        Assert.Equal(("l01_t01_pve02", "map", "Pve"), (start["level_name"], start["level_start_cause"], start["level_mode"]));
        Assert.DoesNotContain("level_result", start.Keys);

        var logic = session.BattleLogic;
        // Only the words before the comma count, so "won, program closed before the server's
        // answer" is won like any other. "program closed" has no case here, as its end comes with
        // the Quit below.
        switch (end.Split(',')[0])
        {
            case "won" or "lost":
                // The expected result decides who loses: with "passed" the enemy's health goes to
                // 0, otherwise the player's.
                var loser = result == "passed" ? logic.EnemyId : logic.PlayerId;
                logic.Lookup.Health[loser] = 0;
                logic.Lookup.Health.Drop(loser);
                break;
            case "drawn":
                Event.Send(Types.BattleFinished, "Draw");
                break;
            case "begun anew":
                Event.Send(Types.BattleLoadStarted, "");
                break;
            case "left for another scene":
                session.Object.DestroyNow();
                break;
            case "live opponent gone":
                Event.Send(Types.MissionWon, "");
                break;
            case "given up":
                session.Quit();
                break;
        }

        ui.Driver.Wait(2);
        if (end.Contains("closed", StringComparison.Ordinal)) ui.Stage.Quit();
        // Sent after each kind of end, this is one more reason to report. The Single below shows
        // that a battle already told is not told again.
        Event.Send(Types.BattleQuit);
        var told = Assert.Single(reports.Of("level_end"));
        Assert.Equal(result, told["level_result"]);
        Assert.True((int)told["level_duration"]! > 0);
        Assert.Equal(team, reports.Of("level_end_unit").Count);
        // Only a side that was really beaten ends at 0 hitpoints. A live opponent who left gives
        // "passed" too, but his hitpoints are not 0.
        Assert.Equal(end == "lost", told["level_player_end_hitpoints"] is 0);
        Assert.Equal(end.StartsWith("won", StringComparison.Ordinal), told["level_enemy_end_hitpoints"] is 0);
        if (Root.IsQuitting) Root.Instance.Object.DestroyNow();
    }

    /// <summary>The way to the next try leads over the map, where he may think better of it.</summary>
    [Fact]
    public void Another_try_is_told_as_one()
    {
        Fight("l01_t01_pve02");
        Event.Send(Types.Click, "BtnRetry");
        Fight("l01_t01_pve02");
        Fight("l01_t01_pve02");
        Event.Send(Types.Click, "BtnRetry");
        Fight("l01_t01_pve01");
        // The first fight starts from the map, and the second follows the button with the same
        // mission, so it is a restart. The third had no click before it. The fourth had one but is
        // another mission, so both count as started from the map.
        Assert.Equal(["map", "restart", "map", "map"], reports.Of("level_start").Select(static start => start["level_start_cause"]));

        void Fight(string mission)
        {
            var session = BattleTrial.Load(TestPlayer.World, mission, level: 5);
            ui.Driver.WaitUntil(() => session.BattleScheduler.BattleElapsedTime() > 0, 60);
            Event.Send(Types.BattleFinished, "Lost");
            session.Object.DestroyNow();
            Event.Send(Types.SceneLoaded, KXUiConfig.Scene.Map);
        }
    }

    /// <summary>Whoever wants only the essential events gets no others, and is told so in each.</summary>
    [Fact]
    public void What_the_caller_says_stands_before_the_standard_data()
    {
        AnalyticsManager.Track(AnalyticsEvent.shop_opened, ("platform", "mine"));
        var opened = Assert.Single(reports.Of("shop_opened"));
        // The caller's "mine" replaces the standard platform, while the values he did not give are
        // filled in as usual.
        Assert.Equal(("mine", Version_Platform.Version, 0, -1), (opened["platform"], opened["game_version"], opened["current_level"], opened["max_level"]));
        Assert.Equal(false, opened["essential_events_only"]);
    }

    /// <summary>The portal counts as known by the same click that ends its lesson.</summary>
    [Fact]
    public void A_lesson_is_told_once_when_it_ends()
    {
        var (saver, events) = (new MemorySaver(), ui.Manager.EventDispatcher);
        // The last argument runs delayed actions at once, so the lesson can start and end without
        // any waiting.
        var tutorial = new Tutorial(TestPlayer.Create(new NetActions(new SilentLine(), saver)), saver, events, static (action, _) => action());
        var lesson = new Part(KXTutorial.PortalIntroduction) { StartTriggers = [new(Types.SceneLoaded)], EndTriggers = [new(Types.Click, MapHandler.FinishLeague)] };
        tutorial.Init(new(new() { [lesson.Id] = lesson }, []));
        // Making the lesson known tells nothing yet, and neither does its start: the single report
        // found at the end carries its id.
        Assert.Empty(reports.Of("tutorial_step"));
        events.Dispatch(new Event(Types.SceneLoaded, "MapScene"));
        events.Dispatch(new Event(Types.Click, MapHandler.FinishLeague));
        Assert.Equal(lesson.Id, Assert.Single(reports.Of("tutorial_step"))["part"]);
    }

    /// <summary>The heaviest screens are made while the game starts, long before its services.</summary>
    [Fact]
    public void What_was_measured_before_anybody_listened_is_told_later()
    {
        SdkCore.Initializer = null;
        // The measurement is over at once, while there is no core to take it.
        AnalyticsManager.Measure(AnalyticsEvent.shop_load_time).Dispose();
        ui.Driver.Wait(1);
        SdkCore.Initializer = core;
        // Setting the core back does not deliver anything by itself; the report comes while the
        // game runs on.
        Assert.Empty(reports.Events);
        ui.Driver.Wait(1);
        // The duration is that of the measurement, below half a second, and not the time that the
        // report had to wait.
        Assert.InRange((float)Assert.Single(reports.Of("shop_load_time"))["duration"]!, 0, 0.5f);
    }

    [Fact]
    public void The_essential_events_are_these()
    {
        string[] essential =
        [
            "tutorial_step", "level_start", "level_end", "offer_show", "offer_interaction", "offer_buy",
            "ad_not_available", "ad_failed", "ad_skipped", "ad_watched", "like_game", "rate_game", "shop_opened",
        ];
        // GetValues sorts by numeric value, so the list above has to keep the order of the enum
        // and not just the same names.
        Assert.Equal(essential, Enum.GetValues<AnalyticsEvent>().Where(AnalyticsManager.IsEssential).Select(static type => $"{type}"));
    }

    [Fact]
    public void Zooming_is_told_by_its_mean_and_spread()
    {
        var zoom = new ZoomDataCollector();
        float[] sizes = [5, 6, 4, 5];
        // Seconds 0 to 2 bring the sizes 5, 6 and 4, which is still too little for a result.
        // Finish then gives null but keeps the samples, as the later result needs them.
        for (var second = 0; second < 3; second++) zoom.Sample(second, sizes[second]);
        Assert.Null(zoom.Finish());
        // This sample comes only half a second after the last and is left out; a 90 would spoil
        // both numbers.
        zoom.Sample(2.5, 90);
        zoom.Sample(3, sizes[3]);
        var (mean, deviation) = zoom.Finish()!.Value;
        // The sizes 5, 6, 4 and 5 have the mean 5 and the variance (0 + 1 + 1 + 0) / 4 = 0.5, so a
        // deviation of 0.7071. Divided by 5, these are 1 and 0.1414.
        Assert.Equal((1, 0.1414f), (mean, MathF.Round(deviation, 4)));
    }

    /// <summary>
    /// Serves as core service and as receiver of events at once, and keeps what it is told in the
    /// order of arrival.
    /// </summary>
    private sealed class Notebook : ICoreService, IFirebaseService
    {
        public List<(string Name, IReadOnlyDictionary<string, object?> Data)> Events { get; } = [];

        public string AppInstanceId => "";

        public List<IReadOnlyDictionary<string, object?>> Of(string name) => [.. Events.Where(happened => happened.Name == name).Select(static happened => happened.Data)];

        public Task Initialize(CancellationToken cancel) => Task.CompletedTask;

        public void Deinitialize()
        {
        }

        /// <summary>
        /// The parameters are copied, so a caller who changes or reuses his dictionary later does
        /// not alter what was noted.
        /// </summary>
        public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters = null) => Events.Add((name, new Dictionary<string, object?>(parameters!)));

        public void LogEventOnce(string name) => LogEvent(name);

        public void SetUserPropertyString(string name, string value)
        {
        }
    }
}
