namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>One falling meteor. It hurts everyone around the place where it lands, whatever their side.</summary>
public sealed class MeteorStormStrike(ComponentLookup lookup, DamageApplicator damageApplicator) : EffectLogic(lookup)
{
    private const string EffectType = "MeteorStormStrike";

    /// <summary>Lets a meteor fall at a random place between two points.</summary>
    public static void Launch(IEntityFactory entityFactory, BattleRandom rng, float left, float right, int power) =>
        entityFactory.CreateEffect(CombatSide.Neutral, left + (float)(rng.NextDouble() * (right - left)), new EffectStats
        {
            Name = EffectType,
            Id = EffectType,
            Type = EffectType,
            Duration = 466,
            Range = 2,
            Power = power,
        });

    public override void Update(IRunContext context, int effect)
    {
        var stats = Lookup.EffectStats[effect];
        if (!IsPast(context, effect, stats.Duration)) return;
        Broadcast(effect);
        var position = Lookup.Position[effect];
        Lookup.TargetMemory.GetAllTargets(position - stats.Range, position + stats.Range, null, Found);
        foreach (var target in Found)
            damageApplicator.ReduceHealth(context, -1, target, stats.Power, skipSkills: false, spellSource: false);
        Lookup.EffectProgress.SetProgress(effect, Done);
    }
}

/// <summary>Meteors at a steady beat for a while, cast by a unit. Its progress is their number so far.</summary>
public sealed class MeteorSwarm(ComponentLookup lookup, IEntityFactory entityFactory, BattleRandom rng)
    : EffectLogic(lookup)
{
    public override void Update(IRunContext context, int effect)
    {
        var stats = Lookup.EffectStats[effect];
        var launched = ProgressOf(effect);
        var elapsed = context.TotalTime - Lookup.EffectProgress[effect].StartTime;
        if (launched >= elapsed / Math.Max(stats.Frequency, 1)) return;
        var left = Lookup.Position[Lookup.GetPlayer(CombatSide.Player)];
        var right = Lookup.Position[Lookup.GetPlayer(CombatSide.Enemy)];
        MeteorStormStrike.Launch(entityFactory, rng, left, right, stats.Power);
        Lookup.EffectProgress.SetProgress(effect, launched + 1);
    }

    public override bool IsFinished(IRunContext context, int effect) =>
        IsPast(context, effect, Lookup.EffectStats[effect].Duration);
}

/// <summary>Ends battles that take too long: after a countdown and a warning, meteors fall ever faster until one character
/// is gone. Its progress is the number of meteors so far, or below 0 before the storm.</summary>
public sealed class MeteorStorm(ComponentLookup lookup, IEntityFactory entityFactory, BattleRandom rng)
    : EffectLogic(lookup)
{
    /// <summary>The progress with which a storm is created.</summary>
    public const int CountingDown = -2;
    private const int Warned = -1;
    private const int WarningTime = 5000;

    /// <summary>How far behind the characters meteors still fall, so that they hit them too, and the width of lane that the frequency is meant for.</summary>
    private const float Margin = 2;
    private const float StandardWidth = 20;

    private const string EffectType = "MeteorStorm";

    /// <param name="countdown">In milliseconds.</param>
    public static void Begin(IEntityFactory entityFactory, ComponentLookup lookup, int countdown, int power)
    {
        var storm = entityFactory.CreateEffect(CombatSide.Neutral, 0, new EffectStats
        {
            Name = EffectType,
            Type = EffectType,
            Id = EffectType,
            LogicOnly = true,
            Cooldown = 3000,
            Power = power,
            ChargeUpTime = countdown,
        });
        lookup.EffectProgress.SetProgress(storm, CountingDown);
    }

    public override void Update(IRunContext context, int effect)
    {
        var player = Lookup.GetPlayer(CombatSide.Player);
        var enemy = Lookup.GetPlayer(CombatSide.Enemy);
        if (!Lookup.Health.Has(player) || !Lookup.Health.Has(enemy)) return;

        var stats = Lookup.EffectStats[effect];
        var left = Lookup.Position[player] - Margin;
        var right = Lookup.Position[enemy] + Margin;
        switch (ProgressOf(effect))
        {
            case CountingDown when IsPast(context, effect, stats.ChargeUpTime - WarningTime):
                Announce(effect, Warned);
                break;
            case Warned when IsPast(context, effect, stats.ChargeUpTime):
                Announce(effect, 0);
                AdjustFrequency(right - left);
                break;
            case >= 0 and var launched when IsReady(context, effect, launched):
                MeteorStormStrike.Launch(entityFactory, rng, left, right, stats.Power);
                Lookup.EffectProgress.SetProgress(effect, launched + 1);
                break;
        }
    }

    private void Announce(int effect, int progress)
    {
        Lookup.EffectForwarder.Broadcast(-1, -1, Lookup.EffectStats[effect], Lookup.EffectProgress[effect]);
        Lookup.EffectProgress.SetProgress(effect, progress);
    }

    /// <summary>More lane, more meteors.</summary>
    private void AdjustFrequency(float width)
    {
        var half = Lookup.GlobalParams.MeteorFrequency * 0.5f;
        Lookup.GlobalParams.MeteorFrequency = (int)(half / ((double)width / StandardWidth) + half);
    }

    /// <summary>The rate grows with every meteor launched.</summary>
    private bool IsReady(IRunContext context, int effect, int launched)
    {
        var parameters = Lookup.GlobalParams;
        var elapsed = context.TotalTime - Lookup.EffectProgress[effect].StartTime - Lookup.EffectStats[effect].ChargeUpTime;
        var rate = parameters.MeteorInitialRateCoef +
            Math.Min(parameters.MeteorMaxRateCoef, launched / parameters.MeteorMaxRateTime);
        return (int)(rate * elapsed) / Math.Max(parameters.MeteorFrequency, 1) >= launched;
    }

    public override bool IsFinished(IRunContext context, int effect) => false;
}
