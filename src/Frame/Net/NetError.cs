namespace Ostrel.Frame.Net;

/// <summary>One error shown to the player, and what his confirmation does.</summary>
/// <param name="IsTriedAgain">It sends again what did not get through.</param>
public sealed record NetError(int Code, string Message, Action Resume, bool IsTriedAgain = false);
