/*
 * Plays limited-time events in a running game whose clock the tests push ahead by hours.
 * BeginBefore stops the clock an hour short of a start and begins play; Enter then opens the
 * poster and crosses the start, so the event is one hour old afterwards. From there the tests
 * fight or draw prizes by tapping buttons, and read the outcome from the user's data and the views
 * on the stage. Later clock moves count on that hour, so they must come after Enter.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Events.Loot;
using Ostrel.Game.Ui.Versus;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Content;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Game.Tests.Ui.Events;

/// <summary>Events from the first poster to the end, played by clicks on the real server, whose clock is moved.</summary>
[Collection(TestGame.Collection)]
public sealed class EventSeasonTests : IDisposable
{
    private readonly MovedTime time = new();
    private readonly TestGame game;

    public EventSeasonTests() => game = new TestGame(time: time);

    private static UiManager Ui => Root.Instance.UiManager;

    private static IUser User => Ui.Context.User;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("event_bakery", "SoloEventWindow")]
    [InlineData("event_pinata", "BeatThemUpWindow")]
    [InlineData("event_hunt", "HunterWindow")]
    public void An_event_is_announced_entered_fought_rewarded_and_over(string id, string window)
    {
        var entry = BeginBefore(id);
        Enter(id, entry, window);

        Fight(wins: true);
        ClickUntil(() => IsOpen(window), "BtnContinue", "btnOk", "ChestButton", "TakeAllButton", "NextButton");
        Assert.True(Active(id).Progress > 0);
        Assert.Equal(1, User.Data.LiveOpsEvents[id].MaxStamina - Active(id).Stamina);

        if (Find<EventFoot>()!.claimButton.Object.IsActive)
        {
            var coins = User.SoftCurrency;
            game.Driver.Tap("claimButton");
            // RewardTierClaimed is the index of the last claimed prize, so 0 means that the first
            // one has been paid out.
            game.RunUntil(() => Active(id).RewardTierClaimed == 0);
            Assert.True(User.SoftCurrency > coins);
        }

        // The event is one hour old, so a move by its whole run lands an hour past the end but
        // still in the grace time, where the status is CLOSING.
        time.Move(entry.RunHours);
        game.RunUntil(() => Active(id).Status == Statuses.CLOSING);
        game.RunUntil(static () => !Find<EventFoot>()!.fightButton.Object.IsActive);
        var hasRanking = User.Data.LiveOpsEvents[id].CountsScore;
        Assert.Equal(hasRanking, User.Inbox.Messages.Values.OfType<EventResultMessage>().Any());
        game.Driver.Tap("backButton");
        game.RunUntil(() => !Ui.WindowManager.IsOpen(window));

        time.Move(entry.GraceHours);
        User.Actions.Refresh();
        // The clock is now an hour past the grace time. An entry with the same id may remain if it
        // is WAITING, since that one announces a round still to come.
        game.RunUntil(() => !User.LiveOpsEvents.Exists(active => active.Id == id && active.Status != Statuses.WAITING));
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void A_lost_battle_leads_back_to_its_event()
    {
        Enter("event_bakery", BeginBefore("event_bakery"), KXUiConfig.Window.SoloEventWindow);
        Fight(wins: false);
        ClickUntil(static () => IsOpen(KXUiConfig.Window.SoloEventWindow), "BtnContinue");
        Assert.Equal((KXUiConfig.Scene.Map, 0), (game.Stage.SceneName, Active("event_bakery").Progress));
    }

    [Fact]
    public void Everything_in_the_attic_can_be_won_once()
    {
        const string id = "event_attic";
        var entry = BeginBefore(id);
        Enter(id, entry, "DungeonLootWindow");
        var coins = User.SoftCurrency;
        var price = User.Data.LiveOpsEvents[id].GetLootPrice(0);
        game.Stage.Clock.Scale = 6;
        game.Driver.Tap("BtnLoot");
        game.RunUntil(() => Active(id).Progress == 1);
        game.Stage.Clock.Scale = 1;
        ClickUntil(() => IsOpen("DungeonLootWindow") && Find<LootView>()!.BtnLoot.Object.IsActive, "ChestButton", "TakeAllButton", "NextButton");
        Assert.Single(Find<LootView>()!.Things, static thing => thing.Look == Game.Ui.Events.Prizes.EventPrize.Looks.Claimed);
        // The prize itself may hold coins, so the purse is only checked against the lowest value
        // it can have after paying.
        Assert.True(price.Soft > 0 && User.SoftCurrency >= coins - price.Soft);

        time.Move(entry.RunHours);
        game.RunUntil(() => Active(id).Status != Statuses.ONGOING);
        game.RunUntil(static () => !Find<LootView>()!.BtnLoot.Object.IsActive);
        Assert.Empty(game.Log.Errors);
    }

    /// <summary>An hour before the event begins.</summary>
    private CalendarEvent BeginBefore(string id)
    {
        var entry = ServerContent.Load(ContentFolder.OfProgram.Root).Calendar.Events.Find(entry => entry.Event == id)!;
        // Rounds up to the next start on the grid that begins at First and repeats every
        // EveryHours. With a period of 168 hours and 200 hours gone, 200 / 168 becomes 2, the
        // start lies at hour 336, and the clock is moved by 135 hours to hour 335.
        var start = entry.First.AddHours(Math.Ceiling((time.GetUtcNow() - entry.First).TotalHours / entry.EveryHours) * entry.EveryHours);
        time.Move((start - time.GetUtcNow()).TotalHours - 1);
        game.Play();
        return entry;
    }

    /// <summary>The poster is read while the event begins.</summary>
    private void Enter(string id, CalendarEvent entry, string window)
    {
        Assert.Equal(Statuses.WAITING, Active(id).Status);
        EventIntroductionWindow.Open(id);
        game.RunUntil(static () => Find<EventIntroductionWindow>()!.View.CurrentState == Window.State.Open);
        var poster = Find<EventIntroductionWindow>()!;
        Assert.Equal((false, false), (poster.startButton.Object.IsActive, poster.nextButton.Object.IsActive));
        // One hour before the start plus two hours is one hour into the event.
        time.Move(2);
        game.RunUntil(() => poster.startButton.Object.IsActive);
        game.Driver.Tap("startButton");
        game.RunUntil(() => IsOpen(window));
        Assert.Equal(Statuses.ONGOING, Active(id).Status);
        Assert.True(entry.RunHours > 2);
    }

    /// <summary>
    /// Decides the outcome beforehand: the side that is to win cannot be hurt, and a player who is
    /// to lose has one point of health left and no autoplay. The battle's data can only be changed
    /// once the session has its BattleLogic, hence the wait before it.
    /// </summary>
    private void Fight(bool wins)
    {
        game.Driver.Tap("fightButton");
        game.RunUntil(static () => Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        ClickUntil(static () => Find<BattleSession>() is { BattleLogic: not null } running && running.BattleScheduler.BattleElapsedTime() > 0, "BattleButton");
        var session = Find<BattleSession>()!;
        var battle = session.BattleLogic;
        battle.Lookup.Character[wins ? battle.PlayerId : battle.EnemyId].Untouchable = true;
        if (!wins) battle.Lookup.Health[battle.PlayerId] = 1;
        session.SetAutoplay(wins);
        game.Stage.Clock.Scale = 6;

        // The server knows how long a battle takes.
        time.Move(0.05);
        game.RunUntil(() => battle.GameOver);
        game.Stage.Clock.Scale = 1;
    }

    /// <summary>
    /// Asks done first in each round, then taps at most one button: the first in the given order
    /// that is active, enabled and topmost at its own place. A button covered by another object is
    /// passed over, so the tap does not land on what lies above it.
    /// </summary>
    private void ClickUntil(Func<bool> done, params string[] buttons)
    {
        game.RunUntil(() =>
        {
            if (done()) return true;
            foreach (var name in buttons)
            {
                if (game.Stage.Find(name) is not { IsActive: true } button || button.Get<CButton>() is not { Interactable: true, Enabled: true }) continue;
                if (game.Stage.Pointers.PlaceOf(button) is not { } place || game.Stage.Pointers.HitsAt(place) is not [{ } hit, ..] || hit.Object != button) continue;
                game.Driver.Tap(name);
                break;
            }

            return false;
        });
    }

    /// <summary>
    /// A window that has not reached the Open state does not count, nor does one seen while a scene
    /// is loading.
    /// </summary>
    private static bool IsOpen(string window) => Ui.WindowManager.GetActualWindow() is { View.CurrentState: Window.State.Open } open && open.Name == window && !Ui.IsLoadingScene;

    private static ActiveLiveOpsEvent Active(string id) => User.LiveOpsEvents.Find(active => active.Id == id)!;

    private static T? Find<T>() where T : class => Root.Instance.Stage.Find<T>();
}
