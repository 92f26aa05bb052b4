/*
 * Takes a player's rating by POST, refuses one outside one to five stars or with a line of over 80
 * characters, and stores it in one row per player, so a new rating replaces the last.
 */
using Dapper;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Ratings;

/// <summary>Keeps how players like the game: one to five stars and a line, the last of each player, in the table "ratings".</summary>
internal sealed class RatingService(GameStore store, TimeProvider clock) : IService
{
    private const int MostStars = 5;
    private const int LongestLine = 80;

    public static Tables Tables { get; } = new(
        "ratings",
        """
        CREATE TABLE ratings (
            player   TEXT PRIMARY KEY,
            stars    INTEGER NOT NULL,
            line     TEXT NOT NULL,
            time     INTEGER NOT NULL
        ) WITHOUT ROWID;
        """);

    /// <summary>
    /// Routes compares only the beginning of the path, so longer paths that start like this can
    /// land here too.
    /// </summary>
    public string Prefix => "/rating";

    public async Task<Reply> Answer(Call call)
    {
        var rating = await call.Read<Rating>();
        // A missing line is null and fails the pattern just as one that is too long does; an empty
        // line passes. The length is measured before PlainText.Line works on it.
        if (!call.IsPost || rating is not { Stars: >= 1 and <= MostStars, Line: { Length: <= LongestLine } line })
            throw new BadHttpRequestException("This is no rating.");
        await call.InTurn(() => store.Transact(connection => connection.Execute(
            "INSERT OR REPLACE INTO ratings (player, stars, line, time) VALUES (@player, @Stars, @line, @time)",
            new { player = call.Player(connection), rating.Stars, line = PlainText.Line(line), time = clock.GetUtcNow().ToUnixTimeSeconds() })));
        return Reply.Json(new { });
    }

    private sealed record Rating(int Stars, string? Line);
}
