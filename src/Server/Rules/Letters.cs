using System.Text.Json;
using System.Text.Json.Nodes;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Content;

namespace Ostrel.Server.Rules;

/// <summary>The player's inbox.</summary>
internal static class Letters
{
    public static void DeliverLetters(this Visit visit)
    {
        foreach (var message in visit.Inbox.Messages.Values.Where(message => EndOf(message) <= visit.Now).ToList())
            visit.Inbox.Messages.Remove(message.Id);
        foreach (var letter in visit.Content.Letters)
        {
            if (!letter.ByLink && visit.Info.Level >= letter.Level && (letter.Mission is null || visit.HasWon(letter.Mission)))
                visit.Deliver(letter);
        }
    }

    /// <summary>Delivers a letter unless the player has had it or its time is not now.</summary>
    public static bool Deliver(this Visit visit, Letter letter)
    {
        if (letter.From > visit.Time || letter.Until <= visit.Time || !visit.Memory.Letters.Add(letter.Key))
            return false;
        visit.Send(Write(letter, letter.Hours is { } hours ? visit.Time.AddHours(hours) : letter.Until));
        return true;
    }

    /// <summary>
    /// The offer that the store sells under this name. Whoever has paid gets it, even if the letter with it has gone meanwhile.
    /// </summary>
    public static ShopOfferMessage? FindOffer(this Visit visit, string ware) =>
        visit.Inbox.Messages.Values.Concat(visit.Content.Letters.Select(static letter => Write(letter, null)))
            .OfType<ShopOfferMessage>().FirstOrDefault(offer => offer.StoreIds.ContainsValue(ware));

    /// <summary>Tells the members of clans, once a week, that there is a chest to be won.</summary>
    public static void AnnounceClanChest(this Visit visit)
    {
        var week = ChestWeek.At(visit.Time);
        var isOn = visit.Match.ClanKey is not null && visit.Now < week.End && visit.Passes(Experimentation.ClanChestEnabled);
        if (isOn && visit.Memory.ClanChest == week.Start)
            return;
        foreach (var old in visit.Inbox.Messages.Values.OfType<ClanChestInfoMessage>().ToList())
            visit.Inbox.Messages.Remove(old.Id);
        if (!isOn)
            return;
        visit.Memory.ClanChest = week.Start;
        visit.Send(new ClanChestInfoMessage());
    }

    /// <summary>A letter that lacks something its kind needs would keep every player from beginning.</summary>
    public static bool CanBeWritten(Letter letter, ILogger log)
    {
        try
        {
            Write(letter, letter.Until);
            return true;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or ArgumentException or FormatException or KeyNotFoundException)
        {
            log.LogError("The letter \"{Letter}\" is left out: {Reason}", letter.Key, error.Message);
            return false;
        }
    }

    private static BaseInboxMessage Write(Letter letter, DateTimeOffset? end)
    {
        var payload = JsonObject.Create(letter.Payload) ?? throw new JsonException("It has no payload.");
        payload["key"] = letter.Key;
        payload["expiration"] = end?.ToUnixTimeMilliseconds() ?? BaseInboxMessage.NoEnd;
        if (letter.Reward is not null)
            payload["reward"] = JsonSerializer.SerializeToNode(letter.Reward, Wire.Replies);
        var envelope = new JsonObject { ["inboxId"] = 0, ["type"] = letter.Type, ["actionsTaken"] = 0, ["payload"] = payload };
        return InboxMessageFactory.Create(JsonSerializer.SerializeToElement(envelope), Wire.Replies) switch
        {
            null => throw new JsonException($"Nobody shows the kind {letter.Type}."),
            ShopOfferMessage { PriceSoft: > 0, PriceHard: > 0 } => throw new JsonException("Players are shown a single price."),
            var message => message,
        };
    }

    public static void Send(this Visit visit, BaseInboxMessage message)
    {
        message.Id = ++visit.Inbox.LastId;
        message.Created = visit.Time.UtcDateTime;
        visit.Inbox.Messages.Add(message.Id, message);
    }

    /// <summary>Whoever has been there already needs no invitation any more.</summary>
    /// <param name="link">Where the letters lead.</param>
    public static void WithdrawInvitations(this Visit visit, string link)
    {
        foreach (var letter in visit.Inbox.Messages.Values.Where(letter => letter.Url == link && letter.Reward is null).ToList())
            visit.Inbox.Messages.Remove(letter.Id);
    }

    private static long EndOf(BaseInboxMessage message) => message switch
    {
        ShopOfferMessage { LastsUntil: not BaseInboxMessage.NoEnd } offer => offer.LastsUntil,
        EventMessage { LastsUntil: not BaseInboxMessage.NoEnd } news => news.LastsUntil,
        _ => long.MaxValue,
    };
}
