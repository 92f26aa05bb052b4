/*
 * Joins the server's profile and the game's definitions in one object, read through IUser and
 * changed through IEditableUser. The properties read Profile at each call and keep no copy, so a
 * changed or replaced profile shows at once. Pay, AddXp and AddCountToUnit write first and then
 * fire on Events, so that listeners find the new values. LevelUpCard builds on Pay and AddXp.
 */
using Ostrel.Logic.Protocol;

namespace Ostrel.Logic.Player;

/// <summary>The logged-in player: the profile that the server keeps, read through the definitions.</summary>
public sealed class User(UserProfile profile, IData data, INetActions actions, IExperimentation flags, Action forgetLogin) : IUser, IEditableUser
{
    private readonly Random random = new();

    public INetActions Actions { get; set; } = actions;
    public IData Data { get; set; } = data;
    public IUserEvents Events { get; set; } = new UserEvents();
    public UserProfile Profile { get; set; } = profile;

    public string Name => Profile.Name;
    public string Id => Profile.Id;
    public bool Vip => Profile.Vip;
    public bool VipAutoRenew => Profile.VipAutoRenew;
    public CustomizationConfig Customization => Profile.Customization;
    public int SoftCurrency => Profile.SoftCurrency;
    public int HardCurrency => Profile.HardCurrency;
    public int Level => Profile.Level;
    public int CurrentXp => Profile.CurrentXp;
    /// <summary>
    /// Levels count from 1 and the list from 0, so level 3 reads entry 2.
    /// </summary>
    public int XpToNextLevel => Data.UserLevels[Level - 1].XPNeeded;
    /// <summary>
    /// A missing map is created and stored in the profile, not just returned, so entries that a
    /// caller adds are kept. The other members with ??= work the same way.
    /// </summary>
    public Dictionary<string, int> Trophies => Profile.Trophies ??= [];
    public Dictionary<string, int> LeagueIndexes => Profile.LeagueIndexes ??= [];
    public Dictionary<string, int> HighestLeagueIndexes => Profile.HighestLeagueIndexes ??= [];
    public string? ClanKey => Profile.ClanKey;
    public long NextClanCardRequestTimeStamp => Profile.NextClanCardRequestTimeStamp;
    public long DailyDonationTimestamp => Profile.DailyDonationTimestamp;
    public Dictionary<string, int> DailyDonations => Profile.DailyDonations;
    public List<TimedUserEffect> TimedEffects => Profile.TimedEffects;
    public List<TimedUserEffect> TimedLocks => Profile.TimedLocks;
    public DbDictionary<string, CardInfo> Cards => Profile.Cards.OwnedCards;
    public UserInfo? CurrentPvpTarget => Profile.CurrentPvpTarget;
    public UserInbox Inbox => Profile.Inbox ??= new();
    public QuestProgress QuestProgress => Profile.QuestProgress ??= new();
    public CardTeams Teams => Profile.Cards;
    public Progress Progress => Profile.Progress;
    public Campaign Campaign => new(Data, Progress);
    public Offers Offers => Profile.Offers;
    public Reward? DoublableReward => Profile.DoublableReward;
    public List<string> UnlockedOstrelGear => Profile.UnlockedOstrelGear ??= [];
    public List<ChestSlot> ChestSlots => Profile.ChestSlots;
    public int ConsumedAds => Profile.ConsumedAds;
    public List<string> Promocodes => Profile.Promocodes ??= [];
    public Dictionary<string, bool> Tutorial => Profile.Tutorial;
    public string? SubscriptionToken => Profile.SubscriptionToken;
    public string MainArena => flags.Passes(Experimentation.TrophyArena) ? Globals.TROPHY_ARENA : Globals.FIRST_ARENA;
    public string ChestProgressionArena => MainArena;

    public int TeamCount => Profile.Cards.Teams.Count;
    public int TeamPower => Data.Utils.CalculateTeamPowerOrsk(GetTeam(Profile.Cards.CurrentTeam));

    /// <summary>
    /// The slot count comes from the definitions at each call, so the same stored team can read
    /// longer while random decks are on.
    /// </summary>
    public List<CardInfo?> GetTeam(int index) => Profile.Cards.GetAsTeam(index, Id, RandomDeckSwitcher.TeamSizeIn(Data));

    public bool HasHeroReadyToLevelUp(bool currentTeamOnly)
    {
        IEnumerable<CardInfo?> cards = currentTeamOnly ? GetTeam(Profile.Cards.CurrentTeam) : Cards.Values;
        // Empty slots are null and fail the pattern, so they need no test of their own.
        return cards.Any(c => c is { CanRise: true });
    }

    public int GetFinishedMissionCount() => Progress.CompletedMissions.Count;

    public bool IsMissionFinished(string missionId) => Progress.CompletedMissions.Contains(missionId);

    /// <summary>
    /// Tuples compare from left to right: league 2, tier 1 beats league 1, tier 9, and the order
    /// decides only within a tier. Without completed missions MaxBy gives null, which becomes the
    /// empty text.
    /// </summary>
    public string GetHighestMissionReached() =>
        Progress.CompletedMissions.Select(id => Data.Missions[id]).MaxBy(m => (m.League, m.Tier, m.Order))?.Id ?? "";

    public MapProgress GetMapProgress() => GetMapProgress(Progress.MapLeague, Progress.MapRegion);

    public MapProgress GetMapProgress(int league, int region) => Campaign.GetMapProgress(league, region);

    public QuestProgress.ProgressData? GetQuestProgress(string questId) => QuestProgress.Progress.Find(p => p.Id == questId);

    public List<ActiveLiveOpsEvent> LiveOpsEvents => Profile.LiveOpsEvents;

    /// <summary>
    /// Null when the profile has none of this type. The time span is not looked at here; ask
    /// IsRunning for that.
    /// </summary>
    public LiveOpsBooster? GetLiveOpsBooster(LiveOpsBooster.BoosterTypes type) => Profile.LiveOpsBoosters.GetValueOrDefault(type);

    /// <summary>
    /// Each currency is judged by itself and both must pass; a price below 1 asks nothing of its
    /// balance.
    /// </summary>
    public bool CanPay(Cost cost) =>
        (cost.Soft < 1 || SoftCurrency >= cost.Soft) && (cost.Hard < 1 || HardCurrency >= cost.Hard);

    /// <summary>Takes the price without asking whether it can be paid; no balance falls below 0.</summary>
    public void Pay(Cost cost)
    {
        Profile.SoftCurrency = Math.Max(0, SoftCurrency - cost.Soft);
        Profile.HardCurrency = Math.Max(0, HardCurrency - cost.Hard);
        Events.FireCurrencyChanged();
    }

    /// <summary>At the highest level the experience goes on growing.</summary>
    public void AddXp(int amount)
    {
        Profile.CurrentXp += amount;
        // One gain can lift several levels. If levels 1 and 2 need 100 and 150, a player at level
        // 1 with 80 who gains 200 goes from 280 to 180 to 30 and ends at level 3. The need is read
        // before the cap is tested, so the level list must have an entry for the highest level
        // too.
        while (CurrentXp >= XpToNextLevel && Level < Data.Globals.MaxOstrelLevel)
        {
            // Subtract before raising the level, because XpToNextLevel follows Level.
            Profile.CurrentXp -= XpToNextLevel;
            Profile.Level++;
            // Fires once for each level gained, while CurrentXp may still hold enough for the
            // next.
            Events.FireLeveledUp(Level);
        }
    }

    public bool AddCountToUnit(CardInfo card, int count)
    {
        card.Count += count;
        Events.FireUnitUpdated(card.Id);
        return true;
    }

    /// <summary>
    /// The caller settles beforehand that copies and price are there.
    /// </summary>
    public int LevelUpCard(CardInfo card)
    {
        // Gain, copies and price belong to the level being left, so they are read before it rises.
        // Currency listeners, called within Pay, still see the card at its old level.
        var experience = Data.Utils.GetLevelUpXpGain(card.Level, card.Definition.Rarity);
        card.Count -= card.CopiesRequired;
        Pay(new() { Soft = card.NextLevelUpCost });
        card.Level++;
        AddXp(experience);
        return experience;
    }

    /// <summary>
    /// The upper bound is excluded: a range of 3 gives 0, 1 or 2.
    /// </summary>
    public int RandomInt(int range) => random.Next(range);

    public float RandomFloat() => random.NextSingle();

    public void CurrencyChanged() => Events.FireCurrencyChanged();

    public void VisualChanged() => Events.FireVisualChanged();

    /// <summary>
    /// Runs the action given at construction; unlike Progress.ResetProgress, it does not itself
    /// clear the completed missions.
    /// </summary>
    public void ResetProgress() => forgetLogin();
}
