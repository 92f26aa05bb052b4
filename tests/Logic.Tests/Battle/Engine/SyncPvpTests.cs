/*
 * Tests synchronous PvP with two BattleLogic instances that are built from the same seed and
 * profiles and differ in the side they control. A pressed card goes to the client's Connection as
 * an action; Exchange plays the server, stamps it with a side and a time, and hands it to both
 * clients, whose battles carry it out when that time comes. Both must be stepped equally between
 * exchanges, or the stamped time no longer suits both. One test leaves the battles aside and
 * drives SyncClock with a fake time provider.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Logic.Tests.Battle.Engine;

/// <summary>Two clients, each with its own battle, over a server that sends every play to both.</summary>
public class SyncPvpTests
{
    /// <summary>
    /// Milliseconds between the play time at which Exchange handles a play and the time at which
    /// both clients carry it out.
    /// </summary>
    private const int ServerDelay = 100;

    private readonly Connection leftLine = new() { IsRight = false };
    private readonly Connection rightLine = new() { IsRight = true };
    private readonly BattleLogic left;
    private readonly BattleLogic right;

    public SyncPvpTests()
    {
        left = CreateClient(leftLine);
        right = CreateClient(rightLine);
    }

    [Fact]
    public void Both_clients_see_the_same_battle()
    {
        var random = new Random(5);
        while (!left.GameOver && left.PlayTime < 300_000)
        {
            // Both battles use the same ids for the same characters, so the right client presses
            // the buttons of EnemyId. The presses come before Exchange and the steps after it, so
            // that a play reaches both clients while they stand at the same time.
            PressSomething(left, left.PlayerId, random);
            PressSomething(right, right.EnemyId, random);
            Exchange();
            left.Step();
            right.Step();
        }

        Assert.True(left.GameOver && right.GameOver);
        // Makes sure that the random presses included a unit's skill, so that the equal logs cover
        // skills as well as cards.
        Assert.Contains(left.Recording.Record.Events, e => e.Value == "GroundSpikes");
        Assert.Equal(left.Log(), right.Log());
        // The logs are equal, but each recording tells the victory from its own client's side, so
        // the two flags must differ.
        Assert.NotEqual(left.Recording.IsPlayerVictory, right.Recording.IsPlayerVictory);
        Assert.Equal(["Finish", "SendRecord"], leftLine.Sent.TakeLast(2).Select(action => action.Type.ToString()));
        Assert.Equal(left.Recording.IsPlayerVictory, leftLine.Sent[^2].Payload!["winner"]!.GetValue<bool>());
        // Pins the names and the order of the record's JSON members as they go over the line.
        Assert.Equal(["Record", "Mode", "FlippedSides", "BattleId"], leftLine.Sent[^1].Payload!["record"]!.AsObject().Select(member => member.Key));
    }

    [Fact]
    public void A_play_waits_for_the_server_and_for_its_time()
    {
        var knight = left.Card(left.PlayerId, "Knight1");
        left.TutorialAccess.SetEnergy(left.PlayerId, 10);
        knight.Use();
        // No exchange has happened yet, so however many steps pass, the knight stays out and its
        // card stays unavailable.
        left.Step(10);
        Assert.Equal((0, false), (left.CountUnits("Knight1"), knight.Available));

        Exchange();
        // The play is stamped 100 ms ahead, and after just these 100 ms it is not yet on the
        // field. It takes the next steps to spawn the knight and release the card's lock.
        left.Update(ServerDelay);
        Assert.Equal(0, left.CountUnits("Knight1"));
        left.Step(2);
        Assert.Equal((1, false), (left.CountUnits("Knight1"), knight.Lock));
    }

    [Fact]
    public void An_event_that_comes_too_late_cancels_the_battle()
    {
        List<string> reasons = [];
        left.Events.OnCanceled += reasons.Add;
        left.Update(1000);

        // The battle stands near 1000 ms, so an event for 500 can no longer be played at its time
        // and counts as a network issue. The server's own cancellation after it is reported as a
        // second reason.
        leftLine.Receive(new(PvpServerEvent.EventType.Taunt, new JsonObject { ["time"] = 500, ["taunt"] = "boo" }));
        leftLine.Receive(new(PvpServerEvent.EventType.BattleUpdated, new SyncPvpBattle { State = SyncPvpBattle.BattleState.Cancelled }.ToEvent().Payload));
        left.Step();

        Assert.Equal(["STR_PVP_NETWORK_ISSUE", "STR_PVP_SYNC_CANCEL"], reasons);
    }

    [Fact]
    public void While_the_line_is_cut_the_battle_stands_still_and_then_it_catches_up()
    {
        // served is the time that the server has reached, played the sum of what the clock has let
        // the battle advance. Their difference is the lag.
        var (time, line, served, played) = (new FakeTimeProvider(), new Connection { IsRight = false }, 0, 0);
        var clock = new SyncClock(line, time);
        Run(2000);
        Assert.InRange(served - played, 0, 100);
        var before = played;
        // A silence of 800 ms is not yet reported as a hold-up, but one of 4000 ms in total is.
        // During all of it the battle may advance by 100 ms at most.
        Run(800, isCut: true);
        Assert.False(clock.IsHeldUp);
        Run(3200, isCut: true);
        Assert.True(clock.IsHeldUp);
        Assert.InRange(played - before, 0, 100);
        Run(20);
        Assert.False(clock.IsHeldUp);
        // The cut leaves a lag of at least 4000 - 100 = 3900 ms. To get it down to 200, the clock
        // must hand out at least 3700 ms more than the time that passes here.
        Run(8000);
        Assert.InRange(served - played, 0, 200);

        void Run(int milliseconds, bool isCut = false)
        {
            for (var end = served + milliseconds; served < end;)
            {
                served += 20;
                time.Advance(TimeSpan.FromMilliseconds(20));
                if (!isCut)
                    line.Receive(new(PvpServerEvent.EventType.Pinged, new JsonObject { ["time"] = served }));
                played += clock.Advance();
            }
        }
    }

    [Fact]
    public void A_spell_that_is_said_to_be_a_unit_stays_a_spell()
    {
        left.TutorialAccess.SetEnergy(left.PlayerId, 10);
        // The message calls the card no effect, but the client goes by its own definition of the
        // card: no unit appears, and the charge is spent all the same.
        leftLine.Receive(new(PvpServerEvent.EventType.UsedCard, new JsonObject { ["cardId"] = "Lightning1", ["usePosition"] = true, ["isEffect"] = false }));
        left.Step(2);

        Assert.Equal(0, left.CountUnits("Lightning1"));
        Assert.True(left.Card(left.PlayerId, "Lightning1").ChargeState < 1);
    }

    private static void PressSomething(BattleLogic battle, int character, Random random)
    {
        var cards = battle.GetBattleModel(character)!.UnitButtons;
        var card = cards[random.Next(cards.Count)];
        // A card may have no skill button, hence the null check. An available button is pressed
        // with a chance of one in ten.
        foreach (var button in new[] { card, card.SkillButtonModel })
        {
            if (button?.Available != true || random.Next(10) > 0)
                continue;
            button.Use();
            // The target is given after the press, as a whole number from -5 to 4.
            battle.ManualTargetting(random.Next(-5, 5));
        }
    }

    /// <summary>The server gives every play a time that lies ahead of both clients.</summary>
    private void Exchange()
    {
        foreach (var sender in new[] { leftLine, rightLine })
        {
            // TakeNew also uses up actions of other types, which are not passed on but stay in
            // Sent for the assertions.
            foreach (var action in sender.TakeNew().Where(action => action.Type == PvpServerAction.ActionType.UseCard))
            {
                foreach (var receiver in new[] { leftLine, rightLine })
                {
                    // Each receiver gets its own copy, since the payload is written to. "enemy"
                    // depends on the sender alone, so both clients give the play to the same
                    // character.
                    var payload = action.Payload!.DeepClone().AsObject();
                    payload["enemy"] = sender.IsRight;
                    payload["time"] = left.PlayTime + ServerDelay;
                    receiver.Receive(new(PvpServerEvent.EventType.UsedCard, payload));
                }
            }
        }
    }

    private static BattleLogic CreateClient(Connection line)
    {
        // Both clients need the same seed, the same profiles in the same order and the same
        // sequence of draws from rng. A difference in any of them would let the battles drift
        // apart.
        var rng = new BattleRandom(11);
        var config = new BattleConfig(TestBattle.Data, TestBattle.DefaultRules);
        config.InitSyncBattle("arena", Profile(7, "Druid1", "Knight1", "Lightning1"), Profile(4, "Archer1", "Goblin1"), line.IsRight, TestBattle.Environment, rng);
        return TestBattle.Start(config, BattleModes.Sync, rng, line.IsRight, new() { PvpServerConnection = line, UserKey = "key" });
    }

    private static UserInfo Profile(int level, params string[] deck)
    {
        var profile = TestBattle.Profile(level, deck);
        foreach (var card in profile.Units)
            card.EquippedPerks = ["Quick"];
        return profile;
    }

    private sealed class Connection : IPvpServerConnection
    {
        /// <summary>
        /// Holds one handler per event type; setting another replaces it. Receive throws for a type
        /// that has no handler.
        /// </summary>
        private readonly Dictionary<PvpServerEvent.EventType, Action<PvpServerEvent>> handlers = [];
        /// <summary>
        /// Index in Sent of the first action that TakeNew has not returned yet.
        /// </summary>
        private int taken;

        public required bool IsRight { get; init; }

        public List<PvpServerAction> Sent { get; } = [];

        public bool IsConnected => true;

        public void Disconnect()
        {
        }

        public void SetHandler(PvpServerEvent.EventType type, Action<PvpServerEvent> handler) => handlers[type] = handler;

        public void Perform(PvpServerAction action) => Sent.Add(action);

        public void Receive(PvpServerEvent message) => handlers[message.Type](message);

        public List<PvpServerAction> TakeNew()
        {
            var result = Sent[taken..];
            taken = Sent.Count;
            return result;
        }
    }
}
