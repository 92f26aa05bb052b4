/*
 * Feeds server replies, written as JSON, to the session's UserUpdater and checks the profile and
 * the events that come of them. Update deserializes the text with the options for replies and
 * applies it at once. Login attaches handlers that write into the shared events list, so a test
 * that needs a starting state applies it before Login and only later changes are recorded. The
 * clocks of device and server are set an hour apart, which is why expected times have Hour added.
 */
using System.Text.Json;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Frame.Net;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Game.Tests.Net;

public sealed class UserUpdaterTests : IDisposable
{
    /// <summary>
    /// One hour in milliseconds, the unit of the timestamps in the replies: a server time of 5 is
    /// Hour + 5 on this device.
    /// </summary>
    private const long Hour = 3_600_000;

    /// <summary>
    /// The device stands at 01:00 while the constructor tells the session that the server is at
    /// 00:00. Without this gap a timestamp that was never converted would pass unnoticed.
    /// </summary>
    private readonly FakeTimeProvider time = new(DateTimeOffset.UnixEpoch.AddHours(1));
    private readonly ScriptedServer server = new();
    private readonly TestClient client;
    private readonly List<string> events = [];

    public UserUpdaterTests()
    {
        client = new TestClient(new ServerController(new Uri("http://server"), "key"), "", time, server, new MemorySaver());
        Session.Clock.SetServerTime(DateTimeOffset.UnixEpoch);
    }

    private Session Session => client.Session;
    private UserProfile Profile => Session.UserProfile;

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Cards_that_are_new_or_grew_are_announced_and_the_last_that_rose_a_level()
    {
        // The starting state. No handler is attached yet, so these three new cards leave nothing
        // in events.
        Update("""{"units":{"teamIndex":1,"all":[{"typeId":"A","count":2,"level":1,"perks":[]},{"typeId":"B","count":5,"level":1,"perks":[]},{"typeId":"C","count":1,"level":1,"perks":[]}],"teams":[[{"Slot":2,"Id":"A"}]]}}""");
        Login();

        // A goes from 2 to 3 copies and D is new even with a count of 0, so both are added. B
        // falls from 5 to 1 and C stays the same, so neither is. A and B both reach level 2, but
        // only B, the later in the list, is announced as levelled.
        Update("""{"units":{"teamIndex":0,"all":[{"typeId":"A","count":3,"level":2,"perks":["p"]},{"typeId":"B","count":1,"level":2,"perks":[]},{"typeId":"C","count":1,"level":1,"perks":[]},{"typeId":"D","count":0,"level":1,"perks":[]}],"teams":[[{"Slot":2,"Id":"A"}]]}}""");

        Assert.Equal(["added A,D", "levelled B"], events);
        // The reply holds a single team, and the list is filled up to MaxTeams.
        Assert.Equal(CardTeams.MaxTeams, Profile.Cards.Teams.Count);
        Assert.Equal("A", Profile.Cards.Teams[0][2]);
    }

    [Fact]
    public void Cards_and_quests_of_a_world_that_is_not_here_yet_are_left_out()
    {
        Session.Data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);
        // One card and one quest that the loaded content defines, to stand beside "Tomorrow",
        // which must be dropped from the cards, the team, the quest progress and the claimed list.
        var (card, quest) = (Session.Data.Units.Keys.First(), Session.Data.Quests.Keys.First());

        // Three dollar signs make three braces the mark of an inserted value, so the single and
        // double braces of the JSON stay plain text.
        Update($$$"""
            {"units":{"teamIndex":0,"all":[{"typeId":"{{{card}}}","count":1,"level":1,"perks":[]},{"typeId":"Tomorrow","count":1,"level":1,"perks":[]}],"teams":[[{"Slot":0,"Id":"{{{card}}}"},{"Slot":1,"Id":"Tomorrow"}]]},
             "questprogress":{"progress":[{"questId":"{{{quest}}}","progress":[1]},{"questId":"Tomorrow","progress":[1]}],"claimed":["Tomorrow"],"regeneration":{"Daily":0,"Weekly":1}},
             "progress":{"minionsKilled":0,"pveMissionsWon":0,"pvpMissionsWon":0,"records":[],"mapLeague":2}}
            """);

        Assert.Equal([card], Profile.Cards.OwnedCards.Keys);
        Assert.Equal([card], Profile.Cards.GetAsTeam(0).OfType<CardInfo>().Select(owned => owned.Definition.Id));
        Assert.Equal(quest, Assert.Single(Profile.QuestProgress!.Progress).Id);
        // The claimed list held only "Tomorrow" and ends up empty. The weekly time of 1 becomes
        // Hour + 1.
        Assert.Equal((0, Hour + 1), (Profile.QuestProgress.Claimed.Count, Profile.QuestProgress.WeeklyRegenerationTimestamp));
        // The reply lists no missions. A mapLeague of 2 means that those of league 1 are complete.
        Assert.Equal(Session.Data.Missions.Values.Where(mission => mission.League == 1).Select(mission => mission.Id).Order(), Profile.Progress.CompletedMissions.Order());
    }

    [Fact]
    public void A_reply_that_contradicts_itself_changes_nothing()
    {
        Update("""{"property":{"hard":1,"soft":2,"consumedAds":0,"adWatchesAvailable":0,"promoCodes":[],"unlockedOstrelGear":[]}}""");

        // Card A is listed twice, which throws. The currencies in the same reply are valid and
        // come first, yet they must stay at 1 and 2, so nothing may be written to the profile
        // before the whole reply has been accepted.
        Assert.ThrowsAny<ArgumentException>(() => Update("""
            {"property":{"hard":9,"soft":9,"consumedAds":0,"adWatchesAvailable":0,"promoCodes":[],"unlockedOstrelGear":[]},
             "units":{"teamIndex":0,"all":[{"typeId":"A","count":1,"level":1,"perks":[]},{"typeId":"A","count":1,"level":1,"perks":[]}],"teams":[]}}
            """));

        Assert.Equal((1, 2), (Profile.HardCurrency, Profile.SoftCurrency));
    }

    [Fact]
    public void Chests_stay_when_they_are_not_mentioned()
    {
        const string property = "\"hard\":0,\"soft\":0,\"consumedAds\":0,\"adWatchesAvailable\":0,\"promoCodes\":[],\"unlockedOstrelGear\":[]";
        Update("{\"property\":{" + property + ",\"chestSlots\":[{\"slotId\":1,\"chestId\":\"Gold\",\"status\":1,\"startTime\":5,\"readyTime\":10,\"receivedTime\":0,\"adWatchesAvailable\":2}]}}");
        Login();

        // A missing chestSlots keeps the slot from before, whereas the empty list further down
        // removes it. The two must not be treated alike.
        Update("{\"property\":{" + property + "}}");
        var slot = Assert.Single(Profile.ChestSlots);
        Assert.Equal((ChestSlot.Status.Unlocking, Hour + 5, Hour + 10, Hour), (slot.ChestStatus, slot.UnlockingFrom, slot.AvailableFrom, slot.ReceivedAt));
        // The amounts are 0 before and after, so a currency event follows even when they are
        // unchanged.
        Assert.Equal(["currency"], events);

        Update("{\"property\":{" + property + ",\"chestSlots\":[]}}");
        Assert.Empty(Profile.ChestSlots);
    }

    [Fact]
    public void Every_time_is_that_of_this_device()
    {
        Update("""{"analyticsdata":{"lastSessionStartTimestamp":7,"sessionNumber":1,"totalTimeInGameInPreviousSessions":0,"pvpMatchesPlayed":0,"pveMatchesPlayed":0,"paymentCount":0}}""");
        // These two times arrive in the match profile, the second argument. The sections are empty
        // here and leave the analytics data of the previous update in place.
        Session.UserUpdater.UpdateFrom(new(), new MatchProfile { NextRequestDonateTimestamp = 5, DailyDonateTimestamp = 6 });

        Assert.Equal((Hour + 5, Hour + 6, Hour + 7), (Profile.NextClanCardRequestTimeStamp, Profile.DailyDonationTimestamp, Profile.AnalyticsData!.LastSessionStartTimestamp));
    }

    [Fact]
    public void Levels_are_celebrated_once_the_player_is_known()
    {
        Login();

        // Level 3 arrives together with the nick and the id and raises no level event; only the
        // step to 4 does. The experience of 5 is in both replies but is announced once.
        Update("""{"info":{"level":3,"xp":5,"nick":"Wick","id":"P1","timedLocks":[{"effectType":"gems","lastsUntil":"1970-01-01T02:00:00Z","startedAt":"1970-01-01T00:00:00Z","counter":2}]}}""");
        Update("""{"info":{"level":4,"xp":5}}""");

        Assert.Equal(["xp 5", "level 4"], events);
        Assert.Empty(Profile.TimedLocks);
    }

    [Fact]
    public void Of_two_boosters_the_one_ending_first_counts_and_unknown_events_are_passed_over()
    {
        // The booster types differ only in case and count as one. The end time of 50 beats 100,
        // and of the two that end at 50 the first listed wins, which gives the coefficient 3.
        // Event a, with its lower-case status and no phases, is skipped.
        Update("""
            {"liveopsevents":{
              "assignedBoosters":[{"boosterType":"Trophies","endTime":100,"boosterCoef":2},{"boosterType":"TROPHIES","endTime":50,"boosterCoef":3},{"boosterType":"TROPHIES","endTime":50,"boosterCoef":4}],
              "activeEvents":[
                {"id":"a","status":"ongoing","points":0,"rewardTierClaimed":0,"stamina":0,"lastStaminaTick":0},
                {"id":"b","status":"ONGOING","points":7,"rewardTierClaimed":0,"stamina":0,"lastStaminaTick":0,"phases":[{"unlocksAt":3,"pointsLimit":300},{"unlocksAt":1,"pointsLimit":100}]}]}}
            """);

        var booster = Assert.Single(Profile.LiveOpsBoosters).Value;
        Assert.Equal((3f, Hour + 50), (booster.BoosterCoef, booster.EndTime));
        var active = Assert.Single(Profile.LiveOpsEvents);
        // Event b has no start time in the reply, which counts as server time 0 and so becomes
        // Hour here.
        Assert.Equal(("b", 7, Hour), (active.Id, active.Progress, active.StartTime));
        // The reply lists the later phase first, and the profile has them in rising order.
        Assert.Equal([100, 300], active.Phases.Select(phase => phase.PointLimit));
    }

    [Fact]
    public void Something_new_to_wear_changes_the_prizes_of_events()
    {
        Login();
        // Each round announces the currency. Prizes follow in the first round, although the
        // wardrobe is empty, and in the third, which brings the hat. The second repeats the empty
        // wardrobe and changes nothing.
        foreach (var wardrobe in (string[])["", "", "\"hat\""])
            Update("{\"property\":{\"hard\":0,\"soft\":0,\"consumedAds\":0,\"adWatchesAvailable\":0,\"promoCodes\":[],\"unlockedOstrelGear\":[" + wardrobe + "]}}");
        Assert.Equal(["currency", "prizes", "currency", "currency", "prizes"], events);
    }

    [Fact]
    public void Only_the_services_that_are_named_have_the_consent()
    {
        // Before the server has said anything the answer depends on the service. Once a list has
        // arrived it alone decides, so appsflyer, which it does not name, goes from true to false.
        Assert.Equal((false, true), (Session.Consent.Has("onesignal"), Session.Consent.Has("appsflyer")));

        Update("""{"privacypolicy":{"services":{"facebook":true}}}""");

        Assert.Equal((true, false), (Session.Consent.Has("facebook"), Session.Consent.Has("appsflyer")));
    }

    private void Update(string sections) =>
        Session.UserUpdater.UpdateFrom(JsonSerializer.Deserialize<ProfileSections>(sections, Wire.Replies)!, null);

    /// <summary>
    /// Call this after the update that sets the starting state, because whatever happens earlier is
    /// not recorded. The handlers write in the order in which the events are raised, and the tests
    /// compare that order too.
    /// </summary>
    private void Login()
    {
        Session.User = new User(Profile, null!, new NetActions(Session.Queue, client.Saver), client.Experimentation, () => { });
        var happened = Session.User.Events;
        happened.OnUnitsAdded += ids => events.Add("added " + string.Join(',', ids));
        happened.OnUnitLeveledUp += id => events.Add("levelled " + id);
        happened.OnLeveledUp += level => events.Add("level " + level);
        happened.OnXpChanged += xp => events.Add("xp " + xp);
        happened.OnCurrencyChanged += () => events.Add("currency");
        happened.OnLiveOpsUpdated += () => events.Add("prizes");
    }
}
