using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Player;

/// <summary>Builds the player once profile and definitions are there; each one gets a request interface of its own.</summary>
public sealed class UserFactory(Func<INetActions> createActions, IExperimentation flags, Action forgetLogin)
{
    public User Create(UserProfile profile, IData data) => new(profile, data, createActions(), flags, forgetLogin);
}

public interface IUserProfileFactory
{
    /// <summary>An empty profile for the server's answers to fill.</summary>
    UserProfile Create();
}

public sealed class UserProfileFactory : IUserProfileFactory
{
    public UserProfile Create() => new();

    /// <summary>Puts a card of level 1 into the collection, in place of one with the same id.</summary>
    public static CardInfo AddNewUnit(CardTeams teams, string definitionId, string cardId) =>
        teams.OwnedCards[cardId] = new() { Id = cardId, DefinitionId = definitionId, Level = 1 };

    public static CustomizationConfig CreateDefaultAvatar() => new() { BodyId = Globals.OstrelMale };
}
