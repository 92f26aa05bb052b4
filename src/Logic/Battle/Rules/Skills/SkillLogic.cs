namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Runs the perks of the units that take part in a skill event.</summary>
public sealed class SkillLogic(SkillContextCache cache)
{
    private readonly BaseLog log = Logging.Get("skills");

    public SkillContextCache Cache { get; } = cache;

    /// <summary>Runs the perks of the source, then those of the target, which the source may just have changed.</summary>
    public void Evaluate(SkillContext context)
    {
        if (context.Source != -1) RunTriggers(context, context.Source, source: true);
        if (context.Target != -1) RunTriggers(context, context.Target, source: false);
    }

    private void RunTriggers(SkillContext context, int entity, bool source)
    {
        if (!context.Lookup.IsUnit(entity)) return;
        var triggers = context.Lookup.Stats[entity].Skills.Triggers(context.SkillEvent);
        if (triggers is null) return;
        try
        {
            foreach (var (slotId, trigger) in triggers)
            {
                if (trigger.Source != source) continue;
                context.SpaceId = slotId;
                trigger.Execute(context);
            }
        }
        catch (Exception error)
        {
            log.Error($"{error} during skill evaluation: {context}");
            throw;
        }
    }
}
