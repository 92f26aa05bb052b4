namespace Ostrel.Logic.Player;

/// <summary>The player's collection and teams.</summary>
public sealed class CardTeams
{
    public const int MaxTeams = 3;

    /// <summary>Slots of a team, numbered from 0, unless decks are random.</summary>
    public const int MaxInTeam = 6;

    public DbDictionary<string, CardInfo> OwnedCards { get; set; } = [];

    /// <summary>Cards that the server's last reply has brought for the first time.</summary>
    public IReadOnlyCollection<string> JustReceived { get; set; } = [];

    /// <summary>Each team maps slots to card ids; an empty slot has no entry.</summary>
    public List<Dictionary<int, string>> Teams { get; set; } = [];

    public int CurrentTeam { get; set; }

    /// <summary>The team slot by slot, null for an empty one. The owner's id is for the message of a profile without teams.</summary>
    public List<CardInfo?> GetAsTeam(int index, string? ownerId = null, int size = MaxInTeam)
    {
        if (Teams.Count == 0) throw new InvalidOperationException($"User {ownerId} has 0 Teams");
        var team = Teams[index];
        var cards = new List<CardInfo?>(size);
        for (var slot = 0; slot < size; slot++) cards.Add(team.TryGetValue(slot, out var id) ? OwnedCards[id] : null);
        return cards;
    }

    public bool IsCardInParty(string cardId, int index) => Teams[index].ContainsValue(cardId);
}
