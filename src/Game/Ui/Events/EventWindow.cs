/*
 * Ties the buttons of an event's scene to one event model and keeps that scene current. Prepare
 * does the wiring and starts a tick each second that updates the scene's state alone, while
 * Refresh draws the whole model anew. Fighting, claiming, skipping and refilling go by the model's
 * id, and what a claim or a skip brings back is handed to Grants.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Events.Ranking;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Game.Ui.Versus;

namespace Ostrel.Game.Ui.Events;

/// <summary>
/// An event with battles, whose id it gets. Each type has a window of its own name, each event a look of its own; what they
/// do differs in the event's data only.
/// </summary>
public sealed class EventWindow : EventSceneWindow<EventWindow, EventView>
{
    private INetActions Actions => Context.User.Actions;

    protected override void Prepare()
    {
        Scene.Init(Model);
        Scene.backButton.Clicked += Close;
        Scene.foot.fightButton.Clicked += Fight;
        Scene.foot.claimButton.Clicked += Claim;
        Scene.foot.skipButton.Clicked += Skip;
        Scene.foot.leaderBoardButton.Clicked += () => EventLeaderboardWindow.OpenFor(Model, Scene.Object.InChildren<EventRank>(includeInactive: true) is { } rank ? rank.Write : null);
        Scene.foot.limitedOfferBtn.Clicked += () =>
        {
            // Looked up at the click, so it is the offer the foot holds then; without one the
            // click does nothing.
            if (Scene.foot.LimitedOffer is { } offer) SpecialOffers.Open(offer, NewShopSpecialDealWindow.DisplayLocations.Event, Refresh);
        };
        Scene.Object.InChildren<StaminaController>(includeInactive: true)!.staminaButton.Clicked += () => OfferStamina("STR_AGREE_ON_BUYING_STAMINA");
        this.EverySecond(Tick);
    }

    protected override void Refresh() => Scene.Show(Model);

    private void Tick() => Scene.ShowState(Model);

    /// <summary>
    /// Hunters are checked first, then stamina, then the kind of mission. At a cost of 5, a stamina
    /// of 4 ends in the offer, 5 goes on. A PvE mission launches at once; otherwise the launch
    /// waits for the server's candidate.
    /// </summary>
    private void Fight()
    {
        if (!EventUtils.CanStartHunterBattle(Model.Id, () => TeamErrand.Begin(card: Context.User.HuntersOf(Model.Id).FirstOrDefault(Context.User.IsCardOwned)))) return;
        if (Model.GetCurrentStamina() < Model.Data.StaminaCost) OfferStamina("STR_NO_STAMINA");
        else if (Model.IsPveMission()) VersusWindowLauncher.LaunchForEventBattle(Model.Id, Model.GetMissionId());
        else Actions.GetEventCandidate(Model.Id, reply => VersusWindowLauncher.LaunchForEventBattle(Model.Id, reply.Candidate)).Covered();
    }

    private void Claim() => Actions.ClaimLiveOpsReward(Model.Id, static reply => Grants.Show(reply.Reward, reply.ChestType)).Covered();

    private void Skip() => Purse.Pay(
        Model.GetSkippingCost(),
        () => Actions.SkipLiveOpsStep(Model.Id, static reply => Grants.Show(reply.Reward, reply.ChestType)).Covered());

    /// <param name="question">Why it is offered.</param>
    private void OfferStamina(string question)
    {
        var price = Model.Data.GetRefillCost();
        // Only a price in hard currency keeps the caller's question: Hard 0 and Soft 500 ask
        // STR_REFILL_FOR_COINS with 500.
        UiMessageBox.OpenYesNoMessage(
            price.Hard > 0 ? Text(question, "value", $"{price.Hard}") : Text("STR_REFILL_FOR_COINS", "value", $"{price.Soft}"),
            () => Purse.Pay(price, () => Actions.RefillLiveOpsRestriction(Model.Id).Covered()));
    }
}
