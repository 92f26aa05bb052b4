namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>Gives every opposing unit a status at once, wherever it stands or hides, and lasts as long as that.</summary>
/// <param name="duration">In milliseconds.</param>
public sealed class StatusHex(ComponentLookup lookup, UnitStatuses status, int duration, float power) : EffectLogic(lookup)
{
    private const int Over = 2;

    public override void Update(IRunContext context, int effect)
    {
        if (ProgressOf(effect) != Done)
        {
            Broadcast(effect);
            context.Manager.RunOn(Lookup.Health.Id | Lookup.Stats.Id, 0, unit =>
            {
                if (Lookup.Team[unit] != Lookup.Team[effect] && Lookup.Stats[unit].Targettable) Lookup.StatusManager.AddStatus(unit, status, duration, context.TotalTime, power);
            });
            Lookup.EffectProgress.SetProgress(effect, Done);
        }
        if (IsPast(context, effect, duration)) Lookup.EffectProgress.SetProgress(effect, Over);
    }

    public override bool IsFinished(IRunContext context, int effect) => ProgressOf(effect) == Over;
}
