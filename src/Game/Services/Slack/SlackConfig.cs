namespace Ostrel.Game.Services.Slack;

/// <summary>Where developers want to be told, and the token that lets the game write there. The token is never shown.</summary>
/// <param name="Url">The chat's method that posts a message.</param>
/// <param name="Token">Of the game's bot.</param>
public sealed record SlackConfig(Uri Url, string Token)
{
    public const string UrlVariable = "OSTREL_CHAT_URL";
    public const string TokenVariable = "OSTREL_CHAT_TOKEN";

    /// <summary>As this machine's environment says; null when it says nothing, or when the token would travel in the clear.</summary>
    public static SlackConfig? FromEnvironment() =>
        Environment.GetEnvironmentVariable(TokenVariable) is { Length: > 0 } token
        && Uri.TryCreate(Environment.GetEnvironmentVariable(UrlVariable), UriKind.Absolute, out var url)
        && (url.Scheme == Uri.UriSchemeHttps || url.IsLoopback)
            ? new SlackConfig(url, token)
            : null;

    public override string ToString() => $"{Url}";
}
