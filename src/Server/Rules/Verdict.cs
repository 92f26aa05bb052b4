using System.Globalization;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using static Ostrel.Logic.Battle.Engine.MissionRecordEventTypes;

namespace Ostrel.Server.Rules;

/// <summary>What a battle's record proves. Nobody is asked who won.</summary>
internal sealed record Verdict(bool Won, bool Drawn)
{
    private const int LongestBattle = 3 * 60 * 60 * 1000;

    /// <summary>A record that cannot be.</summary>
    public static readonly Verdict Forged = new(false, false);

    /// <summary>Units of the enemy that died.</summary>
    public List<string> Kills { get; private init; } = [];

    /// <summary>Cards that the player used.</summary>
    public List<string> CardsUsed { get; private init; } = [];

    /// <summary>Damage that counts for the battle's damage counter.</summary>
    public int Damage { get; private init; }

    /// <summary>Kills by one of the hunters: rarity of the unit that was hunted to how many.</summary>
    public Dictionary<string, int> Hunted { get; private init; } = [];

    /// <summary>Of a battle that the server has fought along, for the player of that side.</summary>
    public static Verdict Of(MissionRecordData record, CombatSide side, bool won, bool drawn) => new(won, drawn)
    {
        Kills = [.. record.Events.Where(happened => happened.EventType == UnitDeath && happened.Side != side).Select(death => death.Value)],
        CardsUsed = [.. record.Events.Where(happened => happened.EventType == CardUsed && happened.Side == side).Select(play => play.Value)],
    };

    /// <param name="battle">As it was begun.</param>
    public static Verdict Of(MissionRecordData record, OpenBattle battle, CustomSettings rules, Data data)
    {
        var events = record.Events;
        if (!IsPossible(events, battle, rules))
            return Forged;

        var hunters = battle.Hunters;
        var enemy = Happened(PlayerSpawn, CombatSide.Enemy).FirstOrDefault();
        var damage = Happened(HealthDamage, CombatSide.Enemy)
            .Where(hit => hit.Entity == enemy?.Entity ? rules.DamageCounter!.CountPlayer : rules.DamageCounter!.CountUnits)
            .Sum(hit => (long)Number(hit));
        var hunted = Happened(UnitKilledUnit, CombatSide.Player)
            .Where(kill => hunters.Contains(kill.Value) && data.Units.ContainsKey(kill.Value2))
            .GroupBy(kill => data.Units[kill.Value2].Rarity)
            .ToDictionary(kills => kills.Key, kills => kills.Count());

        var end = events[^1];
        var endedByCrowns = end.EventType == TimeOut && rules.BattleEggs!.Enabled;
        var lead = endedByCrowns ? CrownsAgainst(CombatSide.Enemy) - CrownsAgainst(CombatSide.Player) : 0;
        var won = end.EventType switch
        {
            PlayerDeath => end.Side == CombatSide.Enemy && LostBy(enemy) >= battle.EnemyHealth,
            TimeOut when endedByCrowns => lead > 0,
            // Events that count damage or kills are won by having any.
            TimeOut or PlayerQuits => rules.DamageCounter!.Enabled && damage > 0 || rules.HunterCounter!.Enabled && hunted.Count > 0,
            _ => false,
        };
        return new Verdict(won, endedByCrowns && lead == 0)
        {
            Kills = [.. Happened(UnitDeath, CombatSide.Enemy).Select(death => death.Value)],
            CardsUsed = [.. Happened(CardUsed, CombatSide.Player).Select(play => play.Value)],
            Damage = (int)Math.Min(damage, int.MaxValue),
            Hunted = hunted,
        };

        IEnumerable<MissionRecordEvent> Happened(MissionRecordEventTypes type, CombatSide side) =>
            events.Where(happened => happened.EventType == type && happened.Side == side);

        int CrownsAgainst(CombatSide side)
        {
            if (Happened(PlayerSpawn, side).FirstOrDefault() is not { } avatar || Number(avatar) is not (> 0 and var health))
                return 0;
            return Referee.CountCrowns(rules.TimePhases!.Crowns ?? [], (int)Math.Max(0, health - LostBy(avatar)), health);
        }

        long LostBy(MissionRecordEvent? avatar) =>
            events.Where(hit => hit.EventType == HealthDamage && hit.Entity == avatar?.Entity).Sum(hit => (long)Number(hit));
    }

    /// <summary>The player used only cards that he had, nothing struck harder than they can, and it took as long as it must.</summary>
    private static bool IsPossible(List<MissionRecordEvent> events, OpenBattle battle, CustomSettings rules)
    {
        var time = 0;
        foreach (var happened in events)
        {
            if (happened.Time < time || happened.Time > LongestBattle
                || happened is { EventType: CardUsed, Side: CombatSide.Player } && !battle.Deck.Contains(happened.Value)
                || happened is { EventType: HealthDamage, Side: CombatSide.Enemy } && Number(happened) > battle.LargestHit)
                return false;
            time = happened.Time;
        }
        return events.Count > 0 && time >= (events[^1].EventType == TimeOut ? rules.TimePhases!.MatchDuration * 1000 : MissionRecordData.ShortestVictory);
    }

    private static int Number(MissionRecordEvent happened) =>
        int.TryParse(happened.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
