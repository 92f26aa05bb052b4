namespace Ostrel.Logic.Definitions.Document;

/// <summary>The world document breaks a rule; the message names the table, the row, the member and what was expected.</summary>
public sealed class WorldDocumentException(string message, Exception? inner = null) : Exception(message, inner);
