using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using Ostrel.Server.Live;
using static Ostrel.Logic.Protocol.RealTime.PvpServerAction;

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
    private readonly Side[] sides;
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
        sides = [new Side(this, world, opening, "left"), new Side(this, world, opening, "right")];
        referee = new LiveReferee(world, opening, playsRight: false, message =>
        {
            var text = message.Serialize();
            foreach (var side in sides)
                side.Incoming.Send(text);
        });
    }

    /// <summary>Milliseconds from each press to its effect, for those that had one.</summary>
    public List<long> Latencies { get; } = [];

    /// <returns>Whether both players and the referee have seen the same battle to its end.</returns>
    public bool Run()
    {
        for (; time.Now < LongestMs && !(referee.Result is not null && sides.All(side => side.Battle.GameOver)); time.Now++)
        {
            if (time.Now % BattleLogic.FRAME_LIMIT_MS == 0 && referee.Result is null)
                referee.Advance((int)time.Now);
            foreach (var side in sides)
                side.Live();
        }

        var seen = Log(referee.Record);
        return referee.Result is not null && sides.All(side => side.IsContent && side.Battle.GameOver && Log(side.Battle.Recording.Record) == seen);
    }

    private static string Log(MissionRecordData record) => string.Join('\n', record.Events.Select(happened =>
        $"{happened.Time} {happened.EventType} {happened.Entity} {happened.Side} {happened.Pos:R} {happened.Value} {happened.Value2}"));

    private UserInfo RandomPlayer(Data data, string key)
    {
        string[] cards = [.. data.Units.Values.Where(unit => unit.InTheGame).Select(unit => unit.Id)];
        return new UserInfo
        {
            Key = key,
            LastKnownLevel = random.Next(1, 15),
            Units = [.. random.GetItems(cards, 40).Distinct().Take(CardTeams.MaxInTeam).Select(id => new PublicUnit { Id = id, Level = random.Next(1, 8) })],
        };
    }

    /// <summary>One player with his line.</summary>
    private sealed class Side
    {
        private readonly VirtualBattle all;
        private readonly HeadlessPlayer player;
        private readonly Socket socket = new();
        private readonly bool isRight;
        private readonly int offset;
        private readonly Dictionary<string, long> pressed = [];

        public Side(VirtualBattle all, World world, SyncPvpBattle opening, string key)
        {
            this.all = all;
            (isRight, offset) = (key == opening.Player2!.Key, all.random.Next(FrameMs));
            (Incoming, Outgoing) = (new Line(all), new Line(all));
            var connection = new PvpServerConnection(() => 1000, static _ => { }, all.time);
            connection.Connect(socket, static _ => { });
            socket.Sent = Press;
            player = new HeadlessPlayer(world, key, connection, all.time);
            player.Load(opening);
            player.Begin();
            var cards = Battle.GetBattleModel(Battle.LocalCharacter)!;
            cards.OnButtonUsed += button =>
            {
                if (pressed.Remove(cards.GetButton(button)!.ImageName, out var since))
                    all.Latencies.Add(all.time.Now - since);
            };
        }

        public BattleLogic Battle => player.Battle!;

        public bool IsContent => player.Cancellations.Count == 0;

        public Line Incoming { get; }

        public Line Outgoing { get; }

        public void Live()
        {
            while (Outgoing.Receive() is { } text)
            {
                if (Deserialize(text) is { Type: ActionType.UseCard } play && all.referee.Result is null)
                    all.referee.Play(isRight, play);
            }
            while (Incoming.Receive() is { } text)
                socket.Receive(text);
            if (all.time.Now % FrameMs == offset)
                player.Update();
        }

        private void Press(string text)
        {
            if (Deserialize(text) is { Type: ActionType.UseCard, Payload: { } play })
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
        public event Action? OnOpen { add { } remove { } }

        public event Action? OnError { add { } remove { } }

        public event Action<string>? OnMessage;

        public event Action? OnClose { add { } remove { } }

        public Action<string>? Sent { get; set; }

        public bool IsAlive => true;

        public void Receive(string text) => OnMessage?.Invoke(text);

        public void ConnectAsync()
        {
        }

        public void CloseAsync()
        {
        }

        public void Send(string text) => Sent?.Invoke(text);
    }

    private sealed class VirtualTime : TimeProvider
    {
        public long Now { get; set; }

        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => Now;
    }
}
