/*
 * Turns events into JSON lines and holds them in a queue until consent for reports decides their
 * fate. LogEvent builds a line and queues it; once consent is granted, WriteWaiting appends the
 * queue to the current file, and a denial makes ForgetAll empty the queue and delete both files.
 * Initialize subscribes to consent changes and Deinitialize unsubscribes, while events logged
 * before Initialize can already wait in the queue.
 */
using System.Globalization;
using System.Text.Json;
using Ostrel.Game.Sdk.Core.Privacy;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Sdk.Core.Analytics;

/// <summary>
/// Writes events into files on this device, a line of JSON each; the older half goes when there are too many. Until the
/// player has been asked they wait in memory, and a no leaves nothing of them.
/// </summary>
public sealed class FirebaseService(string folder, IConsentService consent, IDataSaver saver, TimeProvider time) : ICoreService, IFirebaseService
{
    /// <summary>
    /// In bytes: 2 &lt;&lt; 20 is 2,097,152. It is compared before appending, so the file can end
    /// up larger by one batch.
    /// </summary>
    private const long LargestFile = 2 << 20;
    private const int MostWaiting = 1000;
    private const string InstanceKey = "AppInstanceId";
    private const string OncePrefix = "LoggedOnce_";

    private static readonly JsonSerializerOptions Form = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly string file = Path.Combine(folder, "events.jsonl");
    private readonly string olderFile = Path.Combine(folder, "events-older.jsonl");
    private readonly Dictionary<string, object?> userProperties = [];
    private readonly Queue<string> waiting = [];

    public string AppInstanceId => saver.GetString(InstanceKey);

    private ConsentStatus Consent => consent.GetConsentStatus(ConsentServices.Reports);

    public Task Initialize(CancellationToken cancel)
    {
        if (AppInstanceId.Length == 0) saver.Save(InstanceKey, $"{Guid.NewGuid():N}");
        consent.ConsentChanged += FollowConsent;
        // A decision taken before the subscription raises no change here, so it is applied by
        // hand.
        FollowConsent(ConsentType.Legal);
        return Task.CompletedTask;
    }

    public void Deinitialize() => consent.ConsentChanged -= FollowConsent;

    public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters = null)
    {
        if (Consent == ConsentStatus.Denied) return;
        var line = new Dictionary<string, object?>
        {
            ["time"] = time.GetUtcNow().ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture),
            ["event"] = name,
        };
        foreach (var (key, value) in userProperties) line[key] = value;
        // Written last, so a parameter replaces a user property of the same name. Values that are
        // not JSON basics become text: a decimal 1.5 or an enum is stored as a string, an int
        // stays a number.
        foreach (var (key, value) in parameters ?? new Dictionary<string, object?>()) line[key] = value is null or string or bool || value.GetType().IsPrimitive ? value : $"{value}";
        waiting.Enqueue(JsonSerializer.Serialize(line, Form));
        // The 1001st waiting event pushes out the oldest.
        if (waiting.Count > MostWaiting) waiting.Dequeue();
        if (Consent == ConsentStatus.Granted) WriteWaiting();
    }

    public void LogEventOnce(string name)
    {
        if (saver.HasKey(OncePrefix + name)) return;
        saver.Save(OncePrefix + name, true);
        LogEvent(name);
    }

    /// <summary>Stands in every event from now on.</summary>
    public void SetUserPropertyString(string name, string value) => userProperties[name] = value;

    /// <summary>
    /// While the player is undecided neither branch runs and the queue goes on waiting.
    /// </summary>
    private void FollowConsent(ConsentType type)
    {
        if (type != ConsentType.Legal) return;
        if (Consent == ConsentStatus.Granted) WriteWaiting();
        else if (Consent == ConsentStatus.Denied) ForgetAll();
    }

    private void WriteWaiting()
    {
        if (waiting.Count == 0) return;
        try
        {
            Directory.CreateDirectory(folder);
            // The move overwrites the previous older file, so at most two files exist.
            if (File.Exists(file) && new FileInfo(file).Length > LargestFile) File.Move(file, olderFile, overwrite: true);
            File.AppendAllLines(file, waiting);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Events are not kept: {error.Message}");
        }

        // Runs after a failed write too: those events are dropped, not tried again.
        waiting.Clear();
    }

    private void ForgetAll()
    {
        waiting.Clear();
        try
        {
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
