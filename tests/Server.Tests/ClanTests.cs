/*
 * Lets a player live in a clan whose other members are made up, and checks what they say, ask for
 * and give as time passes. The tests move the server's clock and then ask for the chat, the inbox
 * or the polling address, where the things that happened meanwhile must show. Some tests change
 * the database directly or send two requests together, to check that chat, letters and card
 * requests still agree.
 */
using System.Text.Json;
using Dapper;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Made-up clan mates as company to real ones.</summary>
public sealed class ClanTests
{
    [Fact]
    public async Task Clan_mates_greet_ask_answer_and_give_by_day_and_leave_the_night_to_the_watch()
    {
        // Cheats are switched on because the test opens everything for the player with one before
        // he joins.
        await using var server = await TestServer.StartAsync(cheats: true);
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new ApplyCheatRequest(true, null, null, 0));
        var clan = await player.JoinClanAsync();
        // Somebody else must be online at once, although nobody has spoken yet.
        Assert.Contains((await player.AskAsync(new GetClanInfoRequest(clan))).Clan!.Members, member => member.IsOnline && member.Key != player.Key);
        Assert.Empty(await SaidByOthers());

        server.Clock.Advance(TimeSpan.FromMinutes(2));
        var version = (await server.GetAsync("/clanchatpolling?key=" + clan)).Text;
        Assert.NotEmpty(await SaidByOthers());
        // The polling address answers with the same stamp that the chat carries. A client can
        // compare the two and fetch the chat only when they differ.
        Assert.Equal(version, $"{(await player.AskAsync(new GetClanChatRequest())).LastUpdateTimestamp}");

        // What they ask for he has.
        var wish = (await Chat()).Find(message => message.Type == ClanChatMessage.CardRequest)!;
        await player.AskAsync(new DonateCardsRequest(wish.Index));
        // ReceivedBy is kept by giver, and one donation counts as one card.
        Assert.Equal(1, CardRequest.Of((await Chat()).Find(message => message.Index == wish.Index)!).ReceivedBy[player.Key]);

        await player.AskAsync(new RequestCardsRequest("Peasant1"));
        server.Clock.Advance(TimeSpan.FromMinutes(6));
        Assert.InRange(CardRequest.Of((await Chat()).FindLast(message => message.Type == ClanChatMessage.CardRequest && message.SenderKey == player.Key)!).Received, 2, 10);

        // From half past eleven until half past four nobody begins to talk.
        server.Clock.Advance(TimeSpan.FromHours(11.5));
        // The index of the last message before the quiet hours. Whatever is newer than this was
        // said after them.
        var evening = (await Chat())[^1].Index;
        server.Clock.Advance(TimeSpan.FromHours(5));
        await player.AskAsync(new SendClanChatMessageRequest("\u200B \u2060"));
        await player.AskAsync(new SendClanChatMessageRequest("Hello?"));
        server.Clock.Advance(TimeSpan.FromSeconds(30));
        var night = (await Chat()).FindAll(message => message.Index > evening);
        // The first text has only invisible characters and must leave no message. What remains is
        // "Hello?" and a single answer to it.
        Assert.Equal((2, player.Key), (night.Count, night[0].SenderKey));

        async Task<List<ClanChatMessage>> Chat() => (await player.AskAsync(new GetClanChatRequest())).Messages;

        // Messages without a sender come from no member and are not counted as talk.
        async Task<List<ClanChatMessage>> SaidByOthers() =>
            (await Chat()).FindAll(message => message is { Type: ClanChatMessage.LocalizedMessage, SenderKey: not null });
    }

    [Fact]
    public async Task Nobody_repeats_what_another_has_just_said()
    {
        await using var server = await TestServer.StartAsync(cheats: true);
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new ApplyCheatRequest(true, null, null, 0));
        await player.JoinClanAsync();

        // At bedtime there is more to say than there are words for it.
        server.Clock.Advance(TimeSpan.FromHours(10.2));
        // The payload has no fixed type here, so it is written as JSON in the way replies are and
        // the text's id is read from that.
        var said = (await player.AskAsync(new GetClanChatRequest())).Messages
            .FindAll(static message => message is { Type: ClanChatMessage.LocalizedMessage, SenderKey: not null })
            .ConvertAll(static message => JsonSerializer.SerializeToElement(message.Payload, Wire.Replies).GetProperty("textId").GetString()!);
        // Shows that bedtime was really reached. Otherwise the next check would only cover the
        // talk of the day.
        Assert.Contains(said, static text => text.StartsWith("STR_TALK_GOOD_NIGHT_"));
        Assert.Distinct(said);
    }

    [Fact]
    public async Task A_stranger_sits_down_with_whoever_talks_to_himself()
    {
        await using var server = await TestServer.StartAsync(cheats: true);
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new ApplyCheatRequest(false, null, null, 0));
        // A clan founded by the player himself has no mates in it, so its chat starts empty and
        // whoever answers must have come in later.
        await player.AskAsync(new CreateClanRequest("Alone", "clan_icon_1", "", null));
        Assert.Empty((await player.AskAsync(new GetClanChatRequest())).Messages);
        await player.AskAsync(new SendClanChatMessageRequest("Is there cake?"));
        server.Clock.Advance(TimeSpan.FromSeconds(30));

        Assert.NotEqual(player.Key, (await player.AskAsync(new GetClanChatRequest())).Messages[^1].SenderKey);
    }

    [Fact]
    public async Task What_mates_give_while_the_player_clears_his_inbox_is_not_lost()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.JoinClanAsync();
        await player.AskAsync(new RequestCardsRequest("Peasant1"));
        server.Clock.Advance(TimeSpan.FromMinutes(6));

        // Both requests travel in one batch. Reading the chat can bring gifts into the inbox while
        // the deletion changes the same inbox, and neither may undo the other.
        await player.SendAsync(new GetClanChatRequest(), new DeleteInboxMessagesRequest([player.Profile.Inbox!.Messages.Keys.First()]));
        await player.AskAsync(new RefreshRequest());

        var chat = (await player.AskAsync(new GetClanChatRequest())).Messages;
        var received = CardRequest.Of(chat.FindLast(message => message.Type == ClanChatMessage.CardRequest && message.SenderKey == player.Key)!).Received;
        Assert.True(received > 0);
        // Each card counted on the request must also have arrived in a letter: 4 received there
        // means letters that add up to 4.
        Assert.Equal(received, player.Profile.Inbox!.Messages.Values.OfType<ClanDonationMessage>().Sum(letter => letter.Received));
    }

    /// <summary>Nobody has played since the card was taken out of the game.</summary>
    [Fact]
    public async Task A_card_that_is_no_more_keeps_no_clan_from_living_on()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.JoinClanAsync();
        // The card's name is replaced in both places where this player is stored, so his data
        // names a card that the game does not know.
        using (var store = server.OpenStore())
            store.Execute("UPDATE people SET record = replace(record, 'Peasant1', 'Gone1') WHERE key = @Key; UPDATE sections SET json = replace(json, 'Peasant1', 'Gone1') WHERE player = @Key", new { player.Key });

        server.Clock.Advance(TimeSpan.FromHours(8));

        // Neither requests nor gifts in the chat may name the missing card, and the player's own
        // details must still be readable.
        Assert.DoesNotContain("Gone1", JsonSerializer.Serialize((await player.AskAsync(new GetClanChatRequest())).Messages, Wire.Replies));
        Assert.True((await player.AskAsync(new GetUserDetailsRequest(player.Key))).Success);
    }

    [Fact]
    public async Task Whoever_looks_at_the_chest_learns_of_each_victory()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var question = "/clanchatpolling?key=" + await player.JoinClanAsync();
        var before = (await server.GetAsync(question)).Text;
        // Without any event the answer stays the same, so the change after the victory comes from
        // the victory.
        Assert.Equal(before, (await server.GetAsync(question)).Text);
        await player.FightAsync(Records.Won());
        Assert.NotEqual(before, (await server.GetAsync(question)).Text);
    }

    [Fact]
    public async Task Members_are_told_of_each_chest_once()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.JoinClanAsync();
        // Starting the game twice in a week must not bring a second letter. In the next week there
        // is again exactly one, so an old letter may not stand beside the new one.
        for (var week = 0; week < 2; week++)
        {
            await player.BootAsync();
            await player.BootAsync();
            Assert.Single(player.Profile.Inbox!.Messages.Values.OfType<ClanChestInfoMessage>());
            server.Clock.Advance(TimeSpan.FromDays(7));
        }
    }
}
