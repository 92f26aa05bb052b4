namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>Turns presses into units and effects when their time has come.</summary>
public sealed class CardProcessor(ComponentLookup lookup, IEntityFactory factory)
    : GameProcessor(lookup, Filter.CreateFilter(lookup.Character))
{
    private readonly Queue<ButtonPressed> events = new();

    /// <param name="position">Where an effect is placed; a card without one brings its unit to the character.</param>
    public void AddTrigger(int triggerTime, int entity, CombatSide team, float? position = null) =>
        events.Enqueue(new ButtonPressed(triggerTime, entity, team, position));

    protected override void Run(IRunContext context)
    {
        while (events.TryPeek(out var pressed) && pressed.TriggerTime <= context.TotalTime)
        {
            events.Dequeue();
            Play(pressed);
        }
    }

    private void Play(ButtonPressed pressed)
    {
        var owner = Lookup.GetPlayer(pressed.Team);
        try
        {
            if (pressed.Position is { } position)
            {
                var effect = Lookup.EffectStats[pressed.Entity];
                factory.CreateEffect(pressed.Team, position, effect);
                Lookup.Logic.Events.SkillUsed(owner, effect.Id, position);
            }
            else
            {
                factory.CreateUnit(owner, Lookup.Stats[pressed.Entity]);
            }
        }
        finally
        {
            // Whatever fails on the way, the button must not stay locked.
            Lookup.Logic.GetBattleModel(owner)!.UseUp(pressed.Entity);
        }
    }

    private readonly record struct ButtonPressed(int TriggerTime, int Entity, CombatSide Team, float? Position);
}
