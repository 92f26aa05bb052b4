/*
 * Runs the game's own client against a real test server, so that requests, replies and the
 * client's model of the player are checked together. Each test gets its own server and client,
 * which share one clock; the tests move it to let chests, battles and days pass. Ask turns the
 * client's callbacks into plain return values, and Win, WinInArena and PlayEvent build on it to
 * play whole battles. The tests read their results from User, and two of them end by comparing
 * that user with the server's ledger.
 */
using Ostrel.Frame.Net;
using Ostrel.Game.Tests.Net;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>The game's own client, with the whole way through requests, replies and the player's model.</summary>
public sealed class ClientTests : IAsyncLifetime
{
    /// <summary>
    /// Both fields are filled by InitializeAsync, which xUnit calls before each test on a new
    /// instance of the class. Nothing is carried over from one test to another.
    /// </summary>
    private TestServer server = null!;
    private TestClient client = null!;

    /// <summary>
    /// Asked from the session at each use and not kept, so that a check after a reply sees the
    /// session's present user.
    /// </summary>
    private User User => client.Session.User!;
    private INetActions Actions => User.Actions;

    public async ValueTask InitializeAsync()
    {
        server = await TestServer.StartAsync();
        // The client needs the address and key of a running server, so the server comes first. It
        // also takes the server's clock; with a clock of its own, waiting times would end at
        // different moments on the two sides.
        client = new TestClient(new ServerController(server.Address, server.Key), Path.Combine(server.Folder, "device"), server.Clock);
        client.Boot();
    }

    public async ValueTask DisposeAsync()
    {
        // The client goes first, since it still talks to the server and keeps its files in the
        // server's folder.
        client.Dispose();
        await server.DisposeAsync();
    }

    [Fact]
    public void A_first_day()
    {
        Assert.Equal(6, User.GetTeam(0).Count(card => card is not null));
        Ask<UpdateUserAvatarResponse>(done => Actions.UpdateUserAvatar("Wick", User.Customization.SpriteOptions, Globals.OstrelFemale, done));
        // The same name is looked for later in the ranking and among the clan's members.
        Assert.Equal("Wick", User.Name);

        // The first region of the map.
        foreach (var mission in User.Data.Missions.Values.Where(mission => mission is { League: 1, Tier: 1 }).OrderBy(mission => mission.Order))
            Win(mission);
        // Winning the last mission of tier 1 must move the map on without a further request.
        Assert.Equal(2, User.Progress.MapRegion);
        Assert.True(User.Level > 1);

        // A card rises and joins the deck.
        var card = User.Cards.Values.First(card => card.Count >= card.CopiesRequired && User.CanPay(new Cost { Soft = card.NextLevelUpCost }));
        // Kept as a number, since the card is looked up again after the request and compared with
        // it.
        var level = card.Level;
        Assert.True(Ask<LevelUpUnitResponse>(done => Actions.LevelUpUnit(card.Id, done)).XpGained > 0);
        Assert.Equal(level + 1, User.Cards[card.Id].Level);
        // A card outside the first deck takes the sixth place there. The deck is sent as ids, with
        // empty lists for the other two.
        var fresh = User.Cards.Keys.First(id => !User.Teams.IsCardInParty(id, 0));
        var deck = User.GetTeam(0).Select(card => card?.Id).ToList();
        deck[5] = fresh;
        Ask<EmptyResponse>(done => Actions.UpdateTeam([deck, [], []], 0, done));
        Assert.Equal(fresh, User.GetTeam(0)[5]!.Id);

        // Arena: a chest in a slot, opened after its time.
        for (var i = 0; i < 3; i++)
            WinInArena();
        Assert.True(User.Trophies[User.MainArena] > 0);
        // Three victories fill three slots in order, starting at 0. The steps below rely on these
        // numbers.
        Assert.Equal([0, 1, 2], User.ChestSlots.Select(slot => slot.SlotId));
        Ask<StartUnlockingChestResponse>(done => Actions.StartUnlockingChest(0, done));
        // The hour is for the chest in slot 0, whose unlocking has begun. The one in slot 1 was
        // never started and is opened at once with "true", which leaves one of the three.
        server.Clock.Advance(TimeSpan.FromHours(1));
        Assert.True(Ask<OpenChestResponse>(done => Actions.OpenChest(0, false, done)).Reward.HasReward);
        Assert.True(Ask<OpenChestResponse>(done => Actions.OpenChest(1, true, done)).Reward.HasReward);
        Assert.Single(User.ChestSlots);
        Assert.Contains(Ask<GetLeaderboardResponse>(done => Actions.GetLeaderboard(LeaderboardTypes.Cohort, User.MainArena, done)).Records, row => row.Nick == "Wick");

        // Quests and the shop's free things.
        var quest = User.QuestProgress.Progress.First(quest => quest.Id == "Main_First");
        Assert.True(Ask<ClaimQuestRewardResponse>(done => Actions.ClaimQuestReward(quest.Id, done)).Reward.HasReward);
        Assert.Contains("Main_First", User.QuestProgress.Claimed);
        Assert.Single(Ask<BuyShopChestResponse>(done => Actions.BuyShopChest(User.Data.Globals.FreeChestId, 1, "ChestShop", done)).Rewards);
        var coins = User.SoftCurrency;
        // The amount is taken from the shop's own list and sent back in the request, so the test
        // holds for whatever number the shop gives away.
        var free = User.Data.StoreItems["CoinShop"].Find(item => item.Value == User.Data.Globals.FreeCoinsId)!;
        Ask<EmptyResponse>(done => Actions.BuyCoins(free.Amount, done));
        Assert.Equal(coins + free.Amount, User.SoftCurrency);
        Ask<EmptyResponse>(done => Actions.ClaimFreeGems("FreeHCBundle", "Android", done));
        Ask<EmptyResponse>(done => Actions.BuyCardsOffer(User.Offers.CardOffers[0].PrototypeId, 0, done));

        // A letter with a gift, and a clan with others in it.
        var letter = User.Inbox.Messages.Values.First(message => message.Reward is not null);
        // Deleting a letter also hands over its gift, which comes back in the reply.
        Assert.True(Ask<DeleteInboxMessagesResponse>(done => Actions.DeleteInboxMessages([letter.Id], done)).Reward.HasReward);
        var clan = Ask<GetSuggestedClansResponse>(Actions.GetSuggestedClans).Clans[0];
        Assert.Equal("ok", Ask<JoinClanResponse>(done => Actions.JoinClan(clan.Key!, "", done)).JoinResult);
        Assert.Equal(clan.Key, User.ClanKey);
        Assert.Contains(Ask<GetClanInfoResponse>(done => Actions.GetClanInfo(clan.Key!, done)).Clan!.Members, member => member.Name == "Wick");
        Ask<EmptyResponse>(done => Actions.SendClanChatMessage("Hello!", done));
        Assert.Contains(Ask<GetClanChatResponse>(Actions.GetClanChat).Messages, message => message.Type == ClanChatMessage.PlainText);

        Assert.Empty(client.Errors);
        // Stands at the end so that all the income and spending above is part of the comparison.
        server.CheckLedger(User);
    }

    [Fact]
    public void Fought_battles_are_judged_as_they_ended()
    {
        // Counts victories, because a test in which the first battle was lost would show nothing
        // about rewards.
        var won = 0;
        foreach (var mission in User.Data.Missions.Values.Where(mission => mission is { League: 1, Tier: 1 }).OrderBy(mission => mission.Order))
        {
            var isPvp = mission.MissionType == MissionTypes.MapPvp;
            // A duel needs an opponent from the server before it starts; a scripted mission brings
            // its own enemy.
            var candidate = isPvp ? Ask<GetPvpCandidateResponse>(done => Actions.GetPvpCandidate("Map", false, mission.Id, true, false, done)).Candidate : null;
            var start = Ask<StartMissionResponse>(done => Actions.StartMission(mission.Id, !isPvp, 0, done));

            // Seeded with the mission's place in its tier, so each mission has its own fixed row
            // of random numbers.
            var rng = new BattleRandom(mission.Order);
            var settings = User.Data.Utils.SelectBattleSettings(new BattleRequest(isPvp ? BattleModes.Pvp : BattleModes.Pve, isPvp ? "Map" : "", mission.Id));
            var config = new BattleConfig(User, settings) { AutoPlay = true };
            // Both kinds of battle take the setup from the server's reply to the start, so that
            // the fight runs under the conditions the server has given out.
            if (isPvp)
                config.InitPvpBattle("Map", User.GetTeam(0), candidate!, false, true, mission, start.EnvSetup, rng);
            else
                config.InitScriptedBattle(User.GetTeam(0), mission, start.EnvSetup, rng);
            var battle = BattleECSFactory.Create(config, new NullBattleFactory(), isPvp ? BattleModes.Pvp : BattleModes.Pve, rng);
            battle.InitEntities(config, User.Data, rng, flipSides: false);
            // Nobody watches, so the battle runs in steps of fixed length as fast as it can until
            // it is over.
            while (!battle.GameOver)
                battle.Update(BattleLogic.FRAME_LIMIT_MS);

            // The server compares the length of a record with the time since the start. Without
            // this step an honest victory would look longer than the time there was and win
            // nothing.
            server.Clock.Advance(TimeSpan.FromMilliseconds(battle.PlayTime));
            var finish = Ask<FinishMissionResponse>(done => Actions.FinishMission(battle.Recording.BattleId, !isPvp, battle.Recording.Record, done));
            // The reward must be there exactly when the battle's own recording says that the
            // player has won.
            Assert.Equal(battle.Recording.IsPlayerVictory, finish.Reward is not null);
            // After a defeat the next mission stays closed, so going on would only lead to a
            // refusal.
            if (finish.Reward is null)
                break;
            won++;
        }
        Assert.True(won > 0);
    }

    [Fact]
    public void A_week_adds_up_to_the_last_coin()
    {
        foreach (var mission in User.Data.Missions.Values.Where(mission => mission is { League: 1, Tier: <= 2 }).OrderBy(mission => (mission.Tier, mission.Order)))
            Win(mission);
        // A set, because an event that runs for several days would otherwise be counted on each of
        // them.
        var events = new HashSet<string>();
        var daily = 0;
        for (var day = 1; day <= 7; day++)
        {
            server.Clock.Advance(TimeSpan.FromDays(1));
            // The client must hear of the new day before it can see new events, quests and free
            // things.
            Ask<EmptyResponse>(Actions.Refresh);
            // Copied to a list, since each opening changes the slots. Chests that are not ready
            // are opened early, which makes room for the three victories below.
            foreach (var slot in User.ChestSlots.ToList())
                Ask<OpenChestResponse>(done => Actions.OpenChest(slot.SlotId, slot.ChestStatus != ChestSlot.Status.Ready, done));
            for (var i = 0; i < 3; i++)
                WinInArena();
            Ask<StartUnlockingChestResponse>(done => Actions.StartUnlockingChest(0, done));
            Ask<BuyShopChestResponse>(done => Actions.BuyShopChest(User.Data.Globals.FreeChestId, 1, "ChestShop", done));
            Ask<EmptyResponse>(done => Actions.ClaimFreeGems("FreeHCBundle", "Android", done));

            // Also a copy, because playing an event changes the list. Only events that can be
            // entered or are under way are played.
            foreach (var running in User.Profile.LiveOpsEvents.Where(running => running.Status is ActiveLiveOpsEvent.Statuses.READY or ActiveLiveOpsEvent.Statuses.ONGOING).ToList())
            {
                events.Add(running.Id);
                PlayEvent(running.Id);
            }
            // The list is made before any coins are spent, so the price is checked again for each
            // card. With 100 coins and two cards at 80, only the first rises.
            foreach (var card in User.Cards.Values.Where(card => card.Count >= card.CopiesRequired && card.Level < card.MaxLevel).ToList())
            {
                if (User.CanPay(new Cost { Soft = card.NextLevelUpCost }))
                    Ask<LevelUpUnitResponse>(done => Actions.LevelUpUnit(card.Id, done));
            }
            foreach (var quest in User.QuestProgress.Progress.Where(IsDone).ToList())
            {
                Ask<ClaimQuestRewardResponse>(done => Actions.ClaimQuestReward(quest.Id, done));
                // Quests of other types are claimed too but not counted, as the check at the end
                // is about daily ones.
                daily += User.Data.Quests[quest.Id].QuestType == "Daily" ? 1 : 0;
            }
            if (User.Inbox.Messages.Count > 0)
                Ask<DeleteInboxMessagesResponse>(done => Actions.DeleteInboxMessages([.. User.Inbox.Messages.Keys], done));
        }

        Assert.True(events.Count >= 3, "Something is always on");
        Assert.True(daily > 3);
        Assert.True(User.HighestLeagueIndexes[User.MainArena] > 0);
        // A week of small amounts must add up on both sides. One forgotten or doubled payment
        // would show here.
        server.CheckLedger(User);
    }

    /// <summary>
    /// Plays one round of an event: enters it if needed, fights, claims a reward that is due and
    /// looks at the ranking. Events without missions have no battle, so there only the reward is
    /// claimed, and only with more than 500 coins in hand.
    /// </summary>
    private void PlayEvent(string id)
    {
        // Looked up by id each time, since replies change the events and an entry fetched earlier
        // could be out of date.
        ActiveLiveOpsEvent Running() => User.Profile.LiveOpsEvents.First(running => running.Id == id);
        if (Running().Status == ActiveLiveOpsEvent.Statuses.READY)
            Ask<EmptyResponse>(done => Actions.EnterLiveOpsEvent(id, done));
        var definition = User.Data.LiveOpsEvents[id];
        if (definition.MissionIds is null)
        {
            if (User.SoftCurrency > 500)
                Assert.True(Ask<ClaimLiveOpsRewardResponse>(done => Actions.ClaimLiveOpsReward(id, done)).Reward!.HasReward);
            return;
        }

        var points = Running().Progress;
        Ask<StartEventMissionResponse>(done => Actions.StartEventMission(id, 0, done));
        var record = Records.Won();
        // Each hunter of the tier in force strikes down one opponent. The record must hold such
        // kills, as the progress is expected to rise after it.
        foreach (var hunter in definition.GetTierInForce(Running().RewardTierClaimed)!.GetHunterIds())
            record.With(MissionRecordEventTypes.UnitKilledUnit, CombatSide.Player, hunter, "Longbowman1");
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        Ask<FinishEventMissionResponse>(done => Actions.FinishEventMission(id, record, done));
        Assert.True(Running().Progress > points);
        // RewardTierClaimed is an index into the tiers. If tier 1 is claimed, the points of tier 2
        // decide whether there is something to claim.
        if (Running().Progress >= definition.RewardTiers![Running().RewardTierClaimed + 1].Points)
            Assert.True(Ask<ClaimLiveOpsRewardResponse>(done => Actions.ClaimLiveOpsReward(id, done)).Reward!.HasReward);
        Assert.True(Ask<GetLeaderboardResponse>(done => Actions.GetEventLeaderboard(id, LeaderboardTypes.LiveOps, true, done)).PlayersPosition > 0);
    }

    /// <summary>
    /// Tasks and progress belong together by position, and each task must be met. Counts of 3 and 1
    /// with a progress of 3 and 0 are not done.
    /// </summary>
    private bool IsDone(QuestProgress.ProgressData quest) =>
        User.Data.Quests[quest.Id].Tasks!.Select((task, i) => quest.TaskProgress[i] >= task.Count).All(done => done);

    /// <summary>
    /// Wins a mission with a made-up record instead of a battle. For a duel the opponent is fetched
    /// first, and a minute passes before the finish so that the record fits into the time since the
    /// start.
    /// </summary>
    private void Win(Mission mission)
    {
        var isPvp = mission.MissionType == MissionTypes.MapPvp;
        if (isPvp)
            Assert.NotNull(Ask<GetPvpCandidateResponse>(done => Actions.GetPvpCandidate("Map", false, mission.Id, true, false, done)).Candidate);
        Ask<StartMissionResponse>(done => Actions.StartMission(mission.Id, !isPvp, 0, done));
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        Assert.True(Ask<FinishMissionResponse>(done => Actions.FinishMission(mission.Id, !isPvp, Records.Won("Orc1"), done)).Reward!.HasReward);
    }

    private void WinInArena()
    {
        var arena = User.MainArena;
        Assert.NotNull(Ask<GetPvpCandidateResponse>(done => Actions.GetPvpCandidate(arena, false, "", false, false, done)).Candidate);
        // The server gives this fight an id, which must come back with the finish. The arena is
        // kept from before the fight, so that all three requests name the same one.
        var start = Ask<StartPvpMissionResponse>(done => Actions.StartPvpMission(arena, 0, done));
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        Assert.True(Ask<FinishPvpMissionResponse>(done => Actions.FinishPvpMission(arena, start.PvpMissionId, Records.Won(), done)).Trophies > 0);
    }

    /// <summary>
    /// Sends a request through the client and runs the client until the callback has brought the
    /// answer. It also stops at the first error, so a refused request fails the test with the
    /// error's message and does not leave it waiting for an answer that never comes.
    /// </summary>
    private T Ask<T>(Func<Action<T>, SentRequest> send) where T : ActionResponse
    {
        T? answer = null;
        send(response => answer = response);
        client.RunUntil(() => answer is not null || client.Errors.Count > 0);
        Assert.Empty(client.Errors.Select(error => error.Message));
        return answer!;
    }
}
