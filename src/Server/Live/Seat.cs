using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using System.Threading.Channels;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Server.Live;

/// <summary>A player's place in a live battle. One whom the server plays has no line.</summary>
internal sealed class Seat(UserInfo player, WebSocket? line)
{
    /// <summary>Messages that may wait to be sent; whoever lets more pile up is gone.</summary>
    private const int MostWaiting = 1000;

    /// <summary>No person sends more messages in a second.</summary>
    private const int MostInASecond = 50;

    /// <summary>In bytes; only the story of a battle that has been fought out is longer, and may differ from the server's.</summary>
    private const int LongestPlay = 1000;

    private const string TooLarge = "This message is too large.";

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
        if (!IsServers && !IsGone && !outgoing.Writer.TryWrite(message) && outgoing.Reader.Count >= MostWaiting)
            line!.Abort();
    }

    /// <summary>The player has gone, though his line may not know it yet.</summary>
    public void Leave()
    {
        IsGone = true;
        Dismiss();
    }

    /// <summary>Whatever was sent still goes out, then the line is closed.</summary>
    public void Dismiss() => outgoing.Writer.TryComplete();

    /// <summary>Carries messages both ways until the line is closed or cut.</summary>
    /// <returns>What was wrong, when the player has said what no game says and was sent away.</returns>
    public async Task<string?> Serve()
    {
        var sending = SendAll();
        string? complaint = null;
        var buffer = new byte[LongestPlay];
        using var message = new MemoryStream();
        try
        {
            while (await line!.ReceiveAsync(buffer.AsMemory(), CancellationToken.None) is { MessageType: not WebSocketMessageType.Close } part)
            {
                // Whoever was sent away is not listened to any more.
                if (complaint is not null)
                    continue;
                message.Write(buffer, 0, part.Count);
                try
                {
                    Listen(message, part.EndOfMessage);
                }
                catch (PvpServerException refusal)
                {
                    complaint = refusal.Message;
                    Send(refusal.Serialize());
                    IsGone = true;
                    Dismiss();
                }
            }
        }
        catch (WebSocketException)
        {
            // The line was cut.
        }
        finally
        {
            IsGone = true;
            served.SetResult();
            Dismiss();
            await sending;
        }
        return complaint;
    }

    private void Listen(MemoryStream message, bool isWhole)
    {
        if (message.Length > LongestPlay + 2 * (Battle?.Story?.Length ?? 0))
            throw new PvpServerException(TooLarge);
        if (!isWhole)
            return;
        var now = Environment.TickCount64 / 1000;
        (second, heard) = (now, now == second ? heard + 1 : 1);
        if (heard > MostInASecond)
            throw new PvpServerException("These are too many messages.");
        var action = Read(Encoding.UTF8.GetString(message.GetBuffer(), 0, (int)message.Length));
        if (message.Length > LongestPlay && action?.Type != PvpServerAction.ActionType.SendRecord)
            throw new PvpServerException(TooLarge);
        message.SetLength(0);
        Battle?.Hear(this, action ?? throw new PvpServerException("This message cannot be read."));
    }

    private static PvpServerAction? Read(string text)
    {
        try
        {
            return PvpServerAction.Deserialize(text);
        }
        catch (Exception error) when (error is JsonException or PvpServerException)
        {
            return null;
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
