using System.Text.Json;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Server.Content;

namespace Ostrel.Server.Rules;

/// <summary>
/// One player's batch in the making: the profile and all that the rules may look at. Nothing of it lasts unless the
/// whole batch does.
/// </summary>
internal sealed class Visit(string key, ProfileSections profile, MatchProfile match, Memory memory, World world, DateTimeOffset time, Random random)
{
    public string Key { get; } = key;
    public ProfileSections Profile { get; private set; } = profile;
    public MatchProfile Match { get; private set; } = match;
    public Memory Memory { get; private set; } = memory;
    public Data Data { get; } = world.Data;
    public ServerContent Content { get; } = world.Content;
    public DateTimeOffset Time { get; } = time;
    public Random Random { get; } = random;

    /// <summary>The time in Unix milliseconds, as the profile has it.</summary>
    public long Now { get; } = time.ToUnixTimeMilliseconds();

    /// <summary>The method that is being answered; the ledger notes it beside every change.</summary>
    public string Reason { get; set; } = "";

    /// <summary>Where the player's client reaches this server.</summary>
    public string ServerAddress { get; set; } = "";

    /// <summary>Where the player sits.</summary>
    public string Place { get; set; } = "";

    /// <summary>That of the player's texts.</summary>
    public string Language { get; set; } = TextFolder.Complete;

    public List<LedgerEntry> Ledger { get; private set; } = [];

    /// <summary>The reply carries the whole profile, not only what changed.</summary>
    public bool WantsEverything { get; set; }

    /// <summary>Sections that a screen waits for even when nothing in them has changed.</summary>
    public List<Type> Awaited { get; private set; } = [];

    /// <summary>Whoever plays this profile on another computer needs a new key from now on.</summary>
    public bool LocksOthersOut { get; set; }

    /// <summary>The player goes on with another profile: nobody shall meet this one any more.</summary>
    public bool IsGivenUp { get; set; }

    public ProgressSection Progress => Profile.Progress!;
    public PropertySection Property => Profile.Property!;
    public UnitsSection Units => Profile.Units!;
    public InfoSection Info => Profile.Info!;
    public QuestProgressSection Quests => Profile.QuestProgress!;
    public AnalyticsDataSection Analytics => Profile.AnalyticsData!;
    public InboxSection Inbox => Profile.Inbox!;
    public OffersSection Offers => Profile.Offers!;
    public LiveOpsEventsSection LiveOps => Profile.LiveOpsEvents!;
    public Dictionary<string, bool> Tutorial => Profile.TutorialParts!.TutorialParts;
    public CustomizationConfig Look { get => Profile.Visual!; set => Profile.Visual = value; }
    public List<PropertySection.Slot> ChestSlots => Property.ChestSlots!;

    /// <summary>The rules of the map for this player.</summary>
    public Campaign Campaign => new(Data, Progress);

    public string MainArena => world.MainArena;

    public int BattleSpeed => world.BattleSpeed;

    /// <summary>In the main arena, as the two leagues.</summary>
    public int Trophies => Match.Trophies.GetValueOrDefault(MainArena);

    /// <summary>0 for the first.</summary>
    public int CurrentLeague => Match.LeagueIndexes.GetValueOrDefault(MainArena);

    /// <summary>Decides what the player's chests hold.</summary>
    public int HighestLeague => Match.HighestLeagueIndexes.GetValueOrDefault(MainArena);

    public bool Passes(string flag) => Content.Flags.GetValueOrDefault(flag);

    /// <summary>Nothing has been won that one could miss.</summary>
    public bool IsUntouched => Progress is { PveMissionsWon: 0, PvpMissionsWon: 0 };

    public bool HasWon(string missionId) => Campaign.HasWon(missionId);

    public UnitsSection.OwnedCard? FindCard(string unitId) => Units.All.Find(card => card.TypeId == unitId);

    /// <summary>As it is now, to go back to when an action is refused halfway.</summary>
    public Visit Copy()
    {
        var copy = (Visit)MemberwiseClone();
        (copy.Profile, copy.Match, copy.Memory) = (CopyOf(Profile), CopyOf(Match), CopyOf(Memory));
        (copy.Ledger, copy.Awaited) = ([.. Ledger], [.. Awaited]);
        return copy;

        static T CopyOf<T>(T part) => JsonSerializer.Deserialize<T>(JsonSerializer.SerializeToUtf8Bytes(part, Wire.Replies), Wire.Replies)!;
    }

    /// <summary>The cards of a deck in the order of its slots.</summary>
    public IEnumerable<UnitsSection.OwnedCard> Deck(int index) => Units.Teams[index].OrderBy(slot => slot.Slot).Select(slot => FindCard(slot.Id)!);
}

/// <summary>One change of what a player owns. The entries of an item add up to what the profile says.</summary>
internal readonly record struct LedgerEntry(string Reason, string Item, int Amount)
{
    public const string Soft = "soft";
    public const string Hard = "hard";
    public const string Experience = "xp";
    public const string Trophies = "trophies:";
    public const string Card = "card:";
}

/// <summary>A request that no honest client sends: it is answered with a failure and changes nothing.</summary>
internal class ImpossibleRequestException(string message) : Exception(message.Length > LongestMessage ? message[..LongestMessage] + "..." : message)
{
    /// <summary>Messages repeat what the request said, which can be anything.</summary>
    private const int LongestMessage = 200;
}

/// <summary>
/// A request that an honest client sends when something has changed that it did not know of. The player is told why it is
/// refused, gets his profile as it is, and plays on.
/// </summary>
/// <param name="message">For the log.</param>
/// <param name="textId">What the player reads.</param>
internal class RefusedException(string message, string textId) : ImpossibleRequestException(message)
{
    public const string NotEnough = "STR_REFUSED_NOT_ENOUGH", NoTale = "STR_REFUSED_NO_TALE", TooLate = "STR_TOO_LATE", TooOften = "STR_ACCOUNT_TOO_OFTEN";

    public string TextId => textId;
}

/// <summary>What the request was about has just ended.</summary>
internal sealed class TooLateException(string message) : RefusedException(message, TooLate);
