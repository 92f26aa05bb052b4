/*
 * Sends named events with their data to the Firebase service, adding figures about the device and
 * the player. Both Track overloads end in the one that takes a dictionary, which drops the event
 * when no service is there, or when only essential events are wanted and this is not one.
 * Durations go another way: Measure starts a stopwatch, disposing its result calls TrackDuration,
 * and that waits in a task until the service exists. The class keeps no state of its own between
 * calls.
 */
using System.Diagnostics;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;

namespace Ostrel.Game.Services.Reports;

/// <summary>Reports what happens in the game, with what is worth knowing about the device and the player's progress.</summary>
public static class AnalyticsManager
{
    /// <summary>One bit for each event that is sent also when only the essential ones are wanted.</summary>
    private const long Essential = 0x7F0E045;

    private const long BytesPerMb = 1 << 20;

    /// <summary>
    /// Reads the bit whose position is the event's number. The mask has bits 0, 2, 6, 13 to 15 and
    /// 20 to 26 set, so level_end (6) passes and level_end_unit (5) does not.
    /// </summary>
    public static bool IsEssential(AnalyticsEvent type) => ((Essential >> (int)type) & 1) == 1;

    public static void Track(AnalyticsEvent type, params ReadOnlySpan<(string Key, object? Value)> data)
    {
        var all = new Dictionary<string, object?>(data.Length);
        // Add throws on a key given twice, while the standard data that come later give way to
        // keys already there.
        foreach (var (key, value) in data) all.Add(key, value);
        Track(type, all);
    }

    /// <param name="type">What has happened.</param>
    /// <param name="data">Gets the standard data too; what it has already stays as it is.</param>
    public static void Track(AnalyticsEvent type, Dictionary<string, object?> data)
    {
        if (SdkCore.GetService<IFirebaseService>() is not { } service) return;
        var onlyEssential = Root.Instance.Experimentation.Passes(Experimentation.AnalyticsEssentialsOnly);
        if (onlyEssential && !IsEssential(type)) return;
        // Writes into the caller's own dictionary, so a caller that keeps it finds the standard
        // data there afterwards.
        foreach (var (key, value) in GetStandardData(onlyEssential)) data.TryAdd(key, value);
        service.LogEvent($"{type}", data);
    }

    /// <summary>Reports how many seconds passed until the result is disposed.</summary>
    public static IDisposable Measure(AnalyticsEvent type) => new Measurement(type);

    /// <summary>What happened while the game started is told when somebody listens.</summary>
    public static void TrackDuration(AnalyticsEvent type, TimeSpan duration)
    {
        Root.Instance.StartTask(Tell());

        IEnumerator<Wait> Tell()
        {
            // The duration was taken before this wait, so time spent waiting for the service is
            // not added to it.
            if (!IsHeard()) yield return Wait.Until(IsHeard);
            Track(type, ("duration", (float)duration.TotalSeconds));
        }

        static bool IsHeard() => SdkCore.GetService<IFirebaseService>() is not null;
    }

    private static Dictionary<string, object?> GetStandardData(bool onlyEssential)
    {
        var root = Root.Instance;
        var standard = new Dictionary<string, object?>
        {
            ["game_version"] = Version_Platform.Version,
            ["game_bundle_code"] = $"{Version_Platform.BundleCode}",
            ["platform"] = Version_Platform.Platform,
            ["CPU"] = Processor.Frequency,
            ["RAM"] = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / BytesPerMb),
            ["Cores"] = Environment.ProcessorCount,
            ["screen_width"] = (int)root.Stage.ScreenSize.X,
            ["screen_height"] = (int)root.Stage.ScreenSize.Y,
        };
        // Before a user is there, only the figures of the game and the device are sent.
        if (Root.User is not User user) return standard;

        var (profile, utils) = (user.Profile, user.Data.Utils);
        // With no mission completed this is -1, which makes current_level 0; with missions
        // numbered up to 4, max_level is 4 and current_level 5.
        var highest = profile.Progress.CompletedMissions.Select(utils.GetMissionNumber).DefaultIfEmpty(-1).Max();
        standard["world_version"] = root.Session.WorldVersion;
        standard["current_level"] = highest + 1;
        standard["max_level"] = highest;
        standard["user_level"] = user.Level;
        standard["coins_balance"] = user.SoftCurrency;
        standard["gems_balance"] = user.HardCurrency;
        standard["xp_balance"] = user.CurrentXp;
        standard["trophies_balance"] = user.Trophies.Values.Sum();
        foreach (var (arena, trophies) in user.Trophies) standard[$"trophies_{arena}_balance"] = trophies;
        foreach (var (arena, league) in user.LeagueIndexes) standard[$"current{arena}_league"] = league;
        if (profile.AnalyticsData is { } counted)
        {
            standard["session_number"] = counted.SessionNumber;
            standard["time_in_game"] = counted.TimeInGame(SystemTime.UtcNow) / 1000;
            standard["pvp_matches_played"] = counted.PvpMatchesPlayed;
            standard["pve_matches_played"] = counted.PveMatchesPlayed;
        }

        standard["team_power"] = user.TeamPower;
        standard["essential_events_only"] = onlyEssential;
        standard["chest_slots_occupied"] = user.ChestSlots.Count;
        standard["chest_slots_free"] = ChestSlot.Places - user.ChestSlots.Count;
        standard["in_clan"] = !string.IsNullOrEmpty(user.ClanKey);
        return standard;
    }

    private sealed class Measurement(AnalyticsEvent type) : IDisposable
    {
        private readonly long start = Stopwatch.GetTimestamp();

        /// <summary>
        /// Reports at each call, so the result is to be disposed once, as a using statement does.
        /// </summary>
        public void Dispose() => TrackDuration(type, Stopwatch.GetElapsedTime(start));
    }
}
