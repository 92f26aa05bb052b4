/*
 * Adds up the health changes of one run and writes the total to its label.
 */
using Ostrel.Engine.Graphics;

namespace Ostrel.Game.Visuals.Effects.Parts;

/// <summary>Tells how much health was lost, or won.</summary>
public sealed class HealthNumber : EffectPart
{
    private int amount;

    public Label Number { get; set; } = null!;

    public bool IsGain { get; set; }

    public override void Run() => amount = 0;

    public void Add(int lost)
    {
        amount += lost;
        // Gains come in as negative amounts: -5 and then -3 show "+8".
        Number.Text = IsGain ? $"+{-amount}" : $"{amount}";
    }
}
