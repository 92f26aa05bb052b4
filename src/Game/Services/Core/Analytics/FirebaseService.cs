/*
 * Collects events in the waiting queue and moves them to disk on a chain of background tasks.
 * LogEvent queues a line and, once consent is granted, has Later append WriteWaiting to the chain;
 * a change of consent appends WriteWaiting or ForgetAll. As each link starts after the one before,
 * writing and deleting do not overlap. The queue has a lock because callers and the chain share
 * it. Deinitialize and the end of the process wait briefly for Written, the chain's last link.
 */
using System.Globalization;
using System.Text.Json;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>
/// Writes events into files on this device, a line of JSON each; the older half goes when there are too many. Until the
/// player has been asked they wait in memory, and a no leaves nothing of them. No frame waits for the disk.
/// </summary>
public sealed class FirebaseService(string folder, IConsentService consent, IDataSaver saver, TimeProvider time) : ICoreService, IFirebaseService
{
    private const long LargestFile = 2 << 20;
    private const int MostWaiting = 1000;
    private const string InstanceKey = "AppInstanceId";
    private const string OncePrefix = "LoggedOnce_";

    private static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(2);
    private static readonly JsonSerializerOptions Form = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly string file = Path.Combine(folder, "events.jsonl");
    private readonly string olderFile = Path.Combine(folder, "events-older.jsonl");
    private readonly Dictionary<string, object?> userProperties = [];
    private readonly Queue<Dictionary<string, object?>> waiting = [];

    public string AppInstanceId => saver.GetString(InstanceKey);

    /// <summary>Ends when the files hold all that was told so far.</summary>
    public Task Written { get; private set; } = Task.CompletedTask;

    private ConsentStatus Consent => consent.GetConsentStatus(ConsentServices.Reports);

    public Task Initialize(CancellationToken cancel)
    {
        // Made only when none is saved, so it stays the same over restarts.
        // FirebaseMessagingService derives its PushToken from it.
        if (AppInstanceId.Length == 0) saver.Save(InstanceKey, $"{Guid.NewGuid():N}");
        consent.ConsentChanged += FollowConsent;
        AppDomain.CurrentDomain.ProcessExit += Finish;
        FollowConsent(ConsentType.Legal);
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        consent.ConsentChanged -= FollowConsent;
        AppDomain.CurrentDomain.ProcessExit -= Finish;
        Finish(null, EventArgs.Empty);
    }

    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters = null)
    {
        // Only a clear no drops the event here; while the player is undecided it goes on into the
        // queue.
        if (Consent == ConsentStatus.Denied) return;
        var line = new Dictionary<string, object?>
        {
            ["time"] = time.GetUtcNow().ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture),
            ["event"] = name,
        };
        foreach (var (key, value) in userProperties) line[key] = value;
        // Comes after the user properties, so a parameter wins over a property of the same name.
        // Enums and decimals are not primitive and become text now, which also keeps later changes
        // to an object out of the line.
        foreach (var (key, value) in parameters ?? new Dictionary<string, object?>()) line[key] = value is null or string or bool || value.GetType().IsPrimitive ? value : $"{value}";
        lock (waiting)
        {
            waiting.Enqueue(line);
            // The 1001st event pushes out the oldest.
            if (waiting.Count > MostWaiting) waiting.Dequeue();
        }

        if (Consent == ConsentStatus.Granted) Later(WriteWaiting);
    }

    public void LogEventOnce(string name)
    {
        if (saver.HasKey(OncePrefix + name)) return;
        saver.Save(OncePrefix + name, true);
        LogEvent(name);
    }

    /// <summary>Stands in every event from now on.</summary>
    public void SetUserPropertyString(string name, string value) => userProperties[name] = value;

    private void FollowConsent(ConsentType type)
    {
        if (type != ConsentType.Legal) return;
        if (Consent == ConsentStatus.Granted) Later(WriteWaiting);
        else if (Consent == ConsentStatus.Denied) Later(ForgetAll);
    }

    /// <summary>One after the other, as they were asked for.</summary>
    private void Later(Action work) => Written = Written.ContinueWith(_ => work(), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);

    /// <summary>
    /// Two seconds at most, so that a slow disk cannot hold up the exit.
    /// </summary>
    private void Finish(object? sender, EventArgs end) => Written.Wait(LongestGoodbye);

    private List<Dictionary<string, object?>> TakeWaiting()
    {
        // Copying and clearing under one lock: an event queued in between would otherwise be
        // cleared without being written.
        lock (waiting)
        {
            List<Dictionary<string, object?>> taken = [.. waiting];
            waiting.Clear();
            return taken;
        }
    }

    private void WriteWaiting()
    {
        var lines = TakeWaiting();
        // Each event asks for a write, but one write takes all that wait, so the next ones may
        // find nothing.
        if (lines.Count == 0) return;
        try
        {
            Directory.CreateDirectory(folder);
            // Measured before appending, so the file can grow past 2097152 bytes by one batch. The
            // move replaces the older file, which leaves two at most.
            if (File.Exists(file) && new FileInfo(file).Length > LargestFile) File.Move(file, olderFile, overwrite: true);
            File.AppendAllLines(file, lines.Select(static line => JsonSerializer.Serialize(line, Form)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Events are not kept: {error.Message}");
        }
    }

    private void ForgetAll()
    {
        // Runs on the chain, so a write asked for earlier is done by now and its lines are deleted
        // below.
        TakeWaiting();
        try
        {
            // Delete accepts a missing file but throws DirectoryNotFoundException for a missing
            // folder. That is an IOException too, so its catch has to stand first, or a harmless
            // case would be logged as an error.
            File.Delete(file);
            File.Delete(olderFile);
        }
        catch (DirectoryNotFoundException)
        {
            // Nothing was ever written.
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Events could not be deleted: {error.Message}");
        }
    }
}
