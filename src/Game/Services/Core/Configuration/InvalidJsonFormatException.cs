namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>A text is no JSON; the message tells where.</summary>
public sealed class InvalidJsonFormatException(string message) : FormatException(message);
