namespace Ostrel.Logic.Battle.Engine;

/// <summary>Remembers the latest dead units of each side, for skills that bring one back.</summary>
public sealed class DeathRecorder(int capacity)
{
    private readonly Queue<UnitStats>[] deathQueues =
        [.. Enum.GetValues<CombatSide>().Select(_ => new Queue<UnitStats>(capacity))];

    /// <summary>Units made by other units have no soul.</summary>
    public void AddSoul(CombatSide side, UnitStats soul)
    {
        if (soul.Spawn)
            return;
        var queue = deathQueues[(int)side];
        if (queue.Count == capacity)
            queue.Dequeue();
        queue.Enqueue(soul);
    }

    public bool IsSoulAvailable(CombatSide side) => deathQueues[(int)side].Count > 0;

    /// <summary>The oldest soul still remembered; fails when there is none.</summary>
    public UnitStats RemoveSoul(CombatSide side) => deathQueues[(int)side].Dequeue();
}
