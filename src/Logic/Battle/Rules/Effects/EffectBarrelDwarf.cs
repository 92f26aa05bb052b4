namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>Strikes everyone that a unit rolls past, once each, until the unit is past the opposing character or dead. Its
/// progress is where the unit was at the end of the last step, in thousandths.</summary>
public sealed class EffectBarrelDwarf(ComponentLookup lookup, DamageApplicator damageApplicator) : EffectLogic(lookup)
{
    private const float Width = 0.2f;
    private const float PastCharacter = 1;

    public sealed class EffectBarrelParams
    {
        /// <summary>The unit that rolls.</summary>
        public required int Source { get; init; }

        /// <summary>How far each unit hit is pushed; 0 for not at all.</summary>
        public float KnockbackRange { get; init; }

        /// <summary>How long each unit hit is slowed, in milliseconds; 0 for not at all.</summary>
        public int SlowDuration { get; init; }

        /// <summary>Roll past characters without a blow.</summary>
        public bool IgnoreCharacter { get; init; }

        internal bool Started { get; set; }
        internal HashSet<int> AffectedUnits { get; } = [];
    }

    public override void Update(IRunContext context, int effect)
    {
        var barrel = ParamsOf(effect);
        if (!Lookup.Health.Has(barrel.Source)) return;
        var position = Lookup.Position[barrel.Source];
        if (barrel.Started) Roll(context, effect, barrel, ProgressOf(effect) / 1000f, position);
        barrel.Started = true;
        Lookup.EffectProgress.SetProgress(effect, (int)(position * 1000));
    }

    private void Roll(IRunContext context, int effect, EffectBarrelParams barrel, float from, float to)
    {
        Lookup.TargetMemory.GetAllTargets(
            Lookup.Team[effect], Math.Min(from, to) - Width, Math.Max(from, to) + Width, null, Found);
        foreach (var target in Found)
            if (barrel.AffectedUnits.Add(target)) Strike(context, barrel, target, Lookup.EffectStats[effect].Power);
    }

    private void Strike(IRunContext context, EffectBarrelParams barrel, int target, int power)
    {
        if (barrel.IgnoreCharacter && Lookup.IsCharacter(target)) return;
        damageApplicator.ReduceHealth(context, -1, target, power, skipSkills: false, spellSource: false);
        if (!Lookup.IsUnit(target) || !Lookup.Health.Has(target)) return;
        if (barrel.KnockbackRange > 0) damageApplicator.AddKnockback(target, context, barrel.KnockbackRange);
        if (barrel.SlowDuration > 0)
            Lookup.StatusManager.AddStatus(target, UnitStatuses.Slow, barrel.SlowDuration, context.TotalTime, param: 0);
    }

    public override bool IsFinished(IRunContext context, int effect)
    {
        var barrel = ParamsOf(effect);
        var side = Lookup.Team[effect];
        var character = Lookup.Position[Lookup.GetPlayer(Lane.Opponent(side))];
        return !Lookup.Health.Has(barrel.Source) ||
            (ProgressOf(effect) / 1000f - character) * Lane.Direction(side) > PastCharacter;
    }

    private EffectBarrelParams ParamsOf(int effect) => (EffectBarrelParams)Lookup.EffectStats[effect].Extras!;
}
