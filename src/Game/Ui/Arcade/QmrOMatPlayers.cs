/*
 * Makes the data of both players without an account. The first is a full User, created once when
 * the arcade starts and kept in the session from battle to battle; the second is a UserInfo made
 * anew for each battle from the team just chosen.
 */
using Ostrel.Game.Battle;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>The first player: he owns every card.</summary>
public static class QmrOMatDummyUser
{
    public static User Create(IData data)
    {
        var profile = new UserProfile { Name = "Player1", Level = 1, Trophies = [], LeagueIndexes = [] };
        profile.Customization.BodyId = Globals.OstrelMale;
        // OnStartBattle assigns Teams[0] by index, so one team, though empty, must exist
        // beforehand.
        profile.Cards.Teams.Add([]);
        foreach (var id in data.Units.Keys)
        {
            var card = new CardInfo { Id = id, DefinitionId = id, Level = 1 };
            card.SetUnitDefinition(data);
            profile.Cards.OwnedCards[id] = card;
        }

        return new User(profile, data, new NetActions(new NobodyAnswers(), Root.Instance.DataSaver), new Experimentation(), static () => { });
    }
}

/// <summary>The second player.</summary>
public static class QmrOMatDummyEnemy
{
    public static UserInfo Create(IEnumerable<PublicUnit> team) => new()
    {
        Name = "Player2",
        LastKnownLevel = 1,
        Customization = new() { BodyId = Globals.OstrelFemale },
        LeagueIndexes = new() { [Globals.FIRST_ARENA] = 1 },
        Units = [.. team],
    };
}
