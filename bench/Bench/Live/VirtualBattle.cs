using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using Ostrel.Server.Live;

namespace Ostrel.Bench.Live;

/// <summary>
/// A live battle of two computer players with random decks: their programs, their lines and the server's referee, all in a time
/// of their own that passes as fast as the machine allows.
/// </summary>
internal sealed class VirtualBattle
{
    private const int FrameMs = 16;
    private const int LongestMs = 400_000;

    private readonly VirtualTime time = new();
    private readonly Random random;
    private readonly LiveReferee referee;
    private readonly Player[] players;
    private readonly int delay;
    private readonly int jitter;

    /// <param name="delay">What every message takes at least, each way, in milliseconds.</param>
    /// <param name="jitter">What it may take beyond that.</param>
    public VirtualBattle(World world, int seed, int delay, int jitter)
    {
        (random, this.delay, this.jitter) = (new Random(seed), delay, jitter);
        var opening = new SyncPvpBattle
        {
            Seed = seed,
            State = SyncPvpBattle.BattleState.Started,
            Player1 = RandomPlayer(world.Data, "left"),
            Player2 = RandomPlayer(world.Data, "right"),
            Battlefield = new("Env_01_a_forest", 20, "l01_t01_pve02", "l01_t01_pve02"),
        };
        players = [new Player(this, world, opening, isRight: false), new Player(this, world, opening, isRight: true)];
        referee = new LiveReferee(world, opening, playsRight: false, message =>
        {
            var text = message.Serialize();
            foreach (var player in players)
                player.Incoming.Send(text);
        });
    }

    /// <summary>Milliseconds from each press to its effect, for those that had one.</summary>
    public List<long> Latencies { get; } = [];

    /// <returns>Whether both players and the referee have seen the same battle to its end.</returns>
    public bool Run()
    {
        for (; time.Now < LongestMs && !(referee.Result is not null && players.All(player => player.Battle.GameOver)); time.Now++)
        {
            if (time.Now % BattleLogic.FRAME_LIMIT_MS == 0 && referee.Result is null)
                referee.Advance((int)time.Now);
            foreach (var player in players)
                player.Live(time.Now);
        }

        var seen = Log(referee.Record);
        return referee.Result is not null && players.All(player => player.Battle.GameOver && Log(player.Battle.Recording.Record) == seen);
    }

    private static string Log(MissionRecordData record) => string.Join('\n', record.Events.Select(happened =>
        $"{happened.Time} {happened.EventType} {happened.Entity} {happened.Side} {happened.Pos:R} {happened.Value} {happened.Value2}"));

    private UserInfo RandomPlayer(Data data, string key)
    {
        var level = random.Next(1, 15);
        string[] cards = [.. data.Units.Values.Where(unit => unit.InTheGame).Select(unit => unit.Id)];
        return new UserInfo
        {
            Key = key,
            LastKnownLevel = level,
            Units = [.. random.GetItems(cards, 40).Distinct().Take(CardTeams.MaxInTeam).Select(id => new PublicUnit { Id = id, Level = random.Next(1, 8) })],
        };
    }

    /// <summary>One player's program.</summary>
    private sealed class Player
    {
        private readonly VirtualBattle all;
        private readonly PvpServerConnection connection;
        private readonly SyncClock clock;
        private readonly int offset;
        private readonly Dictionary<string, long> pressed = [];

        public Player(VirtualBattle all, World world, SyncPvpBattle opening, bool isRight)
        {
            this.all = all;
            offset = all.random.Next(FrameMs);
            Incoming = new Line(all);
            Outgoing = new Line(all);
            connection = new PvpServerConnection(() => 1000, error => throw new InvalidOperationException(error), all.time);
            connection.Connect(new Socket(this), _ => { });
            clock = new SyncClock(connection, all.time);

            var rng = new BattleRandom(opening.Seed);
            var config = new BattleConfig(world.Data, world.Data.Utils.SelectBattleSettings(new(BattleModes.Sync, Globals.FIRST_ARENA, null)), new Experimentation { Data = world.Content.Flags });
            config.InitSyncBattle(Globals.FIRST_ARENA, opening.Player1!, opening.Player2!, isRight, opening.EnvSetup!, rng);
            Battle = BattleECSFactory.Create(config, new NullBattleFactory(), BattleModes.Sync, rng);
            Battle.Events.OnCanceled += reason => throw new InvalidOperationException(reason);
            Battle.InitEntities(config, world.Data, rng, isRight, new() { PvpServerConnection = connection });
            Battle.SetAutoplay(true);
            var cards = Battle.GetBattleModel(Battle.LocalCharacter)!;
            cards.OnButtonUsed += button =>
            {
                if (pressed.Remove(cards.GetButton(button)!.ImageName, out var since))
                    all.Latencies.Add(all.time.Now - since);
            };
            IsRight = isRight;
        }

        public bool IsRight { get; }

        public BattleLogic Battle { get; }

        public Line Incoming { get; }

        public Line Outgoing { get; }

        public event Action<string>? OnMessage;

        public void Live(long now)
        {
            while (Outgoing.Receive() is { } text)
            {
                if (PvpServerAction.Deserialize(text) is { Type: PvpServerAction.ActionType.UseCard } play && all.referee.Result is null)
                    all.referee.Play(IsRight, play);
            }
            while (Incoming.Receive() is { } text)
                OnMessage?.Invoke(text);
            if (now % FrameMs != offset)
                return;
            connection.Update();
            Battle.Update(clock.Advance());
        }

        public void Press(string text)
        {
            if (PvpServerAction.Deserialize(text) is { Type: PvpServerAction.ActionType.UseCard, Payload: { } play })
                pressed[play["cardId"]!.GetValue<string>()] = all.time.Now;
            Outgoing.Send(text);
        }
    }

    /// <summary>One direction of a line: nothing is lost and nothing overtakes, but everything takes its time.</summary>
    private sealed class Line(VirtualBattle all)
    {
        private readonly Queue<(long Time, string Text)> under = [];
        private long last;

        public void Send(string text)
        {
            last = Math.Max(last, all.time.Now + all.delay + all.random.Next(all.jitter + 1));
            under.Enqueue((last, text));
        }

        public string? Receive() => under.TryPeek(out var next) && next.Time <= all.time.Now ? under.Dequeue().Text : null;
    }

    private sealed class Socket : IWebSocket
    {
        private readonly Player player;

        public Socket(Player player)
        {
            this.player = player;
            player.OnMessage += text => OnMessage?.Invoke(text);
        }

        public event Action? OnOpen { add { } remove { } }

        public event Action? OnError { add { } remove { } }

        public event Action<string>? OnMessage;

        public event Action? OnClose { add { } remove { } }

        public bool IsAlive => true;

        public void ConnectAsync()
        {
        }

        public void CloseAsync()
        {
        }

        public void Send(string text) => player.Press(text);
    }

    private sealed class VirtualTime : TimeProvider
    {
        public long Now { get; set; }

        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => Now;
    }
}
