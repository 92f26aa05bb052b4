/*
 * Shows the buttons, countdowns and panels below an event with battles. EventView calls Show
 * first, as one of the event's parts, and then ShowState, which can also run alone when only time
 * has passed. The order matters, because Show sets the LimitedOffer that ShowState reads.
 */
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events;

/// <summary>The foot of every event with battles: always the same things at the same places.</summary>
public sealed class EventFoot : UiComponent, IEventPart
{
    public CButton fightButton = null!;
    public CButton claimButton = null!;
    public SceneObject claimGlow = null!;
    public CButton skipButton = null!;
    public PriceView skipCost = null!;
    public CButton leaderBoardButton = null!;
    public CButton limitedOfferBtn = null!;
    public SceneObject pnlStamina = null!;
    public SceneObject pnlTime = null!;
    public Label timeLeftText = null!;
    public SceneObject pnlPhase = null!;
    public Label phaseTimeLeftText = null!;
    public SceneObject congratzText = null!;

    /// <summary>What the shop has for those who play this event.</summary>
    public ShopOfferMessage? LimitedOffer { get; private set; }

    /// <summary>Counts down; the server is asked for news at the end of the event.</summary>
    public void Show(EventModel model)
    {
        LimitedOffer = SpecialOffers.InEvent(Root.User, Clock.UnixMilliseconds, model.Id);
        // At the end Show runs again; no time is left then, so the countdown is stopped instead of
        // started anew.
        Count(timeLeftText, model.GetTimeLeftInSec() > 0, model.Active.EndTime, "STR_ENDS_IN", () => Show(model));
        Count(phaseTimeLeftText, model.GetCurrentTimePhase() is not null, model.GetCurrentTimePhase()?.UnlocksAt ?? 0, "STR_NEXT_PHASE_STARTS", null);
        // The cost is looked up only when there is one for the present progress.
        if (CanSkip(model)) skipCost.Show(new Price(model.GetSkippingCost()));
    }

    public void ShowState(EventState state, EventModel model)
    {
        fightButton.Object.ActiveSelf = state.CanFight;
        // Never seen together with the fight button, since CanFight requires that no prize waits.
        claimButton.Object.ActiveSelf = claimGlow.ActiveSelf = state.CanClaim;
        skipButton.Object.ActiveSelf = state.CanFight && CanSkip(model) && !Root.Instance.Experimentation.Passes(Experimentation.HideLiveOpsSkipButton);
        leaderBoardButton.Object.ActiveSelf = model.HasLeaderboard();
        limitedOfferBtn.Object.ActiveSelf = LimitedOffer is not null && state.Stage == EventState.Stages.Open;
        pnlStamina.ActiveSelf = pnlTime.ActiveSelf = !state.IsOver;
        pnlPhase.ActiveSelf = state.Stage == EventState.Stages.Waiting;
        congratzText.ActiveSelf = state.Stage == EventState.Stages.Finished && !state.CanClaim;
    }

    /// <summary>
    /// With three costs, progress 0 to 2 can be skipped and 3 cannot; without a list the comparison
    /// is false.
    /// </summary>
    private static bool CanSkip(EventModel model) => model.SupportSkip() && model.Active.Progress < model.Data.SkippingCosts?.Count;

    private static void Count(Label label, bool runs, long until, string textKey, Action? then)
    {
        var countdown = Countdown.On(label);
        // "{0}" is put in for the time, which leaves a place in the text for the countdown to
        // fill.
        if (runs) countdown.Run(until, then, Root.Instance.Text.GetText(textKey, "time", "{0}"));
        else countdown.Stop();
    }
}
