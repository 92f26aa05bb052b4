using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Effects;

namespace Ostrel.Game.Battle.Figures.Reactors;

/// <summary>Pieces fly off a figure as its health falls.</summary>
public sealed class DestructionComponent : Component, IValueChangeReactor
{
    private int lastValue;
    private Visual visual = null!;
    private IEffectManager effectManager = null!;

    public List<DamageStage> DamageStages { get; set; } = [];

    public void Init(int value, Visual visual, IEffectManager effectManager) =>
        (lastValue, this.visual, this.effectManager) = (int.MaxValue, visual, effectManager);

    /// <summary>Plays the first stage that was passed on the way down; healed, it can be passed again.</summary>
    public void ValueChanged(int value)
    {
        var passed = DamageStages.Find(stage => stage.Value < lastValue && stage.Value >= value);
        lastValue = value;
        if (passed is not null) effectManager.StartOn(visual, passed.Effect);
    }

    /// <param name="Value">Health in whole percent.</param>
    /// <param name="Effect">What is seen as it is reached.</param>
    public sealed record DamageStage(int Value, Template Effect);
}
