namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>A trigger with the number of the skill slot in which it keeps its state on each unit.</summary>
public readonly record struct SlotTrigger(int SlotId, SkillTrigger Trigger);

/// <summary>The skills of one card: its triggers by event, in the order of its perks.</summary>
public sealed class SkillTable
{
    private static readonly int Events = Enum.GetValues<SkillEvents>().Length;
    private readonly List<SlotTrigger>?[] triggers = new List<SlotTrigger>?[Events];
    private int slotIdCounter;

    /// <summary>The number of slots that a unit with these skills needs.</summary>
    public int RequiredSkillSpace => slotIdCounter;

    public int GetNewSlotId() => slotIdCounter++;

    public void Add(int slotId, SkillEvents skillEvent, SkillTrigger trigger) =>
        (triggers[(int)skillEvent] ??= []).Add(new SlotTrigger(slotId, trigger));

    /// <summary>The triggers of an event, or null when the card has none.</summary>
    public List<SlotTrigger>? Triggers(SkillEvents skillEvent) => triggers[(int)skillEvent];
}
