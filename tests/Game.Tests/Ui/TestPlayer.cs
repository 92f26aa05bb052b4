using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Game.Tests.Ui;

/// <summary>A player of the game's own world with a small collection, for screens that run without a server.</summary>
internal static class TestPlayer
{
    public static readonly Data World = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);

    /// <summary>Owns these cards; the first six are the team.</summary>
    public static User Create(INetActions actions, params (string Id, int Level, int Count)[] cards)
    {
        var profile = new UserProfile { Level = 5 };
        profile.Cards.Teams.Add([]);
        foreach (var (id, level, count) in cards)
        {
            var card = new CardInfo { Id = id, DefinitionId = id, Level = level, Count = count };
            card.SetUnitDefinition(World);
            profile.Cards.OwnedCards[id] = card;
            if (profile.Cards.Teams[0].Count < CardTeams.MaxInTeam) profile.Cards.Teams[0][profile.Cards.Teams[0].Count] = id;
        }

        return new User(profile, World, actions, Root.Instance.Experimentation, static () => { });
    }
}
