using System.Collections.Concurrent;
using Ostrel.Server.Protocol;

namespace Ostrel.Server.Friends;

/// <summary>
/// Stops whoever guesses passwords, from one place or from many. A neighbour who has forgotten his own costs nobody else a try, and
/// strangers keep no owner out where he plays.
/// </summary>
internal sealed class PasswordGuard(TimeProvider clock)
{
    private static readonly TimeSpan Wait = TimeSpan.FromMinutes(10);

    /// <summary>At one account, from one place.</summary>
    private readonly Patience guesses = new(10, Wait, clock);

    /// <summary>At all accounts, from one place: a school can sit there.</summary>
    private readonly Patience places = new(60, Wait, clock);

    /// <summary>At one account, from everywhere: more than one place has.</summary>
    private readonly Patience names = new(20, Wait, clock);

    /// <summary>Where each player was last.</summary>
    private readonly ConcurrentDictionary<string, string> homes = [];

    /// <summary>The player's game runs there.</summary>
    public void See(string player, string place) => homes[player] = place;

    /// <summary>Somebody wants an account.</summary>
    /// <exception cref="BadHttpRequestException">There were too many there.</exception>
    public void Count(string place) => places.Take(place);

    /// <summary>Somebody says a password.</summary>
    /// <param name="place">Where he sits.</param>
    /// <param name="player">Whom he plays.</param>
    /// <param name="name">Of the account that he wants to open.</param>
    /// <param name="owner">The player to whom it leads, if any.</param>
    /// <exception cref="BadHttpRequestException">There were too many.</exception>
    public void Count(string place, string player, string name, string? owner)
    {
        var isOwn = owner == player;
        name = name.ToUpperInvariant();
        places.Take(isOwn ? $"own {place}" : place);
        guesses.Take(isOwn ? $"own {name}" : $"{place} {name}");
        if (!isOwn && (owner is null || homes.GetValueOrDefault(owner) != place))
            names.Take(name);
    }
}
