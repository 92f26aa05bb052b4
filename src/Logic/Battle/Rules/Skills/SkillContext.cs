namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>One skill event in progress: who is involved, and the values that perks change and the raiser reads back.
/// Comes from a pool and returns there when disposed.</summary>
public sealed class SkillContext(SkillContextCache cache, EntityManager manager, ComponentLookup lookup) : IDisposable
{
    public EntityManager Manager { get; } = manager;
    public ComponentLookup Lookup { get; } = lookup;
    public IRunContext RunContext { get; private set; } = null!;
    public SkillEvents SkillEvent { get; private set; }

    public int Source { get; private set; }
    public int Target { get; set; }

    /// <summary>The event's number, in and out: the damage, or the health a dying unit keeps.</summary>
    public int Value { get; set; }

    /// <summary>A second number for the running perk to compute with.</summary>
    public int Value2 { get; set; }

    /// <summary>The skill slot of the running trigger.</summary>
    public int SpaceId { get; set; }

    /// <summary>Asks the raiser to leave out what it was about to do.</summary>
    public bool Interrupting { get; set; }

    /// <summary>The damage comes from a projectile; the source is then its shooter.</summary>
    public bool HitByProjectile { get; set; }

    /// <summary>The one entity to act on, or -1 to act on all <see cref="EffectTargets"/>.</summary>
    public int EffectTarget { get; set; }
    public List<int> EffectTargets { get; } = [];

    /// <summary>The entities to act on: the single effect target, else the list as it stands at each step.</summary>
    public TargetSequence Targets => new(this);

    public int Time => RunContext.TotalTime;
    public CombatSide SourceSide => Lookup.Team[Source];
    public float SourcePosition => Lookup.Position[Source];
    public UnitStats SourceStats => Lookup.Stats[Source];

    /// <summary>The point that far ahead of the source.</summary>
    public float PointAhead(float distance) => Lane.Ahead(SourceSide, SourcePosition, distance);

    internal void Start(SkillEvents skillEvent, int source, int target, IRunContext runContext)
    {
        SkillEvent = skillEvent;
        Source = source;
        Target = target;
        RunContext = runContext;
        Value = 0;
        Interrupting = false;
        HitByProjectile = false;
        EffectTarget = -1;
        EffectTargets.Clear();
    }

    public void Dispose() => cache.ReleaseSkillContext(this);

    public override string ToString() =>
        $"SkillEvent (event={SkillEvent}, source={Lookup.GetDescOfEntity(Source)}, target={Lookup.GetDescOfEntity(Target)}, skill:{SpaceId}";

    public struct TargetSequence(SkillContext context)
    {
        private readonly int single = context.EffectTarget;
        private int index = -1;

        public readonly int Current => single != -1 ? single : context.EffectTargets[index];

        public readonly TargetSequence GetEnumerator() => this;

        public bool MoveNext() => ++index < (single != -1 ? 1 : context.EffectTargets.Count);
    }
}

/// <summary>The battle's pool of skill contexts.</summary>
public sealed class SkillContextCache(EntityManager manager, ComponentLookup lookup)
{
    private readonly Queue<SkillContext> free = new();

    public SkillContext GetSkillContext(SkillEvents skillEvent, int source, int target, IRunContext runContext)
    {
        if (!free.TryDequeue(out var context)) context = new SkillContext(this, manager, lookup);
        context.Start(skillEvent, source, target, runContext);
        return context;
    }

    public void ReleaseSkillContext(SkillContext context) => free.Enqueue(context);
}
