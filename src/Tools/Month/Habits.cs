namespace Ostrel.Tools.Month;

/// <summary>What somebody likes to do with his hour.</summary>
/// <param name="Name">By which he is asked for.</param>
/// <param name="About">For the diary.</param>
/// <param name="BattlesBetweenLooks">So many battles until he looks after cards, chests and quests again.</param>
/// <param name="ArenaInFive">So many of five battles are fought in the arena.</param>
/// <param name="Thinks">Minutes from one battle to the next.</param>
/// <param name="Visits">What he looks after.</param>
public sealed record Habits(string Name, string About, int BattlesBetweenLooks, int ArenaInFive, double Thinks, Visits Visits)
{
    public static IReadOnlyList<Habits> All { get; } =
    [
        new("curious", "looks into everything, and reads", 3, 1, 0.5, Visits.All),
        new("hasty", "fights the next battle, and only opens what calls for him", 6, 1, 0.1, Visits.Cards | Visits.Chests | Visits.Quests | Visits.Spending),
        new("competitive", "lives in the arena and in his clan", 4, 4, 0.1, Visits.All),
    ];
}

[Flags]
public enum Visits
{
    Cards = 1,
    Chests = 2,
    Quests = 4,
    Shop = 8,
    Clan = 16,
    Events = 32,

    /// <summary>Cards for coins, and chests at once for gems.</summary>
    Spending = 64,
    All = Cards | Chests | Quests | Shop | Clan | Events | Spending,
}
