/*
 * Plays through the reward window as a player would, by tapping named buttons and stepping a
 * driver, then checks what the stage shows. Most tests go through Open, which hands a reward to
 * Grants.Show with a callback that raises closed, so that field tells how often the player was let
 * out. The tests with battle results open the window directly with ChestParams instead. The
 * constructor boots the manager with a test player before the test body runs, and Dispose takes
 * the game down afterwards. Window and Grid look up the live objects anew at each use, so they
 * only work while the window stands.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Rewards;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui.Rewards;

/// <summary>Someone opens chests.</summary>
[Collection(TestGame.Collection)]
public sealed class ChestTests : IDisposable
{
    private readonly TestUi game = new();
    /// <summary>
    /// Raised by the callback that Open passes on. The tests compare it with an exact number, so a
    /// callback that runs twice fails them just as a missing one does.
    /// </summary>
    private int closed;

    /// <summary>
    /// The player owns Knight1 at level 1 with 5 cards and no other unit, which is why Archer1 and
    /// Goblin1 count as new here.
    /// </summary>
    public ChestTests() => game.Manager.OnBootFinished(TestPlayer.Create(null!, ("Knight1", 1, 5)));

    private ChestRewardController Window => (ChestRewardController)game.Manager.WindowManager.GetWindow("ChestRewardWindow")!;

    /// <summary>
    /// Single throws when there is no grid or more than one, so two reward windows on the stage at
    /// once would also show up here.
    /// </summary>
    private CardGrid Grid => game.Stage.FindAll<CardGrid>().Single();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_click_brings_one_card_and_the_last_one_leads_out()
    {
        Open();
        // The default reward makes three cards, one for the coins and one for each of the two
        // units, so the taps leave 2, 1 and 0. Waiting for the release to end keeps a tap from
        // landing in the middle of one.
        foreach (var left in new[] { 2, 1, 0 })
        {
            game.Driver.Tap("ChestButton");
            game.Driver.WaitUntil(() => !Window.ReleasingInProgress);
            Assert.Equal(left, Window.CardsLeftToRelease);
        }

        // With no card left, the fourth tap leads to the grid and the fifth leads out. The
        // callback has to run within that fifth tap, while the window itself may take longer to
        // vanish.
        game.Driver.Tap("ChestButton");
        game.Driver.WaitUntil(() => Grid.CardsInGridShown);
        Assert.Equal(0, closed);
        game.Driver.Tap("ChestButton");
        Assert.Equal(1, closed);
        game.Driver.WaitUntil(() => game.Stage.Find("ChestRewardWindow") is null);
    }

    /// <summary>A card that still leaned would keep its numbers askew wherever it is shown next.</summary>
    [Fact]
    public void A_card_has_depth_on_the_stage_and_lies_flat_in_the_grid()
    {
        Open();
        game.Driver.Tap("ChestButton");
        game.Driver.WaitUntil(() => !Window.ReleasingInProgress);
        var card = game.Stage.Find<CardReleaser>()!.CurrentCard!;
        // These are the live rects of the card, held on to so that the same three parts can be
        // read again once the card lies in the grid.
        var parts = new[] { card.View.BackgroundImg.Rect, card.View.UnitPortraitImg.Rect, card.Object.FindDeep("PlusCount")!.Rect };
        game.Driver.Wait(1);
        // ToList reads the positions now, while the card leans. A lazy query would read them only
        // in the last comparison, after the card has gone flat, and would find no difference.
        var leaning = parts.Select(static part => part.AnchoredPosition).ToList();
        game.Driver.Tap("ChestButton");
        Assert.Same(card, Grid.Object.InChildren<CardController>(includeInactive: true));
        // A fresh card made from the template gives the resting positions, so the test needs no
        // fixed numbers and survives a new layout.
        var flat = Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Menu/MainFrame/Components/Card")!.Make().Get<CardView>()!;
        Assert.Equal((flat.BackgroundImg.Rect.AnchoredPosition, flat.UnitPortraitImg.Rect.AnchoredPosition), (parts[0].AnchoredPosition, parts[1].AnchoredPosition));
        Assert.All(parts.Zip(leaning), static pair => Assert.NotEqual(pair.First.AnchoredPosition, pair.Second));
        Assert.Equal(Vector3.One, parts[0].LocalScale);
    }

    [Fact]
    public void The_figure_of_a_new_card_steps_out_of_its_picture_and_goes_back_before_the_next_one()
    {
        Open(new Reward { Units = { ["Archer1"] = 1, ["Goblin1"] = 1 } });
        game.Driver.Tap("ChestButton");
        game.Driver.WaitUntil(() => !Window.ReleasingInProgress);
        game.Driver.Wait(4);
        var (card, stand) = (game.Stage.Find<CardReleaser>()!.CurrentCard!, game.Stage.Find<Newcomer>()!);
        // While the figure stands outside, the portrait in the card is switched off, so the unit
        // is not seen twice. The next tap must undo both at once, as no time passes before the
        // second check.
        Assert.Equal((false, true), (card.View.UnitPortraitImg.Object.ActiveSelf, stand.figure.PortraitUi.SpriteObj?.IsActive));
        game.Driver.Tap("ChestButton");
        Assert.Equal((true, null), (card.View.UnitPortraitImg.Object.ActiveSelf, stand.figure.PortraitUi.SpriteObj));
    }

    /// <summary>Whatever is clicked and whatever breaks, the player gets out, and leaves once.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void A_storm_of_clicks_loses_no_card_and_ends_outside(int seed)
    {
        // A fixed seed repeats the same clicks and breakages, so a failing case can be run again.
        var random = new Random(seed);
        Open();
        var shown = 0;
        // The limit of 3000 rounds ends a run that is stuck. closed is then still 0 and the check
        // after the loop fails, rather than the test hanging.
        for (var i = 0; i < 3000 && closed == 0; i++)
        {
            // Four times in five the index is 0 or 1, and both are the chest. One time in five it
            // is drawn from all four names, so TakeAllButton and NextButton come up in about one
            // round in twenty each.
            var button = new[] { "ChestButton", "ChestButton", "TakeAllButton", "NextButton" }[random.Next(random.Next(5) == 0 ? 4 : 2)];
            if (game.Stage.Find(button) is { IsActive: true }) game.Driver.Tap(button);
            if (random.Next(40) == 0) BreakAnimations();
            game.Driver.Step(random.Next(12));
            // The grid is counted only while the window has not led out, so shown keeps the last
            // count before the end. It must be 3, one for each card of the default reward.
            if (closed == 0) shown = Grid.Object.Children.Count;
        }

        Assert.Equal((1, 3), (closed, shown));
        game.Driver.WaitUntil(() => game.Stage.Find("ChestRewardWindow") is null);
    }

    [Fact]
    public void Rewards_that_come_together_are_shown_one_after_the_other()
    {
        // Both rewards are asked for before the first is dealt with. The second has to wait its
        // turn, and closed rises by one per round to show that each callback belongs to its own
        // chest.
        Open();
        Open();
        for (var chest = 1; chest <= 2; chest++)
        {
            game.Driver.WaitUntil(() => game.Stage.Find<ChestRewardView>() is { CurrentState: Frame.Ui.Windows.Window.State.Open });
            game.Driver.Tap("ChestButton");
            game.Driver.Wait(1);
            game.Driver.Tap("TakeAllButton");
            Assert.Equal(3, Grid.Object.Children.Count);
            game.Driver.WaitUntil(() => Grid.CardsInGridShown);
            game.Driver.Press(KeyboardKey.Enter);
            Assert.Equal(chest, closed);
        }

        game.Driver.Wait(1);
        Assert.Equal(0, game.Manager.WindowManager.GetWindowsCount());
    }

    /// <summary>Whoever waits for the end of it must not wait for ever.</summary>
    [Fact]
    public void An_empty_chest_is_not_shown_and_one_that_is_closed_early_counts_as_seen()
    {
        // Nothing to show means no window, yet the callback still runs, so closed is 1. Closing
        // the second chest from outside, before a single click, brings it to 2.
        Open(new Reward());
        Assert.Equal((1, 0), (closed, game.Manager.WindowManager.GetWindowsCount()));
        Open();
        game.Manager.WindowManager.CloseAllWindows();
        game.Driver.Wait(1);
        Assert.Equal((2, 0), (closed, game.Manager.WindowManager.GetWindowsCount()));
    }

    [Theory]
    [InlineData(4, "NewOstrelLevelUpWindow")]
    [InlineData(5, null)]
    public void A_new_level_is_celebrated_before_the_map(int levelBefore, string? next)
    {
        game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.ChestRewardWindow, new ChestRewardController.ChestParams
        {
            BattleResult = new BattleResult(ResultStatus.Won, 1, 0, new PostBattleModel(null!, new PreBattleModel { MissionId = "l01_t01_pve01" })),
            Chest = new ChestData { UserXp = 10 },
            UserStatusData = new UserStatusData { PlayerLevel = levelBefore },
        });
        game.Driver.Wait(1);
        game.Driver.Tap("ChestButton");
        game.Driver.Wait(1);
        game.Driver.Tap("TakeAllButton");
        game.Driver.Tap("NextButton");
        // With level 4 before the battle the level-up window comes on top. With 5 there is nothing
        // to celebrate, so the chest window is still the current one right after the tap, and the
        // wait below lasts until the map is there.
        Assert.Equal(next ?? "ChestRewardWindow", game.Manager.WindowManager.GetActualWindow()!.Name);
        game.Driver.WaitUntil(() => next is not null || game.Stage.SceneName == KXUiConfig.Scene.Map);
    }

    [Fact]
    public void A_card_in_a_list_lies_face_down_until_it_is_revealed()
    {
        var revealed = 0;
        var canvas = game.Manager.Env.SceneCanvas.TopPanel.Object;
        var item = Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Chest/RewardItem")!.Make(canvas).Get<ChestCardController>()!;
        var chest = new ChestData { Drops = new() { ["Archer1"] = 2 } };
        item.Init(new ChestRewardDataConverter(game.Manager.Context.User, Root.Instance.Text).Convert(chest, new UserStatusData())[0], () => revealed++);
        game.Driver.Wait(1);
        Assert.Null(game.Stage.Find("PlusCount"));
        // Revealing twice must call back once, and the reveal has to finish although the animators
        // are stopped right after it.
        item.RevealCard();
        item.RevealCard();
        BreakAnimations();
        game.Driver.Wait(1);
        Assert.Equal(("x2", 1, true), (game.Stage.Find("PlusCount")!.Get<Label>()!.Text, revealed, game.Stage.Find("newUnitLightrays") is not null));
    }

    /// <summary>Seen to its end and paid, seen but not paid, or broken off: the offer, the coins and the way out are right.</summary>
    [Theory]
    [InlineData(ShowResult.Finished, "+50", true)]
    [InlineData(ShowResult.FinishedButNoReward, "+10", true)]
    [InlineData(ShowResult.Skipped, "+10", false)]
    public void A_video_adds_coins_to_the_chest_of_a_battle(ShowResult end, string coins, bool isOver)
    {
        var player = TestPlayer.Create(new NetActions(new Doubler(), Root.Instance.DataSaver), ("Knight1", 1, 5));
        // The offer is set up with a watch left and the enabling mission completed. The player is
        // then booted in place of the one from the constructor, because this one needs net actions
        // that answer.
        player.Profile.AdWatchesAvailable = 1;
        player.Progress.CompletedMissions.Add(player.Data.Globals.VideoAdsEnabler);
        game.Manager.OnBootFinished(player);
        Root.Instance.AdController = new Videos(end);
        var battle = new PostBattleModel(null!, new PreBattleModel { MissionId = "l01_t01_pve01" });
        game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.ChestRewardWindow, new ChestRewardController.ChestParams
        {
            BattleResult = new BattleResult(ResultStatus.Won, 1, 0, battle),
            Chest = new ChestData { SC = 10, ChestVisual = "wooden" },
            UserStatusData = new UserStatusData(),
        });
        game.Driver.Wait(1);
        game.Driver.Tap("ChestButton");
        game.Driver.WaitUntil(() => !Window.ReleasingInProgress);
        game.Driver.Tap("ChestButton");
        game.Driver.Wait(0.5f);
        game.Driver.Tap("WatchAdButton/watch");
        game.Driver.Wait(0.5f);
        // The chest holds 10 coins and the Doubler adds 40, so a finished video gives 50. Without
        // the reward it stays at 10.
        Assert.Equal(coins, Grid.Object.FindDeep("PlusCount")!.Get<Label>()!.Text);
        // A video that was seen to its end takes the offer away and frees the chest button, paid
        // or not. After a skipped one the offer stays and the button remains locked.
        Assert.Equal(isOver, game.Stage.Find("watchBtnPanel") is null);
        Assert.Equal(isOver, game.Stage.Find("ChestButton")!.Get<CButton>()!.Interactable);
        Assert.False(game.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
    }

    [Theory]
    [InlineData("silver", "STR_SILVER_CHEST")]
    [InlineData(null, "STR_GIFT_TITLE")]
    public void Only_a_chest_is_called_one(string? chest, string title)
    {
        Grants.Show(new Reward { Units = new() { ["Knight1"] = 2 } }, chest);
        game.Driver.WaitUntil(() => game.Stage.Find<ChestRewardView>() is not null);
        Assert.Equal(Root.Instance.Text.GetText(title), game.Stage.Find<ChestRewardView>()!.chestName.Text);
    }

    private void Open() => Open(new Reward { Soft = 10, Units = new() { ["Knight1"] = 2, ["Archer1"] = 1 } });

    private void Open(Reward reward)
    {
        Grants.Show(reward, "golden", () => closed++, stars: 2);
        game.Driver.Wait(1);
    }

    private void BreakAnimations()
    {
        // Stops the animators that are on the stage now. Those created later run as usual, so the
        // storm test calls this again and again.
        foreach (var animator in game.Stage.FindAll<Animator>()) animator.Speed = 0;
    }

    /// <summary>A server that adds 40 coins.</summary>
    private sealed class Doubler : IRequestQueue
    {
        /// <summary>
        /// Answers within the call: the callback gets its response first, then the request is
        /// marked as answered. The cast goes through ActionResponse because T is open, and it
        /// throws for a request that expects another kind of response.
        /// </summary>
        public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse
        {
            var sent = new SentRequest();
            callback?.Invoke((T)(ActionResponse)new DoubleRewardResponse { Reward = new Reward { Soft = 40 } });
            sent.Complete(RequestEnd.Answered);
            return sent;
        }

        public void FlushRequests()
        {
        }
    }
}
