using System.Collections.Concurrent;

namespace Ostrel.Server.Friends;

/// <summary>What a running game is told at once, without having asked for it: somebody wants to fight, somebody has written.</summary>
/// <param name="Kind">Decides how it is shown, and whether the player wants to hear it.</param>
/// <param name="Values">What its text is filled with, and where a click leads.</param>
/// <param name="Rings">How often, if nobody answers.</param>
internal sealed record Notice(string Kind, Dictionary<string, string> Values, int Rings = 1)
{
    /// <summary>It is about another player.</summary>
    public Notice(string kind, UserInfo who) : this(kind, new Dictionary<string, string> { ["key"] = who.Key, ["name"] = who.Name })
    {
    }

    /// <summary>Somebody in his clan talks.</summary>
    public const string Clan = "clan";

    /// <summary>Somebody has given him a card.</summary>
    public const string Card = "card";

    /// <summary>A friend waits for the player in a live battle.</summary>
    public const string Fight = "fight";

    /// <summary>Somebody has become his friend.</summary>
    public const string Friend = "friend";

    /// <summary>Somebody would like to be his friend.</summary>
    public const string Knock = "knock";
}

/// <summary>Who is here, and the notices that wait for each. They are for this moment: whoever is away hears nothing of them later.</summary>
internal sealed class Bells(TimeProvider clock)
{
    private const int MostWaiting = 20;

    /// <summary>Running games listen every few seconds.</summary>
    private static readonly TimeSpan Presence = TimeSpan.FromSeconds(15);

    private readonly ConcurrentDictionary<string, Ear> ears = [];

    public bool Hears(string player) => ears.TryGetValue(player, out var ear) && IsHere(ear);

    /// <returns>False when the player is not here.</returns>
    public bool Ring(string player, Notice notice)
    {
        if (!ears.TryGetValue(player, out var ear) || !IsHere(ear))
            return false;
        lock (ear.Waiting)
        {
            // The same one rings once.
            ear.Waiting.RemoveAll(other => other.Kind == notice.Kind && other.Values.GetValueOrDefault("key") == notice.Values.GetValueOrDefault("key"));
            if (ear.Waiting.Count < MostWaiting)
                ear.Waiting.Add(notice);
        }
        return true;
    }

    /// <summary>The player's game asks what there is.</summary>
    public List<Notice> Listen(string player)
    {
        foreach (var (gone, other) in ears)
        {
            if (!IsHere(other))
                ears.TryRemove(new(gone, other));
        }
        var ear = ears.GetOrAdd(player, _ => new());
        ear.Heard = clock.GetTimestamp();
        lock (ear.Waiting)
        {
            List<Notice> notices = [.. ear.Waiting];
            ear.Waiting.Clear();
            return notices;
        }
    }

    private bool IsHere(Ear ear) => clock.GetElapsedTime(ear.Heard) < Presence;

    private sealed class Ear
    {
        public List<Notice> Waiting { get; } = [];

        public long Heard { get; set; }
    }
}
