using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Processors;
using static Ostrel.Logic.Battle.Engine.Components.EffectProgressComponentList;
using TimePhases = Ostrel.Logic.Battle.Rules.Processors.TimePhases;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>
/// The battle's event hub. It hears everything that happens in the battle and tells it in terms of the visuals on the screen,
/// and it ends the battle by the rules of the <see cref="Referee"/>, whether anybody listens or not. Handlers run at once, inside the logic step.
/// Positions are those of the screen (<see cref="BattleLogic.ToVisual"/>) unless said otherwise.
/// </summary>
public sealed class EventReporter
{
    /// <summary>The most targets that one <see cref="OnUnitCast"/> names.</summary>
    public const int MaxAoECastTargets = 10;

    private static readonly UnitStatuses[] Statuses = Enum.GetValues<UnitStatuses>();

    private readonly BattleLogic logic;
    private readonly ComponentLookup lookup;
    private readonly Referee referee;
    private readonly IVisualUnit[] visualBuffer = new IVisualUnit[MaxAoECastTargets];

    public EventReporter(
        BattleLogic logic, HitCalculator hits, EffectProgressProcessor effects, MovingProcessor moving, TimePhaseProcessor timePhases, EnergyTweaker energy)
    {
        this.logic = logic;
        referee = new Referee(logic, hits.DamageApplicator);
        lookup = logic.Lookup;

        // The order is that in which listeners learn of one and the same moment.
        lookup.Manager.OnEntityDestroyed += EntityDestroyed;
        lookup.Visual.OnAdded += VisualAdded;
        lookup.Health.OnRemoved += HealthRemoved;
        lookup.Charging.OnChargedUp += EnergyFull;
        lookup.Attacking.OnAdded += UnitAttacking;
        hits.DamageApplicator.OnDamaged += UnitDamaged;
        hits.DamageApplicator.OnCriticallyDamaged += UnitCriticallyDamaged;
        hits.DamageApplicator.OnDamageCounterChange += (damage, total, tier) => OnDamageCounterChange?.Invoke(damage, total, tier);
        hits.DamageApplicator.OnHunterCounterChange += score => OnHunterCounterChange?.Invoke(score);
        hits.DamageApplicator.OnScoreIncreased += (visual, points) => OnScoreIncreased?.Invoke(visual, points);
        hits.DamageApplicator.OnUnitKilledUnit += (attackerId, targetId, attacker) => OnUnitKilledUnit?.Invoke(attackerId, targetId, attacker);
        hits.HealApplicator.OnHealed += UnitHealed;
        hits.OnHit += Hit;
        hits.OnSplashHit += SplashHit;
        moving.OnUnitOutOfBounds += entity => Raise(OnUnitOutOfBounds, entity);
        foreach (var status in Statuses)
        {
            if (lookup.StatusManager.GetList(status) is not { } list)
                continue;
            list.OnAdded += entity => StatusApplied(entity, status);
            list.OnRemoved += entity => StatusRemoved(entity, status);
        }
        lookup.Aura.OnAuraAdded += AuraAdded;
        lookup.Aura.OnRemoved += AurasRemoved;
        effects.OnUnitAoECast += UnitCastAoE;
        effects.OnUnitCast += UnitCast;
        energy.OverdriveOn += character => RaiseForLocal(OnPlayerOverchargeOn, character);
        energy.OverdriveOff += character => RaiseForLocal(OnPlayerOverchargeOff, character);
        energy.NonLinearEnergyStageChanged += NonLinearEnergyStageChanged;
        lookup.EffectProgress.OnAdded += EffectAdded;
        effects.OnEffectProgress += EffectProgress;
        effects.OnEffectMovement += EffectMoved;
        effects.OnEffectEnded += EffectStopped;
        lookup.Time.OnChanged += (entity, _) => UpdateTimeScale(entity);
        lookup.Animation.OnChanged += (entity, _) => UpdateTimeScale(entity);
        lookup.TargetingTracker.OnManualTargettingEffectStarted += button => OnManualTargettingEffectStarted?.Invoke(button);
        lookup.TargetingTracker.OnManualTargettingEffectStopped += () => OnManualTargettingEffectStopped?.Invoke();
        timePhases.OnTimePhaseChanged += TimePhaseChanged;
        lookup.StatusMindControl.OnAdded += SwitchTeam;
        lookup.StatusMindControl.OnRemoved += SwitchTeam;
    }

    // The result. One of the first three is raised, once; the battle's own handling comes before any other listener's.

    public event Action<MissionRecord>? OnVictory;

    public event Action<MissionRecord>? OnLoss;

    public event Action<MissionRecord>? OnDraw;

    /// <summary>The player leaves the battle, which goes on without a result.</summary>
    public event Action<MissionRecord>? OnQuit;

    // Real-time battles

    /// <summary>The line to the battle server is gone.</summary>
    public event Action? OnDisconnected;

    /// <summary>The battle cannot go on; the text key says why.</summary>
    public event Action<string>? OnCanceled;

    /// <summary>Character, taunt id.</summary>
    public event Action<int, string>? OnTaunt;

    // Who comes and goes

    public event Action<IVisualUnit>? OnCharacterCreated;

    /// <summary>Unit, the character that it fights for.</summary>
    public event Action<IVisualUnit, IVisualUnit?>? OnUnitCreated;

    public event Action<IVisualUnit>? OnProjectileCreated;

    /// <summary>The unit has no health left; it is destroyed when it has finished dying.</summary>
    public event Action<IVisualUnit>? OnUnitDying;

    /// <summary>The unit has left the lane.</summary>
    public event Action<IVisualUnit>? OnUnitOutOfBounds;

    /// <summary>The visual is not used after this.</summary>
    public event Action<IVisualUnit>? OnEntityDestroyed;

    /// <summary>Attacker's id, target's id, attacking entity.</summary>
    public event Action<string, string, int>? OnUnitKilledUnit;

    // Fighting

    /// <summary>Attacker, target.</summary>
    public event Action<IVisualUnit?, IVisualUnit?>? OnUnitAttacking;

    /// <summary>Attacker, target.</summary>
    public event Action<IVisualUnit?, IVisualUnit?>? OnHit;

    /// <summary>Attacker, position.</summary>
    public event Action<IVisualUnit?, float>? OnSplashHit;

    public event Action<IVisualUnit, int>? OnUnitDamaged;

    /// <summary>In place of <see cref="OnUnitDamaged"/>.</summary>
    public event Action<IVisualUnit, int>? OnUnitCriticallyDamaged;

    public event Action<IVisualUnit>? OnUnitHealed;

    /// <summary>Factor on the speed of the unit's animations.</summary>
    public event Action<IVisualUnit, float>? OnUnitTimeSpeedChanged;

    // Statuses and auras

    /// <summary>Unit, status, the factor of a slowing or enraging one, milliseconds left (not above 0 while only an aura holds it).</summary>
    public event Action<IVisualUnit, UnitStatuses, float, int>? OnStatusApplied;

    public event Action<IVisualUnit, UnitStatuses>? OnStatusRemoved;

    /// <summary>The unit fights for this side now, as the battle sees sides.</summary>
    public event Action<IVisualUnit, CombatSide>? OnTeamSwitched;

    public event Action<IVisualUnit, AuraTypes, UnitStatuses>? OnAuraAdded;

    public event Action<IVisualUnit, AuraTypes, UnitStatuses>? OnAuraRemoved;

    // Effects: those on somebody, and those at a place, which go by their entity

    /// <summary>Character that it comes from, target, effect.</summary>
    public event Action<IVisualUnit?, IVisualUnit?, EffectStats>? OnEffectStarted;

    /// <summary>Source, target, effect, how far it is.</summary>
    public event Action<IVisualUnit?, IVisualUnit?, EffectStats, EffectProgress>? OnEffectProgressed;

    /// <summary>Target, effect.</summary>
    public event Action<IVisualUnit?, EffectStats>? OnEffectEnded;

    public event Action<int, float, EffectStats>? OnPositionalEffectStarted;

    public event Action<int, float, EffectStats>? OnPositionalEffectMoved;

    public event Action<int, EffectStats>? OnPositionalEffectEnded;

    /// <summary>Name of the cast effect, caster, targets and their number. The array is reused: read it during the call.</summary>
    public event Action<string, IVisualUnit?, IVisualUnit[], int>? OnUnitCast;

    /// <summary>An effect card of the player on the left took effect: effect id, lane position.</summary>
    public event Action<string, float>? OnPlayerSkillUsed;

    public event Action<string, float>? OnEnemySkillUsed;

    /// <summary>Unit, perk id.</summary>
    public event Action<IVisualUnit, string>? OnPerkButtonAdded;

    public event Action<IVisualUnit>? OnPerkButtonRemoved;

    // Input and energy of the local player

    /// <summary>The player must pick a position for the card of this button.</summary>
    public event Action<int>? OnManualTargettingEffectStarted;

    public event Action? OnManualTargettingEffectStopped;

    public event Action? OnPlayerEnergyFull;

    /// <summary>The energy is full, so the cards recharge faster.</summary>
    public event Action? OnPlayerOverchargeOn;

    public event Action? OnPlayerOverchargeOff;

    public event Action<int>? OnPlayerNonLinearEnergyStageChange;

    // Scores

    /// <summary>The side that holds the crowns, their number, whether the sides are shown mirrored.</summary>
    public event Action<CombatSide, int, bool>? OnCrownsChanged;

    /// <summary>Damage, total, tier reached.</summary>
    public event Action<int, int, int>? OnDamageCounterChange;

    /// <summary>Total hunter score.</summary>
    public event Action<int>? OnHunterCounterChange;

    /// <summary>Killed unit, points.</summary>
    public event Action<IVisualUnit, int>? OnScoreIncreased;

    /// <summary>The scripted opponent has changed its mind: character, state.</summary>
    public event Action<IVisualUnit?, int>? OnAIStateMachineChanged;

    // What other parts of the battle report

    /// <summary>The player gives up an event battle, which may be won by what was done so far.</summary>
    public void QuitEventBattle()
    {
        var won = referee.HasScored();
        Finish(won ? OnVictory : OnLoss, record => record.GameQuit(won));
    }

    /// <summary>The other player of a real-time battle has gone, which leaves the victory to the local one.</summary>
    public void WinByDefault() => Finish(OnVictory, static record => record.OpponentQuit());

    public void RaiseOnQuit() => OnQuit?.Invoke(logic.Recording);

    public void RaiseOnDisconnect() => OnDisconnected?.Invoke();

    public void RaiseOnCancel(string textKey) => OnCanceled?.Invoke(textKey);

    public void Taunt(int character, string taunt) => OnTaunt?.Invoke(character, taunt);

    public void SkillUsed(int owner, string effectId, float position) =>
        (owner == logic.PlayerId ? OnPlayerSkillUsed : OnEnemySkillUsed)?.Invoke(effectId, position);

    public void AIStateMachineChanged(int character, int state) => OnAIStateMachineChanged?.Invoke(GetVisual(character), state);

    public void PerkButtonAdded(int entity, string perkId)
    {
        if (GetVisual(entity) is { } visual)
            OnPerkButtonAdded?.Invoke(visual, perkId);
    }

    public void PerkButtonRemoved(int entity) => Raise(OnPerkButtonRemoved, entity);

    // The result

    private void HealthRemoved(int entity)
    {
        if (lookup.IsUnit(entity))
        {
            Raise(OnUnitDying, entity);
            return;
        }
        if (referee.IsWonByFallOf(entity))
            Finish(OnVictory, record => record.GameWon());
        else
            Finish(OnLoss, record => record.GameLost());
    }

    private void TimePhaseChanged(TimePhases phase)
    {
        if (phase != TimePhases.Over)
            return;
        var lead = referee.GetLead();
        Finish(lead == 0 ? OnDraw : lead > 0 ? OnVictory : OnLoss, record => record.GameTimeOut(lead > 0));
    }

    /// <summary>The first result stands.</summary>
    private void Finish(Action<MissionRecord>? result, Action<MissionRecord> record)
    {
        if (logic.Recording.GameOver)
            return;
        record(logic.Recording);
        result?.Invoke(logic.Recording);
    }

    private void RecordDamage(int entity, int amount)
    {
        var isCharacter = lookup.IsCharacter(entity);
        if (isCharacter && lookup.GlobalParams.BattleEggs)
            AwardCrowns(entity);
        if (isCharacter || lookup.GlobalParams.DamageCounter.CountUnits)
            logic.Recording.HealthDamage(entity, amount);
    }

    /// <summary>Gives the opponent the crowns that the character's lost health is worth.</summary>
    private void AwardCrowns(int damaged)
    {
        int health = lookup.Health[damaged], fullHealth = lookup.Character[damaged].Health;
        if (health >= fullHealth)
            return;
        var crowns = Referee.CountCrowns(lookup.GlobalParams.TimeLimits.CrownHealthRatios, health, fullHealth);
        var winner = damaged == logic.EnemyId ? logic.PlayerId : logic.EnemyId;
        lookup.Character[winner].Crowns = crowns;
        OnCrownsChanged?.Invoke(lookup.Team[winner], crowns, logic.FlippedSides);
    }

    // Units

    private void EntityDestroyed(int entity) => Raise(OnEntityDestroyed, entity);

    private void VisualAdded(int entity)
    {
        var visual = lookup.Visual[entity];
        if (lookup.IsProjectile(entity))
        {
            OnProjectileCreated?.Invoke(visual);
        }
        else
        {
            visual.Health = visual.MaxHealth = lookup.Health[entity];
            if (lookup.IsCharacter(entity))
                OnCharacterCreated?.Invoke(visual);
            else
                OnUnitCreated?.Invoke(visual, GetVisual(GetOwner(entity)));
        }
        RepeatWhatItWasBornWith(entity);
    }

    /// <summary>Units get statuses and auras before there is a visual to show them.</summary>
    private void RepeatWhatItWasBornWith(int entity)
    {
        foreach (var status in Statuses)
        {
            if (lookup.StatusManager.GetList(status)?.Has(entity) == true)
                StatusApplied(entity, status);
        }
        if (!lookup.Aura.Has(entity))
            return;
        var auras = lookup.Aura[entity];
        for (var i = 0; i < auras.Count; i++)
        {
            if (auras.FindIndex(other => (other.AuraType, other.Status) == (auras[i].AuraType, auras[i].Status)) == i)
                AuraAdded(entity, i);
        }
    }

    private void UnitAttacking(int entity) =>
        OnUnitAttacking?.Invoke(GetVisual(entity), lookup.Target.Has(entity) ? GetVisual(lookup.Target[entity]) : null);

    private void Hit(int attacker, int target) => OnHit?.Invoke(GetVisual(attacker), GetVisual(target));

    private void SplashHit(int attacker, float position) => OnSplashHit?.Invoke(GetVisual(attacker), logic.ToVisual(position));

    private void UnitDamaged(int entity, int amount) => Damaged(OnUnitDamaged, entity, amount);

    private void UnitCriticallyDamaged(int entity, int amount) => Damaged(OnUnitCriticallyDamaged, entity, amount);

    private void Damaged(Action<IVisualUnit, int>? handlers, int entity, int amount)
    {
        var visual = GetVisual(entity);
        visual?.Health = lookup.Health[entity];
        RecordDamage(entity, amount);
        if (visual is not null)
            handlers?.Invoke(visual, amount);
    }

    private void UnitHealed(int entity)
    {
        if (GetVisual(entity) is not { } visual)
            return;
        visual.Health = lookup.Health[entity];
        OnUnitHealed?.Invoke(visual);
    }

    private void SwitchTeam(int entity)
    {
        if (GetVisual(entity) is { } visual)
            OnTeamSwitched?.Invoke(visual, lookup.Team[entity]);
    }

    private void UpdateTimeScale(int entity)
    {
        if (GetVisual(entity) is not { } visual)
            return;
        var times = lookup.Time[entity];
        OnUnitTimeSpeedChanged?.Invoke(visual, lookup.Animation[entity].CurrentState switch
        {
            AnimationStates.ToIdle or AnimationStates.ToAttacking or AnimationStates.ToSpecial => times.Attack,
            AnimationStates.ToRunning => times.Movement,
            _ => 1,
        });
    }

    private void StatusApplied(int entity, UnitStatuses status)
    {
        if (GetVisual(entity) is not { } visual)
            return;
        var factor = status switch
        {
            UnitStatuses.Berserk => lookup.StatusBerserk.Factor,
            UnitStatuses.Slow => lookup.StatusSlow.Factor,
            _ => 0,
        };
        OnStatusApplied?.Invoke(visual, status, factor, lookup.StatusManager.GetList(status)![entity].Duration - logic.PlayTime);
    }

    private void StatusRemoved(int entity, UnitStatuses status)
    {
        if (GetVisual(entity) is { } visual)
            OnStatusRemoved?.Invoke(visual, status);
    }

    private void AuraAdded(int entity, int index)
    {
        if (GetVisual(entity) is { } visual && lookup.Aura[entity][index] is var aura)
            OnAuraAdded?.Invoke(visual, aura.AuraType, aura.Status);
    }

    private void AurasRemoved(int entity)
    {
        if (GetVisual(entity) is not { } visual)
            return;
        foreach (var aura in lookup.Aura[entity])
            OnAuraRemoved?.Invoke(visual, aura.AuraType, aura.Status);
    }

    // Effects

    private void EffectAdded(int effect)
    {
        var stats = lookup.EffectStats[effect];
        if (stats.LogicOnly)
            return;
        if (IsAtPlace(effect, stats))
            OnPositionalEffectStarted?.Invoke(effect, logic.ToVisual(lookup.Position[effect]), stats);
        else
            OnEffectStarted?.Invoke(GetVisual(GetOwner(effect)), lookup.Target.Has(effect) ? GetVisual(lookup.Target[effect]) : null, stats);
    }

    private void EffectProgress(int source, int target, EffectStats stats, EffectProgress progress)
    {
        if (source == -1 || !stats.LogicOnly)
            OnEffectProgressed?.Invoke(GetVisual(source), GetVisual(target), stats, progress);
    }

    private void EffectMoved(int effect, float position, EffectStats stats)
    {
        if (stats is { LogicOnly: false, Positional: true })
            OnPositionalEffectMoved?.Invoke(effect, logic.ToVisual(position), stats);
    }

    private void EffectStopped(int effect, int target, EffectStats stats)
    {
        if (stats.LogicOnly)
            return;
        if (IsAtPlace(effect, stats))
            OnPositionalEffectEnded?.Invoke(effect, stats);
        else
            OnEffectEnded?.Invoke(GetVisual(target), stats);
    }

    private bool IsAtPlace(int effect, EffectStats stats) => stats.Positional || GetOwner(effect) == -1;

    private void UnitCast(string castEffect, int source, int target)
    {
        if (GetVisual(target) is not { } visual)
            return;
        visualBuffer[0] = visual;
        OnUnitCast?.Invoke(castEffect, GetVisual(source), visualBuffer, 1);
    }

    private void UnitCastAoE(string castEffect, int source, IReadOnlyList<int> targets)
    {
        var count = 0;
        for (var i = 0; i < targets.Count && count < MaxAoECastTargets; i++)
        {
            if (GetVisual(targets[i]) is { } visual)
                visualBuffer[count++] = visual;
        }
        OnUnitCast?.Invoke(castEffect, GetVisual(source), visualBuffer, count);
    }

    // Energy

    private void EnergyFull(int entity) => RaiseForLocal(OnPlayerEnergyFull, entity);

    private void NonLinearEnergyStageChanged(int character, int stage)
    {
        if (character == logic.LocalCharacter)
            OnPlayerNonLinearEnergyStageChange?.Invoke(stage);
    }

    private void RaiseForLocal(Action? handlers, int character)
    {
        if (character == logic.LocalCharacter)
            handlers?.Invoke();
    }

    private void Raise(Action<IVisualUnit>? handlers, int entity)
    {
        if (GetVisual(entity) is { } visual)
            handlers?.Invoke(visual);
    }

    /// <summary>The entity's visual; none for effects, buttons and -1.</summary>
    private IVisualUnit? GetVisual(int entity) => entity != -1 && lookup.Visual.Has(entity) ? lookup.Visual[entity] : null;

    /// <summary>The character of the entity's side, or -1.</summary>
    private int GetOwner(int entity) => lookup.Team[entity] == CombatSide.Neutral ? -1 : lookup.GetPlayer(lookup.Team[entity]);
}
