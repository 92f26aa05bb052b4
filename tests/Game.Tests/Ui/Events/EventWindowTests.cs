/*
 * Checks the event windows against entries that the tests write into the user's profile
 * themselves. Begin makes an entry with chosen progress and stamina, and Open also shows its
 * window. Requests sent by the game wait in line until a test answers or takes them. A test that
 * changes an entry while its window is open fires the live ops update afterwards, so that the
 * views read it again, and lets the driver wait where something has to open or run up.
 */
using Ostrel.Engine.Audio;
using Ostrel.Frame.Resources;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Events.Loot;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Game.Ui.Events.Ranking;
using Ostrel.Logic.Player.Inbox;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui.Events;

[Collection(TestGame.Collection)]
public sealed class EventWindowTests : IDisposable
{
    private readonly TestUi game = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public EventWindowTests()
    {
        user = game.Enter(line, ("Knight1", 1, 0));
    }

    public void Dispose() => game.Dispose();

    /// <summary>Every event that is written in the world can be opened, with all its prizes.</summary>
    [Fact]
    public void Each_event_has_a_place_a_poster_and_an_icon()
    {
        foreach (var definition in user.Data.LiveOpsEvents.Values)
        {
            Begin(definition.EventId, points: 0);
            var model = new EventModel(user, definition.EventId);
            Assert.NotNull(Root.Instance.Res.Load<Sprite>($"Sprites/LiveOpsEvents/{model.Icon}"));
            Assert.NotNull(Root.Instance.Res.Load<Sprite>($"Sprites/LiveOpsEvents/{definition.EventSkin}"));
            EventWindowOpener.OpenFromIntroduction(model);
            game.Driver.Wait(0.5f);
            var window = game.Manager.WindowManager.GetActualWindow()!;
            Assert.Equal(definition.RewardTiers!.Count, window.Object.AllInChildren<EventPrize>().Count);
            // Ranking and farewell screens are asked for only where the event counts a score.
            if (definition.CountsScore)
                Assert.All([EventSkin.Ranking, EventSkin.Farewell], screen => Assert.NotNull(Root.Instance.Res.LoadTemplate(EventSkin.PathOf(definition, screen))));

            // Closed at once, so that the next round of the loop finds its own window on top and
            // not this one.
            game.Manager.WindowManager.CloseWindow(window.Name, immediately: true);
            game.Driver.Step();
            model.Release();
        }
    }

    /// <summary>A hat that was drawn stays a hat; who gets it elsewhere, before or while he looks, finds gems in its place.</summary>
    [Theory]
    [InlineData(true, false, Prize.Kinds.Gear)]
    [InlineData(false, false, Prize.Kinds.Gems)]
    [InlineData(false, true, Prize.Kinds.Gems)]
    public void What_was_drawn_from_the_attic_is_seen_there(bool isDrawn, bool isLate, Prize.Kinds expected)
    {
        const string attic = "event_attic";
        var hat = user.Data.LiveOpsEvents[attic].RewardTiers!.FindIndex(static tier => tier.GearId is not null);
        if (!isLate) Buy();
        // For the attic the claimed value is a set of bits, one for each thing, and not the index
        // of the last prize: a hat at index 3 would give 1 << 3 = 8. The value -1 stands for
        // nothing claimed although all its bits are set, so it must be told apart before a bit is
        // tested.
        Begin(attic, points: isDrawn ? 1 : 0).RewardTierClaimed = isDrawn ? 1 << hat : -1;
        EventWindowOpener.OpenFromIntroduction(new EventModel(user, attic));
        game.Driver.Wait(0.5f);
        var thing = game.Stage.Find<LootView>()!.Things[hat];
        if (isLate)
        {
            // The window was opened before the user owned the hat, so gear is shown first; the
            // purchase then has to turn it into gems in the open view.
            Assert.Equal(Prize.Kinds.Gear, thing.Prize.Kind);
            Buy();
            user.Events.FireLiveOpsUpdated();
        }

        Assert.Equal(expected, thing.Prize.Kind);

        void Buy() => user.UnlockedOstrelGear.Add(user.Data.LiveOpsEvents[attic].RewardTiers![hat].GearId!);
    }

    [Fact]
    public void The_barrel_organ_plays_for_as_long_as_the_event_is_open()
    {
        var sound = (SoundManager)Root.Instance.Sound;
        sound.StartTask(sound.LoadSoundDef());
        sound.ChangeMusic("MapMusic");
        var music = sound.Get<AudioSource>()!;
        Open("event_bakery", points: 3);
        game.Driver.WaitUntil(() => music.Clip?.Name == "fair");
        game.Manager.WindowManager.CloseWindow(game.Manager.WindowManager.GetActualWindow()!.Name, immediately: true);
        game.Driver.WaitUntil(() => music.Clip?.Name == "map");
    }

    [Fact]
    public void The_rank_is_asked_for_once_however_often_the_event_changes()
    {
        var active = Open("event_pinata", points: 50_000);
        line.Answer<GetLeaderboardRequest>(new GetLeaderboardResponse { PlayersPosition = 27 });
        user.Events.FireLiveOpsUpdated();
        game.Driver.Wait(2);
        // The request for the rank was answered above. The update fired since then must not have
        // sent another, even after two seconds.
        Assert.True(line.IsEmpty);
        Assert.EndsWith("27", game.Stage.Find<EventRank>()!.Get<Label>()!.Text, StringComparison.Ordinal);
        Assert.Equal(0, game.Stage.Find<EventView>()!.Prizes.Count(static prize => prize.Look == EventPrize.Looks.Claimed));
        active.RewardTierClaimed = 0;
        user.Events.FireLiveOpsUpdated();
        // 50 000 points have passed the prizes at 10 000 and 40 000. With index 0 claimed, the
        // first is done, the second can be taken and the third is still ahead.
        Assert.Equal([EventPrize.Looks.Claimed, EventPrize.Looks.Ready, EventPrize.Looks.ToCome], game.Stage.Find<EventView>()!.Prizes.Take(3).Select(static prize => prize.Look));
    }

    /// <summary>A bar that leads past six prizes ends where the player has come to, though the last takes seventy times the first.</summary>
    [Theory]
    [InlineData(2_500, "2 500 / 10 000", 0.25f / 6)]
    [InlineData(250_000, "250 000 / 400 000", 4.25f / 6)]
    [InlineData(900_000, "900 000", 1)]
    public void The_way_of_a_score_leads_from_prize_to_prize(int points, string expected, float part)
    {
        // Each of the six prizes takes an equal sixth of the bar, whatever its points. 250 000
        // lies a quarter of the way from the fourth prize at 200 000 to the fifth at 400 000,
        // which makes 4.25 / 6. Past the last prize the bar is full and the text names no goal.
        Open("event_pinata", points);
        line.Take();
        var view = game.Stage.Find<EventView>()!;
        Assert.Equal(expected, view.progressText!.Text);
        Assert.Equal(part, view.progressBar.AnchorMax.X, 0.001f);
    }

    /// <summary>A battle with 4 000 points has earned the prize at 10 000; the player sees them run up and past it.</summary>
    [Theory]
    [InlineData(3_600_000, "6 900 / 10 000", "10 900 / 40 000", "STR_PRIZE_EARNED")]
    [InlineData(-1, "", "", "STR_EVENT_ENDED")]
    public void After_a_battle_the_next_prize_comes_nearer(int lastsFor, string before, string after, string news)
    {
        Begin("event_pinata", points: 10_900).EndTime = game.Time.GetUtcNow().ToUnixTimeMilliseconds() + lastsFor;
        var goal = Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Results/EventGoal")!.Make(game.Stage.Find<Canvas>()!.Object).Get<EventGoal>()!;
        // Emptied first, so that text left in the template cannot be mistaken for something Show
        // has written.
        goal.points.Text = "";
        goal.Show("event_pinata", gained: 4_000);
        // The count starts at the points before the battle, 10 900 - 4 000 = 6 900, with the first
        // prize as its goal. It then runs past 10 000, so the goal becomes 40 000. An event that
        // ended a millisecond ago shows no points at all.
        Assert.Equal(before, goal.points.Text);
        game.Driver.Wait(3);
        Assert.Equal((after, Root.Instance.Text.GetText(news)), (goal.points.Text, goal.news.Text));
        Assert.Equal(after.Length > 0, goal.way.ActiveSelf);
        // This bar shows the share of the whole goal, 10 900 / 40 000 = 0.2725. It does not go
        // from prize to prize as in EventView, where the same points would fill 900 / 30 000 of
        // the second sixth.
        if (goal.way.ActiveSelf) Assert.Equal(10_900 / 40_000f, goal.fill.AnchorMax.X, 0.001f);
    }

    [Theory]
    [InlineData(3_600_000)]
    [InlineData(-1)]
    public void Whoever_has_done_every_step_is_celebrated_after_the_end_too(int lastsFor)
    {
        // The bakery has eight steps. Claimed index 6 leaves just the last prize, index 7, to be
        // taken, so the claim button shows and the celebration has to wait.
        var active = Begin("event_bakery", points: 8);
        (active.RewardTierClaimed, active.EndTime) = (6, game.Time.GetUtcNow().ToUnixTimeMilliseconds() + lastsFor);
        if (lastsFor < 0) active.Status = ActiveLiveOpsEvent.Statuses.CLOSING;
        EventWindowOpener.OpenFromIntroduction(new EventModel(user, active.Id));
        game.Driver.Wait(0.5f);
        var (view, foot) = (game.Stage.Find<EventView>()!, game.Stage.Find<EventFoot>()!);
        Assert.Equal((true, false), (foot.claimButton.Object.IsActive, IsCelebrated()));
        game.Driver.Tap("claimButton");
        // The test plays the server's part: the entry gets its new index first, and only then is
        // the update fired, so that the views read 7.
        active.RewardTierClaimed = 7;
        user.Events.FireLiveOpsUpdated();
        line.Answer<ClaimLiveOpsRewardRequest>(new ClaimLiveOpsRewardResponse());
        game.Driver.Wait(0.5f);
        Assert.Equal((false, true), (foot.claimButton.Object.IsActive, IsCelebrated()));
        Assert.Equal(Root.Instance.Text.GetText("STR_EVENT_FINISHED"), view.nameText.Text);
        Assert.Equal((false, false, false), (foot.fightButton.Object.IsActive, foot.skipButton.Object.IsActive, foot.pnlStamina.IsActive));

        bool IsCelebrated() => view.confetti.IsActive && foot.congratzText.IsActive;
    }

    [Fact]
    public void The_ranking_names_the_players_group_and_his_place_in_it()
    {
        Open("event_pinata", points: 50_000);
        // Takes the request that the event window sent for the rank, so that the next answer goes
        // to the one sent by the ranking.
        line.Take();
        game.Driver.Tap("leaderBoardButton");
        game.Driver.Wait(0.5f);
        var ranking = game.Stage.Find<EventRankingView>()!;
        Assert.False(ranking.pnlSegment.IsActive);
        line.Answer<GetLeaderboardRequest>(new GetLeaderboardResponse
        {
            CohortId = "B7",
            Records = [Ranked("Pip", 60_000, 1), Ranked(user.Id, 50_000, 2)],
        });
        game.Driver.Step();
        Assert.Equal((true, Root.Instance.Text.GetText("STR_SEGMENT", "value", "B7")), (ranking.pnlSegment.IsActive, ranking.lblSegment.Text));
        Assert.EndsWith("2", game.Stage.Find<EventRank>()!.Get<Label>()!.Text, StringComparison.Ordinal);

        static GetLeaderboardResponse.Record Ranked(string id, int points, int place) => new() { Id = id, Level = 5, Customization = new(), Trophies = points, Position = place };
    }

    [Fact]
    public void An_event_that_is_gone_keeps_its_last_state_and_offers_nothing()
    {
        Open("event_bakery", points: 3);
        var foot = game.Stage.Find<EventFoot>()!;
        Assert.True(foot.claimButton.Object.IsActive);
        // The entry vanishes while its window is open, and the views must bear that the event can
        // no longer be found. The foot hides its buttons, while the progress keeps 3 of 8 steps,
        // 37.5 percent, shown as 38%.
        user.Profile.LiveOpsEvents.Clear();
        user.Events.FireLiveOpsUpdated();
        game.Driver.Wait(2);
        Assert.Equal((false, false, false), (foot.claimButton.Object.IsActive, foot.fightButton.Object.IsActive, foot.skipButton.Object.IsActive));
        Assert.Equal("38%", game.Stage.Find<EventView>()!.progressText!.Text);
    }

    [Fact]
    public void A_clicked_chest_tells_what_is_in_it_until_the_mouse_leaves()
    {
        // The info on chests hangs on this experiment, so it is switched on before the window
        // opens.
        Root.Instance.Experimentation.Data = new() { [Experimentation.EventChestsInfo] = true };
        Open("event_bakery", points: 0);
        game.Driver.Tap("ProgressReward_3");
        game.Driver.Wait(0.5f);
        Assert.True(game.Stage.Find<EventView>()!.chestInfo.IsActive);
        game.Driver.Pointer = default;
        game.Driver.Step(2);
        Assert.False(game.Stage.Find<EventView>()!.chestInfo.IsActive);
    }

    /// <summary>
    /// Without an id, a closing event with a prize still to be taken goes first: 10 points in the
    /// hunt have earned one, 0 points have not, and then the running bakery is opened. An id
    /// without an entry, here the attic, opens nothing. A user who has not come far enough gets the
    /// ClanLockedWindow instead.
    /// </summary>
    [Theory]
    [InlineData(null, 0, true, "STR_EVENT_BAKERY_NAME")]
    [InlineData(null, 10, true, "STR_EVENT_HUNT_NAME")]
    [InlineData("event_bakery", 0, true, "STR_EVENT_BAKERY_NAME")]
    [InlineData("event_attic", 0, true, null)]
    [InlineData("event_bakery", 0, false, null)]
    public void A_link_opens_the_named_event_or_the_one_that_ends_with_a_prize(string? id, int points, bool isFarEnough, string? expected)
    {
        if (isFarEnough) user.Progress.CompletedMissions = [.. user.Data.Globals.EventsLockedLevelOrMission.Missions!];
        Begin("event_bakery", points: 0);
        Begin("event_hunt", points).Status = ActiveLiveOpsEvent.Statuses.CLOSING;
        EventWindowOpener.DeepLinkOpen(id);
        game.Driver.Wait(0.5f);
        Assert.Equal(expected is null ? null : Root.Instance.Text.GetText(expected), game.Stage.Find<EventIntroductionWindow>()?.nameText.Text);
        Assert.Equal(!isFarEnough, game.Manager.WindowManager.IsOpen(KXUiConfig.Window.ClanLockedWindow));
    }

    /// <summary>The sign beside the chapters announces first; who looks for something to do is led where there is some.</summary>
    [Theory]
    [InlineData(5, "event_washday", "event_bakery")]
    [InlineData(8, "event_washday", "event_tide")]
    public void What_is_done_makes_way(int steps, string first, string toPlay)
    {
        // The index steps - 1 means that the prize of the last step done is claimed. After 5 steps
        // the bakery can still be played; after 8, with index 7, nothing is left in it, so ToPlay
        // passes on to the tide. First names the waiting washday both times.
        Begin("event_bakery", steps).RewardTierClaimed = steps - 1;
        Begin("event_tide", points: 3);
        Begin("event_washday", points: 0).Status = ActiveLiveOpsEvent.Statuses.WAITING;
        Assert.Equal((first, toPlay), (EventWindowOpener.First!.Id, EventWindowOpener.ToPlay!.Id));
    }

    [Fact]
    public void A_hunt_needs_one_of_its_hunters_in_the_team()
    {
        user.Progress.MapLeague = 1;
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        game.Driver.Wait(1);
        // The archer is owned but not put into the team, so the fight is still turned down, and
        // the card view has a hunter to scroll to.
        var hunter = new CardInfo { Id = "Archer1", DefinitionId = "Archer1", Level = 1 };
        hunter.SetUnitDefinition(user.Data);
        user.Profile.Cards.OwnedCards[hunter.Id] = hunter;
        var active = Open("event_hunt", points: 0);
        game.Driver.Tap("fightButton");
        game.Driver.Wait(0.5f);
        Assert.Equal(Root.Instance.Text.GetText("STR_EVENT_HUNTER_NO_REQUIRED_HEROES"), game.Stage.Find<MessageView>()!.lblMessage.Text);
        game.Driver.Tap("BtnMessageOk");
        game.Driver.Wait(0.5f);
        Assert.Equal(ObjectNames.MainFrame.Cards, game.Manager.MainFrame!.GetActiveButtonId());

        // The hunter whom he has stands further down.
        Assert.True(game.Stage.Find<CardsContentView>()!.scrollRect.VerticalPosition < 1);
        game.Manager.MainFrame.Return();
        game.Driver.Wait(0.5f);
        (active.Progress, active.RewardTierClaimed) = (10, 0);
        // With 10 points and the first prize claimed the hunt has moved on, and the unchanged team
        // is now let through to the versus window.
        user.Events.FireLiveOpsUpdated();
        game.Driver.Tap("fightButton");
        game.Driver.Wait(0.5f);
        Assert.True(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.VersusWindow));
    }

    [Fact]
    public void From_the_team_the_way_leads_back_to_the_event()
    {
        user.Progress.MapLeague = 1;
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        game.Driver.Wait(1);
        Open("event_bakery", points: 0);
        game.Driver.Tap("fightButton");
        line.Answer<GetEventCandidateRequest>(new GetEventCandidateResponse { Candidate = new UserInfo { Id = "Pip" } });
        game.Driver.Wait(1);
        game.Driver.Tap("BtnTeamManagement");
        game.Driver.Wait(1);
        var window = game.Manager.WindowManager.GetWindow(KXUiConfig.Window.SoloEventWindow)!;
        // The event window stays open behind the team view with only its canvas switched off; the
        // way back switches the canvas on again.
        Assert.False(window.Get<Engine.Graphics.Canvas>()!.Enabled);
        game.Manager.MainFrame!.Return();
        game.Driver.Wait(1);
        Assert.True(window.Get<Engine.Graphics.Canvas>()!.Enabled);
        Assert.True(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.VersusWindow));
    }

    [Fact]
    public void Without_stamina_the_player_is_asked_whether_to_buy_some()
    {
        user.Profile.HardCurrency = 15;
        Open("event_bakery", points: 0, stamina: 0);
        game.Driver.Tap("fightButton");
        game.Driver.Wait(0.5f);
        Assert.Contains("15", game.Stage.Find<QuestionView>()!.lblQuestion.Text, StringComparison.Ordinal);
        game.Driver.Tap("BtnOK");
        game.Driver.Wait(0.5f);
        line.Answer<RefillLiveOpsRestriction>(new EmptyResponse());
    }

    [Fact]
    public void The_deal_of_an_event_is_found_there_until_it_is_bought()
    {
        user.Profile.HardCurrency = 45;
        // The offer costs just what the user owns and names the bakery as its place, which is why
        // the washday, opened first, must not show the button.
        user.Inbox.Messages[3] = new ShopOfferMessage
        {
            Id = 3, Key = "deal", LastsUntil = -1, PriceHard = 45, OfferTypes = { ["Event"] = "event_bakery" }, Reward = new Reward { Soft = 900 },
        };
        Open("event_washday", points: 0);
        Assert.False(game.Stage.Find<EventFoot>()!.limitedOfferBtn.Object.IsActive);
        game.Driver.Tap("backButton");
        game.Driver.Wait(0.5f);
        Open("event_bakery", points: 0);
        game.Driver.Tap("limitedOfferBtn");
        game.Driver.Wait(1);
        game.Driver.Tap("BtnBuy");
        user.Inbox.Messages.Clear();
        line.Answer<BuyOfferRequest>(new BuyOfferResponse { Reward = new Reward { Soft = 900 } });
        game.Driver.Wait(1);
        Assert.False(game.Stage.Find<EventFoot>()!.limitedOfferBtn.Object.IsActive);
    }

    [Fact]
    public void Without_tickets_the_player_sees_when_the_next_one_comes()
    {
        var active = Begin("event_tide", points: 3, stamina: 0);
        // Begin gives the event one hour. A day more keeps it running while the clock is advanced
        // by a whole replenish interval below.
        active.EndTime += (long)TimeSpan.FromDays(1).TotalMilliseconds;
        EventWindowOpener.OpenFromIntroduction(new EventModel(user, active.Id));
        game.Driver.Wait(1);
        var view = game.Stage.Find<LootView>()!;
        Assert.Equal((false, true), (view.BtnLoot.Object.IsActive, view.pnlTickets.IsActive));
        // The "+1" is cut out first, so that a digit found in the text must come from something
        // else, the time left.
        Assert.Matches(@"\d", view.lblTickets.Text.Replace("+1", "", StringComparison.Ordinal));
        // LastStaminaTick was set to the time of Begin, so one interval brings one ticket, shown
        // as 1x on the button.
        game.Time.Advance(TimeSpan.FromMilliseconds(user.Data.LiveOpsEvents[active.Id].StaminaReplenish));
        game.Driver.Wait(2);
        line.Take();
        Assert.Equal((true, false), (view.BtnLoot.Object.IsActive, view.pnlTickets.IsActive));
        Assert.StartsWith("1x", view.lblLoot.Text, StringComparison.Ordinal);
    }

    /// <summary>The purse shows each thing when it is taken, though all of them came with the receipt.</summary>
    [Fact]
    public void The_result_of_an_event_is_taken_one_thing_after_the_other()
    {
        var closed = 0;
        // The two amounts in the tier reward, 250 soft and 20 hard, become two bags, which
        // BtnClaim takes one at a time.
        var message = new EventResultMessage
        {
            Id = 4,
            EventNameTxtId = "STR_EVENT_HUNT_NAME",
            Score = 231,
            LeaderboardPosition = 7,
            TierRewards = [new LiveOpsEventReward { SC = 250, HC = 20 }],
        };
        EventLeaderboardRewardWindow.Open(new(message, () => closed++));
        game.Driver.Wait(0.5f);
        game.Driver.Tap("BtnClaim");
        Assert.Equal([4], line.Answer<DeleteInboxMessagesRequest>(new DeleteInboxMessagesResponse { Reward = new Reward { Soft = 250, Hard = 20 } }).DeleteIds!);
        Assert.Equal((1, 0), (Taken(), closed));
        game.Driver.Tap("BtnClaim");
        // The second tap marks the second bag without another request. The callback has not run
        // yet; it comes when Escape closes the window.
        Assert.Equal((2, 0), (Taken(), closed));
        game.Driver.Press(KeyboardKey.Escape);
        Assert.Equal((1, true), (closed, line.IsEmpty));

        int Taken() => game.Stage.Find<EventFarewellView>()!.Object.AllInChildren<EventPrize>().Count(static bag => bag.Look == EventPrize.Looks.Claimed);
    }

    /// <summary>
    /// Goes straight to the event's window without a tap on the poster. The returned entry is the
    /// very object in the profile, so a test can change it there later.
    /// </summary>
    private ActiveLiveOpsEvent Open(string id, int points, int stamina = 5)
    {
        var active = Begin(id, points, stamina);
        EventWindowOpener.OpenFromIntroduction(new EventModel(user, id));
        game.Driver.Wait(0.5f);
        return active;
    }

    /// <summary>
    /// Replaces an entry with the same id, so the event is in the profile once however often this
    /// is called. Times are milliseconds on the test clock: the end comes after 3 600 000, one
    /// hour, and the grace time ends an hour later. Nothing is claimed, which is -1, and the wait
    /// for new stamina starts now.
    /// </summary>
    private ActiveLiveOpsEvent Begin(string id, int points, int stamina = 5)
    {
        var now = game.Time.GetUtcNow().ToUnixTimeMilliseconds();
        var active = new ActiveLiveOpsEvent
        {
            Id = id,
            Status = ActiveLiveOpsEvent.Statuses.ONGOING,
            Progress = points,
            RewardTierClaimed = -1,
            Stamina = stamina,
            LastStaminaTick = now,
            EndTime = now + 3_600_000,
            GraceEndTime = now + 7_200_000,
        };
        user.Profile.LiveOpsEvents.RemoveAll(running => running.Id == id);
        user.Profile.LiveOpsEvents.Add(active);
        return active;
    }
}
