/*
 * Turns exceptions into crash files in one folder and, where consent is granted, passes them to
 * the remote loggers as well. From Initialize to Deinitialize it listens for unhandled exceptions,
 * Exceptions.WouldThrow and changes of consent. Both kinds of error go through LogException, which
 * adds the custom keys and latest messages collected so far. The lock called writing guards these,
 * the isEnabled switch and the report files, because errors can come from different threads.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using Ostrel.Game.Services.Core.Logs;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>
/// Writes a file for each crash, and each mistake of a service, on this device: what broke, in which version, and what was reported before. Folders and names
/// of people are taken out. Who does not agree to reports has none.
/// </summary>
public sealed class FirebaseCrashlyticsService(string folder, IConsentService consent, TimeProvider time, IReadOnlyList<IRemoteLogger>? exceptionLoggers = null) : ICoreService, IFirebaseCrashlyticsService
{
    private const int MostReports = 20;
    private const int LastMessages = 50;

    /// <summary>A program that has crashed does not wait longer for those who want to be told.</summary>
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(3);

    private readonly Lock writing = new();
    private readonly SortedDictionary<string, string> keys = [];
    private readonly Queue<string> messages = [];
    private bool isEnabled = true;

    /// <summary>Ends when all know of the last one who want to be told.</summary>
    private Task told = Task.CompletedTask;

    public Task Initialize(CancellationToken cancel)
    {
        AppDomain.CurrentDomain.UnhandledException += OnCrash;
        Exceptions.WouldThrow += LogException;
        consent.ConsentChanged += FollowConsent;
        // The event tells only of changes, so the present status is applied once by hand.
        FollowConsent(ConsentType.Legal);
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        AppDomain.CurrentDomain.UnhandledException -= OnCrash;
        Exceptions.WouldThrow -= LogException;
        consent.ConsentChanged -= FollowConsent;
    }

    public void SetCustomKey(string key, object value)
    {
        // Turned into text at once, so later changes to the object do not show in a report. The
        // same key replaces its old value.
        lock (writing) keys[key] = string.Create(CultureInfo.InvariantCulture, $"{value}");
    }

    public void LogMessage(string message)
    {
        lock (writing)
        {
            messages.Enqueue(message);
            // The 51st message pushes out the first.
            if (messages.Count > LastMessages) messages.Dequeue();
        }
    }

    public void LogException(Exception error)
    {
        var (home, user) = (Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), Environment.UserName);
        lock (writing)
        {
            // isEnabled starts as true, so before the player has decided, reports are written to
            // disk; sending them below needs a granted consent.
            if (!isEnabled) return;
            if (consent.GetConsentStatus(ConsentServices.Reports) == ConsentStatus.Granted)
            {
                // After a crash there are no more frames in which a post could go on.
                var (message, trace) = (WithoutPeople(error.Message, home, user), WithoutPeople($"{error.StackTrace}", home, user));
                // Started before the file is written, so a disk that fails does not keep the
                // report from the loggers. Task.Run takes the work off the failing thread, which
                // OnCrash then lets wait for told.
                told = Task.WhenAll((exceptionLoggers ?? []).Select(logger => Task.Run(() => logger.Log(LogIdentity.Current, message, trace, GC.GetTotalMemory(forceFullCollection: false)))));
            }

            try
            {
                Directory.CreateDirectory(folder);
                var name = $"crash-{time.GetUtcNow().ToString("yyyyMMdd-HHmmss-fff", CultureInfo.InvariantCulture)}.txt";
                SafeFile.Write(Path.Combine(folder, name), WithoutPeople(Describe(error), home, user));
                // The time in the name runs from year to milliseconds, so ordinal order is order
                // of age. SkipLast spares the newest 20: of 21 files the oldest goes.
                foreach (var old in Reports().Order(StringComparer.Ordinal).SkipLast(MostReports)) File.Delete(old);
            }
            catch (Exception trouble) when (trouble is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"A crash could not be reported: {trouble.Message}");
            }
        }
    }

    public void SetCrashlyticsCollectionEnabled(bool enabled)
    {
        lock (writing)
        {
            isEnabled = enabled;
            if (enabled) return;
            foreach (var report in Reports()) File.Delete(report);
        }
    }

    /// <summary>Folders tell who plays: what lies in them stays, where they lie goes.</summary>
    public static string WithoutPeople(string text, string home, string user)
    {
        // An empty home would make Replace throw, and a bare "/" would turn each slash into "~".
        if (home.Length > 1) text = text.Replace(home, "~", StringComparison.OrdinalIgnoreCase);
        // Replaces the name only as a whole part of a path, for folders outside home: for the user
        // "tester", /data/tester/log becomes /data/player/log, while /data/testers stays.
        return Regex.Replace(text, $@"(?<=[/\\]){Regex.Escape(user)}(?=[/\\\s""']|$)", "player", RegexOptions.IgnoreCase);
    }

    private void OnCrash(object sender, UnhandledExceptionEventArgs crash)
    {
        if (crash.ExceptionObject is not Exception error) return;
        LogException(error);
        // The process ends after this handler, so the loggers get up to three seconds. WaitAny,
        // unlike Wait, does not throw when told has failed.
        Task.WaitAny([told], LongestFarewell);
    }

    private void FollowConsent(ConsentType type)
    {
        // The pattern reads as "Granted or Denied", both under the check of the type. An undecided
        // status changes nothing; a denied one also deletes the reports there are.
        if (type == ConsentType.Legal && consent.GetConsentStatus(ConsentServices.Reports) is ConsentStatus.Granted or ConsentStatus.Denied)
            SetCrashlyticsCollectionEnabled(consent.GetConsentStatus(ConsentServices.Reports) == ConsentStatus.Granted);
    }

    /// <summary>
    /// GetFiles throws when the folder is missing, as it is before the first report.
    /// </summary>
    private string[] Reports() => Directory.Exists(folder) ? Directory.GetFiles(folder, "crash-*.txt") : [];

    /// <summary>
    /// Reads keys and messages, so the caller must hold the lock. The text still contains folders
    /// and names; LogException takes them out.
    /// </summary>
    private string Describe(Exception error)
    {
        var text = new StringBuilder();
        text.AppendLine(CultureInfo.InvariantCulture, $"Ostrel {Version_Platform.Version}.{Version_Platform.BundleCode} on {RuntimeInformation.OSDescription}, {RuntimeInformation.FrameworkDescription}");
        text.AppendLine(CultureInfo.InvariantCulture, $"{time.GetUtcNow():u}, {GC.GetTotalMemory(forceFullCollection: false) >> 20} MB in use");
        text.AppendJoin(", ", QZCoreModules.Modules.Select(static module => $"{module.Key} {module.Value}")).AppendLine();
        foreach (var (key, value) in keys) text.AppendLine(CultureInfo.InvariantCulture, $"{key}: {value}");
        text.AppendLine().Append(error).AppendLine().AppendLine();
        foreach (var message in messages) text.AppendLine(message);
        return text.ToString();
    }
}
