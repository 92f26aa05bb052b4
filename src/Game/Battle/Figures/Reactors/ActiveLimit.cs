using Ostrel.Game.Battle.Effects;

namespace Ostrel.Game.Battle.Figures.Reactors;

/// <summary>Its object is there only between two healths, both included.</summary>
public sealed class ActiveLimit : Component
{
    public int From { get; set; }

    public int To { get; set; } = 100;

    public void Actualize(int value) => Object.ActiveSelf = From <= value && value <= To;
}

/// <summary>Switches everything with an <see cref="ActiveLimit"/> below it, from the first change on.</summary>
public sealed class ActiveLimitRoot : Component, IValueChangeReactor
{
    private List<ActiveLimit> limits = [];

    public int Value { get; private set; }

    public void Init(int value, Visual visual, IEffectManager effectManager)
    {
        Value = value;
        limits = Object.AllInChildren<ActiveLimit>(includeInactive: true);
    }

    public void ValueChanged(int value)
    {
        foreach (var limit in limits) limit.Actualize(value);
        Value = value;
    }
}
