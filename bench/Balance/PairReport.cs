/*
 * Plays the pairs of cards against each other in seeded rounds and prints how often odd states
 * came up and which pairs win most above or below what their cards promise. Print runs the rounds
 * in parallel, so results and notes go into concurrent collections. For each battle it passes on
 * Oddities.Watch, which subscribes to the battle's events and returns the check to run after its
 * steps. That check compares the present state with what it remembers and reports to Print through
 * a callback.
 */
using System.Collections.Concurrent;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Definitions;

namespace Ostrel.Balance;

/// <summary>Lets every pair of cards fight as a deck of its own, and tells what no player would expect to see.</summary>
internal static class PairReport
{
    private const int Shown = 25;

    public static void Print(Data data, int battlesPerPair, int level)
    {
        string[] cards = [.. data.Units.Values.Where(card => card.InTheGame).Select(card => card.Id)];
        (string One, string Other)[] pairs = [.. cards.SelectMany((card, i) => cards[(i + 1)..].Select(other => (card, other)))];
        var battles = new Battles(data);
        var fought = new ConcurrentBag<((string One, string Other) Pair, Result Result)>();
        var odd = new ConcurrentDictionary<string, (int Count, string Example)>();
        Parallel.For(0, battlesPerPair, Battles.AtOnce, round =>
        {
            var opponents = pairs.ToArray();
            // The round seeds both the deal and its battles, so it can be repeated. Neighbours in
            // the shuffled order meet; with an odd number of pairs the last one sits the round
            // out.
            new Random(round).Shuffle(opponents);
            for (var i = 0; i + 1 < opponents.Length; i += 2)
            {
                var (left, right) = (opponents[i], opponents[i + 1]);
                var example = $"{left.One} {left.Other} : {right.One} {right.Other}, seed {round}";
                var outcome = battles.Duel([left.One, left.Other], [right.One, right.Other], level, round, battle => Oddities.Watch(battle, Note));
                if (outcome.Seconds is < 20 or > 240) Note($"a battle of {(outcome.Seconds < 20 ? "less than 20" : "more than 240")} seconds");
                fought.Add((left, outcome.Result));
                // The other side gets the mirror image: 2 - 2 = 0 for a win, while 1 stays 1.
                fought.Add((right, (Result)(Result.Won - outcome.Result)));

                // Oddities passes a text on once per battle, so this counts battles, not moments.
                // The example is the one that arrived first, which may differ between runs.
                void Note(string what) => odd.AddOrUpdate(what, (1, example), (_, known) => (known.Count + 1, known.Example));
            }
        });

        Console.WriteLine($"{fought.Count / 2} battles of {pairs.Length} pairs at level {level}\n\n| what | how often | for example |\n|---|---|---|");
        foreach (var (what, (count, example)) in odd.OrderByDescending(row => row.Value.Count)) Console.WriteLine($"| {what} | {count} | {example} |");

        // What two cards win together beyond what each wins with any other.
        var alone = cards.ToDictionary(card => card, card => Rate(fought.Where(row => row.Pair.One == card || row.Pair.Other == card)));
        // What the cards win above 50 % is added up: cards at 60 % and 55 % are expected to win 60
        // + 55 - 50 = 65 % together, so a pair at 72 % stands 7 above that.
        var together = fought.GroupBy(row => row.Pair)
            .Select(pair => (pair.Key, Won: Rate(pair), Expected: alone[pair.Key.One] + alone[pair.Key.Other] - 50))
            .OrderByDescending(pair => pair.Won - pair.Expected).ToList();
        Console.WriteLine("\n| pair | won | expected |\n|---|---|---|");
        foreach (var (pair, won, expected) in together.Take(Shown).Concat(together.TakeLast(Shown)))
            Console.WriteLine($"| {pair.One}, {pair.Other} | {won:0} % | {expected:0} % |");
    }

    /// <summary>
    /// Won is 2, so 50 points a step give a percentage. Average throws on an empty sequence, so
    /// there must be at least one battle.
    /// </summary>
    private static double Rate(IEnumerable<((string, string) Pair, Result Result)> battles) => battles.Average(row => (int)row.Result * 50.0);
}

/// <summary>Looks at a battle after every step for states that the rules allow and players would take for a fault.</summary>
internal sealed class Oddities
{
    private const int LongStatusMs = 25_000;
    private const int LongWaitMs = 12_000;
    private const int CrowdOfOneSide = 30;

    /// <summary>Whoever has it pushes opponents back and then stands guard.</summary>
    private const string Sweeps = "Freshly_Swept";

    private static readonly UnitStatuses[] Statuses = [.. Enum.GetValues<UnitStatuses>().Where(status => status is not (UnitStatuses.None or UnitStatuses.Zombie or UnitStatuses.Unstoppable or UnitStatuses.PoisonImmunity or UnitStatuses.MindControlImmunity))];

    private readonly BattleLogic battle;
    private readonly ComponentLookup lookup;
    private readonly Action<string> note;
    private readonly HashSet<string> noted = [];
    private readonly Dictionary<(int Unit, UnitStatuses Status), int> since = [];
    private readonly Dictionary<int, (CombatSide Side, int Born)> born = [];
    /// <summary>
    /// The mark from which a retreat is measured: the furthest position in the direction of the
    /// unit's side, and when it was last renewed.
    /// </summary>
    private readonly Dictionary<int, (CombatSide Side, float Position, int Since)> retreating = [];
    private readonly Dictionary<int, (float Position, int Since)> standing = [];

    private Oddities(BattleLogic battle, Action<string> note)
    {
        (this.battle, lookup, this.note) = (battle, battle.Lookup, note);
        // Records are keyed by entity number, so they must go with the entity, or a later one with
        // that number would inherit its age and side.
        lookup.Manager.OnEntityDestroyed += Forget;
        // An attack may begin and end between two looks, so its start alone ends the wait.
        lookup.Attacking.OnAdded += unit => standing.Remove(unit);
        battle.Hits.DamageApplicator.OnDamaged += NoteHit;
        battle.Hits.DamageApplicator.OnCriticallyDamaged += NoteHit;
    }

    public static Action Watch(BattleLogic battle, Action<string> note) => new Oddities(battle, note).Look;

    private void Look()
    {
        if (battle.GameOver) return;
        // Indexed by the side's number, so CombatSide must stay within 0 to 2.
        Span<int> crowd = [0, 0, 0];
        for (var entity = 0; entity < lookup.Manager.EntityCapacity; entity++)
        {
            if (lookup.Visual.Has(entity) && !float.IsFinite(lookup.Position[entity])) Note("something is nowhere");
            // Must come before LookAt, which reads born[unit] without checking for an entry.
            if (lookup.Visual.Has(entity) && !lookup.IsCharacter(entity)) LookAtAge(entity);
            if (!lookup.IsUnit(entity) || !lookup.Health.Has(entity) || !lookup.Visual.Has(entity) || lookup.IsProjectile(entity)) continue;
            crowd[(int)lookup.Team[entity]]++;
            if (lookup.Stats[entity].Id != "Builder") LookAt(entity, lookup.Stats[entity]);
        }
        foreach (var count in crowd)
            if (count > CrowdOfOneSide) Note($"more than {CrowdOfOneSide} units on one side");
        if (!lookup.Manager.CanCreateUnit) Note("the lane is full");
    }

    private void LookAt(int unit, UnitStats stats)
    {
        if (lookup.Health[unit] > stats.Health) Note($"{stats.Id} has more than full health");
        if (lookup.Health[unit] <= 0) Note($"{stats.Id} lives without health");
        if (lookup.Time.Has(unit) && lookup.Time[unit] is var time && (time.Movement is < 0 or > 4 || time.Attack is < 0 or > 4)) Note($"{stats.Id} lives at {time.Movement:0.0} and {time.Attack:0.0} times the speed");
        if (Math.Abs(lookup.Position[unit]) > 11 && !stats.CanLeaveBattlefield) Note($"{stats.Id} is beyond the end of the lane");
        if (lookup.Team[unit] != born[unit].Side && !lookup.StatusMindControl.Has(unit)) Note($"{stats.Id} has changed sides for good");
        // Turned so that forward is up for both sides: an opponent going from 3 to 1 goes from -3
        // to -1.
        var ahead = lookup.Team[unit] == CombatSide.Player ? lookup.Position[unit] : -lookup.Position[unit];
        // Reaching the mark again, changing sides or being moved or held by an effect sets a new
        // mark. Otherwise both limits must be passed: with a mark of 2 set at 10,000 ms, a unit at
        // -2.5 is noted at 13,500 ms, being 4.5 behind after 3.5 seconds.
        if (!retreating.TryGetValue(unit, out var way) || way.Side != lookup.Team[unit] || ahead >= way.Position || lookup.StatusFear.Has(unit) || lookup.Stunned.Has(unit) || IsCarried(unit)) retreating[unit] = (lookup.Team[unit], ahead, battle.PlayTime);
        else if (battle.PlayTime - way.Since > 3000 && way.Position - ahead > 4) Note($"{stats.Id} walks back");
        if (lookup.Cooldown.Has(unit) && lookup.Cooldown[unit] > battle.PlayTime + 15_000) Note($"{stats.Id} rests for long");
        foreach (var status in Statuses)
        {
            // A gap or an aura clears the start time. TryAdd succeeds only at the first sight, so
            // a status seen from 4,000 ms on is noted after 29,000 ms, even if it was renewed
            // meanwhile.
            if (lookup.StatusManager.GetList(status) is not { } list || !list.Has(unit) || list[unit].Aura) since.Remove((unit, status));
            else if (!since.TryAdd((unit, status), battle.PlayTime) && battle.PlayTime - since[(unit, status)] > LongStatusMs) Note($"{stats.Id} has {status} for more than {LongStatusMs / 1000} seconds");
        }
        var position = lookup.Position[unit];
        // Units that cannot walk or hit, stand guard, fight or rest have a reason to stay, so
        // their wait starts anew. Positions are compared exactly, so the smallest move does the
        // same.
        if (stats.Speed <= 0 || stats.Attack < 1 || stats.Perks.Contains(Sweeps) || lookup.Attacking.Has(unit) || lookup.Cooldown.Has(unit) || !standing.TryGetValue(unit, out var stood) || stood.Position != position)
            standing[unit] = (position, battle.PlayTime);
        else if (battle.PlayTime - stood.Since > LongWaitMs)
            Note($"{stats.Id} stands about for more than {LongWaitMs / 1000} seconds");
    }

    /// <summary>
    /// Tells whether something else may be moving the unit. Sides are not compared, and a unit with
    /// Sweeps finds itself at distance 0, so it is not noted for walking back. The scan covers all
    /// entities, which is why LookAt asks this last.
    /// </summary>
    private bool IsCarried(int unit)
    {
        for (var other = 0; other < lookup.Manager.EntityCapacity; other++)
        {
            var carries = (lookup.EffectProgress.Has(other) && lookup.EffectStats[other].Type == "Hurricane") || (lookup.IsUnit(other) && lookup.Stats[other].Perks.Contains(Sweeps));
            if (carries && Math.Abs(lookup.Position[other] - lookup.Position[unit]) < 4) return true;
        }

        return lookup.Knockback.Has(unit);
    }

    private void LookAtAge(int entity)
    {
        // Age counts from the first look that saw the entity, and the side kept here is the one
        // LookAt later compares with.
        if (!born.TryGetValue(entity, out var birth)) born[entity] = birth = (lookup.Team[entity], battle.PlayTime);
        var age = battle.PlayTime - birth.Born;
        if (lookup.IsProjectile(entity) && age > 6000) Note($"a shot of {lookup.Stats[entity].Id} flies for more than 6 seconds");
        else if (lookup.IsSpell(entity) && age > 30_000 && !lookup.IsUnit(entity)) Note($"{lookup.EffectStats[entity].Id} lasts for more than 30 seconds");
        else if (lookup.IsUnit(entity) && !lookup.IsProjectile(entity) && !lookup.Health.Has(entity) && !lookup.Stunned.Has(entity)) Note($"{lookup.Stats[entity].Id} is dead and stays");
    }

    private void NoteHit(int target, int damage)
    {
        var name = lookup.IsCharacter(target) ? "a character" : lookup.Stats[target].Id;
        var share = (float)damage / lookup.MaxHealth(target);
        // Characters may lose up to 0.4 of their full health at once, units up to 6 times theirs.
        // The rounded share is part of the text, so hits of 6.5 and 7.1 become separate rows.
        if (lookup.IsCharacter(target) ? share > 0.4f : share > 6) Note($"one hit takes {Math.Round(share, 1)} of the health of {name}");
    }

    private void Forget(int entity)
    {
        born.Remove(entity);
        retreating.Remove(entity);
        standing.Remove(entity);
        foreach (var status in Statuses) since.Remove((entity, status));
    }

    /// <summary>Once a battle.</summary>
    private void Note(string what)
    {
        if (noted.Add(what)) note(what);
    }
}
