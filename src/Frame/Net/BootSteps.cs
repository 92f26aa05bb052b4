/*
 * Holds the steps that a BootSequence runs in turn: each begins its work in Start and reports a
 * StepResult through the callback, often in a later frame. What one step learns reaches the next
 * through the Session, so the order matters: DataUpdater reads the announced world version from it
 * and stores the definitions there, and UserFinalizer builds on those. ServerStart also sets off
 * the disk read whose result DataUpdater awaits later, which works only if both hold the same
 * DataUpdater. The two profile steps share BootRequest to turn the end of a request into a result.
 */
using System.Data.Common;
using System.Runtime.InteropServices;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>Waits for the game's own server, which starts beside the game, and has the device's world read meanwhile.</summary>
internal sealed class ServerStart(ServerController server, DataUpdater data, IScheduler scheduler, ISessionHost host) : IBootStep
{
    public void Start(Action<StepResult> finished)
    {
        // Begun before the server is opened, so that the disk read overlaps with the wait. A retry
        // starts here again and so reads the cache afresh.
        data.ReadStored();
        scheduler.Follow(Open(), opening =>
        {
            // A failed task wraps its error in an AggregateException; the inner one tells a
            // storage problem from any other.
            var error = opening.Exception?.InnerException;
            // Damage does not fail the boot, but the next step begins only once the player has
            // confirmed the message.
            if (error is null && server.Damage is { } damage) host.OpenMessage("", Describe(damage), () => finished(StepResult.Ok));
            else if (error is null) finished(StepResult.Ok);
            else finished(new StepResult(false, host.GetText(error is DbException or IOException ? "STR_CANNOT_SAVE" : "STR_NO_SERVER"), Cause: error));
        });
    }

    /// <summary>
    /// With 3 pages saved the player reads the mended text with "3" in it; with 0 he reads that the
    /// game was lost.
    /// </summary>
    private string Describe(GameDamage damage) => damage.Saved > 0
        ? host.GetText("STR_GAME_MENDED", "file", damage.OldFile, "pages", $"{damage.Saved}")
        : host.GetText("STR_GAME_LOST", "file", damage.OldFile);

    /// <summary>
    /// Follow takes only a task with a result, so this wraps the opening in one; the value itself
    /// is not looked at.
    /// </summary>
    private async Task<bool> Open()
    {
        await server.Open().ConfigureAwait(false);
        return true;
    }
}

/// <summary>Asks whether the game server can be reached.</summary>
internal sealed class NetworkCheck(ServerConnection connection, IScheduler scheduler, ISessionHost host) : IBootStep
{
    /// <summary>
    /// An unreachable server or a timeout arrives as false and not as an exception, so it can be
    /// read from Result.
    /// </summary>
    public void Start(Action<StepResult> finished) => scheduler.Follow(connection.Answers(), answers =>
        finished(answers.Result ? StepResult.Ok : new StepResult(false, host.GetText("STR_NO_CONNECTION"))));
}

/// <summary>Introduces the client and takes the whole profile and the feature flags.</summary>
internal sealed class UserProfileDownloader(Session session, Experimentation experimentation, ISessionHost host) : IBootStep
{
    public void Start(Action<StepResult> finished)
    {
        // Each attempt begins with a profile that holds nothing but the key, so nothing of a
        // failed attempt stays in it.
        session.UserProfile = new UserProfile { Key = session.UserKey };
        session.Queue.AcceptRequest(new UserInfoRequest(
            Version_Platform.Version,
            $"{Version_Platform.BundleCode}",
            Version_Platform.Platform,
            RuntimeInformation.OSDescription,
            Version_Platform.Test), null, wait: true);
        // Only the end of this second request is followed, which gives the step one report for two
        // requests.
        session.Queue.AcceptRequest(new GetExperimentsRequest(Experimentation.Experiments), response => experimentation.Data = response.Experiments)
            .Finally(end => BootRequest.Finish(end, session, host, finished));
    }
}

/// <summary>Takes the feature flags and the whole profile again after a pause.</summary>
internal sealed class UserProfileRefresher(Session session, Experimentation experimentation, ISessionHost host) : IBootStep
{
    public void Start(Action<StepResult> finished)
    {
        session.Queue.AcceptRequest(new GetExperimentsRequest(Experimentation.Experiments), response => experimentation.Data = response.Experiments, wait: true);
        session.Queue.AcceptRequest(new RefreshRequest(), null).Finally(end => BootRequest.Finish(end, session, host, finished));
    }
}

internal static class BootRequest
{
    /// <summary>Nothing is left to say when a restart follows: after a refusal, which has been shown, and when the session has ended.</summary>
    public static void Finish(RequestEnd end, Session session, ISessionHost host, Action<StepResult> finished)
    {
        // Any other end leaves the callback uncalled, and the sequence rests at this step.
        if (end == RequestEnd.Answered) finished(StepResult.Ok);
        else if (end == RequestEnd.Failed && !session.Queue.IsStopped) finished(new StepResult(false, host.GetText("STR_NO_SERVER")));
    }
}

/// <summary>Loads the definitions that the server has declared current, from the device or from the server.</summary>
internal sealed class DataUpdater(Session session, UserSerializer serializer, WorldCache cache, ServerConnection connection, IScheduler scheduler, ISessionHost host) : IBootStep
{
    private const int MaxDownloads = 2;
    private const int DownloadFailed = 502;
    private const int CacheFailed = -1;

    /// <summary>
    /// Already completed with null, so Load can await it even if ReadStored was not called, and
    /// then downloads.
    /// </summary>
    private Task<IData?> stored = Task.FromResult<IData?>(null);

    /// <summary>Begins to read the world that this device has.</summary>
    public void ReadStored() => stored = Task.Run(LoadStored);

    public void Start(Action<StepResult> finished)
    {
        // Read once, so that loading and the comparison below speak of the same version even if
        // the session changes meanwhile.
        var version = session.WorldVersion;
        // Loading runs off the game's thread; the session is touched only in the callback, which
        // Follow brings back to it.
        scheduler.Follow(Task.Run(() => Load(version)), loading =>
        {
            switch (loading.Exception?.InnerException)
            {
                case null:
                    session.Data = loading.Result;
                    // Load returns only data of the requested version, so this writes just when
                    // the remembered version differs.
                    if (version != serializer.ReadWorldVersion()) serializer.SaveWorldVersion(session.Data.Version);
                    finished(StepResult.Ok);
                    break;
                case NetException error:
                    finished(new StepResult(false, host.GetText(error.TextKey), DownloadFailed));
                    break;
                // LoadStored swallows its own read errors and the connection turns its into
                // NetException, which leaves the storing of a downloaded world.
                case IOException or UnauthorizedAccessException:
                    finished(new StepResult(false, host.GetText("STR_CANNOT_SAVE"), CacheFailed, loading.Exception.InnerException));
                    break;
                default:
                    finished(new StepResult(false, host.GetText("STR_NO_SERVER"), DownloadFailed, loading.Exception.InnerException));
                    break;
            }
        });
    }

    /// <summary>
    /// If the device has "7" and "8" is announced, it downloads. A document that still says "7" is
    /// dropped and asked for once more; a second "7" ends in the exception. An empty document or a
    /// failed transfer ends it at once, without another try.
    /// </summary>
    private async Task<IData> Load(string? version)
    {
        if (await stored.ConfigureAwait(false) is { } known && known.Version == version) return known;
        for (var i = 0; i < MaxDownloads; i++)
        {
            var document = await connection.DownloadWorld(version).ConfigureAwait(false);
            if (document.Length == 0) throw new WorldDocumentException("Data downloaded but doesn't contain world string!");
            var data = JSONDataFactory.Load(document);
            if (data.Version != version) continue;
            // Comes after the version check, so a document of another version does not replace the
            // stored one.
            cache.SaveWorldToCache(document);
            return data;
        }
        throw new WorldDocumentException($"The server has no world of the version that it announces, {version}.");
    }

    private IData? LoadStored()
    {
        try
        {
            return new JSONDataFactory(cache).Create();
        }
        catch (Exception error) when (error is WorldDocumentException or IOException or UnauthorizedAccessException)
        {
            // A missing or unreadable world counts as none, which leads to a download instead of a
            // failed boot.
            return null;
        }
    }
}

/// <summary>Makes the player's model over profile and definitions.</summary>
internal sealed class UserFinalizer(Session session, Func<User> createUser) : IBootStep
{
    public void Start(Action<StepResult> finished)
    {
        session.User = createUser();
        session.UserUpdater.Bind(session.Data!);
        finished(StepResult.Ok);
    }
}
