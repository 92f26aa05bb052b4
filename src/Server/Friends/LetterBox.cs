/*
 * Takes a posted letter, checks it, charges the sender's place and then the player against hourly
 * limits, and only then writes it to friends_letters. The two counters are the one state held here
 * between calls.
 */
using Dapper;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>Keeps what players write to whoever runs this server, until he reads it.</summary>
internal sealed class LetterBox(GameStore store, ILogger log, TimeProvider clock) : IService
{
    /// <summary>As much as the game's paper holds.</summary>
    private const int LongestText = 1000;
    private const int LongestTag = 400;

    private static readonly string[] Boxes = ["bug", "account", "payment"];

    /// <summary>
    /// Ten an hour for each player, wherever he writes from; the wider limit by place stands beside
    /// it.
    /// </summary>
    private readonly Patience writers = new(10, TimeSpan.FromHours(1), clock);

    /// <summary>Neighbours may have something to say, too.</summary>
    private readonly Patience places = new(60, TimeSpan.FromHours(1), clock);

    public string Prefix => "/letters";

    public async Task<Reply> Answer(Call call)
    {
        var letter = await call.Read<Letter>();
        // A missing field is an empty string, so a letter without a box or text fails here, while
        // one without a tag passes. A text of 1000 characters is still taken, 1001 are not.
        if (!Boxes.Contains(letter.About) || string.IsNullOrWhiteSpace(letter.Text) || letter.Text.Length > LongestText || letter.Tag.Length > LongestTag)
            throw new BadHttpRequestException("This is no letter.");
        var player = await call.InTurn(() => store.Read(call.Player));
        // Counted after the checks, so a malformed letter costs no try.
        places.Take(call.Asker);
        writers.Take(player);
        await store.Transact(connection => connection.Execute(
            "INSERT INTO friends_letters (player, time, about, text, tag) VALUES (@player, @now, @About, @Text, @Tag)",
            new { player, now = clock.GetUtcNow().ToUnixTimeMilliseconds(), letter.About, Text = PlainText.Lines(letter.Text), Tag = PlainText.Lines(letter.Tag) }));
        log.LogInformation("A player has written a letter ({About})", letter.About);
        return Reply.Json(new { });
    }

    private sealed record Letter(string About = "", string Text = "", string Tag = "");
}
