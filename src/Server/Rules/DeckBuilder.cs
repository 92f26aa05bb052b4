namespace Ostrel.Server.Rules;

/// <summary>Builds decks for opponents who are not played by anyone.</summary>
internal static class DeckBuilder
{
    private const int SmallestDeck = 3;

    /// <summary>So many levels of a common card.</summary>
    private const int LargestLead = 2;

    /// <summary>A deck for a mission: on the map from the cards that are met by then, in an event from any.</summary>
    public static List<PublicUnit> Build(Data data, Mission mission, Random random)
    {
        var power = random.Next(mission.TeamPower, Math.Max(mission.TeamPower, mission.MaxTeamPower) + 1);
        return mission.MissionType == MissionTypes.Event
            ? Build(data, power, int.MaxValue, int.MaxValue, int.MaxValue, random)
            : Build(data, power, mission.League, data.Utils.GetMissionNumber(mission.Id), mission.League, random);
    }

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
        Weaken(data, deck, available, power, random);
        if (!LeaveOut(data, deck, power))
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

    /// <summary>Weaker cards, of the same kind if there are any, take the place of the strongest until the deck is not too strong untrained.</summary>
    private static void Weaken(Data data, List<PublicUnit> deck, List<UnitDefinition> available, int power, Random random)
    {
        int PowerOf(string card) => data.Utils.CalculateUnitPowerOrsk(card, 1);
        while (data.Utils.CalculateTeamPowerOrsk(deck) > power)
        {
            var strongest = deck.MaxBy(card => PowerOf(card.Id))!;
            var weaker = available.Where(unit => PowerOf(unit.Id) < PowerOf(strongest.Id) && !deck.Exists(card => card.Id == unit.Id)).ToList();
            if (weaker.Count == 0)
                break;
            var alike = weaker.FindAll(unit => unit.UnitType == data.Units[strongest.Id].UnitType);
            if (alike.Count > 0) weaker = alike;
            strongest.Id = weaker[random.Next(weaker.Count)].Id;
        }
    }

    /// <summary>Opponents for somebody's first battles have few cards: even beginners' cards are too strong all together.</summary>
    private static bool LeaveOut(Data data, List<PublicUnit> deck, int power)
    {
        var all = deck.Count;
        while (deck.Count > SmallestDeck && data.Utils.CalculateTeamPowerOrsk(deck) > power)
            deck.Remove(deck.MaxBy(card => data.Utils.CalculateUnitPowerOrsk(card.Id, 1))!);
        return deck.Count < all;
    }

    /// <summary>Raises levels until the power is reached. All cards rise together, but everybody has some that are a little ahead.</summary>
    private static void Train(Data data, List<PublicUnit> deck, int power, Random random)
    {
        var lead = deck.ToDictionary(card => card.Id, _ => random.Next(LargestLead + 1));
        var reached = data.Utils.CalculateTeamPowerOrsk(deck);
        while (reached < power && deck.Where(CanRise).MinBy(card => DBUtils.GetCommonLevel(card.Level, data.Units[card.Id].Rarity) - lead[card.Id]) is { } card)
        {
            reached -= data.Utils.CalculateUnitPowerOrsk(card.Id, card.Level);
            card.Level++;
            reached += data.Utils.CalculateUnitPowerOrsk(card.Id, card.Level);
        }

        bool CanRise(PublicUnit card) => card.Level < data.Globals.GetMaxUnitLevel(data.Units[card.Id].Rarity);
    }
}
