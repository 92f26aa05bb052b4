namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Ends one status where its time is up.</summary>
public sealed class DurationStatusEffectProcessor(ComponentLookup lookup, UnitStatuses status)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.StatusManager.GetList(status)!))
{
    private const int MindControlPause = 50;

    /// <summary>The statuses that run out, in the order in which they do within a pass. Stealth never does.</summary>
    public static readonly IReadOnlyList<UnitStatuses> TimedStatuses =
    [
        UnitStatuses.Slow, UnitStatuses.Fear, UnitStatuses.Berserk, UnitStatuses.Enraged, UnitStatuses.Dazed,
        UnitStatuses.Haste, UnitStatuses.Invulnerable, UnitStatuses.Unstoppable, UnitStatuses.Poison,
        UnitStatuses.PoisonImmunity, UnitStatuses.Chicken, UnitStatuses.Zombie, UnitStatuses.MindControl,
        UnitStatuses.MindControlImmunity, UnitStatuses.Frozen, UnitStatuses.Decay,
    ];

    private readonly StatusComponentList list = lookup.StatusManager.GetList(status)!;

    protected override void Run(IRunContext context, int entity)
    {
        if (!list[entity].Aura && context.TotalTime >= list[entity].Duration)
            Lookup.StatusManager.RemoveStatus(entity, status);
    }

    /// <summary>Lets the statuses that speed a unit up, slow it down or turn it around do so while they last.</summary>
    public static void LinkTimedStatusesWithTime(ComponentLookup lookup)
    {
        var time = lookup.Time;
        Link(lookup.StatusBerserk, sign => entity => time.IncreaseAllBy(entity, sign * lookup.StatusBerserk.Factor));
        Link(lookup.StatusSlow, sign => entity => time.DecreaseAllBy(entity, sign * lookup.StatusSlow.Factor));
        Link(lookup.StatusHaste, sign => entity => time.IncreaseMovementBy(entity, sign * lookup.StatusHaste.Factor));
        Link(lookup.StatusFear, sign => entity =>
            time.IncreaseMovementBy(entity, sign * lookup.GlobalParams.FearMovementCoef));
        lookup.StatusMindControl.OnAdded += entity => ChangeSides(lookup, entity, MindControlPause);
        lookup.StatusMindControl.OnRemoved += entity => ChangeSides(lookup, entity, 0);
    }

    /// <param name="change">The change for a sign: 1 when the status begins, -1 when it ends.</param>
    private static void Link(StatusComponentList list, Func<int, Action<int>> change)
    {
        list.OnAdded += change(1);
        list.OnRemoved += change(-1);
    }

    private static void ChangeSides(ComponentLookup lookup, int entity, int pause)
    {
        lookup.StatusManager.Disable(entity, pause);
        lookup.Team[entity] = Tools.FlipSide(lookup.Team[entity]);
    }
}
