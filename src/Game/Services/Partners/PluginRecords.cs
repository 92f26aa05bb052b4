namespace Ostrel.Game.Services.Partners;

/// <summary>How a login through a network's own program has ended.</summary>
public sealed record FacebookLoginResult(FacebookAccessToken? AccessToken = null);

/// <summary>Lets the game ask a network about a player.</summary>
public sealed record FacebookAccessToken(string TokenString, string UserId, DateTimeOffset ExpirationTime, IReadOnlyList<string> Permissions)
{
    public FacebookAccessToken() : this("", "", default, []) { }

    /// <summary>A list of its own: what happens to the given one later does not count.</summary>
    public IReadOnlyList<string> Permissions { get; } = [.. Permissions];
}

/// <summary>A notice as the device has it.</summary>
public sealed record Push(string Text = "", string AdditionalData = "", string When = "", string Type = "");
