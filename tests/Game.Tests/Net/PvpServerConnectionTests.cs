/*
 * Drives a real-time connection over a fake socket and a fake clock. A test feeds text into the
 * socket with Hear, and Frame runs one Update and returns what the handlers noted during it. Signs
 * of life depend on the clock and not on frames, so the tests move the time by hand to have them
 * sent.
 */
using Microsoft.Extensions.Time.Testing;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Game.Tests.Net;

public sealed class PvpServerConnectionTests
{
    private readonly FakeTimeProvider time = new();
    private readonly List<string> errors = [];
    private readonly List<string> heard = [];
    private readonly PvpServerConnection connection;

    public PvpServerConnectionTests() => connection = new PvpServerConnection(() => 1000, errors.Add, time);

    [Theory]
    [InlineData("http://there:81/live?ticket=1", "ws://there:81/live?ticket=1")]
    [InlineData("ws://there/live", "ws://there/live")]
    [InlineData("https://there/live", "wss://there/live")]
    public void The_line_is_as_secure_as_the_server(string url, string address) => Assert.Equal(address, PvpServerConnection.AddressOf(url).AbsoluteUri);

    [Fact]
    public void Events_come_one_a_frame_in_their_order()
    {
        var socket = Connect();
        connection.SetHandler(EventType.Taunt, message => heard.Add($"first {message.Payload!["taunt"]}"));
        connection.SetHandler(EventType.Taunt, Second);
        // The three messages between the two taunts cost one silent frame in all: the unknown
        // event and the unreadable text must not hold up the line, and the error's text goes to
        // the errors list instead of a handler.
        socket.Hear("""{"event":"Taunt","param":{"taunt":"a"}}""");
        socket.Hear("""{"event":"Boom","param":{}}""");
        socket.Hear("nonsense");
        socket.Hear("""{"event":"Error","param":{"message":"too late"}}""");
        socket.Hear("""{"event":"Taunt","param":{"taunt":"b"}}""");
        Assert.Equal(["first a", "second a"], Frame());
        Assert.Empty(Frame());
        Assert.Equal(["too late"], errors);

        connection.RemoveHandler(EventType.Taunt, Second);
        Assert.Equal(["first b"], Frame());
        // The event is heard while a handler is still set, yet nobody gets it: handlers are looked
        // up when Update hands the event out, not when it arrives.
        socket.Hear("""{"event":"Taunt","param":{"taunt":"c"}}""");
        connection.ClearHandler(EventType.Taunt);
        Assert.Empty(Frame());

        void Second(PvpServerEvent message) => heard.Add($"second {message.Payload!["taunt"]}");
    }

    /// <summary>A slow machine must not fall behind by what comes thirty times a second, nor lose the last time to an empty sign of life.</summary>
    [Fact]
    public void Of_many_signs_of_life_the_latest_time_counts()
    {
        var socket = Connect();
        connection.SetHandler(EventType.Pinged, message => heard.Add($"{message.Payload?["time"]}"));
        // Three messages shrink to one event. The last has no param, so the 66 before it must
        // survive, and the 33 is dropped as out of date.
        foreach (var param in (string[])["""{"time":33}""", """{"time":66}""", "null"]) socket.Hear($$"""{"event":"Pinged","param":{{param}}}""");
        Assert.Equal(["66"], Frame());
        Assert.Empty(Frame());
    }

    [Fact]
    public void A_new_line_takes_the_place_of_the_old_one()
    {
        var (old, next) = (Connect(), new Socket());
        time.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(["""{"action":"Ping","param":null}"""], old.Sent);

        // Handlers for one event add up, as the taunts show. Hearing "disconnected" alone at the
        // end therefore means that connecting anew has dropped this one.
        connection.SetHandler(EventType.Disconnected, _ => heard.Add("old"));
        connection.Connect(next, _ => heard.Add("connected"));
        connection.SetHandler(EventType.Disconnected, _ => heard.Add("disconnected"));
        // A late message from the replaced socket must have no effect, or "connected" would be
        // heard for the wrong line.
        old.Hear("""{"event":"Connected"}""");
        Assert.False(old.IsAlive);
        Assert.Equal(["connected"], Frame());
        Assert.Empty(Frame());

        // Only the new line's own signs of life go over it, and only as long as it lasts.
        time.Advance(TimeSpan.FromSeconds(2));
        // Two seconds bring two pings to the new socket, while the old one stays at the one it
        // sent before it was replaced.
        Assert.Equal((1, 2), (old.Sent.Count, next.Sent.Count));
        connection.Disconnect();
        time.Advance(TimeSpan.FromSeconds(2));
        Assert.Equal(["disconnected"], Frame());
        Assert.Equal((2, false), (next.Sent.Count, connection.IsConnected));
    }

    /// <summary>
    /// The extra Update takes the opening event out of the way, so that a test's first Frame shows
    /// its own first event.
    /// </summary>
    private Socket Connect()
    {
        var socket = new Socket();
        connection.Connect(socket, static _ => { });
        connection.Update();
        return socket;
    }

    /// <summary>
    /// Hands out the shared list itself, which the next call clears, so a result has to be checked
    /// before another frame runs. Clearing first also drops what was noted between frames.
    /// </summary>
    private List<string> Frame()
    {
        heard.Clear();
        connection.Update();
        return heard;
    }

    private sealed class Socket : IWebSocket
    {
        public event Action? OnOpen;

        /// <summary>
        /// The interface asks for this event, but the fake never raises it, so subscribers are not
        /// kept.
        /// </summary>
        public event Action? OnError { add { } remove { } }

        public event Action<string>? OnMessage;

        public event Action? OnClose;

        public List<string> Sent { get; } = [];

        public bool IsAlive { get; private set; }

        public void Hear(string text) => OnMessage?.Invoke(text);

        /// <summary>
        /// Opens at once and raises OnOpen before it returns, so no test has to wait for a
        /// connection; CloseAsync does the same with OnClose.
        /// </summary>
        public void ConnectAsync()
        {
            IsAlive = true;
            OnOpen?.Invoke();
        }

        public void CloseAsync()
        {
            IsAlive = false;
            OnClose?.Invoke();
        }

        public void Send(string text) => Sent.Add(text);
    }
}
