/*
 * Checks how the inbox section is read and written with the JSON settings for replies. Each
 * message names its kind by a number and keeps its own data in a payload, and reading turns it
 * into the matching class, keyed by inbox id. Missing optional values get defaults, and a message
 * that cannot be read is left out without harming the others.
 */
using System.Text.Json;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Tests.Protocol;

public sealed class InboxMessageTests
{
    [Fact]
    public void Every_kind_is_read_as_it_was_written()
    {
        // The position in this list decides the id, counted from 1, and the checks below fetch
        // messages 1, 2 and 9 by it. Add new kinds at the end, or adjust those numbers.
        BaseInboxMessage[] messages =
        [
            new LocalizedMessage { Text = "STR_HI", Params = ["param1", "Wick", "param2", "7"] },
            new DefaultTextMessage { Text = "Hi", Reward = new Reward { Soft = 5 }, Image = "a.png", Url = "qmr://openshop", ButtonLabel = "STR_GO" },
            new ShopOfferMessage { Key = "k", AssetName = "OneCard", LastsUntil = 1L << 40, PriceHard = 5, OfferTypes = { ["Shop"] = "1" } },
            new TrophyExchangeMessage { Trophies = 30 },
            new InviteRewardMessage { IsInviterMessage = true, ClaimedRewardIds = ["a"], CurrectRewardId = "b", Invitee = new UserInfo { Id = "P2", Customization = { BodyId = "OstrelMale" } } },
            new EventMessage { Key = "k", LastsUntil = -1, ShowTimer = false, ButtonLabels = ["l"], ButtonUrls = ["u"] },
            new ClanMessage { ClanMsgType = "kicked", KickReason = "ABUSIVE" },
            new ClanDonationMessage { Received = 4, Donators = { ["Wick"] = 4 } },
            new EventResultMessage { EventNameTxtId = "e", Score = 3, LeaderboardPosition = 2, TierRewards = [new LiveOpsEventReward { SC = 1, CardId = "Elf1", CardAmount = 2, GearId = "hat" }] },
            new ClanChestInfoMessage(),
            new VipRenewedMessage { Reward = new Reward { Hard = 50 } },
        ];
        var section = new InboxSection { LastId = messages.Length };
        // Ids and days differ for each message and priorities alternate between 0 and 1, so values
        // that end up at the wrong message show in the comparison.
        for (var i = 0; i < messages.Length; i++)
        {
            (messages[i].Id, messages[i].Priority, messages[i].Created) = (i + 1, i % 2, new DateTime(2030, 1, 1 + i, 0, 0, 0, DateTimeKind.Utc));
            section.Messages.Add(i + 1, messages[i]);
        }
        var json = JsonSerializer.Serialize(section, Wire.Replies);

        var read = JsonSerializer.Deserialize<InboxSection>(json, Wire.Replies)!;

        Assert.Equal(json, JsonSerializer.Serialize(read, Wire.Replies));
        // The classes are compared as well, in id order, because the text alone does not say which
        // class was built.
        Assert.Equal(messages.Select(message => message.GetType()), read.Messages.Values.Select(message => message.GetType()));
        Assert.Equal(["param1", "Wick", "param2", "7"], ((LocalizedMessage)read.Messages[1]).Params);
        Assert.Equal((2, InboxMessageTypes.PlainText, 1, 5, "a.png"), (read.Messages[2].Id, read.Messages[2].MessageType, read.Messages[2].Priority, read.Messages[2].Reward!.Soft, read.Messages[2].Image));
        Assert.Equal(("Elf1", 2, "hat"), (((EventResultMessage)read.Messages[9]).TierRewards[0].CardId, ((EventResultMessage)read.Messages[9]).TierRewards[0].CardAmount, ((EventResultMessage)read.Messages[9]).TierRewards[0].GearId));
    }

    [Fact]
    public void What_the_server_leaves_out_has_its_default()
    {
        // The names a to d are only map keys; the number in inboxId becomes the key after reading.
        // Message a has neither actionsTaken nor payload and is left out.
        var messages = Read("""
            {"a":{"inboxId":9,"type":4},
             "b":{"inboxId":7,"type":5,"actionsTaken":0,"payload":{"expiration":-1}},
             "c":{"inboxId":3,"type":8,"actionsTaken":0,"payload":{"expiration":5,"buttonLabels":[],"buttonUrls":[]}},
             "d":{"inboxId":5,"type":2,"actionsTaken":0,"payload":{"text":"t","param1":1,"param2":"x","param4":"y"}}}
            """);

        // Sorted by id, not by order in the text, and without 9.
        Assert.Equal([3, 5, 7], messages.Keys);
        var offer = (ShopOfferMessage)messages[7];
        // With only an expiration sent, the offer counts as free and not as an in-app purchase,
        // and its priority is 0.
        Assert.Equal((false, true, -1L, 0), (offer.IsIAP, offer.IsFree, offer.LastsUntil, offer.Priority));
        Assert.Equal((true, ""), (((EventMessage)messages[3]).ShowTimer, ((EventMessage)messages[3]).LocalizedMenuTitle));
        // Parameters are collected as name and value in turn, numbers becoming text. Counting
        // stops at the first gap: param3 is missing, so param4 is not taken.
        Assert.Equal(["param1", "1", "param2", "x"], ((LocalizedMessage)messages[5]).Params);
        // A null in place of the messages gives an empty inbox, not a null one.
        Assert.Empty(Read("null"));
    }

    /// <summary>
    /// The cases range from a missing text, payload, id or expiration to an unknown kind and values
    /// that are no object.
    /// </summary>
    [Theory]
    [InlineData("""{"inboxId":2,"type":3,"actionsTaken":0,"payload":{}}""")]
    [InlineData("""{"inboxId":1,"type":3,"actionsTaken":0}""")]
    [InlineData("""{"type":3,"actionsTaken":0,"payload":{}}""")]
    [InlineData("""{"inboxId":1,"type":5,"actionsTaken":0,"payload":{}}""")]
    [InlineData("""{"inboxId":1,"type":7,"actionsTaken":0,"payload":{"inviterMessage":true}}""")]
    [InlineData("""{"inboxId":1,"type":99,"actionsTaken":0,"payload":{}}""")]
    [InlineData("""{"inboxId":1,"type":"text","actionsTaken":0,"payload":[]}""")]
    [InlineData("7")]
    [InlineData("null")]
    public void A_broken_message_spoils_no_other(string broken)
    {
        // The first broken case has the same id 2 as this message, so it must neither replace the
        // good one nor collide with it.
        const string Good = """{"inboxId":2,"type":3,"actionsTaken":0,"payload":{"text":"Hi"}}""";
        Assert.Equal("Hi", ((DefaultTextMessage)Assert.Single(Read($$"""{"a":{{Good}},"b":{{broken}}}""")).Value).Text);
    }

    /// <summary>
    /// Wraps the text into a section and reads it as a reply would be. With two dollar signs only
    /// doubled braces are filled in, so the single ones stay JSON.
    /// </summary>
    private static SortedDictionary<int, BaseInboxMessage> Read(string messages) =>
        JsonSerializer.Deserialize<InboxSection>($$"""{"messages":{{messages}}}""", Wire.Replies)!.Messages;
}
