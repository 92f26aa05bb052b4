namespace Ostrel.Frame.Net;

/// <summary>One error shown to the player, and what his confirmation does.</summary>
public sealed record NetError(int Code, string Message, Action Resume);
