using System.Text.Json.Nodes;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using static Ostrel.Logic.Protocol.RealTime.PvpServerAction;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Server.Live;

/// <summary>
/// Fights a live battle along, without a screen: gives every play its battle time, plays for a player whom the server has made
/// up, and knows who has won.
/// </summary>
internal sealed class LiveReferee : IPvpServerConnection
{
    private readonly List<(EventType Type, Action<PvpServerEvent> Handler)> handlers = [];
    private readonly Action<PvpServerEvent> tellBoth;
    private readonly BattleLogic battle;

    /// <param name="opening">The battle as both players have been told it.</param>
    /// <param name="playsRight">The player on the right is the server's.</param>
    /// <param name="tellBoth">Sends an event to both players.</param>
    public LiveReferee(World world, SyncPvpBattle opening, bool playsRight, Action<PvpServerEvent> tellBoth)
    {
        this.tellBoth = tellBoth;
        var flags = new Experimentation { Data = world.Content.Flags };
        var rules = world.Data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Sync, Globals.FIRST_ARENA, null));
        var rng = new BattleRandom(opening.Seed);
        var config = new BattleConfig(world.Data, rules, flags);
        config.InitSyncBattle(Globals.FIRST_ARENA, opening.Player1!, opening.Player2!, playsRight, opening.EnvSetup!, rng);
        battle = BattleECSFactory.Create(config, new NullBattleFactory(), BattleModes.Sync, rng);
        battle.Events.OnVictory += _ => End(battle.LocalCharacter);
        battle.Events.OnLoss += _ => End(battle.OpposingCharacter);
        battle.Events.OnDraw += _ => End(null);
        battle.InitEntities(config, world.Data, rng, playsRight, new() { PvpServerConnection = this });
        battle.SetAutoplay(playsRight);

        void End(int? winner) => Result = new BattleResult(winner is null ? null : winner == battle.EnemyId);
    }

    /// <summary>The battle's milliseconds so far. Every play is known up to here.</summary>
    public int Time { get; private set; }

    /// <summary>Lets a player follow up to <see cref="Time"/>.</summary>
    public PvpServerEvent Pulse => new(EventType.Pinged, new JsonObject { ["time"] = Time });

    /// <summary>None while the battle goes on.</summary>
    public BattleResult? Result { get; private set; }

    /// <summary>The log of the battle.</summary>
    public MissionRecordData Record => battle.Recording.Record;

    bool IPvpServerConnection.IsConnected => true;

    /// <summary>Goes on to that time and lets both players follow.</summary>
    public void Advance(int time)
    {
        Time = Math.Max(Time, time);
        battle.Update(Time - battle.RealTime);
        tellBoth(Pulse);
    }

    /// <summary>A card or a taunt takes effect at this moment, which neither of the players has reached.</summary>
    public void Play(bool isRight, PvpServerAction action)
    {
        var payload = action.Payload?.DeepClone().AsObject() ?? [];
        (payload["enemy"], payload["time"]) = (isRight, Time);
        var happening = new PvpServerEvent(action.Type == ActionType.UseCard ? EventType.UsedCard : EventType.Taunt, payload);
        foreach (var (type, handler) in handlers)
        {
            if (type == happening.Type)
                handler(happening);
        }
        tellBoth(happening);
    }

    void IPvpServerConnection.SetHandler(EventType type, Action<PvpServerEvent> handler) => handlers.Add((type, handler));

    /// <summary>The made-up player's cards go the way of everybody's.</summary>
    void IPvpServerConnection.Perform(PvpServerAction action)
    {
        if (action.Type == ActionType.UseCard)
            Play(isRight: true, action);
    }

    void IPvpServerConnection.Disconnect()
    {
    }
}

/// <param name="RightHasWon">None after a draw.</param>
internal sealed record BattleResult(bool? RightHasWon);
