namespace Ostrel.Game.Services.Core.Files;

/// <summary>What came of a download.</summary>
/// <param name="StatusCode">One of <see cref="FileDownloaderStatusCode"/>.</param>
/// <param name="Error">Null after success.</param>
/// <param name="MediaType">As the server calls it, "image/png" for example.</param>
public sealed record FileDownload(int StatusCode, string? Error = null, string? MediaType = null)
{
    public bool IsSuccessful => StatusCode == FileDownloaderStatusCode.Success;
}

/// <summary>Brings files from elsewhere to this device. A file is there whole or not at all.</summary>
public sealed class FileDownloader(HttpClient http, TimeProvider time)
{
    private const int BlockSize = 64 << 10;

    /// <param name="url">Of the file.</param>
    /// <param name="destination">Its folder is made if need be.</param>
    /// <param name="patience">How long nothing at all may come; a slow transfer may take as long as it likes.</param>
    /// <param name="overwrite">Takes the place of a file that is there.</param>
    /// <param name="progress">From 0 to 1, if the server tells the size; <see cref="Progress{T}"/> reports where it was made.</param>
    /// <param name="cancel">Ends the transfer.</param>
    public async Task<FileDownload> Download(
        Uri url, string destination, TimeSpan patience, bool overwrite = false, IProgress<float>? progress = null, CancellationToken cancel = default)
    {
        if (!overwrite && File.Exists(destination))
            return new FileDownload(FileDownloaderStatusCode.FileAlreadyExist, $"Destination target file ({destination}) exists. Set OverwriteIfExists to true, if you want to enable file overwrites.");
        using var idle = new CancellationTokenSource(patience, time);
        using var both = CancellationTokenSource.CreateLinkedTokenSource(idle.Token, cancel);
        var part = destination + ".part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(destination)!);
            using var response = await http.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, both.Token).ConfigureAwait(false);
            if (FileDownloaderStatusCode.AnalyzeHttpStatusCode((int)response.StatusCode) is not 0 and var refusal)
                return new FileDownload(refusal, $"The server answered {(int)response.StatusCode} {response.ReasonPhrase}.");
            await using (var file = File.Create(part)) await Receive(response, file).ConfigureAwait(false);
            File.Move(part, destination, overwrite);
            return new FileDownload(FileDownloaderStatusCode.Success, MediaType: response.Content.Headers.ContentType?.ToString());
        }
        catch (Exception error) when (error is HttpRequestException or IOException or UnauthorizedAccessException or OperationCanceledException or NotSupportedException)
        {
            Remove(part);
            return Explain(error, cancel.IsCancellationRequested);
        }

        async Task Receive(HttpResponseMessage response, FileStream file)
        {
            var (size, received, block) = (response.Content.Headers.ContentLength, 0L, new byte[BlockSize]);
            await using var body = await response.Content.ReadAsStreamAsync(both.Token).ConfigureAwait(false);
            while (await body.ReadAsync(block, both.Token).ConfigureAwait(false) is > 0 and var count)
            {
                idle.CancelAfter(patience);
                await file.WriteAsync(block.AsMemory(0, count), both.Token).ConfigureAwait(false);
                received += count;
                if (size > 0) progress?.Report((float)received / size.Value);
            }

            if (received < size) throw new HttpRequestException("The transfer was cut.");
        }
    }

    private static FileDownload Explain(Exception error, bool wasCancelled) => error switch
    {
        OperationCanceledException when wasCancelled => new(FileDownloaderStatusCode.WebRequestCanceled, "Request has been cancelled."),
        OperationCanceledException => new(FileDownloaderStatusCode.Timeout, "Request timed out."),
        HttpRequestException or HttpIOException or NotSupportedException => new(FileDownloaderStatusCode.BadWebRequest, error.Message),
        IOException when IsDiskFull(error) => new(FileDownloaderStatusCode.NoSpaceOnDisk, "There is no space on the disk to download the file"),
        _ => new(FileDownloaderStatusCode.FileSaveFailed, $"Unhandled IO exception during file download.\n{error.Message} "),
    };

    private static bool IsDiskFull(Exception error) =>
        error.HResult is unchecked((int)0x80070070) or unchecked((int)0x80070027) || error.Message.Contains("No space left on device", StringComparison.Ordinal);

    private static void Remove(string part)
    {
        try
        {
            File.Delete(part);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The rest of a cut transfer stays at {part}: {error.Message}");
        }
    }
}
