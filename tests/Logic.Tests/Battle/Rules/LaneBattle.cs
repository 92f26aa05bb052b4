/*
 * Runs a real battle without graphics and records it as one line of text that a test can compare.
 * The constructor builds the battle from the given perks and passes itself in as the factory for
 * visuals, so new entities call back here and get a name under their id. Event handlers and those
 * callbacks add phrases to a shared list and look the names up by id. A test places units, calls
 * Run to let time pass, adds remarks of its own and reads Story at the end.
 */
using System.Text.Json;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Ecs;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Skills;
using Ostrel.Logic.Definitions;

namespace Ostrel.Logic.Tests.Battle.Rules;

/// <summary>
/// A lane of 20 with a character of 1000 health at each end ("ours" at -10, "theirs" at 10) and whatever units a test puts there. What happens
/// is written down in words, in the order in which it happens.
/// </summary>
public sealed class LaneBattle : IBattleFactory
{
    /// <summary>
    /// Entity id to the name used in the story. Visual fills it and the handlers index it directly,
    /// so an entity without a visual would end the test with an exception.
    /// </summary>
    private readonly Dictionary<int, string> names = [];
    private readonly List<string> story = [];
    private readonly BattleLogic battle;
    private readonly SkillFactory skills;

    /// <param name="perks">The perks of the definitions, by id. Apostrophes stand for quotation marks.</param>
    /// <param name="silent">Write no story.</param>
    public LaneBattle(Dictionary<string, string>? perks = null, GlobalBattleParams? parameters = null, bool silent = false)
    {
        var data = new Data();
        // The parsed document is left undisposed, because its RootElement stays in use as long as
        // the perks do.
        foreach (var (id, perk) in perks ?? []) data.PerkConstructs[id] = JsonDocument.Parse(perk.Replace('\'', '"')).RootElement;
        var config = new BattleConfig(data, CustomSettings.CreateEmpty())
        {
            GlobalParams = parameters ?? new GlobalBattleParams(),
            Player = Character("ours"),
            Enemy = Character("theirs"),
            StormCountdown = int.MaxValue,
            UseGen2AI = false,
        };
        config.Level.Distance = 20;
        // A constant start keeps chance the same in each run, which stories with random choices
        // depend on.
        var random = new BattleRandom(1);
        battle = BattleECSFactory.Create(config, this, BattleModes.Validation, random);
        battle.InitEntities(config, data, random, flipSides: false);
        // The skill factory takes the perk ids here, so the definitions have to be complete before
        // this point.
        skills = new SkillFactory(data, battle.Hits, Factory, random, data.PerkConstructs.Keys);
        // Handlers are attached after the characters are set up, so the set-up raises no phrases.
        // With silent, Tell and the factory callbacks below still add to the story.
        if (!silent) WriteStory();
    }

    public ComponentLookup Lookup => battle.Lookup;
    public IEntityFactory Factory => battle.Factory;
    public HitCalculator Hits => battle.Hits;
    public DamageApplicator Damage => Hits.DamageApplicator;
    public IEffectEventForwarder Effects => Lookup.EffectForwarder;
    public EventReporter Events => battle.Events;
    public int Ours => battle.PlayerId;
    public int Theirs => battle.EnemyId;

    /// <summary>For calls between two steps.</summary>
    public IRunContext Now => new Moment(battle.PlayTime, Lookup.Manager);

    private sealed record Moment(int TotalTime, EntityManager Manager) : IRunContext
    {
        /// <summary>
        /// No time passes in such a moment; a blow dealt between steps happens at the current
        /// PlayTime.
        /// </summary>
        public int FrameTime => 0;
    }

    /// <summary>What has happened so far.</summary>
    public string Story => string.Join(", ", story);

    private static PlayerConfig Character(string name) => new()
    {
        Stats = new CharacterStats { Name = name, Health = 1000, MaxEnergy = 10, InitialEnergy = 5 },
    };

    /// <summary>A unit that stands still, strikes for 10 at a distance of 1 after 100 ms, and then waits for a minute.</summary>
    public int Unit(string name, CombatSide side, float position, Action<UnitStats>? change = null)
    {
        var unit = Factory.SpawnUnitAt(side == CombatSide.Player ? Ours : Theirs, Stats(name, change), position);
        // Without this component the first wind-up starts at once, so a strike is due after
        // AttackTiming alone.
        Lookup.Cooldown.RemoveComponent(unit);
        return unit;
    }

    public UnitStats Stats(string name, Action<UnitStats>? change = null)
    {
        var stats = new UnitStats
        {
            Name = name,
            Id = name,
            OriginalId = name,
            Attack = 10,
            Health = 100,
            Range = 1,
            AttackTiming = 100,
            AttackCooldown = 60000,
            ProjectileSpeed = 0.01f,
            Targettable = true,
            TimeCoefAttack = 1,
            TimeCoefMovement = 1,
            TraitMask = TraitDecoder.GetTraitForSize("normal") | TraitDecoder.GetTraitForRarity("rare"),
        };
        // The change comes before the skills are made, as they are built from the perks it may
        // have set.
        change?.Invoke(stats);
        stats.Skills = skills.CreateSkillsForUnit(stats.Perks);
        return stats;
    }

    /// <summary>Runs on to the end of the step in which the time is up.</summary>
    public LaneBattle Run(int milliseconds)
    {
        // PlayTime moves in whole steps and may pass the end; the next Run counts from where it
        // really stopped.
        for (var end = battle.PlayTime + milliseconds; battle.PlayTime < end;) battle.Update(BattleLogic.FRAME_LIMIT_MS);
        return this;
    }

    public void Tell(string news) => story.Add(news);

    public void TellHealth(int entity) => Tell($"{names[entity]} has {Lookup.Health[entity]}");

    public void TellPosition(int entity) => Tell($"{names[entity]} at {Lookup.Position[entity]:0.##}");

    public void TellEnergy() => Tell($"energy {Lookup.Charging[Ours].CurrentCharge:0.##} to {Lookup.Charging[Theirs].CurrentCharge:0.##}");

    /// <summary>
    /// Phrases follow the order in which the engine raises its events, so a deadly blow reads
    /// "falls" before "-100".
    /// </summary>
    private void WriteStory()
    {
        Damage.OnDamaged += (entity, damage) => Tell($"{names[entity]} -{damage}");
        Damage.OnCriticallyDamaged += (entity, damage) => Tell($"{names[entity]} -{damage}!");
        Damage.OnKilled += entity => Tell($"{names[entity]} falls");
        Damage.OnStunned += entity => Tell($"{names[entity]} stunned");
        Hits.HealApplicator.OnHealed += entity => Tell($"{names[entity]} healed to {Lookup.Health[entity]}");
        Lookup.Knockback.OnAdded += entity => Tell($"{names[entity]} pushed {Lookup.Knockback[entity].Distance:0.##}");
        Effects.OnUnitCast += (effect, caster, target) => Tell($"{names[caster]} casts {effect} on {names[target]}");
        Effects.OnUnitAoECast += (effect, caster, targets) =>
            Tell($"{names[caster]} casts {effect} on [{string.Join(" ", targets.Select(target => names[target]))}]");
        foreach (var status in Enum.GetValues<UnitStatuses>())
        {
            // A status without a list cannot be followed and is left out.
            if (Lookup.StatusManager.GetList(status) is not { } list) continue;
            list.OnAdded += entity => Tell($"{names[entity]} gets {status}");
            list.OnRemoved += entity => Tell($"{names[entity]} loses {status}");
        }
    }

    IVisualUnit IBattleFactory.CreateUnit(UnitStats stats, int unitId, CombatSide team)
    {
        // Units placed before the first step join without a word. The position is read here, so it
        // must be set before the visual is made.
        if (battle.PlayTime > 0) Tell($"{stats.Name} joins {team} at {Lookup.Position[unitId]:0.##}");
        return Visual(unitId, stats.Name);
    }

    IVisualUnit IBattleFactory.CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId)
    {
        Tell($"{names[attacker.Id]} shoots at {names[target.Id]}");
        return Visual(projectileId, "projectile");
    }

    IVisualUnit IBattleFactory.CreateCharacter(CharacterStats stats, int charId) => Visual(charId, stats.Name);

    private IVisualUnit Visual(int id, string name)
    {
        // Units, projectiles and characters share one kind of empty visual, since the story needs
        // just id and name.
        names[id] = name;
        return new NullBattleFactory().CreateCharacter(new CharacterStats(), id);
    }
}
