/*
 * Writes whole energy and its maximum into two labels, and only when one of them has changed: 3.2
 * and 3.9 both read 3.
 */
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>Somebody's energy in numbers: what he has, and how much he can have.</summary>
public sealed class EnergyBarController : UiComponent
{
    private IRechargeableValue? energy;
    /// <summary>
    /// Starts at a pair unlike ordinary energy, so the first update fills the labels.
    /// </summary>
    private (int Value, int Max) shown = (-1, -1);

    public Label lblActualEnergy = null!;
    public Label lblMaxEnergy = null!;

    public void Init(IRechargeableValue energy) => this.energy = energy;

    protected override void OnUpdate()
    {
        if (energy is null || shown == ((int)energy.Value, energy.MaxValue)) return;
        shown = ((int)energy.Value, energy.MaxValue);
        (lblActualEnergy.Text, lblMaxEnergy.Text) = ($"{shown.Value}", $"/ {shown.Max}");
    }
}
