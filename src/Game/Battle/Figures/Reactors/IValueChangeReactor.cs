using Ostrel.Game.Battle.Effects;

namespace Ostrel.Game.Battle.Figures.Reactors;

/// <summary>A part of a figure that changes with its health, given in whole percent.</summary>
public interface IValueChangeReactor
{
    void Init(int value, Visual visual, IEffectManager effectManager);

    void ValueChanged(int value);
}
