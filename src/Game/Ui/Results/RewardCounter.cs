using System.Globalization;
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle.Figures.Panels;

namespace Ostrel.Game.Ui.Results;

/// <summary>One kind of reward: it is large while it is counted, then goes back into its row.</summary>
public sealed class RewardCounter : UiComponent
{
    private const int MostParticles = 15;
    private const float SizeWhenCounted = 1.5f;
    private const float BumpTime = 0.3f;

    public Label amount = null!;

    /// <summary>What flies to the player's portrait.</summary>
    public CustomParticlePool particles = null!;

    /// <param name="count">How much has come.</param>
    /// <param name="seconds">In how much time it is counted.</param>
    /// <param name="arrived">Called for each little picture that reaches the portrait.</param>
    public void Count(int count, float seconds, Action arrived)
    {
        Object.ActiveSelf = true;
        Transform.LocalScale = new Vector3(SizeWhenCounted, SizeWhenCounted, 1);
        particles.ParticleCount = Math.Min(count, MostParticles);
        particles.OnParticleFinish = arrived;
        particles.Emit(destroyAfterEmit: false);
        amount.Object.Tween(0, count, seconds, value => amount.Text = $"+{((int)value).ToString(CultureInfo.InvariantCulture)}").Ease(Eases.OutCubic);
    }

    public void Bump()
    {
        Transform.LocalScale = new Vector3(SizeWhenCounted * 1.2f, SizeWhenCounted * 1.2f, 1);
        Object.ScaleTo(new Vector3(SizeWhenCounted, SizeWhenCounted, 1), BumpTime).Ease(Eases.OutBack);
    }

    /// <summary>Also when it has not been counted to the end.</summary>
    public void Settle(int count, float seconds)
    {
        Object.ActiveSelf = true;
        Stage.Tweens.Cancel(amount.Object);
        Stage.Tweens.Cancel(Object);
        amount.Text = $"+{count.ToString(CultureInfo.InvariantCulture)}";
        Object.ScaleTo(Vector3.One, seconds).Ease(Eases.OutCubic);
    }

    protected override void OnCreated() => Object.ActiveSelf = false;
}
