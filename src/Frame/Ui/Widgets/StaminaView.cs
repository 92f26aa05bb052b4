using Ostrel.Engine.Graphics;
using Ostrel.Frame.Core;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>How many tries are left, when the next one comes, and a button that brings them at once.</summary>
public sealed class StaminaView : BehaviourBase
{
    public Label replenishTime = null!;
    public Label staminaText = null!;
    public Label maxStaminaText = null!;
    public CButton refillButton = null!;

    public event Action? OnStaminaRefill;

    public void SetStamina(int stamina) => staminaText.Text = $"{stamina}";

    public void SetMaxStamina(int stamina) => maxStaminaText.Text = $"{stamina}";

    public void SetReplenishTimeActive(bool active) => replenishTime.Enabled = active;

    /// <summary>Shown in minutes, the last one to its end.</summary>
    public void SetReplenishTime(float seconds)
    {
        var minutes = Math.Ceiling(Math.Round(seconds, 3) / 60);
        replenishTime.Text = $"<color=white><size=20>{Root.Instance.Text.GetText("STR_REFILL_IN")}: </size></color> {minutes} {TimeUtils.MAbbr}";
    }

    public void SetRefillButtonActive(bool active)
    {
        refillButton.Enabled = active;
        refillButton.SetGrayscale(active ? null : Root.Instance.UiManager.Resources.GetSharedMaterial("UiGrayscale"));
    }

    protected override void OnCreated() => refillButton.Clicked += () => OnStaminaRefill?.Invoke();
}
