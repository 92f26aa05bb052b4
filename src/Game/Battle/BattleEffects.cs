using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules;
using static Ostrel.Game.Battle.BattleEffects.On;
using static Ostrel.Game.Battle.BattleEffects.When;

namespace Ostrel.Game.Battle;

/// <summary>
/// What is seen and heard of what happens in a battle. To show something new, add a line: its effect is a template of that
/// name in Prefabs/Battle/Effects (on units: in its folder StatusFX), its sound an entry of Prefabs/Snd/BattleSoundDefs.
/// Several lines for one event all count, from top to bottom.
/// </summary>
public static class BattleEffects
{
    private static readonly BattleEffect[] Table =
    [
        //  when     of what                  effect                  on         sound
        new(Status,  "Slow",                  "Slowed",               Unit),
        new(Status,  "Fear",                  "Fear",                 Unit),
        new(Status,  "Berserk",               "Berserk",              Unit),
        new(Status,  "Enraged",               "Enraged",              Unit),
        new(Status,  "Dazed",                 "Stunned",              Unit),
        new(Status,  "Dazed by Lullaby",      "Asleep",               Unit) { Id = "Stunned" },
        new(Status,  "Haste",                 "CastHaste",            Unit) { Id = "Haste" },
        new(Status,  "Invulnerable",          "Invulnerable",         Unit),
        new(Status,  "Invulnerable by Shield", "Cosy",                Unit) { Id = "Invulnerable" },
        new(Status,  "Poison",                "Poison",               Unit,      "poison"),
        new(Status,  "PoisonImmunity",        "PoisonImmunity",       Unit),
        new(Status,  "Chicken",               "Polymorph",            Unit),
        new(Status,  "Unstoppable",           "Unstoppable",          Unit),
        new(Status,  "Zombie",                "Pale",                 Unit),
        new(Status,  "MindControl",           "FlipEffect",           Unit),
        new(Status,  "MindControl",           "MindControl",          Unit),
        new(Status,  "Frozen",                "Stunned",              Unit),
        new(Status,  "Frozen",                "CastFreeze",           Unit,      "freeze"),
        new(Status,  "Decay",                 "Decay",                Unit),
        new(Status,  "MindControlImmunity",   "MindControlImmunity",  Unit),

        new(Aura,    "FireAura",              "FireAura",             Unit),
        new(Aura,    "HealingAura",           "HealingAura",          Unit),
        new(Aura,    "CustomPulsingAura",     "CustomPulsingAura",    Unit),
        new(Aura,    "Slow",                  "ChillingAura",         Unit),
        new(Aura,    "Enraged",               "EnragedAura",          Unit),
        new(Aura,    "Haste",                 "HasteAura",            Unit),
        new(Aura,    "Fear",                  "CastFear",             Unit),
        new(Aura,    "Berserk",               "CastBerserk",          Unit),
        new(Aura,    "Poison",                "CastPoison",           Unit),
        new(Aura,    "Frozen",                "CastFreeze",           Unit),

        new(AuraEnd, "Slow",                  "CastSlow",             Unit),
        new(AuraEnd, "Haste",                 "CastHaste",            Unit),
        new(AuraEnd, "Fear",                  "CastFear",             Unit),
        new(AuraEnd, "Berserk",               "CastBerserk",          Unit),
        new(AuraEnd, "Poison",                "CastPoison",           Unit),
        new(AuraEnd, "Frozen",                "CastFreeze",           Unit),

        new(Moment,  "Critical",              "CriticalHit",          Unit,      "critical") { OutlivesUnit = true },
        new(Moment,  "Critical",              "Netted",               Unit) { By = "Lent_Net", OutlivesUnit = true },
        new(Moment,  "Critical",              "Spooned",              Unit) { By = "Best_First", OutlivesUnit = true },
        new(Moment,  "Critical",              "Shivers",              Unit) { By = "Keep_Moving", OutlivesUnit = true },
        new(Moment,  "Heal",                  "Heal",                 Unit,      "heal") { Id = null },
        new(Moment,  "Vanishing",             "Gone",                 Unit) { Id = null, OutlivesUnit = true },
        new(Moment,  "AvatarHurt",            "",                     Unit,      "avatar_hurt"),
        new(Moment,  "AvatarHurt",            "Snuffed",              Unit) { By = "Snuffer" },
        new(Moment,  "RivalHurt",             "",                     Unit,      "rival_hurt"),
        new(Moment,  "AvatarBeaten",          "Knockout",             Unit,      "explosion") { Id = null, OutlivesUnit = true },
        new(Moment,  "MeteorStormNears",      "HurryUp",              Ground) { Id = null },

        new(Shout,   "Cutting",               "Slash",                Unit) { Id = null, OutlivesUnit = true },
        new(Shout,   "Small",                 "Poke",                 Unit) { Id = null, OutlivesUnit = true },
        new(Shout,   "Blunt",                 "Bonk",                 Unit) { Id = null, OutlivesUnit = true },
        new(Shout,   "Smack",                 "Smack",                Unit) { Id = null, OutlivesUnit = true },
        new(Shout,   "Smack",                 "Bonk",                 Unit) { Id = null, OutlivesUnit = true },
        new(Shout,   "Explosion",             "Boom",                 Unit) { Id = null, OutlivesUnit = true },
        new(Shout,   "Misc",                  "Zap",                  Unit) { Id = null, OutlivesUnit = true },

        new(Cast,    "CastHeal",              "CastHeal",             Unit),
        new(Cast,    "CastBerserk",           "CastBerserk",          Unit),
        new(Cast,    "CastChicken",           "CastChicken",          Unit),
        new(Cast,    "CastRessurection",      "CastReceiverResurrection", Targets) { Id = null },
        new(Cast,    "CastRessurection",      "CastResurrection",     Unit),
        new(Cast,    "CastAlchemistSuicide",  "CastAlchemistSuicide", Unit,      "explosion"),
        new(Cast,    "CastBomb",              "CastBomb2",            Unit,      "explosion"),
        new(Cast,    "TNT",                   "TNT_Explosion",        Unit,      "explosion"),
        new(Cast,    "CastPoison",            "CastPoison",           Unit),
        new(Cast,    "CastSlow",              "CastSlow",             Unit),
        new(Cast,    "CastWaveOfIce",         "CastWaveOfIce",        Unit,      "freeze"),
        new(Cast,    "CastTeleportEnd",       "TeleportStartEnd",     Targets),
        new(Cast,    "CastInvulnerable",      "CastInvulnerability",  Unit),
        new(Cast,    "CastArrowShower",       "CastArrowShower",      Unit),
        new(Cast,    "CastFreeze",            "CasterFreeze",         Unit),
        new(Cast,    "CastAoEFreeze",         "CasterFreeze",         Unit),
        new(Cast,    "CastAoEFrozen",         "CastWaveOfIce",        Unit,      "freeze"),
        new(Cast,    "Execute",               "Executed",             Targets,   "critical"),
        new(Cast,    "Stamped",               "Stamped",              Targets),
        new(Cast,    "Knighted",              "Knighted",             Targets),
        new(Cast,    "Toasted",               "Toasted",              Targets),
        new(Cast,    "Enlisted",              "Enlisted",             Targets),
        new(Cast,    "Drumbeat",              "Drumbeat",             Unit,      "critical"),
        new(Cast,    "Bellyflop",             "Bellyflop",            Unit),
        new(Cast,    "BigMoment",             "BigMoment",            Unit),
        new(Cast,    "CastDazed",             "Chord",                Unit) { By = "And_A_Chord" },
        new(Cast,    "CastDazed",             "NodOff",               Unit) { By = "Long_Story" },
        new(Cast,    "CastAoEDazed",          "NodOff",               Unit),
        new(Cast,    "StatusHitDazed",        "Stitched",             Targets) { By = "Cross_Stitch", OutlivesUnit = false },
        new(Cast,    "CastMindControl",       "CastMindControl",      Unit) { Id = "" },
        new(Cast,    "CastMindControl",       "CastWaveOfFlowers",    Unit) { Id = "" },
        new(Cast,    "CastEnergyPump",        "CastEnergyPump",       Unit) { ChangesEnergy = true },
        new(Cast,    "CastEnergyPump",        "EnergyBeam",           Unit) { By = "Light_Fingers" },
        new(Cast,    "CastEnergyBackfire",    "CastEnergyBackfire",   Unit) { ChangesEnergy = true },
        new(Cast,    "CastUserSkillPump",     "CastUserSkillPump",    Unit) { ChangesEnergy = true },
        new(Cast,    "CastUserSkillBackfire", "CastUserSkillBackfire", Unit) { ChangesEnergy = true },
        new(Cast,    "CastAoEMindControl",    "CastAoEMindControl",   Unit),
        new(Cast,    "CastAoEPoison",         "CastAoEPoison",        Unit),
        new(Cast,    "CastAoEKnockback",      "CastAoEKnockback",     Unit),
        new(Cast,    "CastAoEBurn",           "CastAoEBurn",          Unit),
        new(Cast,    "CastAoESlow",           "CastAoESlow",          Unit),
        new(Cast,    "StatusHitFear",         "CastFear",             Unit),
        new(Cast,    "CastAoEFear",           "CastFear",             Unit),
        new(Cast,    "Zombie",                "CastReceiverZombification", Targets) { Id = null },
        new(Cast,    "Zombie",                "CastZombie",           Unit),

        new(Spell,   "MeteorStormStrike",     "MeteorEffectChainer",  Ground,    "explosion") { Id = null },
        new(Spell,   "Hurricane",             "HurricaneEffect",      Ground),
        new(Spell,   "Lightning",             "",                     Aimed),
        new(Spell,   "FirePillar",            "",                     Aimed),
        new(Spell,   "Healing",               "",                     Aimed),
        new(Spell,   "Battlerage",            "",                     Aimed),
        new(Spell,   "Slow",                  "",                     Aimed),
        new(Spell,   "Freeze",                "",                     Aimed),
        new(Spell,   "GorvakAcid",            "",                     Aimed),
        new(Spell,   "Invulnerability",       "",                     Aimed),
        new(Spell,   "Shield",                "",                     Aimed),
        new(Spell,   "Lullaby",               "",                     Aimed),
        new(Spell,   "Poison",                "",                     Aimed),
        new(Spell,   "Meteor",                "",                     Aimed),
        new(Spell,   "GroundSpikes",          "",                     Aimed),
    ];

    private static readonly Dictionary<(When, string), BattleEffect[]> ByEvent =
        Table.GroupBy(static line => (line.When, line.Of)).ToDictionary(static lines => lines.Key, static lines => lines.ToArray());

    /// <summary>How an event is told.</summary>
    public enum When
    {
        /// <summary>For as long as the unit has the status. What a type of spell gives can look otherwise: "STATUS by TYPE".</summary>
        Status,

        /// <summary>For as long as it gives others something: by the aura's kind, or by the status that it spreads.</summary>
        Aura,

        /// <summary>It spreads that status no longer.</summary>
        AuraEnd,

        /// <summary>Something that just happened to it.</summary>
        Moment,

        /// <summary>What a hit shouts now and then, by the weapon; one of the lines.</summary>
        Shout,

        /// <summary>By the name under which a unit casts.</summary>
        Cast,

        /// <summary>At a place of the lane: by the spell's name, or by its type.</summary>
        Spell,
    }

    public enum On
    {
        Unit,

        /// <summary>Each of those that the cast hits.</summary>
        Targets,

        Ground,

        /// <summary>The spell's own picture, as when a player casts it.</summary>
        Aimed,
    }

    public static IReadOnlyList<BattleEffect> All => Table;

    public static ReadOnlySpan<BattleEffect> Of(When when, string name) => ByEvent.GetValueOrDefault((when, name));

    public static ReadOnlySpan<BattleEffect> Of(UnitStatuses status) => Of(Status, Enum.GetName(status) ?? "");

    /// <param name="spell">The type of the spell that gives it.</param>
    public static ReadOnlySpan<BattleEffect> Of(UnitStatuses status, string spell) => Of(Status, $"{status} by {spell}") is { IsEmpty: false } own ? own : Of(status);

    public static ReadOnlySpan<BattleEffect> Of(AuraTypes aura, UnitStatuses spread) =>
        Of(Aura, (aura == AuraTypes.StatusAura ? Enum.GetName(spread) : Enum.GetName(aura)) ?? "");
}

/// <summary>One line of the table.</summary>
public sealed record BattleEffect(BattleEffects.When When, string Of, string Name, BattleEffects.On On, string Sound = "")
{
    /// <summary>Stands before the unit's number in the id by which the effect is found again. Null: it is not, and every one is a new one.</summary>
    public string? Id { get; init; } = Name;

    /// <summary>Only where whoever casts or strikes has that perk.</summary>
    public string? By { get; init; }

    /// <summary>Goes on when the unit dies, until its figure is gone. A cast can be what it dies of.</summary>
    public bool OutlivesUnit { get; init; } = When == BattleEffects.When.Cast;

    /// <summary>The energy display of the player should look at it.</summary>
    public bool ChangesEnergy { get; init; }
}
