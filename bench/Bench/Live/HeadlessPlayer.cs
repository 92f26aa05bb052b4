/*
 * Runs one side of a live battle as a client would, driven by frames and by news from the server.
 * Connect registers the handlers; a filled battle makes Load build the local simulation and answer
 * Ready, and a started one calls Begin. From then on Update advances the simulation by the
 * synchronised clock. Load must come before Begin, since Update relies on the battle and the clock
 * that it creates.
 */
using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;
using static Ostrel.Logic.Protocol.RealTime.SyncPvpBattle;

namespace Ostrel.Bench.Live;

/// <summary>A player's program in a live battle, without a screen; the computer presses the cards.</summary>
internal sealed class HeadlessPlayer(World world, string key, PvpServerConnection connection, TimeProvider time)
{
    /// <summary>
    /// Only the pause between two frames; how far the battle advances is decided by the clock.
    /// </summary>
    private const int FrameMs = 16;

    private SyncClock? clock;
    private bool isRunning;

    /// <summary>None until an opponent was found.</summary>
    public BattleLogic? Battle { get; private set; }

    /// <summary>The last that the server has told of the battle.</summary>
    public PvpServerEvent? LastNews { get; private set; }

    /// <summary>
    /// Parsed anew from the last news at each access, and null before the first.
    /// </summary>
    public SyncPvpBattle? State => LastNews is null ? null : From(LastNews);

    /// <summary>What the server did not like.</summary>
    public List<string> Complaints { get; } = [];

    /// <summary>Why the battle cannot go on.</summary>
    public List<string> Cancellations { get; } = [];

    public bool IsDisconnected { get; private set; }

    /// <summary>Takes a seat, and plays as soon as there is an opponent.</summary>
    public void Connect(IWebSocket line)
    {
        connection.Connect(line, static _ => { });
        connection.SetHandler(EventType.Error, message => Complaints.Add($"{message.Payload!["message"]}"));
        connection.SetHandler(EventType.Disconnected, _ => IsDisconnected = true);
        connection.SetHandler(EventType.BattleUpdated, message =>
        {
            // Must be set first, because State is read from it in the next line.
            LastNews = message;
            if (State is { State: BattleState.Filled } opening)
            {
                Load(opening);
                connection.Perform(new(PvpServerAction.ActionType.Ready));
            }
            else if (State!.State == BattleState.Started)
            {
                Begin();
            }
        });
    }

    public void Load(SyncPvpBattle opening)
    {
        clock = new SyncClock(connection, time);
        // The second player of the opening sits on the right, so this key decides which side is
        // played here.
        var isRight = opening.Player2!.Key == key;
        // The seed comes from the server's opening, so both players draw the same random numbers.
        // Create and InitEntities share this one generator, which makes the order of the calls
        // part of the result.
        var rng = new BattleRandom(opening.Seed);
        var rules = world.Data.Utils.SelectBattleSettings(new(BattleModes.Sync, Globals.FIRST_ARENA, null));
        var config = new BattleConfig(world.Data, rules, new Experimentation { Data = world.Content.Flags });
        config.InitSyncBattle(Globals.FIRST_ARENA, opening.Player1!, opening.Player2, isRight, opening.EnvSetup!, rng);
        Battle = BattleECSFactory.Create(config, new NullBattleFactory(), BattleModes.Sync, rng);
        Battle.InitEntities(config, world.Data, rng, isRight, new() { PvpServerConnection = connection, UserKey = key });
        Battle.SetAutoplay(true);
        Battle.Events.OnCanceled += Cancellations.Add;
        // A lost connection is entered among the cancellations too, though without a reason.
        Battle.Events.OnDisconnected += () => Cancellations.Add("");
    }

    public void Begin() => isRunning = true;

    /// <summary>One frame.</summary>
    public void Update()
    {
        // The connection is served in every frame, also before the battle runs, since the news
        // that starts it arrives there.
        connection.Update();
        if (isRunning)
            Battle!.Update(clock!.Advance());
    }

    /// <summary>Lives on until something has happened.</summary>
    public async Task RunUntil(Func<HeadlessPlayer, bool> happened, TimeSpan longest)
    {
        using var patience = new CancellationTokenSource(longest);
        // Updates once before the first check, so a condition that is already met returns without
        // a pause. When the time is up, the delay throws an OperationCanceledException.
        for (Update(); !happened(this); Update())
            await Task.Delay(FrameMs, patience.Token);
    }
}
