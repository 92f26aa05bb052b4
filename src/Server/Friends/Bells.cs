using System.Collections.Concurrent;

namespace Ostrel.Server.Friends;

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
            ear.Waiting.RemoveAll(notice.IsLike);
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
