/*
 * Compares the battle's total time with the configured limits on each pass and moves the phase on,
 * telling listeners through OnTimePhaseChanged. Entering and leaving the boost also rescales the
 * charging of both characters. Without enabled limits nothing happens.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

public enum TimePhases
{
    Initial = 0,
    Normal = 1,

    /// <summary>Energy charges faster.</summary>
    Boosted = 2,
    Final = 3,
    Over = 4,
}

/// <summary>Takes a battle with a time limit through its phases, one at most per pass.</summary>
public sealed class TimePhaseProcessor(ComponentLookup lookup)
    : GameProcessor(lookup, Filter.CreateFilter(lookup.Character))
{
    private TimePhases timePhase;

    public event Action<TimePhases>? OnTimePhaseChanged;

    protected override void Run(IRunContext context)
    {
        var limits = Lookup.GlobalParams.TimeLimits;
        var time = context.TotalTime;
        // Over is final for this check.
        if (!limits.Enabled || timePhase == TimePhases.Over) return;
        // Tested first, so a battle can end from whatever phase it is in.
        if (time > limits.MatchDuration)
        {
            ChangePhase(TimePhases.Over);
        }
        else if (timePhase == TimePhases.Initial)
        {
            ChangePhase(TimePhases.Normal);
        }
        else if (timePhase == TimePhases.Normal && time > limits.BoostStartMs)
        {
            ChangePhase(TimePhases.Boosted);
            ScaleEnergy(limits.BoostCoef);
        }
        else if (timePhase == TimePhases.Boosted && time > limits.BoostStartMs + limits.BoostDurationMs)
        {
            ChangePhase(TimePhases.Final);
            // The inverse factor undoes the boost: with a BoostCoef of 0.5, a ChargeSpeedMs of
            // 2000 went to 1000 and now returns to 2000.
            ScaleEnergy(1 / limits.BoostCoef);
        }
    }

    /// <summary>
    /// Sets the phase and tells listeners; the change in charging is made by Run alone.
    /// </summary>
    public void ChangePhase(TimePhases phase)
    {
        timePhase = phase;
        OnTimePhaseChanged?.Invoke(phase);
    }

    private void ScaleEnergy(float coefficient)
    {
        ScaleEnergy(Lookup.GetPlayer(CombatSide.Player), coefficient);
        ScaleEnergy(Lookup.GetPlayer(CombatSide.Enemy), coefficient);
    }

    private void ScaleEnergy(int character, float coefficient) =>
        Lookup.Charging.SetChargeSpeedMs(character, Lookup.Charging[character].ChargeSpeedMs * coefficient);
}
