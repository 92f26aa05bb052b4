using System.Globalization;

namespace Ostrel.Frame.Ui;

/// <summary>The device's clock in Unix units, and durations as text.</summary>
public static class TimeUtils
{
    private const string HhmmssDigitalFormat = "{1:00}:{2:00}:{3:00}";
    private const string MmssDigitalFormat = "{2:00}:{3:00}";
    private const string HmssDigitalFormat = "{1:0}:{2:0}:{3:00}";
    private const string MssDigitalFormat = "{2:0}:{3:00}";

    public enum TimeMode
    {
        /// <summary>The two largest units: "2d 5h".</summary>
        CLASSIC = 0,

        /// <summary>"5h 3m 1s"; days are left out.</summary>
        HH_MM_SS = 1,

        /// <summary>"2d 5h 3m 1s".</summary>
        DD_HH_MM_SS = 2,

        /// <summary>"05:03:01".</summary>
        DIGITAL = 3,

        /// <summary>"3:01".</summary>
        DIGITAL_BATTLE = 4,
    }

    public static long UnixTimeNow => SystemTime.UtcNow;

    public static long UnixTimeNowMilliseconds => SystemTime.Clock.GetUtcNow().ToUnixTimeMilliseconds();

    public static string DAbbr => Root.Instance.Text.GetText("STR_DAY_D");

    public static string HAbbr => Root.Instance.Text.GetText("STR_HOUR_H");

    public static string MAbbr => Root.Instance.Text.GetText("STR_MINUTE_M");

    public static string SAbbr => Root.Instance.Text.GetText("STR_SECOND_S");

    /// <summary>Between two units; some languages write them without a blank.</summary>
    private static string Gap => Root.Instance.Text.GetText("STR_TIME_GAP");

    /// <summary>By the date's own clock, whatever its time zone.</summary>
    public static long UnixTimeMilliseconds(DateTime time) => (long)(time - DateTime.UnixEpoch).TotalMilliseconds;

    /// <summary>Seconds since a Unix time in seconds.</summary>
    public static long GetElapsedTime(long lastStamp) => UnixTimeNow - lastStamp;

    public static string FormatTime(float seconds, TimeMode mode = TimeMode.CLASSIC)
    {
        var duration = TimeSpan.FromMilliseconds(Math.Round(seconds * 1000.0, MidpointRounding.AwayFromZero));
        return string.Format(CultureInfo.InvariantCulture, GetTimeFormat(duration, mode), duration.Days, duration.Hours, duration.Minutes, duration.Seconds);
    }

    /// <summary>The largest unit alone, for times that need not be exact: "3h".</summary>
    public static string FormatRoughly(TimeSpan duration) => duration switch
    {
        { Days: > 0 and var days } => $"{days}{DAbbr}",
        { Hours: > 0 and var hours } => $"{hours}{HAbbr}",
        _ => $"{Math.Max(1, duration.Minutes)}{MAbbr}",
    };

    /// <summary>"15m", "4h" or "1h 30m", for times that are chosen, not counted.</summary>
    public static string FormatMinutes(int minutes)
    {
        var (hours, rest) = Math.DivRem(minutes, 60);
        return hours == 0 ? $"{rest}{MAbbr}" : rest == 0 ? $"{hours}{HAbbr}" : $"{hours}{HAbbr}{Gap}{rest}{MAbbr}";
    }

    /// <summary>The format that <see cref="FormatTime"/> fills with days, hours, minutes and seconds.</summary>
    public static string GetTimeFormat(TimeSpan duration, TimeMode mode) => mode switch
    {
        TimeMode.CLASSIC when duration.Days >= 1 => $"{{0}}{DAbbr}{Gap}{{1}}{HAbbr}",
        TimeMode.CLASSIC when duration.Hours >= 1 => $"{{1}}{HAbbr}{Gap}{{2}}{MAbbr}",
        TimeMode.DD_HH_MM_SS when duration.Days >= 1 => $"{{0}}{DAbbr}{Gap}{{1}}{HAbbr}{Gap}{{2}}{MAbbr}{Gap}{{3}}{SAbbr}",
        TimeMode.HH_MM_SS or TimeMode.DD_HH_MM_SS when duration.Hours >= 1 => $"{{1}}{HAbbr}{Gap}{{2}}{MAbbr}{Gap}{{3}}{SAbbr}",
        TimeMode.CLASSIC or TimeMode.HH_MM_SS or TimeMode.DD_HH_MM_SS => duration.Minutes >= 1 ? $"{{2}}{MAbbr}{Gap}{{3}}{SAbbr}" : $"{{3}}{SAbbr}",
        TimeMode.DIGITAL => duration.Hours >= 1 ? HhmmssDigitalFormat : MmssDigitalFormat,
        TimeMode.DIGITAL_BATTLE => duration.Hours >= 1 ? HmssDigitalFormat : MssDigitalFormat,
        _ => "{0}{1}{2}{3}",
    };
}
