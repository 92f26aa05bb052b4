/*
 * Checks requests that the session's local server answers on the device, without a transfer. The
 * constructor skips the boot: it loads the built-in data, fills the profile by hand, builds the
 * User on both and registers the two handlers under their action names. The tests send actions
 * through that User and run frames until the request has an end.
 */
using System.Text.Json;
using Ostrel.Frame.Net;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Game.Tests.Net;

public sealed class LocalServerTests : IDisposable
{
    private readonly ScriptedServer server = new();
    private readonly TestClient client;
    private readonly CardInfo card;

    public LocalServerTests()
    {
        client = new TestClient(new ServerController(new Uri("http://server"), "key"), "", road: server, saver: new MemorySaver());
        var session = client.Session;
        session.Data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);
        var id = session.Data.Units.Keys.First();
        // One unit at level 1 with 1000 copies, and the soft currency set below, are the starting
        // amounts from which the level-up test works out what must be left.
        session.UserUpdater.UpdateFrom(JsonSerializer.Deserialize<ProfileSections>($$"""
            {"info":{"level":1,"xp":0},"units":{"teamIndex":0,"all":[{"typeId":"{{id}}","count":1000,"level":1,"perks":[]}],"teams":[]} }
            """, Wire.Replies)!, null);
        session.UserProfile.SoftCurrency = 100_000;
        // The User is built last, from the profile and data filled above, and the card under test
        // is then taken from it.
        session.User = new User(session.UserProfile, session.Data, new NetActions(session.Queue, client.Saver), client.Experimentation, () => { });
        card = session.User.Cards[id];

        session.LocalServer.Handlers.Add("level_up_unit", LevelUpUnitHandler.Process);
        session.LocalServer.Handlers.Add("update_team", UpdateTeamHandler.Process);
    }

    private User User => client.Session.User!;

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
    }

    [Fact]
    public void What_the_device_can_answer_never_reaches_the_server()
    {
        // Both are read before the request, since the expected remainders rest on the costs at
        // level 1.
        var (copies, price) = (card.CopiesRequired, card.NextLevelUpCost);
        LevelUpUnitResponse? levelUp = null;
        var sent = User.Actions.LevelUpUnit(card.Id, response => levelUp = response);
        User.Actions.UpdateTeam([[null, card.Id]], 0);
        client.RunUntil(() => sent.End is not null);

        Assert.Equal(RequestEnd.Answered, sent.End);
        Assert.Equal((2, 1000 - copies, 100_000 - price), (card.Level, card.Count, User.SoftCurrency));
        Assert.Equal(levelUp!.XpGained, User.CurrentXp);
        // The team was sent as an empty place followed by the card, so the card stands at index 1,
        // as the same object and not a copy.
        Assert.Same(card, User.GetTeam(0)[1]);
        Assert.Equal(User.TeamPower, client.Session.UserProfile.TeamPower);
        // The scripted server notes a batch as soon as it takes one in, so an empty list means
        // that none arrived.
        Assert.Empty(server.Batches);
    }

    [Fact]
    public void What_the_device_cannot_do_is_shown_once()
    {
        var sent = User.Actions.LevelUpUnit("Nobody");
        client.RunUntil(() => sent.End is not null);

        Assert.Equal(RequestEnd.Refused, sent.End);
        Assert.Equal(ActionResponse.InternalError, Assert.Single(client.Errors).Code);
    }
}
