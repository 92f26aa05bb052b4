/*
 * Holds the shapes in which a player's state is written to and read from JSON. ProfileSections
 * gathers the optional sections, and MatchProfile carries the results in the arenas apart from
 * them. A value marked JsonRequired must be present or the read fails, while the others fall back
 * to their defaults. A few types also serve the game directly, through an interface or a
 * conversion such as CardOffer.ToData. Property names are part of the format unless an attribute
 * fixes another, so a rename can make data written before unreadable.
 */
using System.Text.Json.Serialization;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Logic.Protocol;

/// <summary>
/// The player's profile as it travels and as the server keeps it. A section that is null has not changed;
/// one that is there replaces the client's whole. Times are the server's Unix milliseconds.
/// </summary>
public sealed record ProfileSections
{
    /// <summary>
    /// A name given this way bypasses any naming policy of the serializer. It is all lower case,
    /// where a camel-case policy would write privacyPolicy, so the attribute has to stay.
    /// </summary>
    [JsonPropertyName("privacypolicy")]
    public PrivacyPolicySection? PrivacyPolicy { get; set; }

    public ProgressSection? Progress { get; set; }
    public PropertySection? Property { get; set; }
    public UnitsSection? Units { get; set; }
    public CustomizationConfig? Visual { get; set; }
    public InfoSection? Info { get; set; }

    [JsonPropertyName("questprogress")]
    public QuestProgressSection? QuestProgress { get; set; }

    [JsonPropertyName("analyticsdata")]
    public AnalyticsDataSection? AnalyticsData { get; set; }

    public InboxSection? Inbox { get; set; }
    public OffersSection? Offers { get; set; }

    [JsonPropertyName("liveopsevents")]
    public LiveOpsEventsSection? LiveOpsEvents { get; set; }

    [JsonPropertyName("tutorialparts")]
    public TutorialPartsSection? TutorialParts { get; set; }
}

public sealed record PrivacyPolicySection
{
    /// <summary>The services that ask for consent: word while the player is away, friends, and counts of how the game is played.</summary>
    public const string Push = "onesignal";
    /// <summary>
    /// These ids are keys of Services; after a change of one, a consent saved under the old key is
    /// no longer found.
    /// </summary>
    public const string Friends = "facebook";
    public const string Attribution = "appsflyer";

    /// <summary>Tales from elsewhere may know the player by a number.</summary>
    public const string Tales = "tales";

    /// <summary>Service id to consent; a service that is not named has none.</summary>
    [JsonRequired] public Dictionary<string, bool> Services { get; set; } = [];
}

public sealed record ProgressSection : ICampaignProgress
{
    /// <summary>
    /// Required, so JSON without the counter fails instead of passing as zero and wiping the
    /// client's count.
    /// </summary>
    [JsonRequired] public int MinionsKilled { get; set; }
    [JsonRequired] public int PveMissionsWon { get; set; }
    [JsonRequired] public int PvpMissionsWon { get; set; }

    /// <summary>The missions won in the current map league; those of earlier leagues count without a record.</summary>
    [JsonRequired] public List<MissionWon> Records { get; set; } = [];

    /// <summary>
    /// League and region start at 1 when the JSON lacks them, unlike LeaguesFinished, which starts
    /// at 0.
    /// </summary>
    public int MapLeague { get; set; } = 1;
    public int MapRegion { get; set; } = 1;
    public int LeaguesFinished { get; set; }

    /// <summary>
    /// Searches the list for the exact id, case included. As Records covers the current map league,
    /// a mission won in an earlier one gives false.
    /// </summary>
    public bool HasRecord(string missionId) => Records.Exists(won => won.MissionId == missionId);

    public sealed record MissionWon(string MissionId);
}

/// <summary>
/// As a record it compares its lists by reference, so two sections with the same entries in
/// different lists are not equal. Do not use == to find out whether a section has changed.
/// </summary>
public sealed record PropertySection
{
    [JsonRequired] public int Hard { get; set; }
    [JsonRequired] public int Soft { get; set; }
    [JsonRequired] public int ConsumedAds { get; set; }
    [JsonRequired] public int AdWatchesAvailable { get; set; }
    [JsonRequired] public List<string> PromoCodes { get; set; } = [];
    [JsonRequired] public List<string> UnlockedOstrelGear { get; set; } = [];

    /// <summary>The last reward that may be doubled.</summary>
    public Reward? DoublableReward { get; set; }

    /// <summary>Null leaves the client's slots as they are.</summary>
    public List<Slot>? ChestSlots { get; set; }

    /// <summary>
    /// The chest id may be missing, but the status and all three times have to be there.
    /// </summary>
    public sealed record Slot
    {
        [JsonRequired] public int SlotId { get; set; }
        public string? ChestId { get; set; }
        [JsonRequired] public ChestSlot.Status Status { get; set; }
        [JsonRequired] public long StartTime { get; set; }
        [JsonRequired] public long ReadyTime { get; set; }
        [JsonRequired] public long ReceivedTime { get; set; }
        /// <summary>
        /// Optional, so it is 0 when the JSON does not name a league.
        /// </summary>
        public int FromLeague { get; set; }
        [JsonRequired] public int AdWatchesAvailable { get; set; }
    }
}

public sealed record UnitsSection
{
    /// <summary>The selected deck.</summary>
    [JsonRequired] public int TeamIndex { get; set; }

    [JsonRequired] public List<OwnedCard> All { get; set; } = [];
    /// <summary>
    /// One inner list per deck. Every entry carries its own slot number, so its place in the list
    /// need not match the slot.
    /// </summary>
    [JsonRequired] public List<List<TeamSlot>> Teams { get; set; } = [];

    public sealed record OwnedCard
    {
        [JsonRequired] public string TypeId { get; set; } = "";
        [JsonRequired] public int Count { get; set; }
        [JsonRequired] public int Level { get; set; }
        [JsonRequired] public List<string> Perks { get; set; } = [];
    }

    /// <summary>Written with capitals here, unlike the <see cref="UnitSlot"/> of a request.</summary>
    public sealed record TeamSlot([property: JsonPropertyName("Slot")] int Slot, [property: JsonPropertyName("Id")] string Id);
}

public sealed record InfoSection
{
    [JsonRequired] public int Level { get; set; }
    [JsonRequired] public int Xp { get; set; }
    public string? Nick { get; set; }

    /// <summary>The public player id.</summary>
    public string? Id { get; set; }

    public bool IsVip { get; set; }
    public bool SubsAutorenew { get; set; }
    /// <summary>
    /// This list and the next may be missing from the JSON and are then empty, so readers need no
    /// null check for that case.
    /// </summary>
    public List<Timed> TimedEffects { get; set; } = [];
    public List<Timed> TimedLocks { get; set; } = [];

    public sealed record Timed : ITimedLock
    {
        public string? EffectType { get; set; }
        /// <summary>
        /// A DateTimeOffset, where most times of the profile are plain long milliseconds. Its JSON
        /// form depends on the converters in the serializer's options; without one it is ISO 8601
        /// text.
        /// </summary>
        [JsonRequired] public DateTimeOffset LastsUntil { get; set; }
        [JsonRequired] public DateTimeOffset StartedAt { get; set; }
        [JsonRequired] public int Counter { get; set; }

        /// <summary>
        /// Implemented explicitly, so End is seen only through ITimedLock and adds no second
        /// property to the JSON.
        /// </summary>
        DateTimeOffset ITimedLock.End => LastsUntil;
    }
}

public sealed record QuestProgressSection
{
    [JsonRequired] public List<Quest> Progress { get; set; } = [];
    [JsonRequired] public List<string> Claimed { get; set; } = [];
    /// <summary>
    /// The zeros serve a section made in code; one read from JSON has to bring its own times.
    /// </summary>
    [JsonRequired] public RegenerationTimes Regeneration { get; set; } = new(0, 0);

    /// <summary>One number per task of the quest.</summary>
    public sealed record Quest(string QuestId, List<int> Progress);

    /// <summary>When new quests of each kind come.</summary>
    public sealed record RegenerationTimes([property: JsonPropertyName("Daily")] long Daily, [property: JsonPropertyName("Weekly")] long Weekly);
}

/// <summary>
/// All the values are required, so an incomplete section fails as a whole and does not reset single
/// counters to zero.
/// </summary>
public sealed record AnalyticsDataSection
{
    [JsonRequired] public long LastSessionStartTimestamp { get; set; }
    [JsonRequired] public long SessionNumber { get; set; }
    [JsonRequired] public long TotalTimeInGameInPreviousSessions { get; set; }
    [JsonRequired] public long PvpMatchesPlayed { get; set; }
    [JsonRequired] public long PveMatchesPlayed { get; set; }
    [JsonRequired] public int PaymentCount { get; set; }
}

public sealed record InboxSection
{
    public int LastId { get; set; }

    /// <summary>
    /// Enumerates by ascending message id, whatever the order in the JSON, where the ids are
    /// property names and are parsed back into ints.
    /// </summary>
    [JsonRequired] public SortedDictionary<int, BaseInboxMessage> Messages { get; set; } = [];
}

public sealed record OffersSection
{
    /// <summary>
    /// Tied to CardOfferPurchases by index: the count for CardOffers[2] is CardOfferPurchases[2].
    /// Sorting or removing in one list alone would assign purchases to the wrong offer.
    /// </summary>
    [JsonRequired] public List<CardOffer> CardOffers { get; set; } = [];

    /// <summary>How many of each offer were bought, by position.</summary>
    [JsonRequired] public List<int> CardOfferPurchases { get; set; } = [];

    [JsonRequired] public long CardOfferRefreshTimestamp { get; set; }
    [JsonRequired] public long NextCardOfferRefreshTimestamp { get; set; }

    public sealed record CardOffer
    {
        public string? PrototypeId { get; set; }
        [JsonPropertyName("baseSC"), JsonRequired] public int BaseSC { get; set; }
        [JsonPropertyName("baseHC"), JsonRequired] public int BaseHC { get; set; }
        [JsonPropertyName("baseSCDiscount"), JsonRequired] public int BaseSCDiscount { get; set; }
        [JsonPropertyName("baseHCDiscount"), JsonRequired] public int BaseHCDiscount { get; set; }
        [JsonRequired] public int Count { get; set; }

        /// <summary>
        /// Copies the offer into the game's own type, where Count is called Amount and a missing
        /// prototype id becomes an empty string instead of null. Each call makes a new object, so
        /// changes to it do not reach the section.
        /// </summary>
        public Offers.CardOfferData ToData() => new()
        {
            PrototypeId = PrototypeId ?? "",
            BaseSCCost = BaseSC,
            BaseHCCost = BaseHC,
            BaseSCDiscount = BaseSCDiscount,
            BaseHCDiscount = BaseHCDiscount,
            Amount = Count,
        };
    }
}

public sealed record LiveOpsEventsSection
{
    public List<Booster> AssignedBoosters { get; set; } = [];
    public List<Event> ActiveEvents { get; set; } = [];

    public sealed record Booster
    {
        /// <summary>
        /// The converter runs only when the property is present; without it the enum's default
        /// value stays, not UNSUPPORTED.
        /// </summary>
        [JsonConverter(typeof(BoosterTypeConverter))]
        public LiveOpsBooster.BoosterTypes BoosterType { get; set; }

        public long StartTime { get; set; }
        public long EndTime { get; set; }
        [JsonRequired] public float BoosterCoef { get; set; }
    }

    public sealed record Event
    {
        public string? Id { get; set; }

        [JsonConverter(typeof(StatusConverter))]
        public ActiveLiveOpsEvent.Statuses Status { get; set; }

        public long StartTime { get; set; }
        public long EndTime { get; set; }
        public long GraceEndTime { get; set; }
        [JsonRequired] public int Points { get; set; }
        [JsonRequired] public int RewardTierClaimed { get; set; }
        [JsonRequired] public int Stamina { get; set; }
        [JsonRequired] public long LastStaminaTick { get; set; }
        public List<Phase> Phases { get; set; } = [];
    }

    public sealed record Phase(long UnlocksAt, int PointsLimit) : IEventPhase
    {
        /// <summary>
        /// Bridges the two spellings: the JSON has PointsLimit, the interface PointLimit. Being
        /// explicit, it is not serialized a second time.
        /// </summary>
        int IEventPhase.PointLimit => PointsLimit;
    }

    /// <summary>
    /// Gives UNSUPPORTED as the fallback, so a booster with an unknown name, or with null, does not
    /// make the whole profile fail.
    /// </summary>
    private sealed class BoosterTypeConverter() : NameConverter<LiveOpsBooster.BoosterTypes>(LiveOpsBooster.BoosterTypes.UNSUPPORTED)
    {
        /// <summary>
        /// Enum.TryParse minds the case here, so "Unsupported" is first raised to "UNSUPPORTED".
        /// New members must therefore be written in capitals, or no name could match them. Null
        /// stays null and ends in the fallback.
        /// </summary>
        protected override string? Normalize(string? name) => name?.ToUpperInvariant();
    }

    /// <summary>
    /// Does not normalize, unlike the booster converter: a status in another case than its member
    /// reads as UNSUPPORTED.
    /// </summary>
    private sealed class StatusConverter() : NameConverter<ActiveLiveOpsEvent.Statuses>(ActiveLiveOpsEvent.Statuses.UNSUPPORTED);
}

public sealed record TutorialPartsSection
{
    /// <summary>Part id to whether it is done.</summary>
    [JsonRequired] public Dictionary<string, bool> TutorialParts { get; set; } = [];
}

/// <summary>What the player's battles with others have brought; goes along with every reply in which it changed.</summary>
public sealed record MatchProfile
{
    /// <summary>By arena, as the two league maps.</summary>
    [JsonRequired] public Dictionary<string, int> Trophies { get; set; } = [];

    /// <summary>
    /// Required like the trophies, so even a player without results needs the dictionaries in the
    /// JSON, if only empty.
    /// </summary>
    [JsonRequired] public Dictionary<string, int> LeagueIndexes { get; set; } = [];
    [JsonRequired] public Dictionary<string, int> HighestLeagueIndexes { get; set; } = [];
    /// <summary>
    /// Not required, so a reply can leave it out, and it then reads as null.
    /// </summary>
    public string? ClanKey { get; set; }
    [JsonRequired] public long NextRequestDonateTimestamp { get; set; }
    [JsonRequired] public long DailyDonateTimestamp { get; set; }
    [JsonRequired] public Dictionary<string, int> DonatesDone { get; set; } = [];
}
