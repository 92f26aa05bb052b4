/*
 * Pins the JSON text in which player-versus-player actions, events and errors travel, and how a
 * battle is rebuilt from an event. The tests run the message types through Serialize and
 * Deserialize and compare whole strings, so a renamed property or a changed property order fails
 * here.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Logic.Tests.Protocol;

public sealed class PvpServerMessagesTests
{
    [Fact]
    public void Actions_travel_as_compact_text()
    {
        // An action without a payload still writes "param" as null rather than leaving it out.
        Assert.Equal("""{"action":"Ping","param":null}""", new PvpServerAction(PvpServerAction.ActionType.Ping).Serialize());
        var taunt = new PvpServerAction(PvpServerAction.ActionType.Taunt, new JsonObject { ["taunt"] = "boo" });
        Assert.Equal("""{"action":"Taunt","param":{"taunt":"boo"}}""", taunt.Serialize());
        Assert.Equal("boo", PvpServerAction.Deserialize(taunt.Serialize()).Payload!["taunt"]!.GetValue<string>());
        Assert.Equal("""{"event":"Error","param":{"message":"full"}}""", new PvpServerException("full").Serialize());
    }

    /// <summary>
    /// "17" must be refused by name even though enum parsing accepts digits. A null message checks
    /// only the exception's type, since the wording then belongs to the JSON reader or the code
    /// that calls it.
    /// </summary>
    [Theory]
    [InlineData("""{"event":"Exploded","param":null}""", "Unknown event found: Exploded")]
    [InlineData("""{"event":"17"}""", "Unknown event found: 17")]
    [InlineData("""{"event":"Pinged","param":3}""", null)]
    [InlineData("""[1]""", null)]
    [InlineData("hello", null)]
    public void What_is_no_event_is_refused(string text, string? message)
    {
        var error = Assert.ThrowsAny<Exception>(() => PvpServerEvent.Deserialize(text));
        Assert.True(error is JsonException or PvpServerException);
        if (message is not null) Assert.Equal(message, error.Message);
    }

    [Fact]
    public void A_battle_is_read_as_its_server_wrote_it()
    {
        var battle = new SyncPvpBattle
        {
            Key = "b", Seed = 7, State = SyncPvpBattle.BattleState.Filled,
            Player1 = new UserInfo { Key = "u1", Id = "P1" },
            Battlefield = new SyncPvpBattle.Field("Forest", 20, "m1", "template"),
        };

        // Goes through text and back, so ToEvent and From must agree on names and nesting; the
        // unset Player2 has to return as null.
        var read = SyncPvpBattle.From(PvpServerEvent.Deserialize(battle.ToEvent().Serialize()));

        Assert.Equal(("b", 7, SyncPvpBattle.BattleState.Filled, "u1", null), (read.Key, read.Seed, read.State, read.Player1!.Key, read.Player2));
        Assert.Equal(("Forest", 20, "template"), (read.EnvSetup!.EnvironmentId, read.EnvSetup.Length, read.MissionTemplate));

        // An empty envSetup object counts as none. State names are case-sensitive, so "Open" is
        // read and "open" throws, and an event of another type is refused.
        Assert.Null(SyncPvpBattle.From(PvpServerEvent.Deserialize("""{"event":"BattleUpdated","param":{"battle":{"state":"Open","envSetup":{}}}}""")).EnvSetup);
        Assert.Throws<JsonException>(() => SyncPvpBattle.From(PvpServerEvent.Deserialize("""{"event":"BattleUpdated","param":{"battle":{"state":"open"}}}""")));
        Assert.Throws<PvpServerException>(() => SyncPvpBattle.From(new PvpServerEvent(PvpServerEvent.EventType.Taunt)));
    }
}
