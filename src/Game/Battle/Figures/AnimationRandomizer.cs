using Ostrel.Engine.Animation;

namespace Ostrel.Game.Battle.Figures;

/// <summary>Gives a decoration its own start and a speed that changes now and then, so that copies never move in step.</summary>
public sealed class AnimationRandomizer : Component
{
    private Animator? animator;
    private float elapsedTime;

    /// <summary>The object that moves.</summary>
    public SceneObject Randomized { get; set; } = null!;

    /// <summary>Seconds between two speeds.</summary>
    public float Interval { get; set; } = 5;

    /// <summary>The share of the speed that is random, 0 to 1.</summary>
    public float Variation { get; set; }

    /// <summary>The speed's fixed part.</summary>
    public float SpeedUp { get; set; } = 1;

    public float GetSpeed() => Random.Shared.NextSingle() * Variation + (1 - Variation) * SpeedUp;

    public void SetAnimationSpeed(float speed)
    {
        if (animator.Alive()) animator.Speed = speed;
    }

    public void PlayFromPosition(float normalizedTime)
    {
        if (animator.Alive()) animator.Play(animator.State, normalizedTime);
    }

    protected override void OnStart()
    {
        animator = Randomized.Get<Animator>();
        SetAnimationSpeed(GetSpeed());
        PlayFromPosition(Random.Shared.NextSingle());
    }

    protected override void OnUpdate()
    {
        elapsedTime += Clock.Delta;
        if (elapsedTime <= Interval) return;
        elapsedTime = 0;
        SetAnimationSpeed(GetSpeed());
    }
}
