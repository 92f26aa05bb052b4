/*
 * Plays through the game's economy as a client would, sending requests to a test server and
 * checking that a reward is paid when due, not paid again, and not lost. Each test starts its own
 * server and player, so no state passes from one test to another. Time moves by advancing the
 * server's clock. Where play alone can't bring about a state, the test writes it into the store or
 * the profile first and then asks again, since the effect shows in the next answer.
 */
using Dapper;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Ways to get more than one's due, and to lose it.</summary>
public sealed class GainsTests
{
    private const string Bakery = "event_bakery";

    /// <summary>
    /// The player wins twenty battles in each of two clans and leaves both before the clock moves,
    /// so he has fought for either chest when he comes back to claim.
    /// </summary>
    [Fact]
    public async Task A_clan_chest_is_claimed_once_a_week_in_whichever_clan()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // Two suggested clans are needed: with fewer, clans[1] below throws before anything is
        // checked.
        var clans = (await player.AskAsync(new GetSuggestedClansRequest())).Clans.Take(2).Select(clan => clan.Key!).ToList();
        foreach (var clan in clans)
        {
            await player.AskAsync(new JoinClanRequest(clan, null));
            for (var i = 0; i < 20; i++)
                await player.FightAsync(Records.Won());
            await player.AskAsync(new LeaveClanRequest());
        }

        server.Clock.Advance(TimeSpan.FromDays(5));
        await player.AskAsync(new JoinClanRequest(clans[0], null));
        // This claim has to pay, or the refusal below would say nothing about claiming twice. The
        // clock stands still between the two.
        Assert.True((await player.AskAsync(new ClaimClanChestRequest())).Reward!.HasReward);
        await player.AskAsync(new LeaveClanRequest());
        await player.AskAsync(new JoinClanRequest(clans[1], null));

        await player.RefusedAsync(new ClaimClanChestRequest());
    }

    [Fact]
    public async Task Clan_mates_ask_for_cards_that_the_player_can_give()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.JoinClanAsync();
        // The chat is read after eight hours have passed. FindLast gives null if no card request
        // has come by then, and the test ends at asked.Index.
        server.Clock.Advance(TimeSpan.FromHours(8));

        var asked = (await player.AskAsync(new GetClanChatRequest())).Messages.FindLast(message => message.Type == ClanChatMessage.CardRequest)!;
        var before = player.Profile.Property!.Soft;
        await player.AskAsync(new DonateCardsRequest(asked.Index));

        Assert.True(player.Profile.Property!.Soft > before);
    }

    /// <summary>
    /// The mission is started for step 0, which is then skipped. If the finished battle still
    /// counted, one start would carry over to the step after it.
    /// </summary>
    [Fact]
    public async Task A_battle_begun_for_a_skipped_step_does_not_win_the_next()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new EnterLiveOpsEventRequest(Bakery));
        await player.AskAsync(new StartEventMissionRequest(Bakery, 0));

        await player.AskAsync(new SkipLiveOpsStepRequest(Bakery));

        await player.RefusedAsync(new FinishEventMissionRequest(Bakery, Records.Won()));
        // The single point comes from the skip; the refused win must add nothing.
        Assert.Equal(1, player.Profile.LiveOpsEvents!.ActiveEvents!.Find(running => running.Id == Bakery)!.Points);
    }

    [Fact]
    public async Task An_event_pays_for_what_hangs_in_the_wardrobe_already()
    {
        const string attic = "event_attic", hat = "cook_hat";
        await using var server = await TestServer.StartAsync();
        server.Clock.Advance(TimeSpan.FromDays(9));
        var player = await TestPlayer.BeginAsync(server);
        var world = await server.WorldAsync();
        // The hat is put in the wardrobe before the event is entered, in place of whatever gear
        // was there. The other property values are kept by the copy.
        server.Change(player.Key, "property", player.Profile.Property! with { Soft = 5000, Hard = 500, UnlockedOstrelGear = [hat] });
        await player.AskAsync(new EnterLiveOpsEventRequest(attic));

        var tiers = world.LiveOpsEvents[attic].RewardTiers!;
        ClaimLiveOpsRewardResponse won;
        // Claims go on until the answer names the tier that holds the hat. Nothing else ends the
        // loop but a failing request, so the hat must be among the tiers.
        do won = await player.AskAsync(new ClaimLiveOpsRewardRequest(attic));
        while (tiers[won.RewardTierIndex].GearId != hat);

        // Instead of the gear he is paid the highest hard price among the tiers: with prices 10,
        // 30 and 20 the expected pair is (30, 0).
        Assert.Equal((tiers.Max(static tier => tier.PriceHC), 0), (won.Reward!.Hard, won.Reward.OstrelGear.Count));
    }

    [Fact]
    public async Task Opponents_change_with_the_battle()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);

        // In the arena nobody comes again soon.
        var met = new List<string>();
        // The battles are lost, and each gives the key of the opponent met. One repeat among the
        // eight would leave seven distinct keys and fail the check.
        for (var i = 0; i < 8; i++)
            met.Add((await player.FightAsync(Records.Lost())).Key!);
        Assert.Equal(met.Count, met.Distinct().Count());

        // In an event the next step has an opponent of its own, also when the last one was skipped.
        await player.AskAsync(new EnterLiveOpsEventRequest(Bakery));
        var first = await player.AskAsync(new GetEventCandidateRequest(Bakery));
        // Asking again without a step in between must bring the same opponent, so he can't be
        // changed by repeating the question.
        var same = await player.AskAsync(new GetEventCandidateRequest(Bakery));
        await player.AskAsync(new SkipLiveOpsStepRequest(Bakery));
        var next = await player.AskAsync(new GetEventCandidateRequest(Bakery));
        Assert.Equal((first.Candidate!.Key, first.Candidate.TeamPower), (same.Candidate!.Key, same.Candidate.TeamPower));
        // The pairs differ as soon as either part does, so the same key with another team power
        // passes as a new opponent.
        Assert.NotEqual((first.Candidate.Key, first.Candidate.TeamPower), (next.Candidate!.Key, next.Candidate.TeamPower));
    }

    [Fact]
    public async Task Who_stands_beyond_the_shown_places_sees_his_own()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var question = new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false);

        // The made-up players come with the first question; by chance there may be too few in his league.
        await player.AskAsync(question);
        // Puts the made-up players level at one trophy, so that enough of them share the board
        // with the player to push him past the shown places. The store is closed before the server
        // is asked again.
        using (var store = server.OpenStore())
            store.Execute("UPDATE people SET trophies = 1 WHERE made_up");
        var board = await player.AskAsync(question);
        Assert.Equal(51, board.Records.Count);
        // A position beyond 51 means his row can't be there merely as one of the first 51.
        Assert.True(board.PlayersPosition > 51);
        // Single also fails if his row is missing or listed twice.
        Assert.Equal(board.PlayersPosition, board.Records.Single(row => row.Key == player.Key).Position);
    }

    [Fact]
    public async Task A_quest_that_has_other_tasks_now_begins_anew()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        using (var store = server.OpenStore())
        {
            // Empties the task list of the first quest. The inner json() makes it an array; a bare
            // '[]' would be stored as text. One changed row proves that the section was there to
            // be altered.
            Assert.Equal(1, store.Execute("UPDATE sections SET json = json_set(json, '$.progress[0].progress', json('[]')) WHERE player = @Key AND name = 'questprogress'", new { player.Key }));
        }

        // The change was made behind the player's back, so he boots again to get a profile built
        // from the altered section.
        await player.BootAsync();

        Assert.All(player.Profile.QuestProgress!.Progress, quest => Assert.NotEmpty(quest.Progress));
    }
}
