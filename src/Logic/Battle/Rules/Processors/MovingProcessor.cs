namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Moves everything that moves and keeps units on the lane.</summary>
public sealed class MovingProcessor(ComponentLookup lookup) : EntityProcessor(lookup, Filter.CreateFilter(lookup.Moving))
{
    /// <summary>Whatever gets farther from the middle is gone.</summary>
    private const float MapBoundary = 50;

    /// <summary>How near a unit gets to the end it walks toward, and to the one behind it.</summary>
    private const float MarginAhead = 0.02f;
    private const float MarginBehind = 0.01f;

    /// <summary>A unit has left the battlefield and is about to be removed.</summary>
    public event Action<int>? OnUnitOutOfBounds;

    /// <summary>Half the length of the lane.</summary>
    public int UnitBoundary { get; set; }

    protected override void Run(IRunContext context, int entity)
    {
        if (Math.Abs(Lookup.Position[entity]) > MapBoundary)
        {
            if (Lookup.Stats.Has(entity) && Lookup.Health.Has(entity)) OnUnitOutOfBounds?.Invoke(entity);
            context.Manager.DeleteEntity(entity);
            return;
        }
        Lookup.Position[entity] = PositionAfter(entity, context.FrameTime);
        RestrictUnitMovement(entity);
    }

    /// <summary>Where an entity will be after so many milliseconds, if nothing stops it.</summary>
    public float PositionAfter(int entity, int time)
    {
        if (!Lookup.Moving.Has(entity)) return Lookup.Position[entity];
        var (speed, destination) = Lookup.Moving[entity];
        var position = Lookup.Position[entity] + (int)(Lookup.Time[entity].Movement * time) * speed;
        return speed > 0 && position >= destination || speed < 0 && position <= destination ? destination : position;
    }

    /// <summary>Puts a unit that got past an end of the lane back.</summary>
    public void RestrictUnitMovement(int entity)
    {
        if (Lane.Confines(Lookup, entity))
            Lookup.Position[entity] = TrimBattleRange(Lookup.Position[entity], Lookup.Team[entity]);
    }

    /// <summary>The nearest point of the lane at which a unit of the side may stand.</summary>
    public float TrimBattleRange(float position, CombatSide side)
    {
        var isPlayer = side == CombatSide.Player;
        var left = -UnitBoundary + (isPlayer ? MarginBehind : MarginAhead);
        var right = UnitBoundary - (isPlayer ? MarginAhead : MarginBehind);
        return Math.Min(Math.Max(position, left), right);
    }
}
