using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Tells how much health was lost, or won: the more of the unit's health it is, the larger.</summary>
public sealed class HealthNumber : EffectPart
{
    private const float SmallSize = 25;
    private const float LargeSize = 40;

    /// <summary>From this share of its health on, a blow is as large as can be.</summary>
    private const float HeavyBlow = 0.4f;

    /// <summary>What the player's own units lose.</summary>
    private static readonly Color OwnLoss = new(1, 0.56f, 0.5f);

    private int amount;

    public Label Number { get; set; } = null!;

    public bool IsGain { get; set; }

    public override void Run()
    {
        amount = 0;
        if (!IsGain) Number.Color = Visual?.FightsFor == CombatSide.Player ? OwnLoss : Color.White;
    }

    public void Add(int lost)
    {
        amount += lost;
        Number.Text = IsGain ? $"+{-amount}" : $"{amount}";
        var weight = Math.Abs(amount) / (HeavyBlow * Math.Max(1, Visual?.MaxHealth ?? 1));
        Number.Size = float.Lerp(SmallSize, LargeSize, MathF.Min(1, weight));
    }
}
