using System.Text.Json;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Frame.Net.RealTime;

/// <summary>The line to the server of a real-time battle. <see cref="Update"/> hands on what it brings, on the main thread.</summary>
/// <param name="pingInterval">Milliseconds between two signs of life.</param>
/// <param name="showError">Shows the player what the server complains about.</param>
public sealed class PvpServerConnection(Func<int> pingInterval, Action<string> showError, TimeProvider time) : IPvpServerConnection
{
    private readonly Lock door = new();
    private readonly List<PvpServerEvent> arrived = [];
    private readonly List<(EventType Type, Action<PvpServerEvent> Handler)> handlers = [];
    private IWebSocket? socket;
    private ITimer? ping;

    public bool IsConnected => socket?.IsAlive == true;

    /// <summary>Secure where the server is.</summary>
    public static Uri AddressOf(string url)
    {
        var address = new UriBuilder(url);
        (address.Scheme, address.Port) = (address.Scheme is "https" or "wss" ? "wss" : "ws", address.Uri.Port);
        return address.Uri;
    }

    /// <param name="onConnected">Called with the event "Connected".</param>
    public void Connect(string url, Action<PvpServerEvent> onConnected) => Connect(new WebSocketWrapper(AddressOf(url)), onConnected);

    /// <summary>The line before is closed, and nothing is heard of it any more; nor does anybody hear who listened to it.</summary>
    public void Connect(IWebSocket next, Action<PvpServerEvent> onConnected)
    {
        Disconnect();
        ClearAllHandlers();
        lock (door)
        {
            arrived.Clear();
            socket = next;
        }

        SetHandler(EventType.Connected, onConnected);
        SetHandler(EventType.Error, message => showError(message.Payload?["message"]?.ToString() ?? ""));
        next.OnOpen += () => Take(next, new(EventType.Connected));
        next.OnMessage += text => Read(next, text);
        next.OnClose += () => Take(next, new(EventType.Disconnected));
        next.ConnectAsync();
    }

    public void Disconnect()
    {
        StopPing();
        socket?.CloseAsync();
    }

    public void SetHandler(EventType type, Action<PvpServerEvent> handler) => handlers.Add((type, handler));

    public void RemoveHandler(EventType type, Action<PvpServerEvent> handler)
    {
        if (handlers.LastIndexOf((type, handler)) is >= 0 and var last) handlers.RemoveAt(last);
    }

    public void ClearHandler(EventType type) => handlers.RemoveAll(entry => entry.Type == type);

    public void ClearAllHandlers() => handlers.Clear();

    public void Perform(PvpServerAction action) => socket?.Send(action.Serialize());

    /// <summary>Hands on one event; called once a frame.</summary>
    public void Update()
    {
        PvpServerEvent message;
        lock (door)
        {
            if (arrived.Count == 0) return;
            message = arrived[0];
            arrived.RemoveAt(0);
        }

        if (message.Type == EventType.Connected) StartPing();
        if (message.Type == EventType.Disconnected) StopPing();
        foreach (var entry in handlers.ToArray())
        {
            // One of them may have sent the others away.
            if (entry.Type == message.Type && handlers.Contains(entry)) entry.Handler(message);
        }
    }

    private void Read(IWebSocket from, string text)
    {
        try
        {
            Take(from, Deserialize(text));
        }
        catch (Exception error) when (error is JsonException or PvpServerException)
        {
            // Nothing that this client understands.
        }
    }

    /// <summary>Of several signs of life in a row only the last one that says something counts, so that they never keep a slow machine behind.</summary>
    private void Take(IWebSocket from, PvpServerEvent message)
    {
        lock (door)
        {
            if (from != socket) return;
            if (message.Type != EventType.Pinged || arrived is not [.., { Type: EventType.Pinged }]) arrived.Add(message);
            else if (message.Payload is not null) arrived[^1] = message;
        }
    }

    private void StartPing()
    {
        StopPing();
        var interval = TimeSpan.FromMilliseconds(pingInterval());
        ping = time.CreateTimer(_ => Perform(new(PvpServerAction.ActionType.Ping)), null, interval, interval);
    }

    private void StopPing()
    {
        ping?.Dispose();
        ping = null;
    }
}
