/*
 * Tests the home screen: a strip of cards for arena, chapters and events, with boosters beside it,
 * and the signs that show events elsewhere. A test sets the player's progress and events, calls
 * Open to boot the UI with the landing screen switched on, and looks at the strip and the card in
 * its middle. What should be there from the start has to be set before Open. Later changes reach
 * the screen through user.Events, or are noticed by the cards themselves as time passes.
 */
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Home;
using Ostrel.Game.Ui.Home.Boosters;
using Ostrel.Game.Ui.Home.Landing;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class LandingTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly User user = TestPlayer.Create(null!);

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// With none finished, chapter 1 follows the arena. With one finished, 1 moves to the end and 2
    /// is in the middle. With all five finished they stand in their usual order again, and the
    /// arena, where the player has 7 trophies, is in the middle.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "arena 1 2 3 4 5", "BtnLanding_1")]
    [InlineData(1, 0, "arena 2 3 4 5 1", "BtnLanding_2")]
    [InlineData(5, 7, "arena 1 2 3 4 5", "BtnLanding_arena")]
    public void The_chapter_that_is_played_comes_first_and_the_finished_ones_last(int finished, int trophies, string order, string middle)
    {
        user.Progress.LeaguesFinished = finished;
        // There are five chapters, so with all of them finished the map stays at 5 instead of
        // going to 6.
        user.Progress.MapLeague = Math.Min(finished + 1, 5);
        user.Trophies[Globals.FIRST_ARENA] = trophies;
        var home = Open();
        // Cuts off the common beginning of the names, so "BtnLanding_arena" becomes "arena".
        Assert.Equal(order, string.Join(' ', home.View.strip.Children.Select(static card => card.Name["BtnLanding_".Length..])));
        Assert.Equal(middle, home.View.scrollRect.Current!.Name);
        // Right must leave the card and Left return to it; each wait gives the strip time to come
        // to rest.
        ui.Driver.Press(KeyboardKey.Right);
        ui.Driver.Wait(1);
        Assert.NotEqual(middle, home.View.scrollRect.Current!.Name);
        ui.Driver.Press(KeyboardKey.Left);
        ui.Driver.Wait(1);
        Assert.Equal(middle, home.View.scrollRect.Current!.Name);
    }

    [Fact]
    public void Behind_the_last_finished_chapter_the_way_leads_on_to_the_next()
    {
        (user.Progress.LeaguesFinished, user.Progress.MapLeague) = (4, 5);
        var home = Open();
        // Finished chapters go to the end of the strip, so chapter 5 stands before chapter 4
        // there. Button and right key have to follow the chapters and not the strip.
        home.View.scrollRect.CenterToItem(home.GetLeagueItem(4)!.Object, instant: true);
        ui.Driver.Wait(0.2f);
        Assert.Equal((true, home.GetLeagueItem(5)!.caption.Text), (home.View.BtnNext.Object.IsActive, home.View.lblWayOn.Text));
        ui.Driver.Press(KeyboardKey.Right);
        ui.Driver.Wait(1);
        Assert.Equal("BtnLanding_5", home.View.scrollRect.Current!.Name);
    }

    [Fact]
    public void An_event_that_begins_while_the_player_looks_on_takes_its_place()
    {
        var home = Open();
        var now = ui.Time.GetUtcNow().ToUnixTimeMilliseconds();
        // Ends in 5 seconds but has a grace time of 90, so that the test can look at it between
        // the two.
        var active = new ActiveLiveOpsEvent { Id = "event_tide", Status = ActiveLiveOpsEvent.Statuses.ONGOING, Progress = 3, RewardTierClaimed = -1, EndTime = now + 5_000, GraceEndTime = now + 90_000 };
        user.Profile.LiveOpsEvents.Add(active);
        // The event came after Open, so its card appears only through this signal.
        user.Events.FireLiveOpsUpdated();
        var card = Assert.Single(home.View.strip.AllInChildren<LandingEventItem>());

        // What was drawn there is taken already.
        Assert.Equal((Text("STR_GO_ON"), false), (Action(), card.alert.ActiveSelf));
        // Six seconds on, the event is past its end but within its grace time. The card stays and
        // changes its button and subtitle.
        ui.Time.Advance(TimeSpan.FromSeconds(6));
        ui.Driver.Wait(2);
        Assert.Equal((Text("STR_LOOK"), Text("STR_EVENT_ENDED")), (Action(), card.subtitleText.Text));

        string Action() => card.mainButton.InChildren<Label>(includeInactive: true)!.Text;
        static string Text(string key) => Root.Instance.Text.GetText(key);
    }

    [Fact]
    public void A_finished_chapter_is_celebrated_once_and_leads_into_the_next()
    {
        (user.Progress.LeaguesFinished, user.Progress.MapLeague) = (1, 2);
        user.Progress.CompletedMissions = [.. user.Data.Missions.Keys.Where(static mission => mission.StartsWith("l01", StringComparison.Ordinal))];
        // 0 says that no chapter has been celebrated yet. One is finished, so a celebration is due
        // when the home screen opens.
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.LastAnimFinshedChapter, 0);
        ui.Manager.OnBootFinished(user);
        ui.Manager.DoPostInit();
        // The map is loaded first, because the end of the celebration is checked on it: it must
        // show the first region of chapter 2.
        ui.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        ui.Driver.Wait(0.2f);
        var home = Open();
        Assert.True(home.IsPlayingChapterUnlock);
        Assert.Equal("BtnLanding_1", home.View.scrollRect.Current!.Name);
        // Long enough for the whole celebration to run out.
        ui.Driver.Wait(12);
        Assert.False(home.IsPlayingChapterUnlock);
        Assert.StartsWith("l02_t01", ui.Stage.Find<IMap>()!.RegionController!.GetMissions()[0].Id, StringComparison.Ordinal);

        // Opening the screen again must not repeat the celebration, and now begins at chapter 2.
        ui.Manager.MainFrame!.OpenContent("LandingContent");
        ui.Driver.Wait(0.5f);
        Assert.False(home.IsPlayingChapterUnlock);
        Assert.Equal("BtnLanding_2", home.View.scrollRect.Current!.Name);
    }

    [Fact]
    public void After_the_last_chapter_the_way_on_is_in_the_middle()
    {
        (user.Progress.LeaguesFinished, user.Progress.MapLeague) = (5, 5);
        // Four were celebrated and five are finished, so the fifth is due. With no chapter after
        // it, the strip moves on to the arena.
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.LastAnimFinshedChapter, 4);
        var home = Open();
        Assert.Equal("BtnLanding_5", home.View.scrollRect.Current!.Name);
        ui.Driver.Wait(4);
        Assert.Equal(("BtnLanding_arena", false), (home.View.scrollRect.Current!.Name, home.IsPlayingChapterUnlock));
    }

    [Fact]
    public void Neither_a_new_start_nor_another_language_makes_drags_longer_elsewhere()
    {
        // Taken before the home screen opens, which sets a threshold of its own while it is shown.
        var usual = ui.Manager.GetPixelDragThreshold();
        var home = Open();
        Assert.NotEqual(usual, ui.Manager.GetPixelDragThreshold());

        // Nobody closes what was open when the game began anew.
        home.Load();
        home.Open();
        ui.Manager.MainFrame!.OpenContent("ShopContent");
        ui.Driver.Wait(0.5f);
        home.LanguageChanged("English");
        ui.Driver.Wait(0.2f);
        Assert.Equal(usual, ui.Manager.GetPixelDragThreshold());
    }

    [Fact]
    public void A_locked_chapter_names_the_one_before_it()
    {
        var home = Open();
        // Brings card 3 to the middle at once, so that the tap can reach it. The message then has
        // to name chapter 2, which comes first.
        home.View.scrollRect.CenterToItem(home.GetLeagueItem(3)!.Object, instant: true);
        ui.Driver.Step();
        ui.Driver.Tap("BtnLanding_3");
        ui.Driver.Wait(0.5f);
        Assert.Contains(home.GetLeagueItem(2)!.Model.Name, ui.Stage.Find<MessageView>()!.lblMessage.Text, StringComparison.Ordinal);

        // A click beside it will do.
        ui.Driver.Pointer = new(20, 20);
        ui.Driver.Click();
        ui.Driver.Wait(0.5f);
        Assert.Null(ui.Stage.Find<MessageView>());
    }

    [Fact]
    public void An_event_has_its_card_until_it_is_over()
    {
        var now = ui.Time.GetUtcNow().ToUnixTimeMilliseconds();
        // One id comes from the game's own data and gets the card. The other event, "unknown", has
        // no such source, and the screen must open all the same.
        var id = user.Data.LiveOpsEvents.Keys.First();
        user.Profile.LiveOpsEvents.Add(new ActiveLiveOpsEvent { Id = id, Status = ActiveLiveOpsEvent.Statuses.READY, EndTime = now + 3_600_000 });
        user.Profile.LiveOpsEvents.Add(new ActiveLiveOpsEvent { Id = "unknown", Status = ActiveLiveOpsEvent.Statuses.READY });
        var home = Open();
        var card = Assert.IsType<LandingEventItem>(home.View.strip.Children[0].Get<LandingItem>());
        Assert.Equal(id, card.Id);
        // 3,600,000 ms are one hour.
        Assert.Contains("1h", card.subtitleText.Text, StringComparison.Ordinal);

        // It calls for nobody whom it would send away.
        foreach (var isFarEnough in (bool[])[false, true])
        {
            user.Progress.CompletedMissions = isFarEnough ? [.. user.Data.Globals.EventsLockedLevelOrMission.Missions] : [];
            // No signal tells of the missions, so the card has to notice by itself, within about a
            // second. Until then it keeps its padlock and calls nobody.
            ui.Driver.Wait(1.1f);
            Assert.Equal((!isFarEnough, isFarEnough), (card.padlock.ActiveSelf, card.alert.ActiveSelf));
        }

        // Nobody has joined who has only looked at the poster.
        home.View.scrollRect.CenterToItem(card.Object, instant: true);
        ui.Driver.Tap(card.mainButton.Name);
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap("closeButton");
        ui.Driver.Wait(1.5f);
        Assert.True(card.alert.ActiveSelf);
        // The first event in the list is the one with the card. Its status is changed without a
        // signal, so again only time lets the card see it.
        var joined = user.Profile.LiveOpsEvents[0];
        (joined.Status, joined.RewardTierClaimed) = (ActiveLiveOpsEvent.Statuses.ONGOING, -1);
        ui.Driver.Wait(1.1f);
        Assert.False(card.alert.ActiveSelf);

        // It is counted down while a battle hides it, too.
        ui.Manager.HideMainFrame();
        // An hour less thirty minutes leaves 30m at most, and 29m if a little more has passed;
        // either will do.
        ui.Time.Advance(TimeSpan.FromMinutes(30));
        ui.Driver.Wait(1.5f);
        Assert.Matches("(29|30)m", card.subtitleText.Text);

        user.Profile.LiveOpsEvents.Clear();
        user.Events.FireLiveOpsUpdated();
        ui.Driver.Step();
        Assert.True(card.IsDestroyed);
        // The card is destroyed by now, and a refresh has to get along without it.
        home.Refresh();
    }

    [Fact]
    public void The_sign_beside_the_chapters_calls_until_the_player_has_joined()
    {
        var end = ui.Time.GetUtcNow().AddHours(1).ToUnixTimeMilliseconds();
        var active = new ActiveLiveOpsEvent { Id = "event_bakery", Status = ActiveLiveOpsEvent.Statuses.READY, RewardTierClaimed = -1, EndTime = end, GraceEndTime = end };
        user.Profile.LiveOpsEvents.Add(active);
        Open();
        var sign = ui.Stage.Find<LiveOpsEventBtn>()!;
        // The event is ready, but without the missions the sign keeps its default icon and does
        // not call.
        Assert.Equal((sign.DefaultIcon, false), (sign.icon.Sprite, sign.alert.ActiveSelf));

        user.Progress.CompletedMissions = [.. user.Data.Globals.EventsLockedLevelOrMission.Missions];
        // The missions were set silently; this signal makes the sign look again, and it has to
        // change at once, without a step of the game.
        user.Events.FireXpChanged(1);
        Assert.NotEqual(sign.DefaultIcon, sign.icon.Sprite);
        Assert.True(sign.alert.ActiveSelf);

        // A look at the poster is not enough.
        ui.Driver.Tap(sign.Object.Name);
        ui.Driver.Wait(1);
        ui.Driver.Tap("closeButton");
        ui.Driver.Wait(1);
        Assert.True(sign.alert.ActiveSelf);

        // ONGOING is the state of a player who has joined, and it ends the call that looking at
        // the poster left standing.
        active.Status = ActiveLiveOpsEvent.Statuses.ONGOING;
        user.Events.FireLiveOpsUpdated();
        Assert.False(sign.alert.ActiveSelf);
    }

    [Fact]
    public void Without_a_home_screen_the_events_stand_beside_the_map()
    {
        var end = ui.Time.GetUtcNow().AddHours(1).ToUnixTimeMilliseconds();
        // Open is not called here, so the landing screen is not switched on and the events go to
        // the column beside the map.
        foreach (var id in user.Data.LiveOpsEvents.Keys.Take(2))
            user.Profile.LiveOpsEvents.Add(new ActiveLiveOpsEvent { Id = id, Status = ActiveLiveOpsEvent.Statuses.READY, EndTime = end, GraceEndTime = end });
        ui.Manager.OnBootFinished(user);
        ui.Manager.DoPostInit();
        ui.Manager.MainFrame!.OpenContent("PveContent");
        ui.Driver.Step();
        var column = ui.Stage.Find<MapNotifController>()!.Object;
        Assert.Equal(2, column.Children.Count(static item => item.ActiveSelf));
        user.Profile.LiveOpsEvents.RemoveAt(0);
        user.Events.FireLiveOpsUpdated();
        // Counts active items only, since one without an event may be hidden and still be a child
        // of the column.
        Assert.Single(column.Children, static item => item.ActiveSelf);
    }

    [Fact]
    public void Each_booster_shows_its_time_until_it_is_over()
    {
        // One second behind the clock, so the five minutes have 4:59 left and the countdown starts
        // with 4 after the waits. DropBoost ended two seconds ago and gets no item, nor does
        // cardOfferRefresh, though it still runs.
        var now = ui.Time.GetUtcNow().UtcDateTime.AddSeconds(-1);
        user.Profile.TimedEffects =
        [
            new TimedUserEffect { EffectType = "XPBoost", LastsUntil = now.AddMinutes(5) },
            new TimedUserEffect { EffectType = "DropBoost", LastsUntil = now.AddSeconds(-1) },
            new TimedUserEffect { EffectType = "cardOfferRefresh", LastsUntil = now.AddMinutes(5) },
        ];
        var row = Open().View.boosters.Object;
        ui.Driver.Wait(1.2f);
        var item = Assert.Single(row.Children).Get<BoosterItemController>()!;
        Assert.StartsWith("4", item.lblCountdown.Text, StringComparison.Ordinal);

        // A booster of a type already shown renews its item instead of adding another. Two hours
        // less a moment start with 1.
        row.Get<BoostersController>()!.AddBooster(new TimedUserEffect { EffectType = "XPBoost", LastsUntil = now.AddHours(2) });
        ui.Driver.Wait(1.2f);
        Assert.Same(item, Assert.Single(row.Children).Get<BoosterItemController>());
        Assert.StartsWith("1", item.lblCountdown.Text, StringComparison.Ordinal);
    }

    /// <summary>
    /// Boots the UI and returns the home screen after half a second. A chapter that the test has
    /// set is kept; otherwise it is raised to 1. The experiment is set before the boot, so that the
    /// landing screen is on from the beginning. It may also be called when the UI has booted
    /// already, as the celebration test does.
    /// </summary>
    private LandingController Open()
    {
        user.Progress.MapLeague = Math.Max(user.Progress.MapLeague, 1);
        user.Progress.MapRegion = 1;
        Root.Instance.Experimentation.Data = new() { [Experimentation.LandingScreen] = true };
        ui.Manager.OnBootFinished(user);
        ui.Manager.DoPostInit();
        ui.Manager.MainFrame!.OpenContent("LandingContent");
        ui.Driver.Wait(0.5f);
        return ui.Manager.MainFrame.MiddleContent<LandingController>()!;
    }
}
