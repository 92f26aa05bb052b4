/*
 * Plays the part of a player who tidies up between battles, by sending requests through
 * SimulatedPlayer and reading the results from his profile. Run is the entry and goes from income
 * to spending: letters, quests, events, clan, free items and chests come first, then cards are
 * raised and the rest is spent. IsWorthIt is the shared rule for prices in events and shops. The
 * simulated clock decides what is ready, and listening to tales moves it forward. Met gathers
 * names across runs and is not cleared here.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Balance;

/// <summary>What a player does between his battles: he takes all that waits for him and spends what he has.</summary>
/// <param name="data">The definitions.</param>
/// <param name="player">Who does it.</param>
/// <param name="clock">His clock.</param>
/// <param name="tales">So many tales a day he listens to for a chest.</param>
internal sealed class Errands(Data data, SimulatedPlayer player, SimulatedClock clock, int tales)
{
    /// <summary>
    /// IsWorthIt leaves this reserve untouched. Deals in letters are checked only against all the
    /// gems he has.
    /// </summary>
    private const int GemsKept = 50;

    private static readonly TimeSpan Tale = TimeSpan.FromSeconds(15);

    /// <summary>
    /// The default value lies before any simulated day, so the first run starts the count of tales
    /// at 0.
    /// </summary>
    private DateTimeOffset lastDay;
    private int told;

    /// <summary>Events, letters, prizes and long quests that the player has met so far.</summary>
    public HashSet<string> Met { get; } = [];

    private ProfileSections Profile => player.Profile;

    private long Now => clock.GetUtcNow().ToUnixTimeMilliseconds();

    public void Run()
    {
        // Letters, quests, events and the clan come before the spending, so that what they bring
        // can be used in the same run.
        ReadLetters();
        ClaimQuests();
        VisitEvents();
        if (IsOpen(data.Globals.ClanLockedLevelOrMission)) VisitClan();
        TakeWhatIsFree();
        OpenChests();
        // Raising comes before Spend because IsWorthIt lets coins go to purchases only when no
        // card is left to raise. The second call uses the cards that Spend has brought.
        player.RaiseCards();
        Spend();
        player.RaiseCards();
    }

    /// <summary>
    /// Both conditions must hold. A requirement without missions depends on the level alone.
    /// </summary>
    public bool IsOpen(Requirement requirement) => requirement.Missions.TrueForAll(player.Campaign.HasWon) && Profile.Info!.Level >= requirement.Level;

    /// <summary>Gifts are taken, deals too if there are enough gems or coins.</summary>
    private void ReadLetters()
    {
        // ToList takes a copy, since a purchase may change the inbox during the loop.
        foreach (var offer in Profile.Inbox?.Messages.Values.OfType<ShopOfferMessage>().ToList() ?? [])
        {
            // Prices are compared anew for each offer, as an earlier purchase may have used up the
            // coins or gems. An offer counts as met only if Try gives an answer.
            if (offer.PriceHard <= Profile.Property!.Hard && offer.PriceSoft <= Profile.Property.Soft && player.Try(new BuyOfferRequest(offer.Key!)) is not null) Met.Add(offer.Key!);
        }

        var letters = Profile.Inbox?.Messages.Values.Where(message => message is not ShopOfferMessage).ToList() ?? [];
        if (letters.Count == 0) return;
        // Cards from friends come every day.
        Met.UnionWith(letters.Where(letter => letter is not (ClanDonationMessage or ClanChestInfoMessage)).Select(letter => $"letter {letter.Id}"));
        // All letters go in one request. Shop offers were left out above, so deals he could not
        // pay for stay in the inbox.
        player.Ask(new DeleteInboxMessagesRequest([.. letters.Select(letter => letter.Id)]));
    }

    private void ClaimQuests()
    {
        foreach (var running in Profile.QuestProgress?.Progress.ToList() ?? [])
        {
            // A quest that the definitions do not know is passed over, like one that is not
            // finished.
            if (!data.Quests.TryGetValue(running.QuestId, out var quest) || !quest.IsCompleted(running.Progress)) continue;
            player.Try(new ClaimQuestRewardRequest(running.QuestId));
            if (quest.QuestType == "Static") Met.Add(running.QuestId);
        }
    }

    /// <summary>Enters them, takes what is earned and draws what is worth its price.</summary>
    private void VisitEvents()
    {
        if (!IsOpen(data.Globals.EventsLockedLevelOrMission)) return;
        // Only the ids are copied. Running looks the event up again at each use, so that status
        // and points are those after the last request.
        foreach (var id in Profile.LiveOpsEvents?.ActiveEvents.ConvertAll(running => running.Id!) ?? [])
        {
            var definition = data.LiveOpsEvents[id];
            // The start time is part of the name, so an event that comes back later counts as
            // another one.
            if (Running().Status == ActiveLiveOpsEvent.Statuses.READY && player.Try(new EnterLiveOpsEventRequest(id)) is not null) Met.Add($"{id} {Running().StartTime}");
            while (Running().Status is ActiveLiveOpsEvent.Statuses.ONGOING or ActiveLiveOpsEvent.Statuses.CLOSING && HasPrize(definition, Running()))
            {
                // A refused claim would leave the same prize waiting, and the loop would not end
                // without this.
                if (player.Try(new ClaimLiveOpsRewardRequest(id)) is null) break;
            }

            LiveOpsEventsSection.Event Running() => Profile.LiveOpsEvents!.ActiveEvents.Find(running => running.Id == id)!;
        }
    }

    private bool HasPrize(LiveOpsEvent definition, LiveOpsEventsSection.Event running)
    {
        // A tier of 0 or more is one to claim; a negative number means there is none.
        if (definition.EventType != LiveOpsEvent.DungeonLoot) return definition.GetTierToClaim(running.Points, running.RewardTierClaimed) >= 0;
        // Stamina is worked out for the present moment from the last tick, so what has grown back
        // since then counts.
        if (definition.TakesTickets) return definition.GetStamina(running.Stamina, running.LastStaminaTick, Now).Stamina > 0;
        // Points serve here as the number of the next draw: with 5 tiers, 0 to 4 can still be
        // drawn, and 5 ends it before a price is asked for.
        return running.Points < definition.RewardTiers!.Count && IsWorthIt(definition.GetLootPrice(running.Points));
    }

    /// <summary>Asks for the lowest card of the deck and gives away what the deck does not need.</summary>
    private void VisitClan()
    {
        // Without a clan he joins the first one suggested, so the list must not be empty. What
        // follows needs the key.
        if (player.Match.ClanKey is null)
            player.Ask(new JoinClanRequest(player.Ask(new GetSuggestedClansRequest()).Clans[0].Key!, null));
        if (player.Ask(new GetClanInfoRequest(player.Match.ClanKey!)).Clan!.ClanChest is { State: ClanChestEvent.EventState.CLAIMING } chest && player.Try(new ClaimClanChestRequest()) is not null)
            Met.Add($"clan chest {chest.EndTime}");

        // MinBy gives null when no card of the deck may be requested, and then nothing is asked
        // for.
        var wanted = player.Deck.Where(card => ClanRules.CanBeRequested(RarityOf(card), IsMaxed(card), epicToo: false)).MinBy(player.LevelOf);
        if (wanted is not null && Now >= player.Match.NextRequestDonateTimestamp) player.Ask(new RequestCardsRequest(wanted.TypeId));

        foreach (var message in player.Ask(new GetClanChatRequest()).Messages.Where(message => message.Type == ClanChatMessage.CardRequest && message.SenderKey != player.Key))
        {
            var request = CardRequest.Of(message);
            // He gives once to each request, and only a card that he has to spare and does not
            // play.
            if (!request.IsFulfilled && !request.ReceivedBy.ContainsKey(player.Key) && player.Deck.All(card => card.TypeId != request.CardRequested)
                && Profile.Units!.All.Find(card => card.TypeId == request.CardRequested) is { Count: > 0 })
                player.Try(new DonateCardsRequest(message.Index));
        }

        string RarityOf(UnitsSection.OwnedCard card) => data.Units[card.TypeId].Rarity;

        bool IsMaxed(UnitsSection.OwnedCard card) => card.Level >= data.Globals.GetMaxUnitLevel(RarityOf(card));
    }

    private void TakeWhatIsFree()
    {
        if (IsReady(FreeItem.Chest)) player.Try(new BuyShopChestRequest(data.Globals.FreeChestId, "ChestShop", 1));
        if (IsReady(FreeItem.Coins)) player.Try(new BuyCoinsRequest(data.StoreItems["CoinShop"].Find(item => item.Value == data.Globals.FreeCoinsId)!.Amount));
        if (IsReady(FreeItem.Gems)) player.Try(new ClaimFreeGems(data.StorePackages.First(shop => shop.Value.Exists(package => package.Type == "free")).Key, FreeItem.Gems.Lock));
        // FindIndex gives -1 when no offer costs nothing, which the pattern rejects, as it does
        // null. Spend does not take such an offer, because IsWorthIt refuses a price of zero.
        if (IsReady(FreeItem.Card) && Profile.Offers?.CardOffers.FindIndex(offer => offer is { BaseSC: 0, BaseHC: 0 }) is >= 0 and var free)
            player.Try(new BuyCardsOfferRequest(free, Profile.Offers.CardOffers[free].PrototypeId!));
    }

    private bool IsReady(FreeItem item) => item.IsReady(Profile.Info!.TimedLocks, clock.GetUtcNow());

    /// <summary>One chest at a time is on its way, and tales make it come sooner.</summary>
    private void OpenChests()
    {
        if (clock.GetUtcNow().Date != lastDay) (lastDay, told) = (clock.GetUtcNow().Date, 0);
        while (true)
        {
            // Ready chests are opened first, so that the next line can start another in the same
            // round.
            foreach (var ready in Slots().Where(slot => slot.Status != ChestSlot.Status.Locked && slot.ReadyTime <= Now)) player.Try(new OpenChestRequest(ready.SlotId, Pay: false));
            if (!Slots().Exists(slot => slot.Status == ChestSlot.Status.Unlocking) && Slots() is [var next, ..]) player.Try(new StartUnlockingChestRequest(next.SlotId));
            // The request for a tale is sent only if the earlier conditions find tales left for
            // the day and a chest that can still be sped up.
            if (told >= tales || Profile.Property!.AdWatchesAvailable == 0
                || Slots().Find(slot => slot is { Status: ChestSlot.Status.Unlocking, AdWatchesAvailable: > 0 }) is not { } waiting
                || player.Try(new SpeedUpUnlockingChestRequest(waiting.SlotId)) is null) return;
            // The 15 seconds may have made the chest ready, so another round follows. With 3 tales
            // a day there are at most 4 rounds.
            told++;
            clock.Pass(Tale);
        }
    }

    /// <summary>
    /// FindAll makes a new list, so callers can send requests while they go through it.
    /// </summary>
    private List<PropertySection.Slot> Slots() => Profile.Property!.ChestSlots?.FindAll(slot => !string.IsNullOrEmpty(slot.ChestId)) ?? [];

    /// <summary>Coins that are left buy cards, gems open chests at once or buy one.</summary>
    private void Spend()
    {
        for (var i = 0; i < (Profile.Offers?.CardOffers.Count ?? 0); i++)
        {
            if (Profile.Offers!.CardOffers[i] is { PrototypeId: { } card } offer && IsWorthIt(new Cost { Soft = offer.BaseSC, Hard = offer.BaseHC })) player.Try(new BuyCardsOfferRequest(i, card));
        }

        foreach (var slot in Slots())
        {
            if (Profile.Property!.Hard > GemsKept) player.Try(new OpenChestRequest(slot.SlotId, Pay: true));
        }

        // The dearest come first: with 120 gems, 80 is refused as only 70 may go, 60 is bought,
        // and then 10 still fits.
        foreach (var item in data.StoreItems["ChestShop"].OrderByDescending(item => item.HC))
        {
            if (item.HC > 0 && IsWorthIt(new Cost { Hard = item.HC })) player.Try(new BuyShopChestRequest(item.Value, "ChestShop", 1));
        }
    }

    /// <summary>Coins go to the cards first, and a few gems stay.</summary>
    private bool IsWorthIt(Cost price) => price is not { Soft: 0, Hard: 0 }
        && (price.Soft == 0 || price.Soft <= Profile.Property!.Soft && player.FindCardToRaise() is null)
        && (price.Hard == 0 || price.Hard <= Profile.Property!.Hard - GemsKept);
}
