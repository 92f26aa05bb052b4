namespace Ostrel.Server.Friends;

/// <summary>Somebody who has given the server a name and a password.</summary>
internal sealed record NamedAccount
{
    public long Id { get; init; }

    /// <summary>As its owner writes it.</summary>
    public string Name { get; init; } = "";

    /// <summary>The key of the profile that it leads to; null until it has one.</summary>
    public string? Player { get; init; }

    /// <summary>Ends the link of its invitation. Nobody guesses it.</summary>
    public string Code { get; init; } = "";

    /// <summary>Short enough to be told and typed.</summary>
    public string Word { get; init; } = "";
}
