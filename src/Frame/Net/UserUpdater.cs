/*
 * Carries the sections of a server reply into the session's profile and tells the player's model
 * what changed. UpdateFrom takes replies: it builds the cards first, then gives each section that
 * is present to its own method, while a section that is null leaves its part of the profile as it
 * was. Server times pass through the session's clock on the way. Bind takes definitions that
 * arrive after the profile and removes cards and quests that they do not know. When session.Data
 * is already there, the section methods do that work themselves, so either order of arrival ends
 * in the same state.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>
/// Brings the player's profile up to what a reply says. A section replaces the parts that it owns with new objects. Before
/// the player's model exists, during the boot, nobody is told.
/// </summary>
public sealed class UserUpdater(Session session)
{
    /// <summary>
    /// Looked up in the session at each use, so a profile that the session has exchanged is picked
    /// up without a new updater.
    /// </summary>
    private UserProfile Profile => session.UserProfile;

    /// <summary>
    /// Null as long as session.User is, hence the null-conditional call wherever an event is
    /// raised.
    /// </summary>
    private IUserEvents? Events => session.User?.Events;

    private ServerClock Clock => session.Clock;

    public void UpdateFrom(ProfileSections sections, MatchProfile? matchProfile)
    {
        // The one section that can contradict itself comes first, so that a reply counts whole or not at all.
        var cards = sections.Units is { } units ? ReadUnits(units) : null;

        if (sections.PrivacyPolicy is { } privacyPolicy) session.Consent = new ConsentSettings(privacyPolicy.Services);
        if (sections.Progress is { } progress) UpdateProgress(progress);
        if (sections.Property is { } property) UpdateProperty(property);
        if (cards is not null) UpdateUnits(cards);
        if (sections.Visual is { } visual) UpdateVisual(visual);
        if (sections.Info is { } info) UpdateInfo(info);
        if (sections.QuestProgress is { } questProgress) UpdateQuestProgress(questProgress);
        if (sections.AnalyticsData is { } analyticsData) UpdateAnalyticsData(analyticsData);
        if (sections.Inbox is { } inbox) UpdateInbox(inbox);
        if (sections.Offers is { } offers) UpdateOffers(offers);
        if (sections.LiveOpsEvents is { } liveOpsEvents) UpdateLiveOpsEvents(liveOpsEvents);
        if (sections.TutorialParts is { } tutorial) Profile.Tutorial = tutorial.TutorialParts;
        if (matchProfile is not null) UpdateFromMatchProfile(matchProfile);
    }

    /// <summary>Ties the profile to definitions that came after it.</summary>
    public void Bind(IData data)
    {
        // Makes up for what ReadUnits, UpdateProgress and UpdateQuestProgress skip while
        // session.Data is null. No events are raised here.
        BindCards(Profile.Cards, data);
        if (Profile.QuestProgress is { } quests) DropUnknownQuests(quests, data);
        Profile.Progress.UpdateMapProgress(data);
    }

    /// <summary>A card that the definitions do not know, since they are older than the profile, waits for the restart that brings the new ones.</summary>
    private static void BindCards(CardTeams cards, IData data)
    {
        // The unknown cards are copied to a list first because the loop takes them out of the
        // collection that the query reads.
        foreach (var unknown in cards.OwnedCards.Values.Where(card => !data.Units.ContainsKey(card.DefinitionId)).ToList())
        {
            cards.OwnedCards.Remove(unknown.Id);
            // A slot that names a removed card is emptied too, so that no team refers to a card
            // that is not owned. With card 9 unknown, a team of slots 0 to card 5 and 1 to card 9
            // keeps only slot 0.
            foreach (var team in cards.Teams)
                foreach (var slot in team.Where(slot => slot.Value == unknown.Id).ToList()) team.Remove(slot.Key);
        }
        // Runs after the removal, so each card that is left has an entry in data.Units to be tied
        // to.
        foreach (var card in cards.OwnedCards.Values) card.SetUnitDefinition(data);
    }

    private static void DropUnknownQuests(QuestProgress quests, IData data)
    {
        // Both lists are shortened in place. Progress holds objects with an id, Claimed the bare
        // ids.
        quests.Progress.RemoveAll(quest => !data.Quests.ContainsKey(quest.Id));
        quests.Claimed.RemoveAll(quest => !data.Quests.ContainsKey(quest));
    }

    private void UpdateProgress(ProgressSection section)
    {
        // The new object replaces the old one whole, so a value that is not set here does not
        // survive from the previous progress. The map progress is such a value and is worked out
        // again below, or in Bind when the definitions are still to come.
        Profile.Progress = new Progress
        {
            MinionsKilled = section.MinionsKilled,
            PveBattlesWon = section.PveMissionsWon,
            PvpBattlesWon = section.PvpMissionsWon,
            CompletedMissions = [.. section.Records.Select(record => record.MissionId)],
            MapLeague = section.MapLeague,
            MapRegion = section.MapRegion,
            LeaguesFinished = section.LeaguesFinished,
        };
        if (session.Data is { } data) Profile.Progress.UpdateMapProgress(data);
    }

    private void UpdateProperty(PropertySection section)
    {
        Profile.HardCurrency = section.Hard;
        Profile.SoftCurrency = section.Soft;
        Profile.ConsumedAds = section.ConsumedAds;
        Profile.AdWatchesAvailable = section.AdWatchesAvailable;
        Profile.Promocodes = section.PromoCodes;
        Profile.DoublableReward = section.DoublableReward;
        // Must be worked out before the next line overwrites the old list. Only the counts are
        // compared: 3 to 4 is a change. A profile without a list gives null, which differs from
        // any number, so even an empty first list counts as new.
        var hasNewClothes = section.UnlockedOstrelGear.Count != Profile.UnlockedOstrelGear?.Count;
        Profile.UnlockedOstrelGear = section.UnlockedOstrelGear;
        // A section without chest slots keeps the ones that the profile has; an empty list clears
        // them.
        Profile.ChestSlots = section.ChestSlots?.ConvertAll(slot => new ChestSlot
        {
            SlotId = slot.SlotId,
            ChestId = slot.ChestId ?? "",
            ChestStatus = slot.Status,
            UnlockingFrom = Clock.ToLocalTime(slot.StartTime),
            AvailableFrom = Clock.ToLocalTime(slot.ReadyTime),
            ReceivedAt = Clock.ToLocalTime(slot.ReceivedTime),
            FromLeague = slot.FromLeague,
            AdWatchesAvailable = slot.AdWatchesAvailable,
        }) ?? Profile.ChestSlots;
        // Called after the fields above are set, so that whoever reacts reads the new amounts. It
        // is called for each property section, even when the amounts are the same.
        session.User?.CurrencyChanged();

        // Events give money in place of what the player has to wear already.
        if (hasNewClothes) Events?.FireLiveOpsUpdated();
    }

    /// <summary>
    /// Builds the cards without touching the profile, so an exception in here leaves the profile as
    /// it was before the reply.
    /// </summary>
    private CardTeams ReadUnits(UnitsSection section)
    {
        var cards = new CardTeams { CurrentTeam = section.TeamIndex };
        foreach (var card in section.All)
        {
            // The type id is key, id and definition id at once, so there is one entry for a type.
            // Add throws when the section names a type twice.
            cards.OwnedCards.Add(card.TypeId, new CardInfo
            {
                Id = card.TypeId,
                DefinitionId = card.TypeId,
                Count = card.Count,
                Level = card.Level,
                EquippedPerks = card.Perks,
            });
        }
        // ToDictionary throws when a team names one slot twice. Empty teams then fill the list up
        // to MaxTeams, so an index below that is valid even if the server sent fewer.
        cards.Teams.AddRange(section.Teams.Select(team => team.ToDictionary(slot => slot.Slot, slot => slot.Id)));
        while (cards.Teams.Count < CardTeams.MaxTeams) cards.Teams.Add([]);
        // Done before the cards reach the profile, so that UpdateUnits compares and announces only
        // cards with a definition.
        if (session.Data is { } data) BindCards(cards, data);
        return cards;
    }

    private void UpdateUnits(CardTeams cards)
    {
        // Held on to before Profile.Cards is replaced, since all comparisons below need the former
        // cards.
        var old = Profile.Cards.OwnedCards;
        // With no former cards nothing is marked as just received; otherwise the first load would
        // mark the whole collection.
        if (old.Count > 0) cards.JustReceived = [.. cards.OwnedCards.Keys.Except(old.Keys)];
        Profile.Cards = cards;

        // A card that was not owned counts as -1, so it is added even with a count of 0. A card
        // going from 4 to 6 is added, one staying at 4 or falling to 2 is not.
        var added = cards.OwnedCards.Values.Where(card => card.Count > (old.GetValueOrDefault(card.Id)?.Count ?? -1)).Select(card => card.Id).ToList();
        // A card that was not owned gets int.MaxValue as its old level, so a new card is never a
        // level-up. Going from level 2 to 3 is one. If several cards rose, the last of them is
        // announced.
        var leveledUp = cards.OwnedCards.Values.LastOrDefault(card => card.Level > (old.GetValueOrDefault(card.Id)?.Level ?? int.MaxValue));
        if (added.Count > 0) Events?.FireUnitsAdded(added);
        if (leveledUp is not null) Events?.FireUnitLeveledUp(leveledUp.Id);
    }

    private void UpdateVisual(CustomizationConfig visual)
    {
        Profile.Customization = visual;
        session.User?.VisualChanged();
    }

    private void UpdateInfo(InfoSection section)
    {
        // Read before the fields are overwritten; the events at the end compare against these.
        var (oldLevel, oldXp) = (Profile.Level, Profile.CurrentXp);
        Profile.Level = section.Level;
        Profile.CurrentXp = section.Xp;
        Profile.Name = section.Nick ?? "";
        Profile.Id = section.Id ?? "";
        Profile.Vip = section.IsVip;
        Profile.VipAutoRenew = section.SubsAutorenew;
        Profile.TimedEffects = section.TimedEffects.ConvertAll(ReadTimed);
        Profile.TimedLocks = section.TimedLocks.ConvertAll(ReadTimed);

        // Level 0 means that no info has filled the profile yet, so going from 0 to 7 is silent
        // while 7 to 8 raises the event. The experience below has no such exception: 0 to 120 is
        // announced.
        if (oldLevel != 0 && oldLevel < section.Level) Events?.FireLeveledUp(section.Level);
        if (oldXp != section.Xp) Events?.FireXpChanged(section.Xp);
    }

    private TimedUserEffect ReadTimed(InfoSection.Timed timed) => new()
    {
        EffectType = timed.EffectType ?? "",
        LastsUntil = Clock.ToLocalTime(timed.LastsUntil),
        StartedAt = Clock.ToLocalTime(timed.StartedAt),
        Counter = timed.Counter,
    };

    private void UpdateQuestProgress(QuestProgressSection section)
    {
        // Claimed is the section's own list, not a copy, so dropping unknown quests shortens the
        // section's list as well.
        Profile.QuestProgress = new QuestProgress
        {
            Progress = section.Progress.ConvertAll(quest => new QuestProgress.ProgressData { Id = quest.QuestId, TaskProgress = quest.Progress }),
            Claimed = section.Claimed,
            DailyRegenerationTimestamp = Clock.ToLocalTime(section.Regeneration.Daily),
            WeeklyRegenerationTimestamp = Clock.ToLocalTime(section.Regeneration.Weekly),
        };
        // Comes before the event, so that listeners do not meet a quest without a definition.
        if (session.Data is { } data) DropUnknownQuests(Profile.QuestProgress, data);
        Events?.FireQuestProgressUpdated();
    }

    private void UpdateAnalyticsData(AnalyticsDataSection section) => Profile.AnalyticsData = new AnalyticsData
    {
        LastSessionStartTimestamp = Clock.ToLocalTime(section.LastSessionStartTimestamp),
        SessionNumber = section.SessionNumber,
        TotalTimeInGameInPreviousSessions = section.TotalTimeInGameInPreviousSessions,
        PvpMatchesPlayed = section.PvpMatchesPlayed,
        PveMatchesPlayed = section.PveMatchesPlayed,
        PaymentCount = section.PaymentCount,
    };

    private void UpdateInbox(InboxSection section)
    {
        // The messages are changed in place and then handed to the profile, so a section may go
        // through here only once; a second pass would convert its times again.
        foreach (var message in section.Messages.Values)
        {
            // An unset creation time stays unset, and NoEnd below stays as it is, because both are
            // markers and not moments to convert.
            if (message.Created != default) message.Created = Clock.ToLocalTime(message.Created);
            if (message is ShopOfferMessage { LastsUntil: not BaseInboxMessage.NoEnd } offer) offer.LastsUntil = Clock.ToLocalTime(offer.LastsUntil);
            if (message is EventMessage { LastsUntil: not BaseInboxMessage.NoEnd } news) news.LastsUntil = Clock.ToLocalTime(news.LastsUntil);
        }
        Profile.Inbox = new UserInbox { LastId = section.LastId, Messages = section.Messages };
        Events?.FireInboxUpdated();
    }

    private void UpdateOffers(OffersSection section) => Profile.Offers = new Offers
    {
        CardOffers = section.CardOffers.ConvertAll(static offer => offer.ToData()),
        CardOfferPurchases = section.CardOfferPurchases,
        RegenerationTimestamp = Clock.ToLocalTime(section.CardOfferRefreshTimestamp),
        NextCardOfferRefreshTimestamp = Clock.ToLocalTime(section.NextCardOfferRefreshTimestamp),
    };

    private void UpdateLiveOpsEvents(LiveOpsEventsSection section)
    {
        // Of two boosters of one type the one that ends first counts.
        Profile.LiveOpsBoosters = section.AssignedBoosters.GroupBy(booster => booster.BoosterType).ToDictionary(type => type.Key, type =>
        {
            // GroupBy yields no empty group, so there is always a booster to pick. Of two that end
            // at 10:00 and 12:00 the first is taken, with its own start and coefficient.
            var booster = type.MinBy(booster => booster.EndTime)!;
            return new LiveOpsBooster
            {
                BoosterType = type.Key,
                StartTime = Clock.ToLocalTime(booster.StartTime),
                EndTime = Clock.ToLocalTime(booster.EndTime),
                BoosterCoef = booster.BoosterCoef,
            };
        });
        // Unsupported events are left out altogether. Phases are sorted by their limit, whatever
        // order the server sent: 300, 100, 200 becomes 100, 200, 300.
        Profile.LiveOpsEvents = section.ActiveEvents.Where(active => active.Status != ActiveLiveOpsEvent.Statuses.UNSUPPORTED).Select(active => new ActiveLiveOpsEvent
        {
            Id = active.Id ?? "",
            Status = active.Status,
            StartTime = Clock.ToLocalTime(active.StartTime),
            EndTime = Clock.ToLocalTime(active.EndTime),
            GraceEndTime = Clock.ToLocalTime(active.GraceEndTime),
            Progress = active.Points,
            RewardTierClaimed = active.RewardTierClaimed,
            LastStaminaTick = Clock.ToLocalTime(active.LastStaminaTick),
            Stamina = active.Stamina,
            Phases = [.. active.Phases
                .OrderBy(phase => phase.PointsLimit)
                .Select(phase => new ActiveLiveOpsEvent.Phase { UnlocksAt = Clock.ToLocalTime(phase.UnlocksAt), PointLimit = phase.PointsLimit })],
        }).ToList();
        // Raised once, after boosters and events are both replaced, so that listeners see the two
        // from the same reply.
        Events?.FireLiveOpsUpdated();
    }

    private void UpdateFromMatchProfile(MatchProfile match)
    {
        Profile.Trophies = match.Trophies;
        Profile.LeagueIndexes = match.LeagueIndexes;
        Profile.HighestLeagueIndexes = match.HighestLeagueIndexes;
        Profile.ClanKey = match.ClanKey;
        Profile.NextClanCardRequestTimeStamp = Clock.ToLocalTime(match.NextRequestDonateTimestamp);
        Profile.DailyDonationTimestamp = Clock.ToLocalTime(match.DailyDonateTimestamp);
        Profile.DailyDonations = match.DonatesDone;
        // Raised for each match profile, even when the trophies are unchanged.
        Events?.FireTrophiesChanged();
    }
}
