/*
 * Checks levels, cards, perks and spells against one another and against the values that battles
 * can decode. References are mostly followed both ways, for example from a league to its cards and
 * back, so an entry changed on one side alone is reported. PerksOf and CalledBy together tell
 * which units a unit can summon; CheckSummons uses them to find loops, and CheckAppearances to
 * find units that nobody meets.
 */
using System.Text.RegularExpressions;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.World;

/// <summary>Levels, cards, their perks and spells.</summary>
internal sealed partial class WorldChecker
{
    private void CheckLevels()
    {
        foreach (var rarity in Rarities.All)
        {
            var top = settings.GetMaxUnitLevel(rarity);
            foreach (var column in new[] { "Copies", "Damage", "HP", "SC", "Evo", "Xp" })
            {
                // The property is found by reflection under the rarity's name followed by the
                // column's. Renaming one on StatsProgression compiles but breaks this line when
                // the test runs.
                var levels = (List<int>)typeof(StatsProgression).GetProperty(rarity + column)!.GetValue(world.UnitStatsProgression)!;
                Require(levels.Count == top, "UnitStatsProgression", rarity, column, $"{levels.Count} levels instead of {top}");
                // Equal neighbours are allowed: 5, 5, 8 passes, 5, 4, 8 does not.
                Require(levels.TrueForAll(value => value > 0) && levels.SequenceEqual(levels.Order()), "UnitStatsProgression", rarity, column, "falls from one level to the next");
            }
        }
        Require(world.UserProgression!.Count == settings.MaxOstrelLevel, "UserProgression", "all", "count", $"{world.UserProgression.Count} levels instead of {settings.MaxOstrelLevel}");
        // With 50 levels in UserProgression, UserHealth needs 51 entries.
        Require(world.UserHealth!.Count == world.UserProgression.Count + 1, "UserHealth", "all", "count", "must be one longer than UserProgression");
    }

    private void CheckCards()
    {
        var leagues = LeaguesOf(Globals.FIRST_ARENA).Count;
        foreach (var (id, card) in world.Minions!)
        {
            // Binds the table and the card's id for the checks below.
            void Card(bool holds, string member, string what) => Require(holds, "Minions", id, member, what);
            Card(Enum.TryParse<UnitTypes>(card.Type, out _), nameof(card.Type), $"\"{card.Type}\" is no unit type");
            Card(Rarities.All.Contains(card.Rarity), nameof(card.Rarity), $"\"{card.Rarity}\" is no rarity");
            Card(Knows(() => TraitDecoder.GetTraitForSize(card.Size)), nameof(card.Size), $"\"{card.Size}\" is no size");
            Card(Knows(() => TraitDecoder.GetTraitForFaction(card.Faction)), nameof(card.Faction), $"battles do not know \"{card.Faction}\"");
            Card(card.EnergyCost >= 1 && card.EnergyCost <= settings.EnergyMax, nameof(card.EnergyCost), "can never be paid");
            Card(card.Cooldown > 0, nameof(card.Cooldown), "computer opponents divide by it");
            Card(card.Stars is >= 1 and <= 5, nameof(card.Stars), "must be 1 to 5");
            Card(world.MinionPerks!.ContainsKey(id), nameof(world.MinionPerks), "the card has no row there");
            Card(card.UnlockedInLeague >= 0 && card.UnlockedInLeague <= leagues, nameof(card.UnlockedInLeague), $"there are {leagues} leagues");
            Card(!card.InTheGame || !id.StartsWith("MB_", StringComparison.Ordinal), nameof(card.InTheGame), "a mini-boss is nobody's card");
            // The rules after this concern health and attacks, which a spell card need not have.
            if (card.Type == nameof(UnitTypes.Spell)) continue;
            Card(card.Health > 0, nameof(card.Health), "must be above 0");
            Card(card.Range > 0, nameof(card.Range), "must be above 0");
            Card(card.AttackSpeed > 0, nameof(card.AttackSpeed), "must be above 0");
            // The comparison with 0 binds first, so this reads as IsRanged being equal to a speed
            // above 0. It catches a ranged unit without speed and a melee unit with one.
            Card(card.IsRanged == card.ProjectileSpeed > 0, nameof(card.ProjectileSpeed), "ranged units need it, others do not");
            Card(!card.IsRanged || card.Range > 1.5, nameof(card.Range), "too short for a ranged unit");
        }
        // From league to card; the next loop goes from card to league. A null UnlockId is looked
        // up as an empty string, so it gets reported rather than throwing.
        foreach (var (league, unlocks) in world.LeagueUnlocks!)
            foreach (var unlock in unlocks)
                Require(world.Minions.TryGetValue(unlock.UnlockId ?? "", out var card) && card.UnlockedInLeague == int.Parse(league), "LeagueUnlocks", league, unlock.UnlockId ?? "", "the card names another league");
        // 0 means that no league unlocks the card, so those cards need no entry.
        foreach (var (id, card) in world.Minions.Where(row => row.Value.UnlockedInLeague > 0))
            Require(world.LeagueUnlocks.GetValueOrDefault(card.UnlockedInLeague.ToString())?.Exists(unlock => unlock.UnlockId == id) == true, "Minions", id, nameof(card.UnlockedInLeague), "the league does not list it");
        // Keywords named like a unit type are left out of the count.
        Require(world.Keywords!.Keys.Except(Enum.GetNames<UnitTypes>()).Count() <= 27, "Keywords", "all", "count", "27 fit beside the unit types");
    }

    private void CheckPerks()
    {
        foreach (var (unit, perks) in world.MinionPerks!)
        {
            Require(world.Minions!.ContainsKey(unit), "MinionPerks", unit, "key", "there is no such unit");
            foreach (var perk in perks) Require(perk.Star is >= 1 and <= 5, "MinionPerks", unit, perk.Perk, "its star must be 1 to 5");
        }
        // A skill cast by a perk is itself a row of PerkConstructs and must state AutoAim,
        // whatever its value.
        foreach (var skill in UnitSkills())
            Require(world.PerkConstructs!.TryGetValue(skill, out var construct) && construct.TryGetProperty("AutoAim", out _), "PerkConstructs", skill, "AutoAim", "must be given");
        // Starts from each unit with an empty chain, so a loop is found wherever it lies.
        foreach (var unit in world.Minions!.Keys) CheckSummons(unit, []);
    }

    /// <summary>
    /// A unit without a row has no perks here; CheckCards reports the missing row.
    /// </summary>
    private List<UnitPerk> PerksOf(string unit) => world.MinionPerks!.GetValueOrDefault(unit) ?? [];

    /// <summary>
    /// Finds each "Type" that equals "CastEffect", drops that last step from its path and walks the
    /// rest again from the root. This leads to the object around it, whose SkillName is the result.
    /// </summary>
    private IEnumerable<string> UnitSkills() =>
        WorldReferences.Walk(text.GetProperty("PerkConstructs")).Where(step => step.Path[^1] == "Type" && step.Value.GetString() == "CastEffect")
            .Select(step => step.Path[..^1].Aggregate(text.GetProperty("PerkConstructs"), Step).GetProperty("SkillName").GetString()!);

    /// <summary>
    /// Perks without a construct are skipped. In the others a UnitId at any depth counts as a unit
    /// being called.
    /// </summary>
    private IEnumerable<string> CalledBy(IEnumerable<string> perks) => perks.Where(world.PerkConstructs!.ContainsKey)
        .SelectMany(perk => WorldReferences.Walk(world.PerkConstructs![perk])).Where(static step => step.Path[^1] == "UnitId").Select(static step => step.Value.GetString()!);

    /// <summary>Units that call each other would never stop.</summary>
    private void CheckSummons(string unit, string[] callers)
    {
        // Holds only the chain that led here, not all units seen, so two branches may call the
        // same unit. If A calls B and B calls A, the report reads "A calls B calls A", and
        // returning is what stops the recursion.
        if (callers.Contains(unit))
        {
            Problem("MinionPerks", unit, string.Join(" calls ", callers) + " calls " + unit, "nobody may call themselves");
            return;
        }
        foreach (var called in CalledBy(PerksOf(unit).Select(static perk => perk.Perk))) CheckSummons(called, [.. callers, unit]);
    }

    private void CheckSpells()
    {
        foreach (var (id, spell) in world.Spells!)
        {
            Require(SpellId().IsMatch(id), "Spells", id, "Id", "must be letters and a digit");
            // The type is the id without its digit: "Bolt1" needs the type "Bolt".
            Require(spell.Type == id[..^1], "Spells", id, nameof(spell.Type), $"must be {id[..^1]}");
            Require(spell.Cooldown > 0, "Spells", id, nameof(spell.Cooldown), "must be above 0");
            Require(world.Minions!.TryGetValue(id, out var card) && card.Type == nameof(UnitTypes.Spell), "Spells", id, "Minions", "there is no spell card of that name");
        }
        // The loop above asks for a card for each spell; this one checks the spell cards
        // themselves.
        foreach (var (id, card) in world.Minions!.Where(row => row.Value.Type == nameof(UnitTypes.Spell)))
        {
            Require(card.Speciality == id, "Minions", id, nameof(card.Speciality), "a spell card is its own speciality");
            // The first perk may leave out a final 1: "Bolt1" accepts "Bolt1" or "Bolt", but
            // "Bolt2" accepts only "Bolt2". A card without perks does not match the pattern and is
            // reported.
            Require(PerksOf(id) is [var perk, ..] && (perk.Perk == id || perk.Perk + "1" == id), "MinionPerks", id, "first perk", "must name the spell");
        }
    }

    /// <summary>Whoever is nobody's card and in no opponent's team can still be called by somebody who is.</summary>
    private void CheckAppearances()
    {
        var teams = world.Ai!.Definitions.Values.SelectMany(static script => script.EnemyTeam?.Units ?? []).ToList();
        var extras = teams.SelectMany(static unit => unit.ExtraPerks ?? []).ToList();
        // The search starts from cards in the game, units in opponents' teams and units called by
        // the extra perks of those teams.
        var coming = new Queue<string>(world.Minions!.Where(static card => card.Value.InTheGame).Select(static card => card.Key).Concat(teams.Select(static unit => unit.UnitId!)).Concat(CalledBy(extras)));
        HashSet<string> met = [];
        while (coming.TryDequeue(out var unit))
        {
            // A unit can be queued several times but is expanded once, which also ends the search
            // when units call each other.
            if (!met.Add(unit)) continue;
            foreach (var called in CalledBy(PerksOf(unit).Select(static perk => perk.Perk))) coming.Enqueue(called);
        }

        foreach (var id in world.Minions!.Keys.Except(met)) Problem("Minions", id, "key", "nobody ever meets it");
    }

    /// <summary>
    /// A value counts as known if its trait is above 0. NotSupportedException is taken as a no, so
    /// the bad card is reported and the run goes on; other exceptions pass through.
    /// </summary>
    private static bool Knows(Func<int> trait)
    {
        try
        {
            return trait() > 0;
        }
        catch (NotSupportedException)
        {
            return false;
        }
    }

    /// <summary>
    /// Exactly one digit at the end, which is why cutting off the last character gives the spell's
    /// type.
    /// </summary>
    [GeneratedRegex("^[A-Za-z]+[0-9]$")]
    private static partial Regex SpellId();
}
