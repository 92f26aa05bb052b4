namespace Ostrel.Server.Pennies;

/// <summary>A player's purse, the letters that filled it and the subscription that it pays. Only the store looks into it.</summary>
internal sealed record Purse
{
    /// <summary>A month is paid shortly before it begins, so that there is no gap between two.</summary>
    private static readonly long Early = (long)TimeSpan.FromHours(1).TotalMilliseconds;

    private static readonly long Day = (long)TimeSpan.FromDays(1).TotalMilliseconds;

    public required string Player { get; init; }

    public long Pennies { get; set; }

    /// <summary>The Sunday of the first letter, and of the last; Sundays are counted.</summary>
    public required long FirstSunday { get; set; }

    public long LastSunday { get; set; }

    public long Letters { get; set; }

    /// <summary>The subscription that runs; null without one.</summary>
    public string? Subscription { get; set; }

    /// <summary>Of the paid month, in Unix milliseconds.</summary>
    public long MonthBegins { get; set; }

    public long MonthEnds { get; set; }

    /// <summary>The next month will be paid, too.</summary>
    public bool Renews { get; set; }

    public static long SundayOf(DateTimeOffset day) => (DateOnly.FromDateTime(day.Date).DayNumber + 1) / 7;

    /// <summary>
    /// One letter for each Sunday since the first, and one a Sunday: whoever has not looked for weeks does not find a fortune, and
    /// whoever sets the clock gets no more than he would have had by then.
    /// </summary>
    public bool TakeLetter(DateTimeOffset today, int pocketMoney)
    {
        var sunday = SundayOf(today);
        FirstSunday = Math.Min(FirstSunday, sunday);
        if (sunday == LastSunday || Letters > sunday - FirstSunday) return false;
        LastSunday = sunday;
        Letters++;
        Pennies += pocketMoney;
        return true;
    }

    /// <summary>After a day with a wrong date, a month that began later than now counts as begun now.</summary>
    public void ForgetTheFuture(long now)
    {
        if (MonthBegins > now) (MonthBegins, MonthEnds) = (now, now + MonthEnds - MonthBegins);
    }

    /// <summary>Whether it is time to pay the next month.</summary>
    public bool IsRenewalDue(long now) => Subscription is not null && Renews && now >= MonthEnds - Early;

    /// <summary>The month follows the running one. Nobody pays for the time in which he was not there.</summary>
    public void BeginMonth(string subscription, int days, long now)
    {
        var begin = subscription == Subscription ? Math.Max(MonthEnds, now) : now;
        (Subscription, MonthBegins, MonthEnds, Renews) = (subscription, now, begin + days * Day, true);
    }

    public void EndSubscription(long now)
    {
        Renews = false;
        if (now >= MonthEnds) Subscription = null;
    }
}
