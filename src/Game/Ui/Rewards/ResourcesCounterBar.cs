using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>How many coins or gems or how much experience the player has.</summary>
public sealed class ResourcesCounterBar : UiComponent
{
    private const float CountTime = 0.6f;

    /// <summary>Its round ends need some room.</summary>
    private const float SmallestFill = 0.14f;

    public Label counter = null!;

    /// <summary>Spans the part of its parent that is filled, where there is something to fill.</summary>
    public RectTransform fill = null!;

    /// <summary>One picture each, named like what it stands for.</summary>
    public List<SceneObject> ResImages { get; set; } = [];

    /// <param name="count">What there is.</param>
    /// <param name="countNeeded">For the next level; 0 without one.</param>
    /// <param name="resourceType">Which picture is shown.</param>
    public void SetValues(int count, int countNeeded, string resourceType)
    {
        Stage.Tweens.Cancel(Object);
        Show(count, countNeeded);
        foreach (var image in ResImages) image.ActiveSelf = image.Name == resourceType;
    }

    /// <summary>Counts from what there was to what there is now.</summary>
    public void CountUp(ResourceData reward, float delay)
    {
        SetValues(reward.CurrentCount, reward.CountNeeded, reward.Name);
        Object.Tween(reward.CurrentCount, reward.NewCount, CountTime, value => Show((int)MathF.Round(value), reward.CountNeeded)).Ease(Eases.OutCubic).Delay(delay)
            .Then(() => Show(reward.NewCount, reward.CountNeeded));
    }

    private void Show(int count, int countNeeded)
    {
        counter.Text = countNeeded > 0 ? $"{TextUtils.GetNumberWithSpacing(count)} / {TextUtils.GetNumberWithSpacing(countNeeded)}" : TextUtils.GetNumberWithSpacing(count);
        fill.Object.ActiveSelf = countNeeded > 0 && count > 0;
        if (countNeeded > 0) fill.AnchorMax = fill.AnchorMax with { X = Math.Clamp((float)count / countNeeded, SmallestFill, 1) };
    }
}
