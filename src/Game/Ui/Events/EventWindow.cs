using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Battle.Versus;
using Ostrel.Game.Ui.Events.Ranking;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Events;

/// <summary>
/// An event with battles, whose id it gets. Each type has a window of its own name, each event a look of its own; what they
/// do differs in the event's data only.
/// </summary>
public sealed class EventWindow : GameWindow<EventWindow, string>
{
    private EventModel model = null!;
    private EventView view = null!;
    private IDisposable? music;

    private INetActions Actions => Context.User.Actions;

    protected override void Show()
    {
        model = new EventModel(Context.User, Param);
        view = EventSkin.Make<EventView>(model.Data, EventSkin.Window, Object);
        view.Init(model);
        view.backButton.Clicked += Close;
        view.foot.fightButton.Clicked += Fight;
        view.foot.claimButton.Clicked += Claim;
        view.foot.skipButton.Clicked += Skip;
        view.foot.leaderBoardButton.Clicked += () => EventLeaderboardWindow.OpenFor(model, view.Object.InChildren<EventRank>(includeInactive: true) is { } rank ? rank.Write : null);
        view.foot.limitedOfferBtn.Clicked += () =>
        {
            if (view.foot.LimitedOffer is { } offer) SpecialOffers.Open(offer, NewShopSpecialDealWindow.DisplayLocations.Event, Refresh);
        };
        view.Object.InChildren<StaminaController>(includeInactive: true)!.staminaButton.Clicked += () => OfferStamina("STR_AGREE_ON_BUYING_STAMINA");
        KeepHudInSight();
        music = Context.SoundManager.InviteMusic("FairMusic");
        model.OnUpdate += Refresh;
        this.EverySecond(Tick);
        Refresh();
    }

    /// <summary>Back from the shop, with more in the purse, or from the cards.</summary>
    public override void OnActive()
    {
        UiUtils.AcquireHud(this);
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        model?.Release();
        music?.Dispose();
    }

    private void Refresh() => view.Show(model);

    private void Tick() => view.ShowState(model);

    private void Fight()
    {
        if (!EventUtils.CanStartHunterBattle(model.Id)) return;
        if (model.GetCurrentStamina() < model.Data.StaminaCost) OfferStamina("STR_NO_STAMINA");
        else if (model.IsPveMission()) VersusWindowLauncher.LaunchForEventBattle(model.Id, model.GetMissionId());
        else Actions.GetEventCandidate(model.Id, reply => VersusWindowLauncher.LaunchForEventBattle(model.Id, reply.Candidate)).Covered();
    }

    private void Claim() => Actions.ClaimLiveOpsReward(model.Id, static reply => Grants.Show(reply.Reward, reply.ChestType)).Covered();

    private void Skip() => Purse.Pay(
        model.GetSkippingCost(),
        () => Actions.SkipLiveOpsStep(model.Id, static reply => Grants.Show(reply.Reward, reply.ChestType)).Covered());

    /// <param name="question">Why it is offered.</param>
    private void OfferStamina(string question)
    {
        var price = StaminaController.PriceOf(model);
        UiMessageBox.OpenYesNoMessage(
            Text(question, "value", $"{price.Hard}"),
            () => Purse.Pay(price, () => Actions.RefillLiveOpsRestriction(model.Id).Covered()));
    }
}
