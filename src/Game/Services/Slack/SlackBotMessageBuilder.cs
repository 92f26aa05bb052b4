using System.Text.Encodings.Web;
using System.Text.Json;

namespace Ostrel.Game.Services.Slack;

/// <summary>What a build tells under its message: a coloured note with a link.</summary>
public static class SlackBotMessageBuilder
{
    private const string Yellow = "#ffff00";
    private const string Green = "#00ff00";
    private const string Red = "#ff0000";

    private static readonly JsonSerializerOptions Form = new()
    {
        WriteIndented = true,
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static string CreateBuildStartedMessage(string logUrl, string pretext) =>
        Write(new() { Pretext = pretext, Color = Yellow, Title = "Link to log", TitleLink = logUrl });

    public static string CreateBuildFinishMessage(string playerUrl, string pretext) =>
        Write(new() { Pretext = pretext, Color = Green, Title = "Link to player", TitleLink = playerUrl });

    /// <param name="logPath">The whole log.</param>
    /// <param name="pretext">What is said above the note.</param>
    /// <param name="filteredLogPath">What matters of it, if somebody has picked that out.</param>
    public static string CreateBuildFailedMessage(string logPath, string pretext, string? filteredLogPath = null) =>
        Write(new() { Pretext = pretext, Color = Red, Title = "Link to log", TitleLink = logPath, TextLink = filteredLogPath ?? "" });

    private static string Write(Attachment attachment) => $"[{JsonSerializer.Serialize(attachment, Form)}]";

    /// <summary>The chat wants all of them, in any case.</summary>
    private sealed record Attachment
    {
        public string Pretext { get; init; } = "";

        public string Fallback { get; init; } = "The attachement isn't supported.";

        public string Title { get; init; } = "";

        public string TitleLink { get; init; } = "";

        public string Color { get; init; } = "";

        public string Text { get; init; } = "";

        public string TextLink { get; init; } = "";

        public string AuthorName { get; init; } = "";

        public string AuthorLink { get; init; } = "";
    }
}
