/*
 * Scales the object to nothing at the start and grows it back StartDelay seconds after the battle
 * has loaded, or after the start where no session is found. From then on GrowUp and BumpDown call
 * each other in turn, as long as LoopBumpDelay is above 0.
 */
using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>Grows out of the ground once the battle has been loaded, and bobs now and then.</summary>
public sealed class MushroomBumpEffect : Component
{
    private const float BumpDepth = 0.3f;
    private const float BumpDuration = 0.1f;

    private Vector3 originalScale;

    public float StartDelay { get; set; } = 3;

    /// <summary>Seconds between two bobs; 0: it never does.</summary>
    public float LoopBumpDelay { get; set; } = 8;

    public float GrowUpDuration { get; set; } = 0.7f;

    public Ease TweenType { get; set; } = Eases.OutBack;

    protected override void OnStart()
    {
        // Read before the scale is zeroed, since the later tweens aim at it.
        originalScale = Transform.LocalScale;
        Transform.LocalScale = Vector3.Zero;
        if (Stage.Find<BattleSession>() is { } session) session.LoadFinishAction += () => After(StartDelay, GrowUp);
        else After(StartDelay, GrowUp);
    }

    private void GrowUp() => Object.ScaleTo(originalScale with { Z = 1 }, GrowUpDuration).Ease(TweenType).Then(() =>
    {
        if (LoopBumpDelay > 0) After(LoopBumpDelay, BumpDown);
    });

    /// <summary>
    /// Y loses a fixed amount, not a share: 1 goes to 0.7, 2 to 1.7.
    /// </summary>
    private void BumpDown() => Object.ScaleTo(new Vector3(originalScale.X, originalScale.Y - BumpDepth, 1), BumpDuration).Then(GrowUp);
}
