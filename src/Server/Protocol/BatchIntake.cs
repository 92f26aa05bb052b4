using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Ostrel.Server.Protocol;

/// <summary>Takes in the batches that games post, however long they are and however slowly they arrive, and hands them to the desk.</summary>
/// <param name="key">What games sign with.</param>
internal sealed class BatchIntake(BatchDesk desk, string key)
{
    /// <summary>A long battle's record fits with room to spare.</summary>
    public const int LargestBody = 4 << 20;

    /// <summary>As long as what games send all the time.</summary>
    public const int ShortBody = 64 << 10;

    /// <summary>No game sends so much. Tidying up after it holds everybody up for a moment.</summary>
    private const int HugeBody = 1 << 20;

    /// <summary>Lists and objects. Twenty of the longest battles have fewer; a flood of empty ones would take a hundred times its length.</summary>
    private const int MostParts = 30_000;

    /// <summary>Of the longest.</summary>
    private const int MostArriving = 16;

    private const string FormType = "application/x-www-form-urlencoded";

    /// <summary>Games give up sooner.</summary>
    private static readonly TimeSpan LongestTransfer = TimeSpan.FromSeconds(30);

    /// <summary>Between two pieces of a long batch, so that a dozen at a time leave others' answers as quick as before.</summary>
    private static readonly TimeSpan Breath = TimeSpan.FromMilliseconds(10);

    /// <summary>One at a time is read and answered, which takes many times its room. It has arrived, so none waits for a slow line.</summary>
    private static readonly SemaphoreSlim LongBatches = new(1);

    /// <summary>Room for huge ones that is used again: the platform would have to tidy up after each, or would keep hundreds of them.</summary>
    private static readonly ConcurrentStack<byte[]> Rooms = [];

    private static bool isUntidy;

    /// <summary>The store answers one batch after the other, and some take long.</summary>
    private readonly Turns turns = new();

    /// <summary>Long ones wait for each other, and hold up no short one beside them.</summary>
    private readonly Turns longTurns = new(all: LongBatches);

    private readonly Anteroom arriving = new(MostArriving * LargestBody);

    public async Task<byte[]> Answer(HttpContext context)
    {
        if (!HttpMethods.IsPost(context.Request.Method) || context.Request.ContentType?.StartsWith(FormType, StringComparison.OrdinalIgnoreCase) != true)
            throw new BadHttpRequestException("Batches are posted as forms.");
        // Games tell how long it is, and what is too long need not be read.
        if (context.Request.ContentLength is not (<= LargestBody and var length))
            throw new BadHttpRequestException("The form is too large.", StatusCodes.Status413PayloadTooLarge);
        using var transfer = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        transfer.CancelAfter(LongestTransfer);
        var call = new Call(context, "");
        using var place = arriving.Enter(call.Asker, length, transfer);
        var isHuge = length > HugeBody;
        var room = !isHuge ? GC.AllocateUninitializedArray<byte>((int)length) : Rooms.TryPop(out var free) ? free : GC.AllocateUninitializedArray<byte>(LargestBody);
        try
        {
            var body = room.AsMemory(0, (int)length);
            for (var rest = body; !rest.IsEmpty;)
            {
                var piece = rest[..Math.Min(rest.Length, ShortBody)];
                await context.Request.Body.ReadExactlyAsync(piece, transfer.Token);
                rest = rest[piece.Length..];
                if (!rest.IsEmpty)
                    await Task.Delay(Breath, transfer.Token);
            }
            return await (length > ShortBody ? longTurns : turns).Take(call.Asker, () => AnswerForm(new(body), call), transfer.Token);
        }
        finally
        {
            if (isHuge && Rooms.Count < MostArriving)
                Rooms.Push(room);
            if (isHuge)
                _ = TidyUp();
        }
    }

    private async Task<byte[]> AnswerForm(PostedForm form, Call call)
    {
        if (int.TryParse(form["bundle_code"].Span, NumberStyles.None, CultureInfo.InvariantCulture, out var game) && game < Version_Platform.OldestBundleCode)
            throw new BadHttpRequestException("This game is too old.", ServerStatus.OldClient);
        var data = form["data"];
        if (!CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(HmacSHA1.CreateToken(data.Span, key)), form["sig"].Span))
            throw new BadHttpRequestException("The signature is wrong.", StatusCodes.Status403Forbidden);
        return Encoding.UTF8.GetBytes(await desk.Answer(ReadBatch(data.Span), data, new Caller(call.Server, Encoding.UTF8.GetString(form["lang"].Span), call.Asker)));
    }

    /// <summary>What was made of huge batches goes back to the machine soon after, and a minute later what the platform has kept to use it again.</summary>
    private static async Task TidyUp()
    {
        if (Interlocked.Exchange(ref isUntidy, true))
            return;
        foreach (var pause in (int[])[5, 65])
        {
            await Task.Delay(TimeSpan.FromSeconds(pause));
            isUntidy = false;
            Rooms.Clear();
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
        }
    }

    private static RequestBatch ReadBatch(ReadOnlySpan<byte> data)
    {
        if (data.Count((byte)'{') + data.Count((byte)'[') > MostParts)
            throw new BadHttpRequestException("The batch has too many parts.", StatusCodes.Status413PayloadTooLarge);
        try
        {
            return Utf8.IsValid(data) && RequestBatch.FromJson(data) is { Actions.Count: > 0 and <= RequestBatch.MaxActions } batch
                ? batch
                : throw new BadHttpRequestException($"A batch holds 1 to {RequestBatch.MaxActions} actions.");
        }
        catch (JsonException)
        {
            throw new BadHttpRequestException("The data is no batch.");
        }
    }
}
