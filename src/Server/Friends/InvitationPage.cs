using System.Net;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>
/// Where the link of an invitation leads: browsers show in their own language what the game is and how to join, the game itself gets what it needs to
/// come. Whoever has been invited may have the server's key.
/// </summary>
/// <param name="key">Without it nobody joins.</param>
internal sealed class InvitationPage(GameStore store, Pages pages, string key, TimeProvider clock) : IService
{
    public const string Path = "/come/";

    /// <summary>A whole school can follow a link, and nobody guesses one with as many tries.</summary>
    private readonly Patience guesses = new(600, TimeSpan.FromMinutes(10), clock);

    public string Prefix => Path;

    public async Task<Reply> Answer(Call call)
    {
        guesses.Take(call.Asker);
        var isGame = call["game"] is not null;
        if (await call.InTurn(() => store.Read(connection => new Cloakroom(connection).FindByCode(call.Path))) is not { } host)
            return isGame ? throw new BadHttpRequestException("Nobody invites like that.", StatusCodes.Status404NotFound)
                : Reply.Page(pages.Read("lost", call.Languages)) with { Status = StatusCodes.Status404NotFound };
        if (isGame)
            return Reply.Json(new { key, name = host.Name });

        var page = pages.Read("come", call.Languages);
        foreach (var (place, text) in new[]
        {
            ("name", host.Name),
            ("word", host.Word),
            ("link", call.Server + Path + host.Code),
            ("game", $"qmr://invite?inviter={host.Code}&server={Uri.EscapeDataString(call.Server)}"),
        })
        {
            page = page.Replace($"{{*{place}*}}", WebUtility.HtmlEncode(text), StringComparison.Ordinal);
        }
        return Reply.Page(page);
    }
}
