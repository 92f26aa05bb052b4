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
        Lookup.Position[entity] = Walk(entity, Lookup.Moving[entity], context.FrameTime);
        RestrictUnitMovement(entity);
    }

    /// <summary>How far a unit gets within so many milliseconds if nothing stops it. One that stands sets off as soon as it may.</summary>
    public float FarthestAfter(int unit, int time)
    {
        if (Lookup.Moving.Has(unit)) return Walk(unit, Lookup.Moving[unit], time);
        var wait = (Lookup.Cooldown.Has(unit) ? Lookup.Cooldown[unit] : 0) + (Lookup.Attacking.Has(unit) ? Lookup.Attacking[unit] : 0);
        return Walk(unit, Lane.Forward(Lookup.Team[unit], Lookup.Stats[unit].Speed), Math.Max(0, time - wait));
    }

    /// <summary>Puts a unit that got past an end of the lane back.</summary>
    public void RestrictUnitMovement(int entity)
    {
        if (Lane.Confines(Lookup, entity))
            Lookup.Position[entity] = TrimBattleRange(Lookup.Position[entity], Lookup.Team[entity]);
    }

    private float Walk(int entity, MovingComponentList.Movement movement, int time)
    {
        var (speed, destination) = movement;
        var position = Lookup.Position[entity] + (int)(Lookup.Time[entity].Movement * time) * speed;
        return speed > 0 && position >= destination || speed < 0 && position <= destination ? destination : position;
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
