using System.Text.Json;
using Ostrel.Logic.Battle.Rules.Skills.Kinds;

namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Reads the perks that a battle uses from the definitions, once, and gives each card its skills. A perk of which
/// anything cannot be read is logged and left out whole: half of one could begin what nothing ends.</summary>
public sealed class SkillFactory
{
    private readonly record struct KnownSetup(SkillEvents SkillEvent, SkillTrigger Trigger);

    private readonly PerkKinds kinds;
    private readonly BaseLog log = Logging.Get("skills");
    private readonly Dictionary<string, List<KnownSetup>> known = [];

    public SkillFactory(
        IData data,
        HitCalculator hitCalculator,
        IEntityFactory entityFactory,
        BattleRandom rng,
        IEnumerable<string> usedPerks)
    {
        kinds = new PerkKinds(new SkillComponentFactory(hitCalculator, entityFactory, rng));
        foreach (var perk in usedPerks)
            if (data.PerkConstructs.TryGetValue(perk, out var construct)) known[perk] = Parse(perk, construct);
    }

    /// <summary>One slot for each perk that does something in battle: all triggers of a perk share it.</summary>
    public SkillTable CreateSkillsForUnit(IEnumerable<string> perks)
    {
        var table = new SkillTable();
        foreach (var perk in perks)
        {
            if (!known.TryGetValue(perk, out var setups)) continue;
            var slotId = table.GetNewSlotId();
            foreach (var (skillEvent, trigger) in setups) table.Add(slotId, skillEvent, trigger);
        }
        return table;
    }

    private List<KnownSetup> Parse(string perk, JsonElement construct)
    {
        var record = new PerkRecord(construct);
        try
        {
            return record.Has("Composition")
                ? [.. record.Members("Composition").Select(member => new KnownSetup(member.Event("Event"), kinds.Create(member)))]
                : [new KnownSetup(record.Event("Event"), record.Has("Counter") ? kinds.CreateWithCounter(record) : kinds.Create(record))];
        }
        catch (NotSupportedException error)
        {
            log.Error($"!!! Unsupported perk: {perk}: {error.Message}\n{record}");
        }
        catch (Exception error) when (error is FormatException or InvalidOperationException or OverflowException)
        {
            log.Error($"!!! Error during parsing perk: {perk}: {error.Message}\n{record}");
        }
        return [];
    }
}
