using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;

namespace Ostrel.Game.Services.Social;

/// <summary>Tells the platform's game services what the player has achieved, as long as he is signed in there.</summary>
/// <param name="root">Has the player.</param>
/// <param name="reports">Notes what a platform would be told: a desktop has none, and whoever plays is known to it.</param>
public sealed class SocialPlatformController(Root root, IFirebaseService reports) : ICoreService
{
    private readonly HashSet<string> reported = [];
    private int reportedTrophies = -1;

    public bool IsLoggedIn { get; private set; }

    public Task Initialize(CancellationToken cancel)
    {
        var user = root.Session.User!;
        user.Events.OnTrophiesChanged += () => ProcessUserUpdate(user);
        user.Events.OnQuestProgressUpdated += () => ProcessUserUpdate(user);
        user.Events.OnUnitLeveledUp += _ => ProcessUserUpdate(user);
        Login(user);
        return Task.CompletedTask;
    }

    public void Login(IUser user)
    {
        IsLoggedIn = true;
        ProcessUserUpdate(user);
    }

    /// <summary>What the platform knows already is not told again.</summary>
    public void ProcessUserUpdate(IUser user)
    {
        if (!IsLoggedIn) return;
        if (user.Trophies.TryGetValue(user.MainArena, out var trophies)) ReportTrophies(trophies);
        foreach (var deed in Deed.All.Where(deed => deed.IsDone(user))) ReportAchievement(deed.Id);
    }

    private void ReportTrophies(int trophies)
    {
        if (reportedTrophies == trophies) return;
        reportedTrophies = trophies;
        reports.LogEvent("arena_leaderboard", new Dictionary<string, object?> { ["score"] = trophies });
    }

    private void ReportAchievement(string achievement)
    {
        if (reported.Add(achievement)) reports.LogEvent("achievement", new Dictionary<string, object?> { ["id"] = achievement, ["progress"] = 100.0 });
    }
}
