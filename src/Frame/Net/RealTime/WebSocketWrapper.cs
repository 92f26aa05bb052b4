using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace Ostrel.Frame.Net.RealTime;

/// <summary>A line that carries texts both ways. What it tells comes on a thread of its own.</summary>
public interface IWebSocket
{
    event Action? OnOpen;
    event Action? OnError;
    event Action<string>? OnMessage;

    /// <summary>Once, however the line ends; also when it never came to be.</summary>
    event Action? OnClose;

    bool IsAlive { get; }

    void ConnectAsync();

    void CloseAsync();

    /// <summary>Does nothing on a line that is not open.</summary>
    void Send(string text);
}

/// <summary>The platform's WebSocket client.</summary>
public sealed class WebSocketWrapper(Uri address) : IWebSocket, IDisposable
{
    private const int LargestMessage = 4 << 20;

    /// <summary>A line that says nothing for so long is asked whether it is still there, and has as long to answer.</summary>
    private static readonly TimeSpan Pulse = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan LongestConnecting = TimeSpan.FromSeconds(15);

    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(2);

    private readonly Channel<string> outgoing = Channel.CreateUnbounded<string>();
    private readonly TaskCompletionSource ended = new();
    private readonly ClientWebSocket socket = new();

    public event Action? OnOpen;

    public event Action? OnError;

    public event Action<string>? OnMessage;

    public event Action? OnClose;

    public bool IsAlive => socket.State == WebSocketState.Open;

    public void ConnectAsync() => _ = Task.Run(Live);

    public void CloseAsync()
    {
        outgoing.Writer.TryComplete();
        if (socket.State is WebSocketState.None or WebSocketState.Connecting) socket.Abort();
    }

    public void Dispose() => socket.Dispose();

    public void Send(string text)
    {
        if (IsAlive) outgoing.Writer.TryWrite(text);
    }

    private async Task Live()
    {
        try
        {
            socket.Options.KeepAliveInterval = socket.Options.KeepAliveTimeout = Pulse;
            // A proxy that leads out of the machine cannot lead to a server on it.
            if (address.IsLoopback) socket.Options.Proxy = null;
            using (var patience = new CancellationTokenSource(LongestConnecting)) await socket.ConnectAsync(address, patience.Token);
            OnOpen?.Invoke();
            var sending = SendAll();
            while (await Read() is { } message) OnMessage?.Invoke(message);
            ended.SetResult();
            CloseAsync();
            await sending;
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            OnError?.Invoke();
        }
        finally
        {
            CloseAsync();
            Dispose();
            OnClose?.Invoke();
        }
    }

    private async Task<string?> Read()
    {
        var buffer = new byte[4096];
        using var message = new MemoryStream();
        ValueWebSocketReceiveResult part;
        do
        {
            part = await socket.ReceiveAsync(buffer.AsMemory(), CancellationToken.None);
            message.Write(buffer, 0, part.Count);
            if (part.MessageType == WebSocketMessageType.Close || message.Length > LargestMessage) return null;
        }
        while (!part.EndOfMessage);
        return Encoding.UTF8.GetString(message.GetBuffer(), 0, (int)message.Length);
    }

    /// <summary>When nothing more is to be said, the line is closed; a server that does not answer this is left.</summary>
    private async Task SendAll()
    {
        try
        {
            await foreach (var text in outgoing.Reader.ReadAllAsync())
                await socket.SendAsync(Encoding.UTF8.GetBytes(text).AsMemory(), WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);
            using var patience = new CancellationTokenSource(Farewell);
            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, patience.Token);
            await Task.WhenAny(ended.Task, Task.Delay(Farewell));
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // The line was cut; whoever reads from it learns that too.
        }

        socket.Abort();
    }
}
