/*
 * Takes a snapshot of all entities with health and answers target queries from it. Run refills two
 * lists sorted by ascending position, one for enemies and one for everyone else, so it has to run
 * before the queries of a pass. Queries choose the opposing list through OpponentsOf and scan it
 * from the end that suits the side. Position and targetability in the entries stay as recorded,
 * while Health and filters are looked up at the time of the question. An answer of -1 means no
 * target.
 */
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Remembers where everyone stands, once per pass, and answers all questions about targets. What dies or moves
/// during the pass is still where it was.</summary>
public sealed class TargetMemoryProcessor(ComponentLookup lookup, EntityManager manager, SkillLogic skillLogic)
    : GameProcessor(lookup, Filter.CreateFilter(lookup.Health)), ITargetMemory
{
    private readonly FilterProjectileBlocker projectileBlocker = new();
    /// <summary>
    /// Scratch list for DetectProjectileBlocker, refilled on each search and not to be kept by
    /// callers.
    /// </summary>
    private readonly List<int> blockers = [];
    private readonly SortedPositions enemies = new(manager.EntityCapacity, facingLeft: true);

    /// <summary>Everyone else, the neutral included.</summary>
    private readonly SortedPositions players = new(manager.EntityCapacity, facingLeft: false);

    public ReadOnlySpan<UnitPosition> EnemySortedPositions => enemies.Entries;
    public ReadOnlySpan<UnitPosition> PlayerSortedPositions => players.Entries;

    protected override void Run(IRunContext context)
    {
        enemies.Clear();
        players.Clear();
        for (var i = 0; i < context.Manager.FilteredCount; i++)
        {
            var entity = context.Manager.FilteredEntities[i];
            var list = Lookup.Team[entity] == CombatSide.Enemy ? enemies : players;
            list.Add(new UnitPosition(entity, Lookup.Position[entity], IsTargettable(entity)));
        }
    }

    /// <summary>
    /// A character can be targeted whatever its stats or stealth; anything else needs Targettable
    /// stats and no stealth.
    /// </summary>
    private bool IsTargettable(int entity) => Lookup.IsCharacter(entity) ||
        Lookup.Stats.Has(entity) && Lookup.Stats[entity].Targettable && !Lookup.StatusStealth.Has(entity);

    /// <summary>
    /// The nearest opponent is only a proposal: skills for OnSearchingForTarget may replace it,
    /// also where it is -1. A builder is offered opponents that others cannot target.
    /// </summary>
    public int GetTarget(int entity, IRunContext context)
    {
        var isBuilder = Lookup.IsUnit(entity) && Lookup.Stats[entity].Id == Builder.Id;
        var nearest = NearestTargetFor(Lookup.Team[entity], Lookup.Position[entity], targetableOnly: !isBuilder);
        using var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnSearchingForTarget, entity, nearest, context);
        skillLogic.Evaluate(skill);
        return skill.Target;
    }

    public bool IsTargetAvailableFor(CombatSide side, float position) =>
        side != CombatSide.Neutral && OpponentsOf(side).Entries.Length > 0;

    public int NearestTargetFor(CombatSide side, float position, bool targetableOnly, FilterCondition? filter = null) =>
        NearestTarget(side, position, targetableOnly, filter)?.Id ?? -1;

    public float NearestTargetPosFor(CombatSide side, float position, bool targetableOnly) =>
        NearestTarget(side, position, targetableOnly, null)?.Position ?? Lane.FarEnd(side);

    private UnitPosition? NearestTarget(CombatSide side, float position, bool targetableOnly, FilterCondition? filter)
    {
        var entries = OpponentsOf(side).Entries;
        // Entries ascend, so the player side scans up and the others scan down, and the first
        // match is the nearest. Opponents level with the position or behind it are passed over:
        // for a player unit at 2 and enemies at 1, 2 and 5, the one at 5 is chosen.
        if (side == CombatSide.Player)
        {
            foreach (ref readonly var entry in entries)
                if (entry.Position > position && Qualifies(entry)) return entry;
        }
        else
        {
            for (var i = entries.Length - 1; i >= 0; i--)
                if (entries[i].Position < position && Qualifies(entries[i])) return entries[i];
        }
        return null;

        // Health is checked now, since an entity may have died after the snapshot was taken.
        bool Qualifies(in UnitPosition entry) =>
            (entry.Targetable || !targetableOnly) && Lookup.Health.Has(entry.Id) && Accepts(filter, entry.Id);
    }

    public void GetAllTargetsFor(
        CombatSide side, float position, float range, FilterCondition? filter, List<int> targets) =>
        GetAllTargets(side, position - range, position + range, filter, targets);

    public void GetAllTargets(CombatSide side, float left, float right, FilterCondition? filter, List<int> targets)
    {
        targets.Clear();
        Collect(OpponentsOf(side), left, right, filter, targets);
    }

    /// <summary>
    /// The result holds the matches from the players list first, then the enemies, so it is not in
    /// order of position as a whole.
    /// </summary>
    public void GetAllTargets(float left, float right, FilterCondition? filter, List<int> targets)
    {
        targets.Clear();
        Collect(players, left, right, filter, targets);
        Collect(enemies, left, right, filter, targets);
    }

    /// <summary>From the left end, which counts, to the right end, which does not.</summary>
    private void Collect(SortedPositions list, float left, float right, FilterCondition? filter, List<int> targets)
    {
        // Starts at the first entry not left of the range and stops at its right end: from 2 to 5,
        // entries at 1, 2, 4 and 5 yield 2 and 4. Health is not checked, so the result may include
        // entities that died during the pass.
        foreach (ref readonly var entry in list.Entries[list.IndexOf(left)..])
        {
            if (entry.Position >= right) break;
            if (entry.Targetable && Accepts(filter, entry.Id)) targets.Add(entry.Id);
        }
    }

    public int FirstUnit(CombatSide side)
    {
        if (side == CombatSide.Enemy)
        {
            foreach (ref readonly var entry in enemies.Entries)
                if (entry.Targetable) return entry.Id;
        }
        if (side == CombatSide.Player)
        {
            for (var i = players.Entries.Length - 1; i >= 0; i--)
                if (players.Entries[i].Targetable) return players.Entries[i].Id;
        }
        return -1;
    }

    public int GetFarthestTargetInRangeFor(CombatSide side, float position, float range, FilterCondition? filter)
    {
        // A sole opponent is returned without regard to range, targetability or filter.
        var entries = OpponentsOf(side).Entries;
        // The last opponent is always an answer: most often it is the character, and everyone may go for it.
        if (entries.Length <= 1) return entries.Length == 0 ? -1 : entries[0].Id;

        var direction = Lane.Direction(side);
        // Goes from the far end back toward the position, so the first entry in range is the
        // farthest. With direction 1, position 0 and range 5, entries at 3, 4 and 9 give 4.
        for (var i = direction > 0 ? entries.Length - 1 : 0; i >= 0 && i < entries.Length; i -= direction)
        {
            var distance = (entries[i].Position - position) * direction;
            // From here on the entries are level with the position or behind it.
            if (distance <= 0) break;
            if (distance <= range && entries[i].Targetable && Accepts(filter, entries[i].Id)) return entries[i].Id;
        }
        return -1;
    }

    public int DetectProjectileBlocker(CombatSide side, int source, int target)
    {
        if (target == -1 || side == CombatSide.Neutral) return target;
        var from = Lookup.Position[source];
        var to = Lookup.Position[target];
        var forward = side == CombatSide.Player;
        // The left bound must be the smaller one, so source and target swap places with the side.
        // The list ascends, which puts the blocker nearest the source first for the player side
        // and last for the enemy.
        GetAllTargets(side, forward ? from : to, forward ? to : from, projectileBlocker, blockers);
        if (blockers.Count == 0) return target;
        return forward ? blockers[0] : blockers[^1];
    }

    /// <summary>
    /// Neutral entities get the players list too, which also holds the neutral ones.
    /// </summary>
    private SortedPositions OpponentsOf(CombatSide side) => side == CombatSide.Player ? enemies : players;

    private bool Accepts(FilterCondition? filter, int entity) => filter is null || filter.Passes(entity, Lookup);

    /// <summary>One side's entities by position. Of those that stand level, the lowest id is in front on either side: if the left
    /// struck the lowest first and the right the highest, equal armies would not be equal.</summary>
    private sealed class SortedPositions(int capacity, bool facingLeft)
    {
        private readonly UnitPosition[] entries = new UnitPosition[capacity];
        private int count;

        public ReadOnlySpan<UnitPosition> Entries => entries.AsSpan(0, count);

        /// <summary>
        /// Old entries stay in the array, but Entries and IndexOf look no further than count.
        /// </summary>
        public void Clear() => count = 0;

        /// <summary>Entities come in ascending id.</summary>
        public void Add(UnitPosition added)
        {
            var i = count++;
            // Insertion sort that shifts entries behind the new one to the right. Ids 3 and 7 on
            // one spot end up as 3, 7 for enemies, whose front is the start, and as 7, 3 for
            // players, whose front is the end. This relies on ids arriving in ascending order.
            for (; i > 0 && IsBehind(entries[i - 1].Position, added.Position); i--) entries[i] = entries[i - 1];
            entries[i] = added;
        }

        private bool IsBehind(float position, float added) => facingLeft ? position > added : position >= added;

        /// <summary>The first entry at the position or beyond.</summary>
        public int IndexOf(float position)
        {
            // Binary search: in 1, 2, 2, 4 the position 2 gives index 1. If all entries lie before
            // the position it returns count, and the slice in Collect is empty.
            int low = 0, high = count;
            while (low < high)
            {
                var middle = (low + high) / 2;
                if (entries[middle].Position < position) low = middle + 1;
                else high = middle;
            }
            return low;
        }
    }
}

/// <summary>
/// An entity as it was when the snapshot was taken.
/// </summary>
public readonly record struct UnitPosition(int Id, float Position, bool Targetable);
