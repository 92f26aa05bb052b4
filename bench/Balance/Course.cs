using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Balance;

/// <summary>The way over the map as it is meant for who plays an hour a day: with which deck he comes to each mission, and how often he wins there.</summary>
internal sealed class Course(Data data)
{
    /// <summary>By so many levels some come too early and others late. No mission may be a wall for the former.</summary>
    private const double Early = 1;

    /// <summary>The number of a mission on the road and the deck's level there, that of common cards. It rises evenly from one to the next.</summary>
    private static readonly (int Mission, double Deck)[] Milestones =
        [(1, 1), (10, 4), (22, 6.8), (32, 7.8), (42, 8.8), (50, 9.8), (58, 10.7), (66, 11.6), (74, 12.6), (82, 13.5), (90, 14.4), (98, 15.2), (106, 16), (114, 16.7)];

    /// <summary>Every mission that leads on, in its order. The camps beside the road are not needed for the end.</summary>
    public List<Mission> Road { get; } = [.. data.Missions.Values.Where(mission => mission.League > 0 && mission.MissionType is not (MissionTypes.Event or MissionTypes.MapCamp)).OrderBy(PlaceOf)];

    public static (int League, int Tier, int Order) PlaceOf(Mission mission) => (mission.League, mission.Tier, mission.Order);

    public double DeckAt(Mission mission)
    {
        var number = Math.Max(1, Road.Count(before => PlaceOf(before).CompareTo(PlaceOf(mission)) <= 0));
        var next = Milestones.FirstOrDefault(step => step.Mission > number, Milestones[^1]);
        var last = Milestones.Last(step => step.Mission <= number);
        return last == next ? last.Deck : last.Deck + (next.Deck - last.Deck) * (number - last.Mission) / (next.Mission - last.Mission);
    }

    /// <summary>Each region is a little harder than the one before, until a battle wants two tries; its last ones a little more than its first.</summary>
    public double WinsAt(Mission mission)
    {
        const double step = 0.06, least = 0.48;
        var regions = data.MapProgress.Take(mission.League - 1).Sum(chapter => chapter.Count) + mission.Tier;
        var last = data.Missions.Values.Where(other => (other.League, other.Tier) == (mission.League, mission.Tier)).Max(other => other.Order);
        return Math.Max(least, 1 - step * regions) - step * (mission.Order - 1) / (last - 1);
    }

    /// <summary>Somebody who has come so far. He plays what he has had for long and often, some cards a level ahead and some a level behind.</summary>
    /// <param name="mission">Where he is on the map.</param>
    /// <param name="luck">Decides his cards.</param>
    /// <param name="heroes">One of these plays in any case.</param>
    public UserInfo Meet(Mission mission, Random luck, IReadOnlyCollection<string>? heroes = null)
    {
        var number = data.Utils.GetMissionNumber(mission.Id);
        var level = DeckAt(mission) + Early * (2 * luck.NextDouble() - 1);
        var hero = heroes?.ElementAt(luck.Next(heroes.Count));
        var cards = data.Units.Values.Where(unit => unit is { InTheGame: true, ComingSoon: false } && unit.UnlockedInLeague <= mission.League && UnlockOf(unit) < number)
            .OrderByDescending(unit => unit.Id == hero).ThenBy(unit => luck.NextDouble() + (double)UnlockOf(unit) / number + 0.5 * Math.Max(0, Rarities.IndexOf(unit.Rarity) - 1)).ToList();
        return new UserInfo
        {
            Key = "guest",
            LastKnownLevel = Math.Max(1, (int)(1.7 * level - 5)),
            Units = [.. cards.Where(card => !card.IsSpell).Take(CardTeams.MaxInTeam - 1).Concat(cards.Where(card => card.IsSpell).Take(1)).Select(card => new PublicUnit { Id = card.Id, Level = LevelOf(card) })],
        };

        int UnlockOf(UnitDefinition card) => string.IsNullOrEmpty(card.UnlockedInGame) ? 0 : data.Utils.GetMissionNumber(card.UnlockedInGame);

        int LevelOf(UnitDefinition card)
        {
            var common = Math.Max(1, level + luck.NextDouble() * 2 - 1);
            return (int)Math.Round(card.Rarity == Rarities.Common ? common : (common + 1) / 2);
        }
    }
}
