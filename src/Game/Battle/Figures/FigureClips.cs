/*
 * Turns what a figure's animator does into sounds and effects. Clip events reach OnClipEvent,
 * while entering or leaving a state starts or ends the effect that the prototype lists for it. No
 * started effect is stored here: start and end each build the same id and find the effect by it.
 * Without a battle nothing is set off.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Figures.Prototypes;

namespace Ostrel.Game.Battle.Figures;

/// <summary>What the clips of a figure set off in a battle: what is heard, and what shines at a moment or for as long as a state lasts.</summary>
internal sealed class FigureClips : Component, IClipEvents
{
    public const string DeathFade = "OnDeathFadeStart";

    private Visual visual = null!;

    private Context? Battle => visual.Context;

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        if (Battle is null) return;
        var sounds = Battle.BattleVis.SoundHandler;
        switch (happening.Name)
        {
            case "OnAttackEvent": sounds.OnAttack(visual); break;
            case "OnImpactEvent": sounds.OnImpact(visual); break;
            case "OnDeath": sounds.OnDeath(visual); break;
            case DeathFade: visual.Vanish(); break;
            case "OnSfxEvent": sounds.Play(happening.Text, visual.Transform.Position); break;
            case "OnStartEffectEvent": StartEffect(happening, clip); break;
            case "OnEndEffectEvent": EndEffect(IdOf(happening, clip)); break;
        }
    }

    protected override void OnCreated()
    {
        visual = Get<Visual>()!;
        var animator = Get<Animator>()!;
        animator.StateEntered += OnStateEntered;
        animator.StateLeft += OnStateLeft;
    }

    private void OnStateEntered(string state)
    {
        if (FindStateEffect(state) is { } shown) Battle?.Effects.StartOn(visual, shown.EffectTemplate, IdOf(shown), shown.TransformName);
    }

    private void OnStateLeft(string state)
    {
        if (FindStateEffect(state) is { } shown) EndEffect(IdOf(shown));
    }

    /// <summary>
    /// Only the first entry for a state counts. Entering and leaving both search here and must find
    /// the same entry, or the effect would not be ended. Without a prototype the count is null, the
    /// comparison is false and the loop does not run.
    /// </summary>
    private StateEffect? FindStateEffect(string state)
    {
        var effects = visual.Prototype?.StateEffects;
        for (var i = 0; i < effects?.Count; i++)
        {
            if (effects[i].State == state) return effects[i];
        }

        return null;
    }

    /// <summary>"template" at the point "text"; "number" is 1 to leave it in the world, -1 to let it decide; "value" is its size.</summary>
    private void StartEffect(ClipEvent happening, AnimationClip clip)
    {
        // OnClipEvent has already returned if there is no battle. A template that cannot be loaded
        // starts nothing.
        if (Battle!.ResourceManager.LoadTemplate(happening.Template) is not { } template) return;
        bool? worldSpace = happening.Number < 0 ? null : happening.Number > 0;
        // A size of 0 is taken as 1, so an event that leaves it at zero still shows its effect at
        // normal size.
        Battle.Effects.StartOn(visual, template, IdOf(happening, clip), happening.Text, worldSpace, happening.Value == 0 ? 1 : happening.Value);
    }

    private void EndEffect(string id)
    {
        if (Battle?.Effects.GetEffect(id) is { } effect) Battle.Effects.Cancel(effect);
    }

    /// <summary>
    /// An end event must come from a clip of the same name and carry the same template as its
    /// start. Clip "Run" with template "Dust" on object 7 gives "Run Dust 7"; the object's number
    /// keeps the effects of different figures apart.
    /// </summary>
    private string IdOf(ClipEvent happening, AnimationClip clip) => $"{clip.Name} {happening.Template} {Object.Number}";

    private string IdOf(StateEffect shown) => $"{shown.State} {shown.EffectTemplate.Name} {Object.Number}";
}
