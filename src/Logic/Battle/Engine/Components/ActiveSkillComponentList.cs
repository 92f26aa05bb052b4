namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>The state of a unit's skills, one slot per perk. Slot numbers come from the unit's skill table.</summary>
public sealed class ActiveSkillComponentList(EntityManager manager)
    : ComponentList<ActiveSkillComponentList.Skill>("Skill", manager)
{
    public enum Phases
    {
        Undecided = 0,
        Waiting = 1,
        Triggering = 2,
    }

    /// <param name="SkillType">"Builder" for a builder, else none.</param>
    /// <param name="Param">What a builder builds.</param>
    /// <param name="SkillSpaces">The slots, or none for a unit without any.</param>
    public record struct Skill(string? SkillType, object? Param, PersistentSkillSpace[]? SkillSpaces);

    public record struct PersistentSkillSpace(Phases Phase, int NextTime, int Counter, float FloatVal, int IntVal);

    public void InitSkillSpace(int entity, int count)
    {
        // Units come and go all the time, so an id keeps its slots when the next owner needs as many.
        var spaces = this[entity].SkillSpaces;
        AddComponent(entity, default);
        if (count == 0)
            return;
        if (spaces?.Length == count)
            Array.Clear(spaces);
        else
            spaces = new PersistentSkillSpace[count];
        Components[entity].SkillSpaces = spaces;
    }

    public int GetCounter(int entity, int slot) => Slot(entity, slot).Counter;

    public void SetCounter(int entity, int slot, int value) => Slot(entity, slot).Counter = value;

    public void IncCounter(int entity, int slot) => Slot(entity, slot).Counter++;

    public void ResetCounter(int entity, int slot) => Slot(entity, slot).Counter = 0;

    public bool IsUndecided(int entity, int slot) => Slot(entity, slot).Phase == Phases.Undecided;

    public bool IsWaiting(int entity, int slot) => Slot(entity, slot).Phase == Phases.Waiting;

    public bool IsTriggering(int entity, int slot) => Slot(entity, slot).Phase == Phases.Triggering;

    public void ScheduleReady(int entity, int slot, int time) => Schedule(entity, slot, Phases.Waiting, time);

    public void ScheduleTrigger(int entity, int slot, int time) => Schedule(entity, slot, Phases.Triggering, time);

    public bool IsTime(int entity, int slot, int time) => time >= Slot(entity, slot).NextTime;

    public bool IsAnySlotTriggering(int entity)
    {
        foreach (ref readonly var space in this[entity].SkillSpaces.AsSpan())
        {
            if (space.Phase == Phases.Triggering)
                return true;
        }
        return false;
    }

    /// <summary>Forgets what the slot planned and keeps what it counted.</summary>
    public void Reset(int entity, int slot) => Schedule(entity, slot, Phases.Undecided, 0);

    public void ResetAllTriggers(int entity)
    {
        for (var slot = 0; slot < this[entity].SkillSpaces?.Length; slot++)
            Reset(entity, slot);
    }

    public void SetIntValue(int entity, int slot, int value) => Slot(entity, slot).IntVal = value;

    public void SetFloatValue(int entity, int slot, float value) => Slot(entity, slot).FloatVal = value;

    private void Schedule(int entity, int slot, Phases phase, int time)
    {
        ref var space = ref Slot(entity, slot);
        space.Phase = phase;
        space.NextTime = time;
    }

    private ref PersistentSkillSpace Slot(int entity, int slot) => ref this[entity].SkillSpaces![slot];
}
