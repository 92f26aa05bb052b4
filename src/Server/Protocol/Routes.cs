using Microsoft.AspNetCore.Connections;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Live;
using Ostrel.Server.Store;

namespace Ostrel.Server.Protocol;

/// <summary>Leads each path to what answers it. A client that asks wrongly is told what was wrong, never how the server works.</summary>
internal sealed class Routes(BatchDesk desk, BatchIntake batches, LiveArena arena, Downloads downloads, Pages pages, IService[] services, ILogger log)
{
    private const string Pictures = "/Data/";
    private const string Remote = "/Remote/";

    /// <summary>So much of an answer is handed to the line at a time.</summary>
    public const int Piece = 16 << 10;

    public async Task Answer(HttpContext context)
    {
        var path = context.Request.Path.Value;
        try
        {
            if (path == LiveArena.Path)
            {
                await arena.Receive(context);
                return;
            }

            Reply reply = path switch
            {
                "/" => Reply.Page(GameServerPage.Text),
                "/api" => Reply.Json(await batches.Answer(context)),
                "/world" => Reply.Json(downloads.World(context.Request.Query["version"])),
                "/localization" => new("text/plain; charset=utf-8", downloads.Texts(context.Request.Query["lang"], context.Request.Query["hash"])),
                "/privacypolicy/qmr/" => Page("privacy"),
                GameServerPage.ForOldGames => Page("update"),
                "/termsofuse/qmr/" => Page("terms"),
                "/clanchatpolling" => Reply.Text($"{await new Call(context, "").InTurn(() => desk.ChatChanged(context.Request.Query["key"]))}"),
                _ when path?.StartsWith(Pictures, StringComparison.Ordinal) == true => downloads.Picture(path[Pictures.Length..]),
                _ when path?.StartsWith(Remote, StringComparison.Ordinal) == true => downloads.Remote(path[Remote.Length..]),
                _ when Array.Find(services, service => path?.StartsWith(service.Prefix, StringComparison.Ordinal) == true) is { } service =>
                    await service.Answer(new Call(context, path![service.Prefix.Length..])),
                _ => throw new BadHttpRequestException("There is nothing here.", StatusCodes.Status404NotFound),
            };
            context.Response.StatusCode = reply.Status;
            if (reply.Elsewhere is { } address)
                context.Response.Redirect(address);
            context.Response.ContentType = reply.Type;
            context.Response.ContentLength = reply.Body.Length;
            // What a slow line has not taken yet waits here, where it needs no room of its own.
            for (var rest = reply.Body.AsMemory(); !rest.IsEmpty; rest = rest[Math.Min(rest.Length, Piece)..])
                await context.Response.Body.WriteAsync(rest[..Math.Min(rest.Length, Piece)], context.RequestAborted);
        }
        catch (Exception error) when (error is OperationCanceledException or ConnectionResetException || IsBrokenOff(error))
        {
            // The client has gone or stopped halfway; a batch that was kept is answered when it asks again.
            context.Abort();
        }
        catch (BadHttpRequestException refusal)
        {
            // Clients look for a picture in their own language first; most have only one for all.
            var level = refusal.StatusCode != StatusCodes.Status404NotFound ? LogLevel.Warning
                : path!.StartsWith(Pictures, StringComparison.Ordinal) ? LogLevel.Debug
                : LogLevel.Information;
            log.Log(level, "Refused {Path}: {Reason}", path, refusal.Message);
            await Refuse(refusal.StatusCode, refusal.Message);
        }
        catch (SqliteException error) when (GameStore.HasFailed(error))
        {
            // The client asks again, and nothing that it has done is lost.
            log.LogError("The game's store cannot be used now: {Error}", error.Message);
            await Refuse(GameStore.HasNoRoom(error) ? StatusCodes.Status507InsufficientStorage : StatusCodes.Status503ServiceUnavailable, "The server cannot keep anything at the moment.");
        }
        catch (Exception error)
        {
            log.LogError(error, "{Path} failed", path);
            if (!context.Response.HasStarted)
                await Refuse(StatusCodes.Status500InternalServerError, "The server could not answer.");
        }

        Reply Page(string name) => Reply.Page(pages.Read(name, new Call(context, "").Languages));

        Task Refuse(int status, string reason)
        {
            context.Response.StatusCode = status;
            context.Response.ContentType = "text/plain; charset=utf-8";
            return context.Response.WriteAsync(reason);
        }
    }

    /// <summary>The platform has a kind of its own for requests that end too early or make no sense halfway.</summary>
    private static bool IsBrokenOff(Exception error) =>
        error is BadHttpRequestException { StatusCode: not StatusCodes.Status413PayloadTooLarge } && error.GetType() != typeof(BadHttpRequestException);
}
