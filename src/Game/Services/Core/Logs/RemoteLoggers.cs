using System.Globalization;
using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Logs;

/// <summary>Which machine and build a report comes from.</summary>
public sealed record LogIdentity(string DeviceModel, string DeviceName, string AppVersion, int AppBundleCode)
{
    /// <summary>Does not tell whose machine it is.</summary>
    public static LogIdentity Current { get; } = new(DeviceInfo.Model ?? Environment.OSVersion.Platform.ToString(), "", Version_Platform.Version, Version_Platform.BundleCode);
}

/// <summary>Sends reports to developers who want to be told.</summary>
public interface IRemoteLogger
{
    Task Log(LogIdentity identity, string message, string stackTrace, long usedHeap);
}

/// <summary>Where developers want to be told of crashes; nowhere unless set.</summary>
public sealed class LogHandlerConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "remoteLoggers";

    /// <summary>The log input's address, "https://…", and the token of this game there.</summary>
    public string LogglyUrl { get; set; } = "";

    public string LogglyToken { get; set; } = "";
}

/// <summary>Posts reports to a log input.</summary>
public sealed class LogglyRemoteLogger(HttpClient http, string url, string token) : IRemoteLogger
{
    public async Task Log(LogIdentity identity, string message, string stackTrace, long usedHeap)
    {
        using var form = new FormUrlEncodedContent(new Dictionary<string, string>
        {
            ["Message"] = message,
            ["Stack_Trace"] = stackTrace,
            ["Device_Model"] = identity.DeviceModel,
            ["Device_Name"] = identity.DeviceName,
            ["App_Version"] = identity.AppVersion,
            ["App_BundleCode"] = identity.AppBundleCode.ToString(CultureInfo.InvariantCulture),
            ["Mem_UsedHeap"] = usedHeap.ToString(CultureInfo.InvariantCulture),
        });
        try
        {
            using var response = await http.PostAsync(new Uri($"{url.TrimEnd('/')}/inputs/{token}/tag/http/"), form).ConfigureAwait(false);
            Services.Log.Info(await response.Content.ReadAsStringAsync().ConfigureAwait(false));
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or UriFormatException)
        {
            Services.Log.Warning($"Loggly failed with response: {error.Message}");
        }
    }
}

/// <summary>Writes reports into a channel of a chat.</summary>
/// <param name="sendMessage">Posts a text: user name, channel, text.</param>
/// <param name="channel">Of the chat.</param>
public sealed class SlackRemoteLogger(Func<string, string, string, Task> sendMessage, string channel) : IRemoteLogger
{
    public Task Log(LogIdentity identity, string message, string stackTrace, long usedHeap) => sendMessage(
        identity.DeviceModel,
        channel,
        $"Version: {identity.AppVersion}.{identity.AppBundleCode}\nUsedHeap: {usedHeap}\nMessage: {message}\nStack - start\n{stackTrace}End stacktrace\n");
}
