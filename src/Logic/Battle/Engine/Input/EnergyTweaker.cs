/*
 * Watches both characters' energy on each run and adjusts charging when a state changes. Each
 * monitor works out the present state, compares it with the one remembered for that character, and
 * only on a difference writes to the charging components and raises its event. This keeps bonuses
 * from piling up and events from repeating.
 */
namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>
/// The energy rules of a battle: cards recharge faster while the energy is full, energy comes at a speed that depends on how much
/// there is, and its maximum grows with time.
/// </summary>
public sealed class EnergyTweaker(ComponentLookup lookup) : GameProcessor(lookup, Filter.CreateFilter(lookup.Character))
{
    /// <summary>
    /// The slots of these arrays follow a character's place in the filtered list, not its entity
    /// number, so they rely on at most two characters in a stable order.
    /// </summary>
    private readonly bool[] overdriveSwitches = new bool[2];
    private readonly int[] nonlinearSettings = new int[2];
    private readonly int[] energySteps = new int[2];

    /// <summary>The character's energy is full.</summary>
    public event Action<int>? OverdriveOn;

    public event Action<int>? OverdriveOff;

    /// <summary>Step reached (-1 for the maximum of the start), character.</summary>
    public event Action<int, int>? MaxEnergyChanged;

    /// <summary>Character, stage.</summary>
    public event Action<int, int>? NonLinearEnergyStageChanged;

    protected override void Run(IRunContext context)
    {
        // Once either character has lost its health component, the energy rules stay as they last
        // were.
        if (!Lookup.Health.Has(Lookup.Logic.PlayerId) || !Lookup.Health.Has(Lookup.Logic.EnemyId))
            return;
        for (var i = 0; i < context.Manager.FilteredCount; i++)
        {
            var character = context.Manager.FilteredEntities[i];
            MonitorOverdrive(character, ref overdriveSwitches[i]);
            MonitorNonlinearity(character, ref nonlinearSettings[i]);
            MonitorEnergySteps(context.TotalTime, character, ref energySteps[i]);
        }
    }

    private void MonitorOverdrive(int character, ref bool on)
    {
        var energy = Lookup.Charging[character];
        var full = energy.CurrentCharge >= energy.MaxCharge;
        if (full == on)
            return;
        on = full;
        (on ? OverdriveOn : OverdriveOff)?.Invoke(character);
        // The bonus is multiplied in on entering overdrive and divided out on leaving, so the two
        // must stay paired and use the same value.
        foreach (var card in Lookup.Logic.Players[character].UnitIds)
        {
            if (on)
                Lookup.Charging.MulAccelerateBonus(card, Lookup.GlobalParams.CooldownOverdriveBonus);
            else
                Lookup.Charging.DivAccelerateBonus(card, Lookup.GlobalParams.CooldownOverdriveBonus);
        }
    }

    private void MonitorNonlinearity(int character, ref int current)
    {
        if (Lookup.GlobalParams.NonLinearEnergies is not { Count: > 0 } stages)
            return;
        var energy = Lookup.Charging[character];
        var filled = energy.CurrentCharge / energy.MaxCharge;
        var stage = 0;
        // Picks the first stage whose limit is not below the filled share, else the last. With
        // limits 0.3, 0.7 and 1, a share of 0.5 gives stage 1. Limits must ascend.
        while (stage < stages.Count - 1 && stages[stage].BelowEnergyPercent < filled)
            stage++;
        if (stage == current)
            return;
        current = stage;
        Lookup.Charging.SetChargeSpeedMs(character, stages[stage].EnergyRechargeSpeedMs);
        NonLinearEnergyStageChanged?.Invoke(character, stage);
    }

    private void MonitorEnergySteps(int time, int character, ref int current)
    {
        if (Lookup.GlobalParams.EnergySteps is not { } steps)
            return;
        var step = steps.Count - 1;
        // Searches from the end for the latest step already passed, so steps must ascend in time.
        // With steps at 60 and 120 seconds, a time of 90000 gives step 0; exactly 60000 still
        // gives -1.
        while (step >= 0 && steps[step].ElapsedTime * 1000 >= time)
            step--;
        if (step == current)
            return;
        current = step;
        Lookup.Charging.SetMaxCharge(character, step == -1 ? (int)Lookup.GlobalParams.EnergyMax : steps[step].MaxEnergy);
        MaxEnergyChanged?.Invoke(step, character);
    }
}
