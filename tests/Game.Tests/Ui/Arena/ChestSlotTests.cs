/*
 * Checks the chest slots of the arena, first as plain data for a given moment and then on the page
 * itself, along with the search for an opponent and the badges of boosters. The user is entered
 * over a SilentLine that plays the server: requests stay there until a test answers or refuses
 * them. Answers carry little, so a test changes the user's data by hand before it sends one. Time
 * comes from ui.Time, and after moving it a test lets the driver run so that the page can notice.
 */
using Ostrel.Game.Ui.Arena;
using Ostrel.Game.Ui.Arena.Chests;
using static Ostrel.Logic.Player.ChestSlot.Status;

namespace Ostrel.Game.Tests.Ui.Arena;

[Collection(TestGame.Collection)]
public sealed class ChestSlotTests : IDisposable
{
    /// <summary>
    /// In milliseconds, as are Now and the times of slots and boosters.
    /// </summary>
    private const long Hour = 3_600_000;

    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public ChestSlotTests() => user = ui.Enter(line, ("Knight1", 1, 0));

    private long Now => ui.Time.GetUtcNow().ToUnixTimeMilliseconds();

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// The chest is ready after 4 hours and costs 10 at first. After one hour three quarters are
    /// left, 7.5, which is rounded up to 8. The price stays at 1 up to and including the last
    /// millisecond; only one millisecond later is the chest open and free.
    /// </summary>
    [Theory]
    [InlineData(0, ChestSlotState.Unlocking, ChestSlotState.LockedForGems, 10, 0)]
    [InlineData(Hour, ChestSlotState.Unlocking, ChestSlotState.LockedForGems, 8, 0)]
    [InlineData(4 * Hour - 1, ChestSlotState.Unlocking, ChestSlotState.LockedForGems, 1, 0)]
    [InlineData(4 * Hour, ChestSlotState.Unlocking, ChestSlotState.LockedForGems, 1, 0)]
    [InlineData(4 * Hour + 1, ChestSlotState.Open, ChestSlotState.Locked, 0, 1)]
    public void One_chest_at_a_time_is_unlocked_and_gets_cheaper(long passed, ChestSlotState state, ChestSlotState other, int price, int ready)
    {
        user.Data.SlotChests["silver_1"].SpeedUpCostHC = 10;
        user.ChestSlots.Add(new ChestSlot { SlotId = 1, ChestId = "silver_1", ChestStatus = Unlocking, AvailableFrom = 4 * Hour });
        // While the first chest is being unlocked this one can only be had for gems; once the
        // first is ready it is plainly locked again.
        user.ChestSlots.Add(new ChestSlot { SlotId = 2, ChestId = "wooden_1" });
        // A chest that the definitions do not know is shown as an empty slot instead of failing.
        user.ChestSlots.Add(new ChestSlot { SlotId = 3, ChestId = "of another world" });

        var shown = YVChestSlotData.Of(user, 1, passed);
        Assert.Equal((state, price), (shown.State, shown.GetSpeedUpHcCost(passed)));
        Assert.Equal(other, YVChestSlotData.Of(user, 2, passed).State);
        Assert.Equal(ChestSlotState.Empty, YVChestSlotData.Of(user, 3, passed).State);
        Assert.Equal(ready, user.ArenaChestReadyCount(passed));
    }

    [Fact]
    public void A_chest_is_unlocked_waited_for_and_opened()
    {
        user.ChestSlots.Add(new ChestSlot { SlotId = 0, ChestId = "silver_1" });
        user.ChestSlots.Add(new ChestSlot { SlotId = 2, ChestId = "wooden_1" });
        Open();

        // The server would not do it: all is as before.
        Tap("ChestSlot0");
        Tap("actionButton");
        Assert.Equal(0, Assert.IsType<StartUnlockingChestRequest>(line.Take(RequestEnd.Refused)).SlotId);
        ui.Driver.Step();
        // A refusal must undo whatever the page showed in advance, for both chests.
        Assert.Equal((ChestSlotState.Locked, ChestSlotState.Locked), (StateOf(0), StateOf(2)));

        Tap("ChestSlot0");
        Tap("actionButton");
        (user.ChestSlots[0].ChestStatus, user.ChestSlots[0].UnlockingFrom, user.ChestSlots[0].AvailableFrom) = (Unlocking, Now, Now + Hour);
        // The response is empty: the page takes the new state from the slot, which therefore has
        // to be changed before the answer.
        line.Answer<StartUnlockingChestRequest>(new StartUnlockingChestResponse());
        ui.Driver.Step();
        Assert.Equal((ChestSlotState.Unlocking, ChestSlotState.LockedForGems), (StateOf(0), StateOf(2)));

        // The chest needs one hour, so 1.1 hours is safely past its end. The wait gives the page
        // frames in which to see it, and the other chest is then no longer held back.
        ui.Time.Advance(TimeSpan.FromHours(1.1));
        ui.Driver.Wait(1.5f);
        Assert.Equal((ChestSlotState.Open, ChestSlotState.Locked), (StateOf(0), StateOf(2)));
        Tap("ChestSlot0");
        // The slot is emptied before the answer, as the page reads it again afterwards.
        user.ChestSlots.RemoveAt(0);
        // A chest whose time is up is opened without paying.
        Assert.False(line.Answer<OpenChestRequest>(new OpenChestResponse { Reward = new Reward { Soft = 5 } }).Pay);
        ui.Driver.Wait(1);
        Assert.Equal(ChestSlotState.Empty, StateOf(0));
        Assert.True(ui.Manager.WindowManager.IsOpen("ChestRewardWindow"));
    }

    [Fact]
    public void A_chest_that_gets_ready_while_its_tale_is_told_is_opened()
    {
        Root.Instance.AdController = new Videos(ShowResult.Finished);
        user.ChestSlots.Add(new ChestSlot { SlotId = 0, ChestId = "silver_1", ChestStatus = Unlocking, UnlockingFrom = Now, AvailableFrom = Now + Hour });
        Open();
        ui.Stage.FindAll<ChestSlotController>()[0].SpeedUp();
        // The clock passes the end of the hour while the window opened by SpeedUp is still
        // showing. No button is tapped, yet the request to open goes out, and without payment.
        ui.Time.Advance(TimeSpan.FromHours(1.1));
        ui.Driver.Wait(1);
        Assert.False(line.Answer<OpenChestRequest>(new OpenChestResponse { Reward = new Reward { Soft = 5 } }).Pay);
    }

    [Fact]
    public void The_opponent_is_waited_for_and_a_full_fence_asks_first()
    {
        for (var place = 0; place < 4; place++) user.ChestSlots.Add(new ChestSlot { SlotId = place, ChestId = "wooden_1" });
        // Open is not used here because it answers the search for an opponent, and this test needs
        // that search to be still under way.
        ui.Manager.DoPostInit();
        ui.Manager.MainFrame!.OpenContent("YVArenaContent");
        ui.Driver.Wait(0.3f);

        Tap("FightButton");
        // All four places are taken, so a victory could bring no chest, and the player is asked
        // before the fight.
        Assert.True(ui.Manager.WindowManager.IsOpen("QuestionWindow"));
        Tap("BtnOK");
        // The loading sign stays until the opponent arrives, and only then does the versus window
        // open.
        Assert.True(ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        var opponent = new UserInfo { Key = "other", Name = "Baron Butterbun", Units = [new PublicUnit { Id = "Knight1", Level = 2 }] };
        line.Answer<GetPvpCandidateRequest>(new GetPvpCandidateResponse { Candidate = opponent });
        ui.Driver.Wait(0.3f);
        Assert.True(ui.Manager.WindowManager.IsOpen("VersusWindow 3x2"));
    }

    /// <summary>As after a victory, when the player asks for the next fight.</summary>
    [Fact]
    public void The_next_fight_waits_for_what_is_new_to_the_player()
    {
        Open();
        var turns = ui.Manager.Turns;
        turns.Ask(Speaker.News, "letter", static () => null);
        turns.Ask(Speaker.Unlock, "league", static () => null);
        YVArenaContentController.FightOn();
        // No search has begun: the unlocked league holds the fight back.
        Assert.False(ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        turns.Withdraw("league");
        YVArenaContentController.FightOn();
        // The letter is still waiting here, so news alone does not stop the next fight.
        Assert.True(ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        turns.Withdraw("letter");
    }

    /// <summary>Chests that are one better have no number.</summary>
    [Fact]
    public void Bonuses_of_these_days_say_how_much_they_bring_until_they_end()
    {
        Add(LiveOpsBooster.BoosterTypes.ARENA_GOLD, 2, Now - 1);
        Add(LiveOpsBooster.BoosterTypes.CHEST_SLOT_COOLDOWN, 0.5f, Now - 1);
        Add(LiveOpsBooster.BoosterTypes.PREMIUM_ARENA_DROPS, 2, Now - 1);
        // This one begins only in two seconds, so its badge is missing at first.
        Add(LiveOpsBooster.BoosterTypes.TROPHIES, 1.5f, Now + 2000);
        Open();
        // In order these are gold, cooldown and premium drops, the last with an empty text.
        Assert.Equal(["x2", "½", ""], Shown());
        ui.Time.Advance(TimeSpan.FromSeconds(3));
        ui.Driver.Wait(1.1f);
        Assert.Equal(["x2", "½", "x1.5", ""], Shown());
        ui.Time.Advance(TimeSpan.FromHours(1));
        ui.Driver.Wait(1.1f);
        // The clock has moved by 3 seconds and an hour, which is past the end of the latest
        // booster at 2 seconds and an hour.
        Assert.Empty(Shown());

        void Add(LiveOpsBooster.BoosterTypes type, float times, long start) =>
            user.Profile.LiveOpsBoosters[type] = new LiveOpsBooster { BoosterType = type, BoosterCoef = times, StartTime = start, EndTime = start + Hour };

        IEnumerable<string> Shown() => ui.Stage.FindAll<BoosterBadge>().Select(static badge => badge.times.Text);
    }

    /// <summary>
    /// Opening the page sends both of these requests. They are answered here so that a test finds
    /// only its own on the line.
    /// </summary>
    private void Open()
    {
        ui.Manager.DoPostInit();
        ui.Manager.MainFrame!.OpenContent("YVArenaContent");
        line.Answer<GetPvpCandidateRequest>(new GetPvpCandidateResponse());
        line.Answer<GetLeaderboardRequest>(new GetLeaderboardResponse());
        ui.Driver.Wait(0.5f);
    }

    /// <summary>
    /// The second of waiting lets windows open or close before the next step looks for something in
    /// them.
    /// </summary>
    private void Tap(string name)
    {
        ui.Driver.Tap(name);
        ui.Driver.Wait(1);
    }

    /// <summary>
    /// Goes by the place on the page, not by the index in user.ChestSlots: the chest with SlotId 2
    /// may be the second in that list.
    /// </summary>
    private ChestSlotState StateOf(int place) => ui.Stage.FindAll<ChestSlotController>()[place].Data.State;
}
