namespace Ostrel.Game.Services.Slack;

/// <summary>Writes into channels of the developers' chat.</summary>
public sealed class SlackBot(HttpClient http, SlackConfig config)
{
    private static readonly BaseLog Log = Logging.Get("default");

    /// <summary>Nobody has to wait for it: a post that fails is noted in the log, and that is all.</summary>
    /// <param name="username">Who says it.</param>
    /// <param name="channel">Without the "#".</param>
    /// <param name="message">What is said.</param>
    /// <param name="attachment">From <see cref="SlackBotMessageBuilder"/>.</param>
    public async Task SendMessage(string username, string channel, string message, string? attachment = null)
    {
        List<KeyValuePair<string, string>> fields = [new("token", config.Token), new("channel", channel), new("username", username), new("text", message)];
        if (!string.IsNullOrEmpty(attachment)) fields.Add(new("attachments", attachment));
        try
        {
            using var form = new FormUrlEncodedContent(fields);
            using var reply = await http.PostAsync(config.Url, form).ConfigureAwait(false);
            if (!reply.IsSuccessStatusCode) Log.Warning($"The chat did not take a message: {(int)reply.StatusCode}");
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            Log.Warning($"The chat cannot be reached: {error.Message}");
        }
    }
}
