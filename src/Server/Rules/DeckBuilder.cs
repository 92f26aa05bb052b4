using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Server.Rules;

/// <summary>Builds decks for opponents who are not played by anyone.</summary>
internal static class DeckBuilder
{
    /// <summary>A deck of about the given power, from cards that a player who came this far can meet.</summary>
    /// <param name="chapter">Chapter of the map reached, from 1.</param>
    /// <param name="mission">Number of the mission reached there.</param>
    /// <param name="league">Arena league reached, from 1.</param>
    public static List<PublicUnit> Build(Data data, int power, int chapter, int mission, int league, Random random)
    {
        var templates = (data.PartyTemplates ?? [])
            .Where(template => template.AvailableFromChapter <= chapter && template.MinTeamPower <= power && power <= template.MaxTeamPower)
            .ToList();
        var available = data.Units.Values
            .Where(unit => unit is { InTheGame: true, ComingSoon: false } && unit.UnlockedInLeague <= league
                && (string.IsNullOrEmpty(unit.UnlockedInGame) || data.Utils.GetMissionNumber(unit.UnlockedInGame) <= mission))
            .ToList();
        var deck = Choose(available, templates.Count > 0 ? templates[random.Next(templates.Count)].Keywords : [], random);
        Weaken(data, deck, available, power);
        Train(data, deck, power, random);
        return deck;
    }

    /// <summary>A card for each keyword, as far as there is one, and any cards to fill up.</summary>
    private static List<PublicUnit> Choose(List<UnitDefinition> available, List<string> keywords, Random random)
    {
        var deck = new List<PublicUnit>();
        foreach (var keyword in keywords.Concat(Enumerable.Repeat("", CardTeams.MaxInTeam)).Take(CardTeams.MaxInTeam * 2))
        {
            var choice = available.Where(unit => (keyword == "" || unit.Keywords.Contains(keyword)) && !deck.Exists(card => card.Id == unit.Id)).ToList();
            if (deck.Count < CardTeams.MaxInTeam && choice.Count > 0)
                deck.Add(new PublicUnit { Id = choice[random.Next(choice.Count)].Id, Level = 1 });
        }
        return deck;
    }

    /// <summary>Beginners' cards take the place of the strongest until the deck is not too strong untrained.</summary>
    private static void Weaken(Data data, List<PublicUnit> deck, List<UnitDefinition> available, int power)
    {
        var byPower = available.OrderBy(unit => data.Utils.CalculateUnitPowerOrsk(unit.Id, 1)).ToList();
        while (data.Utils.CalculateTeamPowerOrsk(deck) > power && byPower.Find(unit => !deck.Exists(card => card.Id == unit.Id)) is { } weakest)
        {
            var strongest = deck.MaxBy(card => data.Utils.CalculateUnitPowerOrsk(card.Id, 1))!;
            if (data.Utils.CalculateUnitPowerOrsk(weakest.Id, 1) >= data.Utils.CalculateUnitPowerOrsk(strongest.Id, 1))
                break;
            strongest.Id = weakest.Id;
        }
    }

    /// <summary>Raises levels until the power is reached.</summary>
    private static void Train(Data data, List<PublicUnit> deck, int power, Random random)
    {
        var reached = data.Utils.CalculateTeamPowerOrsk(deck);
        var trainable = new List<PublicUnit>(deck);
        while (reached < power && trainable.Count > 0)
        {
            var card = trainable[random.Next(trainable.Count)];
            if (card.Level >= data.Globals.GetMaxUnitLevel(data.Units[card.Id].Rarity))
            {
                trainable.Remove(card);
                continue;
            }
            reached -= data.Utils.CalculateUnitPowerOrsk(card.Id, card.Level);
            card.Level++;
            reached += data.Utils.CalculateUnitPowerOrsk(card.Id, card.Level);
        }
    }
}
