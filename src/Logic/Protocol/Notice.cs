namespace Ostrel.Logic.Protocol;

/// <summary>Something that a player is told without having asked. The server knows of it, or the game by its clock.</summary>
/// <param name="Kind">One of those below: decides how it is shown, and whether the player wants to hear it.</param>
/// <param name="Values">What its text is filled with, and where a click leads.</param>
public sealed record Notice(string Kind, Dictionary<string, string> Values)
{
    /// <summary>Somebody in his clan talks.</summary>
    public const string Clan = "clan";

    /// <summary>Somebody has given him a card.</summary>
    public const string Card = "card";

    /// <summary>A friend waits for the player in a live battle. It comes again for as long as he does.</summary>
    public const string Fight = "fight";

    /// <summary>Somebody has become his friend.</summary>
    public const string Friend = "friend";

    /// <summary>Somebody would like to be his friend.</summary>
    public const string Knock = "knock";

    /// <summary>A chest of the arena can be opened.</summary>
    public const string Chest = "chest";

    /// <summary>An event in which he takes part ends soon.</summary>
    public const string Event = "event";

    /// <summary>There are new quests.</summary>
    public const string Quests = "quests";

    /// <summary>It is about another player.</summary>
    public static Notice About(UserInfo who, string kind) => new(kind, new Dictionary<string, string> { ["key"] = who.Key, ["name"] = who.Name });

    /// <summary>Both say the same, perhaps with newer values.</summary>
    public bool IsLike(Notice other) => Kind == other.Kind && Values.GetValueOrDefault("key") == other.Values.GetValueOrDefault("key");
}

/// <summary>All that waits for a player who listens.</summary>
/// <param name="Notices">What has happened since he listened last.</param>
/// <param name="Knocking">How many would like to become his friends, for however long.</param>
public sealed record WaitingNotices(List<Notice> Notices, int Knocking = 0);
