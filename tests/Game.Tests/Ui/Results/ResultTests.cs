/*
 * Follows the player from the end of a battle through the result windows to the map or the next
 * battle. The tests with TestGame play real battles against the server, which BeginBattle starts
 * and WinBattle wins; they wait for conditions with RunUntil. Those with TestUi open a result
 * window directly with a battle result, and settle its Reply by hand to stand for the server's
 * answer, before or after the window opens. Where both orders matter, a window has to cope with a
 * reply that is late and one that is already there.
 */
using System.Diagnostics;
using Ostrel.Engine.Audio;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Battle.Figures.Panels;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Ui.Results;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Versus;
using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Game.Tests.Ui.Results;

/// <summary>What the player sees between the end of a battle and the map.</summary>
[Collection(TestGame.Collection)]
public sealed class ResultTests
{
    /// <summary>Against the real server, by someone who clicks what he sees.</summary>
    [Fact]
    public void A_won_battle_leads_over_the_chest_back_to_the_map()
    {
        using var game = new TestGame();
        game.Play();
        var ui = Root.Instance.UiManager;
        // Read before the battle, as the reward is already booked when the chest window opens.
        var coins = ui.Context.User.SoftCurrency;
        WinBattle(game);
        game.RunUntil(() => ui.WindowManager.IsOpen("ChestRewardWindow"));
        Assert.True(ui.Context.User.SoftCurrency > coins);
        game.Driver.Wait(1);
        // The number of taps depends on what the chest holds, so it is tapped until the way on
        // appears.
        while (game.Stage.Find("NextButton") is null)
        {
            game.Driver.Tap("ChestButton");
            game.Driver.Wait(0.5f);
        }

        Assert.Contains(game.Stage.FindAll<AudioSource>(), static source => source is { IsPlaying: true, Clip.Loops: true });
        game.Driver.Tap("NextButton");
        // Both are needed, as the scene and the window need not change in the same frame.
        game.RunUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map && !ui.WindowManager.IsOpen("ChestRewardWindow"));
        Assert.Empty(game.Log.Errors);
    }

    /// <summary>It came sooner than the server can believe.</summary>
    [Fact]
    public void A_victory_that_does_not_count_is_said_to_and_promises_no_chest()
    {
        using var game = new TestGame();
        game.Play();
        var coins = Root.User.SoftCurrency;
        BeginBattle(game).BattleLogic.WinGame();
        var promised = false;
        game.RunUntil(() =>
        {
            // Looked at on each pass, because a chest window that opened and closed again before
            // the message would otherwise go unnoticed.
            promised |= Root.Instance.UiManager.WindowManager.IsOpen(KXUiConfig.Window.ChestRewardWindow);
            return game.Message.Length > 0;
        });
        Assert.Equal((Root.Instance.Text.GetText("STR_REFUSED_VICTORY"), false), (game.Message, promised));
        game.Confirm();
        game.RunUntil(() => game.IsPlaying);
        Assert.Equal((coins, false), (Root.User.SoftCurrency, Root.User.IsMissionFinished("l01_t01_pve01")));
    }

    /// <summary>The line breaks, the window is hidden or slow, the player clicks anything, the game begins anew: he comes home, and has his reward.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_happens_after_a_battle_leads_home_with_the_reward(int seed)
    {
        // The seed fixes the draws, not the timing of the server. Adding or moving a draw changes
        // the whole course of a seed.
        var random = new Random(seed);
        using var game = new TestGame();
        game.Play();
        var coins = Root.User.SoftCurrency;
        WinBattle(game);

        // The first frame after the battle sends its report.
        game.ServerVanishes();
        // The server returns within the first 200 frames. Seed 1 never restarts, as no frame has
        // the number -1; seed 2 does so within the first 400.
        var (returns, restarts) = (random.Next(50, 200), seed > 1 ? random.Next(400) : -1);
        var isAway = false;
        // Being home counts only after frame 400, when the server's return and the restart are
        // both past. Patience limits the loop in real time, so a player who is stuck fails the
        // assertion below instead of hanging the run.
        for (var (i, watch) = (0, Stopwatch.StartNew()); watch.Elapsed < TestClient.Patience && !(i > 400 && IsHome()); i++)
        {
            if (i == returns) game.ServerReturns();
            if (i == restarts) Root.Instance.Restart();
            if (random.Next(30) == 0) game.Driver.HasFocus = isAway = !isAway;
            var name = new[] { "ChestButton", "TakeAllButton", "NextButton", "BtnContinue", "BtnMessageOk" }[random.Next(5)];
            if (random.Next(8) == 0 && game.Stage.Find(name) is { IsActive: true } && !Root.IsQuitting) Click(game, name);
            // About one frame in ten lasts three seconds, like a window that hangs; the others run
            // at 60 a second.
            game.Stage.Step(random.Next(10) == 0 ? 3 : 1 / 60f);
            // Leaves the server and the connection real time to work between frames.
            Thread.Sleep(1);
        }

        // The message tells where the player was stuck and what was logged.
        Assert.True(IsHome(), $"{game.Stage.SceneName} {game.Message} {string.Join('\n', game.Log.Errors)}");
        Assert.True(Root.User.SoftCurrency > coins);
        game.RunUntil(() => !Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);

        bool IsHome() => game.IsPlaying && !Root.Instance.UiManager.WindowManager.IsOpen("ChestRewardWindow") && !Root.Instance.UiManager.WindowManager.IsOpen("WinLoseWindow");
    }

    [Fact]
    public void After_a_defeat_the_same_battle_is_prepared_again_over_the_map()
    {
        using var game = new TestGame();
        game.Play();
        var session = BeginBattle(game);
        // The enemy cannot be hurt and the player has one point of health, so the battle is lost
        // soon and surely.
        session.BattleLogic.Lookup.Character[session.BattleLogic.EnemyId].Untouchable = true;
        session.BattleLogic.Lookup.Health[session.BattleLogic.PlayerId] = 1;
        game.Stage.Clock.Scale = 6;
        game.RunUntil(() => session.BattleLogic.GameOver);
        // Back to normal speed before the windows come, so that they run as a player sees them.
        game.Stage.Clock.Scale = 1;
        game.RunUntil(() => game.Stage.Find<LoseView>() is { CurrentState: Window.State.Open });
        game.Driver.Tap("BtnRetry");
        game.RunUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map && game.Stage.Find<LoseView>() is null);
        // The retry has to carry the same mission over into the window that prepares the battle.
        Assert.Equal("l01_t01_pve01", game.Stage.Find<VersusWindowController>()!.PvpParams.MissionId);
        // The window exists before it has finished opening; a tap is meant for the open one.
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        game.Driver.Tap("BattleButton");
        game.RunUntil(() => game.Stage.Find<BattleSession>() is not null);
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void The_outro_waits_for_the_reply_and_covers_the_screen_only_meanwhile()
    {
        using var game = new TestUi();
        var overlay = game.Manager.Env.SceneCanvas.NetActionLoading;
        // Open and Reply capture this variable, not its value: giving it a new result makes both
        // work on the next round.
        var (continued, result) = (0, Result(ResultStatus.Won));
        Open();
        game.Driver.Wait(1);
        Assert.False(overlay.IsActive);
        game.Driver.Wait(10);
        // After 11 seconds the outro is over but no reply has come, so the cover is up and the way
        // on is still closed.
        Assert.Equal((true, 0), (overlay.IsActive, continued));
        Reply();
        game.Driver.Wait(1);
        Assert.Equal((false, 1, 0), (overlay.IsActive, continued, game.Manager.WindowManager.GetWindowsCount()));

        // Once it could be read a click makes it faster; a reply that is there already is not waited for.
        result = Result(ResultStatus.Won);
        Reply();
        Open();
        game.Driver.Wait(0.1f);
        // This click comes after 0.1 seconds, too early to count: at 1.7 seconds the outro is
        // still running. The next one ends it within 0.4 seconds.
        game.Driver.Click();
        game.Driver.Wait(1.6f);
        Assert.Equal(1, continued);
        game.Driver.Click();
        game.Driver.Wait(0.4f);
        Assert.Equal((false, 2), (overlay.IsActive, continued));

        // Torn down while it waits, it leaves nothing covered.
        result = Result(ResultStatus.Won);
        Open();
        game.Driver.Wait(10);
        game.Manager.WindowManager.CloseWindow("WinLoseWindow", immediately: true);
        // One frame for the closed window to let go of the cover.
        game.Driver.Step();
        Assert.False(overlay.IsActive);

        void Open() => game.Manager.WindowManager.OpenWindow("WinLoseWindow", new WinLoseController.WinLoseParams(result, () => continued++), addBG: false);

        void Reply() => result.PostBattleModel.Reply.Settle(new FinishMissionResponse());
    }

    /// <summary>Cards, coins for the shop's free items, arena trophies and the battle decide which hints can come.</summary>
    [Theory]
    [InlineData(0, 0, false, "Grind")]
    [InlineData(0, 30, false, "Grind Arena")]
    [InlineData(0, 30, true, "Grind")]
    [InlineData(99, 30, false, "PartyLvlUp")]
    public void A_defeat_brings_a_hint_that_fits(int copies, int trophies, bool inArena, string expected)
    {
        using var game = new TestUi();
        var user = TestPlayer.Create(null!, ("Knight1", 1, copies));
        user.Profile.Trophies = new() { [user.MainArena] = trophies };
        var hints = new LoseHints(user);
        // Gathers what 50 fixed seeds choose. The set must match exactly, so a hint that does not
        // fit fails as surely as one that never comes. A card with 99 copies displaces the others,
        // and the arena is not suggested to someone who was just there.
        var chosen = Enumerable.Range(0, 50).Select(seed => hints.Choose(isFreeItemReady: false, inArena, new Random(seed))).ToHashSet();
        Assert.Equal(expected.Split(' ').Select(Enum.Parse<LoseHint>).ToHashSet(), chosen);
        // A free item that is ready goes before all the other hints.
        Assert.Equal(LoseHint.FreeStuff, hints.Choose(isFreeItemReady: true, inArena, new Random(1)));

        user.Profile.SoftCurrency = 100_000;
        // With coins to pay for it the card that has enough copies is named; without copies there
        // is none, however rich the player is.
        Assert.Equal(copies > 0 ? "Knight1" : null, new LoseHints(user).ReadyCard?.Id);
    }

    /// <summary>A newcomer whom a friend has called to a battle has no arena yet.</summary>
    [Theory]
    [InlineData("EndlessRewardWindow", "BtnOK", 30, "YVArena")]
    [InlineData("EndlessRewardWindow", "BtnMap", 30, "Landing")]
    [InlineData("LoseWindow", "BtnContinue", 30, "YVArena")]
    [InlineData("LoseWindow", "BtnContinue", 0, "Landing")]
    public void After_a_battle_in_the_arena_each_button_leads_where_it_says(string window, string button, int trophies, string section)
    {
        using var game = new TestUi();
        var user = game.Enter(new SilentLine());
        // With 0 trophies the arena counts as not yet entered, so the same button leads to Landing
        // instead of YVArena.
        user.Profile.Trophies = new() { [user.MainArena] = trophies };
        game.Manager.DoPostInit();
        game.Manager.WindowManager.OpenWindow(window, Result(ResultStatus.Won, BattleModes.Sync, user.MainArena));
        game.Driver.Wait(2);
        game.Driver.Tap(button);
        game.Driver.WaitUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map && !game.Manager.WindowManager.IsOpen(window));
        Assert.Equal(section, game.Manager.MainFrame!.GetActiveButtonId());
    }

    /// <summary>90, 150 and 210 points lead to the levels 2, 3 and 4.</summary>
    [Theory]
    [InlineData(3, 10, 5, 3, 5)]
    [InlineData(3, 10, 10, 3, 0)]
    [InlineData(3, 10, 160, 2, 0)]
    [InlineData(3, 10, 166, 1, 84)]
    [InlineData(1, 10, 500, 1, 0)]
    public void Experience_is_reckoned_back_through_the_levels(int level, int xp, int gained, int levelBefore, int xpBefore)
    {
        using var game = new TestUi();
        var user = TestPlayer.Create(null!);
        (user.Profile.Level, user.Profile.CurrentXp) = (level, xp);
        // The gain is taken off level by level. For 166: 10 lead back to the start of level 3, 150
        // more to the start of level 2, and the last 6 leave 90 - 6 = 84 in level 1. More than was
        // ever earned stops at level 1 with 0.
        Assert.Equal((levelBefore, xpBefore), WinEndlessController.GetXpBefore(user, gained));
    }

    /// <summary>Watched or skipped: everything has been counted before the way on opens, and that leads over the new level.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_victory_in_the_arena_is_counted_out(bool skips)
    {
        using var game = new TestUi();
        var user = TestPlayer.Create(null!);
        (user.Profile.Level, user.Profile.CurrentXp) = (3, 10);
        game.Manager.OnBootFinished(user);
        var result = Result(ResultStatus.Won);
        result.PostBattleModel.Reply.Settle(new FinishPvpMissionResponse { Reward = new Reward { Experience = 54, Soft = 120 }, Trophies = 24, NewLeagueReached = false, SlotId = -1 });
        game.Manager.WindowManager.OpenWindow("EndlessRewardWindow", result, addBG: false);
        game.Driver.Wait(2);
        // The way on is missing while the amounts are still being counted.
        Assert.Null(game.Stage.Find("BtnOK"));
        if (skips) game.Driver.Tap("BtnSkipSequence");
        // Skipping must reach the same final amounts within a second that otherwise take up to 12.
        game.Driver.Wait(skips ? 1 : 12);
        var view = game.Stage.Find<WinEndlessView>()!;
        Assert.Equal(("+54", "+120", "+24", false), (view.pnlXp.amount.Text, view.pnlCoins.amount.Text, view.pnlTrophies.amount.Text, view.pnlGems.Object.IsActive));
        game.Driver.Tap("BtnOK");
        game.Driver.Wait(1);
        Assert.Equal("NewOstrelLevelUpWindow", game.Manager.WindowManager.GetActualWindow()!.Name);
    }

    [Fact]
    public void After_a_battle_for_fun_the_same_friend_is_asked_again()
    {
        using var game = new TestUi();
        var line = new SilentLine();
        game.Enter(line, ("Knight1", 1, 0));
        Root.User.Trophies[Root.User.MainArena] = 10;
        // Marked as seen beforehand, since the test expects the request right after BtnOK.
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.SeenSyncPvpInfo, 1);
        var battle = new PostBattleModel(null!, new PreBattleModel { Mode = BattleModes.Sync, Arena = Root.User.MainArena, Opponent = new UserInfo { Key = "pim", Name = "Pim" } });
        battle.Reply.Settle(new FinishPvpMissionResponse { Reward = new Reward(), Trophies = 0, NewLeagueReached = false, SlotId = -1 });
        game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.WinEndlessWindow, new BattleResult(ResultStatus.Won, 0, 0, battle));
        game.Driver.Wait(2);
        game.Driver.Tap("BtnOK");
        game.Driver.Wait(2);
        // The request must name the opponent by key, not by the name shown.
        Assert.Equal("pim", line.Answer<StartSyncPvpMissionRequest>(new StartSyncPvpMissionResponse()).Friend);
    }

    [Fact]
    public void A_victory_with_crowns_in_the_arena_tells_what_it_has_brought()
    {
        using var game = new TestUi();
        game.Enter(new SilentLine());
        var battle = new PostBattleModel(null!, new PreBattleModel { Mode = BattleModes.Pvp, Arena = Root.User.MainArena });
        var result = new BattleResult(ResultStatus.Won, 1, 0, battle);
        game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.PostBattleWindow, new PostBattleController.Params(result));
        game.Driver.Wait(1);
        // The window is open without a reply, so there is nothing to tell yet.
        Assert.Empty(game.Stage.FindAll<PostBattleRewardItem>());
        result.PostBattleModel.Reply.Settle(new FinishPvpMissionResponse { Reward = new Reward { Soft = 1200 }, Trophies = 24, NewLeagueReached = false, SlotId = -1 });
        game.Driver.Step(2);
        // The 24 trophies add no item of this kind; the coins are the single one.
        Assert.Equal("+1 200", Assert.Single(game.Stage.FindAll<PostBattleRewardItem>()).label.Text);
    }

    [Theory]
    [InlineData(ActiveLiveOpsEvent.Statuses.ONGOING, "50", "30", "20", "0", "0")]
    [InlineData(ActiveLiveOpsEvent.Statuses.CLOSING, "0", "0", "0", "0", "0")]
    public void A_hunt_is_paid_by_the_rarity_of_its_prey_until_the_event_ends(ActiveLiveOpsEvent.Statuses status, string score, params string[] rows)
    {
        using var game = new TestUi();
        var user = TestPlayer.Create(null!);
        user.Profile.LiveOpsEvents = [new() { Id = "hunt", Status = status }];
        game.Manager.OnBootFinished(user);
        // TestPlayer.World is shared beyond this test, so the entry is taken out again below.
        TestPlayer.World.CustomSettings["hunt"] = new CustomSettings { HunterCounter = new BattleHunterCounter { Enabled = true, RarityPoints = [10, 20, 50, 100] } };
        // 3 common at 10 and 1 rare at 20 make 50, and the two other rarities stay at 0. The
        // damage does not enter the score.
        var battle = new PostBattleModel(null!, new PreBattleModel { Arena = Globals.EVENT, EventId = "hunt" }) { HunterKills = new() { ["Common"] = 3, ["Rare"] = 1 }, DamageDone = 999 };
        game.Manager.WindowManager.OpenWindow("HunterResultWindow", new BattleResult(ResultStatus.Won, 0, 0, battle));
        game.Driver.Wait(1);
        var view = game.Stage.Find<HunterResultView>()!;
        Assert.Equal(rows, view.Rows.Select(static row => row.lblScore.Text));
        // Once the event is closing the kills are still counted, 4 in both cases, but bring no
        // points.
        Assert.Equal((score, "4", false), (view.lblScore.Text, view.lblTotalKills.Text, view.pnlCoins.IsActive));
        TestPlayer.World.CustomSettings.Remove("hunt");
        game.Driver.Tap("btnOk");
        game.Driver.WaitUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map && game.Manager.WindowManager.GetWindowsCount() == 0);
    }

    [Theory]
    [InlineData(3, 170, 20)]
    [InlineData(2, 70, 5)]
    [InlineData(0, 130, 10)]
    [InlineData(-1, 70, 5)]
    public void Every_level_that_was_gained_pays_out(int fromLevel, int coins, int gems)
    {
        using var game = new TestUi();
        var user = TestPlayer.Create(null!);
        user.Profile.Level = fromLevel == 3 ? 5 : 3;
        // The levels above fromLevel up to the present one are paid: from 3 to 5 those are 4 and
        // 5. Level 3 alone brings 70 coins and 5 gems, and from 0 the two before it add 60 and 5.
        // With -1 just the present level is paid.
        var gain = OstrelLevelUpLoader.Load(user, fromLevel);
        Assert.Equal((coins, gems), (gain.Coins, gain.Gems));
        Assert.True(gain is { HPAddon: > 0, AttackAddon: > 0 });
    }

    [Fact]
    public void The_first_click_on_a_new_level_shows_all_gains_and_the_second_one_leaves()
    {
        using var game = new TestUi();
        var user = TestPlayer.Create(null!);
        user.Profile.Customization = new() { BodyId = Globals.OstrelFemale, SpriteOptions = { ["f_hat"] = "straw_hat" } };
        game.Manager.OnBootFinished(user);
        game.Manager.WindowManager.OpenWindow("NewOstrelLevelUpWindow", new OstrelLevelUpController.OstrelLvlUpParams { OpenAfter = OstrelLevelUpController.OpenAfter.OTHER });
        game.Driver.Wait(0.8f);
        // The figure in the window must wear the player's own hat, not a default look.
        Assert.Equal("straw_hat", game.Stage.Find<OstrelLevelUpView>()!.OstrelUiSprite.Get<UiSprite>()!.SpriteObj!.Get<CustomVisualDataContainer>()!.Look!.Parts["f_hat"]);
        Assert.Null(game.Stage.Find("ResGemsAddonTxt"));
        game.Driver.Tap("BtnContinue");
        // Five frames are far too few for the gains to appear one by one, so it is the click that
        // has shown them.
        game.Driver.Step(5);
        Assert.NotNull(game.Stage.Find("ResGemsAddonTxt"));
        game.Driver.Tap("BtnContinue");
        game.Driver.Wait(0.5f);
        Assert.Equal(0, game.Manager.WindowManager.GetWindowsCount());
    }

    private static void WinBattle(TestGame game)
    {
        var session = BeginBattle(game);
        // Makes the outcome certain: the player cannot be hurt while autoplay fights, at six times
        // the speed. The scale goes back to 1 for the windows that follow.
        session.BattleLogic.Lookup.Character[session.BattleLogic.PlayerId].Untouchable = true;
        session.SetAutoplay(true);
        game.Stage.Clock.Scale = 6;
        game.RunUntil(() => session.BattleLogic.GameOver);
        game.Stage.Clock.Scale = 1;
    }

    private static BattleSession BeginBattle(TestGame game)
    {
        VersusWindowLauncher.LaunchForPveBattle("l01_t01_pve01");
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        game.Driver.Tap("BattleButton");
        // The session is found before its logic exists, and the logic before time runs. Callers
        // reach into BattleLogic at once, so all three are awaited.
        game.RunUntil(() => game.Stage.Find<BattleSession>() is { BattleLogic: not null } running && running.BattleScheduler.BattleElapsedTime() > 0);
        return game.Stage.Find<BattleSession>()!;
    }

    /// <summary>Perhaps something else is there by now: then that is clicked.</summary>
    private static void Click(TestGame game, string name)
    {
        // An object can exist without a place on the screen; then there is nothing to click, and
        // the random run goes on.
        if (game.Stage.Pointers.PlaceOf(game.Stage.Find(name)!) is not { } place) return;
        game.Driver.Pointer = place;
        game.Driver.Click();
    }

    /// <summary>
    /// The Reply is left unsettled: a window opened with this result waits until the test settles
    /// it.
    /// </summary>
    private static BattleResult Result(ResultStatus status, BattleModes mode = BattleModes.Pve, string arena = "") =>
        new(status, 1, 0, new PostBattleModel(null!, new PreBattleModel { Mode = mode, Arena = arena, MissionId = "l01_t01_pve01" }));
}
