using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Game.Ui.Events;

/// <summary>What an event with battles offers to the player: all that its window shows and hides follows from this.</summary>
/// <param name="Stage">How far the event has come for him.</param>
/// <param name="TierToClaim">The lowest reward that is earned and not taken, or -1. It goes before everything else.</param>
public readonly record struct EventState(EventState.Stages Stage, int TierToClaim)
{
    public enum Stages
    {
        /// <summary>The next battle can be fought.</summary>
        Open,

        /// <summary>The next phase has not begun.</summary>
        Waiting,

        /// <summary>The player has done all there is; that stays true when its time is over.</summary>
        Finished,

        /// <summary>Its time is over.</summary>
        Ended,
    }

    public bool CanClaim => TierToClaim >= 0;

    public bool CanFight => Stage == Stages.Open && !CanClaim;

    /// <summary>Stamina, offers and the time that is left matter no more.</summary>
    public bool IsOver => Stage is Stages.Finished or Stages.Ended;

    /// <param name="definition">The event.</param>
    /// <param name="active">The player's entry in it.</param>
    /// <param name="now">In Unix milliseconds of this device.</param>
    public static EventState Of(LiveOpsEvent definition, ActiveLiveOpsEvent active, long now)
    {
        var isTakenPartIn = active.Status is Statuses.ONGOING or Statuses.CLOSING;
        var tier = isTakenPartIn ? definition.GetTierToClaim(active.Progress, active.RewardTierClaimed) : -1;
        return new EventState(FindStage(), tier);

        Stages FindStage()
        {
            // A score can always be raised.
            if (!definition.CountsScore && active.Progress >= definition.GetMaxPoints()) return Stages.Finished;
            if (!isTakenPartIn || active.EndTime <= now) return Stages.Ended;
            return tier < 0 && LiveOpsEvent.GetPhase(active.Phases, active.Progress)?.UnlocksAt > now ? Stages.Waiting : Stages.Open;
        }
    }
}
