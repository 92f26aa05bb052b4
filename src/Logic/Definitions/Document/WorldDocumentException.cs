using System.Text.Json;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>The world document breaks a rule; the message names the table, the row, the member and what was expected.</summary>
public sealed class WorldDocumentException(string message, Exception? inner = null) : Exception(message, inner)
{
    /// <summary>A file that is no JSON; the message names it and the line.</summary>
    public static WorldDocumentException In(string file, JsonException error) =>
        new($"{file}, line {error.LineNumber + 1}: {error.Message.Split(" LineNumber: ")[0]}", error);
}
