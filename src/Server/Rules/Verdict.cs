using System.Globalization;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;

namespace Ostrel.Server.Rules;

/// <summary>What a battle's record proves. Nobody is asked who won.</summary>
internal sealed record Verdict(bool Won, bool Drawn)
{
    private const int LongestBattle = 3 * 60 * 60 * 1000;

    /// <summary>A record that cannot be.</summary>
    private static readonly Verdict Forged = new(false, false);

    /// <summary>Units of the enemy that died.</summary>
    public List<string> Kills { get; private init; } = [];

    /// <summary>Cards that the player used.</summary>
    public List<string> CardsUsed { get; private init; } = [];

    /// <summary>Damage that counts for the battle's damage counter.</summary>
    public int Damage { get; private init; }

    /// <summary>Kills by one of the hunters: rarity of the unit that was hunted to how many.</summary>
    public Dictionary<string, int> Hunted { get; private init; } = [];

    /// <param name="deck">The cards that the player had in hand.</param>
    /// <param name="hunters">The units whose kills count in a hunter event.</param>
    public static Verdict Of(MissionRecordData record, IReadOnlyCollection<string> deck, CustomSettings rules, IReadOnlyCollection<string> hunters, Data data)
    {
        var events = record.Events;
        if (events.Count == 0 || events.Exists(happened => happened.EventType == MissionRecordEventTypes.CardUsed
                && happened.Side == CombatSide.Player && !deck.Contains(happened.Value)))
            return Forged;
        for (var i = 0; i < events.Count; i++)
        {
            if (events[i].Time < (i == 0 ? 0 : events[i - 1].Time) || events[i].Time > LongestBattle)
                return Forged;
        }

        var enemy = events.Find(happened => happened is { EventType: MissionRecordEventTypes.PlayerSpawn, Side: CombatSide.Enemy });
        var damage = events
            .Where(happened => happened is { EventType: MissionRecordEventTypes.HealthDamage, Side: CombatSide.Enemy }
                && (happened.Entity == enemy?.Entity ? rules.DamageCounter!.CountPlayer : rules.DamageCounter!.CountUnits))
            .Sum(happened => (long)Number(happened));
        var hunted = events
            .Where(happened => happened is { EventType: MissionRecordEventTypes.UnitKilledUnit, Side: CombatSide.Player }
                && hunters.Contains(happened.Value) && data.Units.ContainsKey(happened.Value2))
            .GroupBy(happened => data.Units[happened.Value2].Rarity)
            .ToDictionary(kills => kills.Key, kills => kills.Count());

        var end = events[^1];
        int ours = Crowns(CombatSide.Enemy), theirs = Crowns(CombatSide.Player);
        var won = end switch
        {
            { EventType: MissionRecordEventTypes.PlayerDeath } => end.Side == CombatSide.Enemy,
            { EventType: MissionRecordEventTypes.TimeOut } when rules.BattleEggs!.Enabled => ours > theirs,
            // Events that count damage or kills are won by having any.
            { EventType: MissionRecordEventTypes.TimeOut or MissionRecordEventTypes.PlayerQuits } =>
                rules.DamageCounter!.Enabled && damage > 0 || rules.HunterCounter!.Enabled && hunted.Count > 0,
            _ => false,
        };
        return new Verdict(won, end.EventType == MissionRecordEventTypes.TimeOut && rules.BattleEggs!.Enabled && ours == theirs)
        {
            Kills = [.. events.Where(happened => happened is { EventType: MissionRecordEventTypes.UnitDeath, Side: CombatSide.Enemy }).Select(happened => happened.Value)],
            CardsUsed = [.. events.Where(happened => happened is { EventType: MissionRecordEventTypes.CardUsed, Side: CombatSide.Player }).Select(happened => happened.Value)],
            Damage = (int)Math.Min(damage, int.MaxValue),
            Hunted = hunted,
        };

        // The crowns won against a side: one for each ratio to which its avatar's health has fallen.
        int Crowns(CombatSide side)
        {
            var avatar = events.Find(happened => happened.EventType == MissionRecordEventTypes.PlayerSpawn && happened.Side == side);
            if (avatar is null || Number(avatar) is not (> 0 and var health))
                return 0;
            var lost = events.Where(happened => happened.EventType == MissionRecordEventTypes.HealthDamage && happened.Entity == avatar.Entity).Sum(happened => (double)Number(happened));
            var ratio = Math.Max(0, 1 - lost / health);
            return ratio < 1 ? (rules.TimePhases!.Crowns ?? []).Count(crown => crown >= ratio) : 0;
        }
    }

    private static int Number(MissionRecordEvent happened) =>
        int.TryParse(happened.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
