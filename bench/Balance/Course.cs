using System.Globalization;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Balance;

/// <summary>
/// The way over the map as it is meant: who comes to each mission, and how often he wins there. The first three regions are for a
/// beginner's first two hours, the others for who comes back every day.
/// </summary>
internal sealed class Course(Data data)
{
    /// <summary>With which decks players have come to each mission after the beginners' regions.</summary>
    public const string DecksFile = "bench/Balance/Decks.txt";

    private const int BeginnersRegions = 3;

    /// <summary>How much of a battle the worst beginner who goes on does what is best.</summary>
    private const double LeastSkill = 0.4;

    /// <summary>The number of a mission on the road and the deck's level there, that of common cards. It rises evenly from one to the next.</summary>
    private static readonly (int Mission, double Deck)[] Milestones = [(1, 1), (22, 4.8), (58, 9.2), (114, 14.5)];

    private readonly ILookup<string, List<PublicUnit>> decks = File.ReadLines(DecksFile).Select(line => line.Split(' ')).ToLookup(words => words[0], words => words[1..].Select(ReadCard).ToList());

    /// <summary>Every mission that leads on, in its order. The camps beside the road are not needed for the end.</summary>
    public List<Mission> Road { get; } = [.. data.Missions.Values.Where(mission => mission.League > 0 && mission.MissionType is not (MissionTypes.Event or MissionTypes.MapCamp)).OrderBy(PlaceOf)];

    public static (int League, int Tier, int Order) PlaceOf(Mission mission) => (mission.League, mission.Tier, mission.Order);

    /// <summary>From region to region battles are won a little less often, and evenly within each. A camp is as hard as what comes a region later.</summary>
    public double WinsAt(Mission mission)
    {
        const double region = 0.94;
        var before = data.MapProgress.Take(mission.League - 1).Sum(chapter => chapter.Count) + mission.Tier - 1;
        var last = Road.Last(other => (other.League, other.Tier) == (mission.League, mission.Tier)).Order;
        return Math.Pow(region, before + (mission.MissionType == MissionTypes.MapCamp ? 2 : (double)mission.Order / last));
    }

    public static bool IsForBeginners(Mission mission) => mission is { League: 1, Tier: <= BeginnersRegions };

    public double DeckAt(Mission mission)
    {
        var number = Math.Max(1, Road.Count(before => PlaceOf(before).CompareTo(PlaceOf(mission)) <= 0));
        var next = Milestones.FirstOrDefault(step => step.Mission > number, Milestones[^1]);
        var last = Milestones.Last(step => step.Mission <= number);
        return last == next ? last.Deck : last.Deck + (next.Deck - last.Deck) * (number - last.Mission) / (next.Mission - last.Mission);
    }

    /// <summary>Somebody who comes to this mission, and the part of a battle in which he does what is best. In the region after theirs most are still beginners.</summary>
    public (UserInfo Player, double Skill) Meet(Mission mission, Random luck)
    {
        var level = DeckAt(mission);
        if (IsForBeginners(mission) || mission.League == 1 && luck.Next(4) > 0) return (Meet(mission, level, luck), LeastSkill + (1 - LeastSkill) * luck.NextDouble());
        var known = decks[Road.Last(before => PlaceOf(before).CompareTo(PlaceOf(mission)) <= 0).Id].ToList();
        return (Somebody(level, known[luck.Next(known.Count)]), 1);
    }

    /// <summary>Somebody with a deck of about this level. He plays what he has had for long and often, some cards a level ahead and some a level behind.</summary>
    /// <param name="mission">Where he is on the map.</param>
    /// <param name="deck">That of common cards.</param>
    /// <param name="luck">Decides his cards.</param>
    /// <param name="heroes">One of these plays in any case.</param>
    public UserInfo Meet(Mission mission, double deck, Random luck, IReadOnlyCollection<string>? heroes = null)
    {
        var number = data.Utils.GetMissionNumber(mission.Id);
        var level = deck + 2 * luck.NextDouble() - 1;
        var hero = heroes?.ElementAt(luck.Next(heroes.Count));
        var cards = data.Units.Values.Where(unit => unit is { InTheGame: true, ComingSoon: false } && unit.UnlockedInLeague <= mission.League && UnlockOf(unit) < number)
            .OrderByDescending(unit => unit.Id == hero).ThenBy(unit => luck.NextDouble() + (double)UnlockOf(unit) / number + 0.5 * Math.Max(0, Rarities.IndexOf(unit.Rarity) - 1)).ToList();
        return Somebody(level, [.. cards.Where(card => !card.IsSpell).Take(CardTeams.MaxInTeam - 1).Concat(cards.Where(card => card.IsSpell).Take(1)).Select(card => new PublicUnit { Id = card.Id, Level = LevelOf(card) })]);

        int UnlockOf(UnitDefinition card) => string.IsNullOrEmpty(card.UnlockedInGame) ? 0 : data.Utils.GetMissionNumber(card.UnlockedInGame);

        int LevelOf(UnitDefinition card)
        {
            var common = Math.Max(1, level + luck.NextDouble() * 2 - 1);
            return (int)Math.Round(card.Rarity == Rarities.Common ? common : (common + 1) / 2);
        }
    }

    private static UserInfo Somebody(double deck, List<PublicUnit> cards) => new() { Key = "guest", LastKnownLevel = Math.Max(1, (int)(1.7 * deck - 5)), Units = cards };

    private static PublicUnit ReadCard(string word) => word.Split(':') is [var card, var level]
        ? new() { Id = card, Level = int.Parse(level, CultureInfo.InvariantCulture) }
        : throw new FormatException($"\"{word}\" in {DecksFile} is no card with its level.");
}
