namespace Ostrel.Logic.Player;

/// <summary>What a new profile starts with.</summary>
public static class UserProfileFactory
{
    /// <summary>Puts a card of level 1 into the collection, in place of one with the same id.</summary>
    public static CardInfo AddNewUnit(CardTeams teams, string definitionId, string cardId) =>
        teams.OwnedCards[cardId] = new() { Id = cardId, DefinitionId = definitionId, Level = 1 };

    public static CustomizationConfig CreateDefaultAvatar() => new() { BodyId = Globals.OstrelMale };
}
