using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using System.Threading.Channels;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Protocol;

namespace Ostrel.Server.Live;

/// <summary>A player's place in a live battle. One whom the server plays has no line.</summary>
internal sealed class Seat(UserInfo player, WebSocket? line)
{
    /// <summary>Whoever does not take that many messages is gone.</summary>
    private const int MostWaiting = 1000;

    /// <summary>Nobody's fingers are that quick.</summary>
    private const int MostInASecond = 50;

    /// <summary>In bytes; only a battle's record is longer.</summary>
    private const int LongestPlay = 1000;

    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(2);

    private readonly Channel<string> outgoing = Channel.CreateBounded<string>(MostWaiting);
    private readonly TaskCompletionSource served = new();
    private long second;
    private int heard;

    public UserInfo Player { get; } = player;

    /// <summary>None while he waits for another player.</summary>
    public LiveBattle? Battle { get; set; }

    public bool IsServers => line is null;

    public bool IsReady { get; set; } = line is null;

    public bool IsGone { get; private set; }

    public long BytesSent { get; private set; }

    public void Send(string message)
    {
        if (!IsServers && !IsGone && !outgoing.Writer.TryWrite(message) && !outgoing.Reader.Completion.IsCompleted)
            line!.Abort();
    }

    /// <summary>Whatever was sent still goes out, then the line is closed.</summary>
    public void Dismiss() => outgoing.Writer.TryComplete();

    /// <summary>Carries messages both ways until the line is closed or cut, or somebody says what no game says.</summary>
    public async Task Serve()
    {
        var sending = SendAll();
        try
        {
            while (await Read() is { } action)
                Battle?.Hear(this, action);
        }
        catch (PvpServerException refusal)
        {
            Send(refusal.Serialize());
        }
        catch (WebSocketException)
        {
            // The line was cut.
        }

        IsGone = true;
        served.SetResult();
        Dismiss();
        await sending;
    }

    private async Task<PvpServerAction?> Read()
    {
        var buffer = new byte[LongestPlay];
        using var message = new MemoryStream();
        ValueWebSocketReceiveResult part;
        do
        {
            part = await line!.ReceiveAsync(buffer.AsMemory(), CancellationToken.None);
            if (part.MessageType == WebSocketMessageType.Close)
                return null;
            message.Write(buffer, 0, part.Count);
            if (message.Length > Routes.LargestBody)
                throw new PvpServerException("This message is too large.");
        }
        while (!part.EndOfMessage);

        var now = Environment.TickCount64 / 1000;
        (second, heard) = (now, now == second ? heard + 1 : 1);
        if (heard > MostInASecond)
            throw new PvpServerException("These are too many messages.");
        try
        {
            var action = PvpServerAction.Deserialize(Encoding.UTF8.GetString(message.GetBuffer(), 0, (int)message.Length));
            return message.Length <= LongestPlay || action.Type == PvpServerAction.ActionType.SendRecord
                ? action
                : throw new PvpServerException("This message is too large.");
        }
        catch (JsonException)
        {
            throw new PvpServerException("This message cannot be read.");
        }
    }

    private async Task SendAll()
    {
        try
        {
            await foreach (var message in outgoing.Reader.ReadAllAsync())
            {
                var bytes = Encoding.UTF8.GetBytes(message);
                BytesSent += bytes.Length;
                await line!.SendAsync(bytes.AsMemory(), WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);
            }
            using var patience = new CancellationTokenSource(Farewell);
            await line!.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, patience.Token);
            await Task.WhenAny(served.Task, Task.Delay(Farewell));
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException)
        {
            // The line was cut.
        }
        line!.Abort();
    }
}
