namespace Ostrel.Server.Rules;

/// <summary>What the server remembers of a player and never sends.</summary>
internal sealed record Memory
{
    /// <summary>The last batch, to the minute.</summary>
    public long LastSeen { get; set; }

    /// <summary>The battle that was begun and has not been settled.</summary>
    public OpenBattle? Battle { get; set; }

    /// <summary>The last battle in real time, until the next one: the line may be cut before the player is told.</summary>
    public SettledBattle? LiveBattle { get; set; }

    /// <summary>Until when battles have taken the player's time.</summary>
    public long FoughtUntil { get; set; }

    /// <summary>Until when what the player has said in his clan's chat takes to say.</summary>
    public long TalkedUntil { get; set; }

    /// <summary>The opponent offered last, by arena, map mission or event: the next battle there is fought against it.</summary>
    public Dictionary<string, UserInfo> Candidates { get; set; } = [];

    /// <summary>The opponents of the last battles in the arena, who are not offered again at once.</summary>
    public List<string> Met { get; set; } = [];

    /// <summary>Battles in the arena lost since the last one that was won.</summary>
    public int Defeats { get; set; }

    /// <summary>When the player could last watch tales as often as on any day.</summary>
    public long WatchesRenewed { get; set; }

    /// <summary>Keys of the letters that the player has had.</summary>
    public HashSet<string> Letters { get; set; } = [];

    /// <summary>Purchases whose receipts were honoured.</summary>
    public HashSet<string> Purchases { get; set; } = [];

    /// <summary>What the last reward that may be doubled came from: only that kind of doubling takes it.</summary>
    public string? Doublable { get; set; }

    /// <summary>The beginning of the last clan chest that the player was told of.</summary>
    public long ClanChest { get; set; }

    /// <summary>The beginning of the arena's last season that the player has seen.</summary>
    public long Season { get; set; }

    /// <summary>The account for which the player has presents as a guest. With another one he is no guest again.</summary>
    public long? Guest { get; set; }

    /// <summary>The accounts of the friends whom the player has brought here, with whichever account of his own.</summary>
    public HashSet<long> Guests { get; set; } = [];

    /// <summary>Chests won in the arena so far: the next one's place in the chain.</summary>
    public int ArenaChests { get; set; }
}

/// <param name="Place">What was entered: a mission, an arena or an event.</param>
/// <param name="Deck">The cards that the player took along.</param>
/// <param name="Hunters">The units whose kills count, in a hunter event.</param>
/// <param name="Id">Names an arena battle for good; 0 for others.</param>
/// <param name="Began">When it did.</param>
/// <param name="EnemyHealth">What the player has to take from the opponent to win.</param>
/// <param name="LargestHit">No blow of this deck is harder.</param>
internal sealed record OpenBattle(
    BattleKind Kind, string Place, List<string> Deck, List<string> Hunters, long Id = 0, long Began = 0, int EnemyHealth = 0, int LargestHit = int.MaxValue);

/// <param name="Result">What it has brought.</param>
internal sealed record SettledBattle(string Key, FinishPvpMissionResponse Result);

internal enum BattleKind
{
    Mission,
    Arena,
    Event,
}
