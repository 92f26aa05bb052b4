using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Server.Content;

/// <summary>
/// What only the server knows, one file per member in <c>content/Data/Server</c>. The world's definitions are beside it
/// in <see cref="IData"/>.
/// </summary>
public sealed record ServerContent
{
    private static readonly JsonSerializerOptions Format = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    /// <summary>Feature flag to its value; a flag that is not listed is off.</summary>
    public required Dictionary<string, bool> Flags { get; init; }

    /// <summary>The cards of an item list that a chest draws from; a list without an entry holds every card of its rarity.</summary>
    public required Dictionary<string, List<string>> ItemLists { get; init; }

    public required People People { get; init; }
    public required Calendar Calendar { get; init; }

    /// <summary>By code, in capitals.</summary>
    public required Dictionary<string, PromoCode> PromoCodes { get; init; }

    public required List<Letter> Letters { get; init; }

    public static ServerContent Load(string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "Data", "Server");
        return new ServerContent
        {
            Flags = Read<Dictionary<string, bool>>("Flags"),
            ItemLists = Read<Dictionary<string, List<string>>>("ItemLists"),
            People = Read<People>("People"),
            Calendar = Read<Calendar>("Calendar"),
            PromoCodes = Read<Dictionary<string, PromoCode>>("PromoCodes"),
            Letters = Read<List<Letter>>("Letters"),
        };

        T Read<T>(string name)
        {
            var path = Path.Combine(folder, name + ".json");
            try
            {
                return JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Format) ?? throw new JsonException("The file is null.");
            }
            catch (JsonException error)
            {
                throw new InvalidDataException($"{path}: {error.Message}", error);
            }
        }
    }
}

/// <summary>What made-up players and their clans are made of.</summary>
/// <param name="Count">How many of them there are.</param>
/// <param name="Beginnings">First halves of names; any may meet any ending. Letters only.</param>
/// <param name="Endings">Second halves of names; letters, digits and underscores.</param>
/// <param name="MostTrophies">The best of them has about this many, and <paramref name="StrongestDeck"/> as team power.</param>
/// <param name="WeakestDeck">Team power of those without trophies.</param>
public sealed record People(
    int Count,
    List<string> Beginnings,
    List<string> Endings,
    List<MadeUpClan> Clans,
    int MostTrophies = 2600,
    int WeakestDeck = 130,
    int StrongestDeck = 400);

/// <param name="Country">The key of its name, and <paramref name="Description"/> that of what they say of themselves.</param>
public sealed record MadeUpClan(string Name, string Icon, string Country, string Description, string? Password = null);

/// <summary>When events, boosters and the arena's seasons run.</summary>
/// <param name="Terms">When the terms of use changed last: whoever agreed to older ones is shown the new ones.</param>
public sealed record Calendar(List<CalendarEvent> Events, List<CalendarBooster> Boosters, Season Season, DateTimeOffset Terms);

/// <summary>The arena's seasons follow each other without a gap.</summary>
/// <param name="Prizes">By place, the best first; the last one is for everybody else.</param>
/// <param name="Shelf">So many trophies a player keeps. The others become gems.</param>
/// <param name="TrophiesPerGem">What a gem is worth then.</param>
public sealed record Season(DateTimeOffset First, int EveryHours, List<SeasonPrize> Prizes, int Shelf, int TrophiesPerGem);

/// <param name="Top">The last place that gets it.</param>
/// <param name="SC">Coins, for each league that the player has come up.</param>
/// <param name="HC">Gems.</param>
public sealed record SeasonPrize(int Top, int SC, int HC);

/// <summary>A timed event that returns: first at <paramref name="First"/>, then again and again.</summary>
/// <param name="Event">Its id in the world's LiveOpsEvents.</param>
/// <param name="EveryHours">From one beginning to the next.</param>
/// <param name="AnnounceHours">How long before its beginning it is shown as waiting.</param>
/// <param name="GraceHours">How long after its end rewards can be claimed.</param>
/// <param name="Phases">Points that hold a player back until a time after the beginning.</param>
public sealed record CalendarEvent(
    string Event, DateTimeOffset First, int EveryHours, int AnnounceHours, int RunHours, int GraceHours, List<CalendarPhase>? Phases = null);

public sealed record CalendarPhase(int AfterHours, int PointsLimit);

/// <param name="Type">ARENA_GOLD, TROPHIES, SHOP_COOLDOWN, CHEST_SLOT_COOLDOWN or PREMIUM_ARENA_DROPS.</param>
public sealed record CalendarBooster(string Type, float Coef, DateTimeOffset First, int EveryHours, int RunHours);

public sealed record PromoCode(Reward Reward, DateTimeOffset? Until = null);

/// <summary>A message that every player receives once: news, a gift, a special deal.</summary>
/// <param name="Key">Names it for good; also the key of an offer.</param>
/// <param name="Type">The message kind's number, as the inbox has it: 3 plain text, 5 offer, 8 news.</param>
/// <param name="Payload">The members of that kind. The server fills in "key", "expiration" and "reward".</param>
/// <param name="Mission">Sent once this mission is finished.</param>
/// <param name="Hours">How long the player has it from then on; without a value it stays.</param>
/// <param name="ByLink">Comes only when the player follows a link to it.</param>
public sealed record Letter(
    string Key,
    int Type,
    JsonElement Payload,
    Reward? Reward = null,
    int Level = 1,
    string? Mission = null,
    DateTimeOffset? From = null,
    DateTimeOffset? Until = null,
    int? Hours = null,
    bool ByLink = false);
