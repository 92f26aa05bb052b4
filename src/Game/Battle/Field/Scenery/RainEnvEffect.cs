/*
 * Run sets up both particle systems by Type and starts them, Stop halts them, and in between
 * OnUpdate keeps the object at the camera's X. A new Type takes effect only with the next Run.
 */
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Game.Battle.Cameras;

namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>Rain, or snow, that falls wherever the camera is.</summary>
public sealed class RainEnvEffect : EnvEffect
{
    private BattleEnv env = null!;
    private bool isRunning;

    public ParticleSystem rainPS = null!;
    public ParticleSystem dropPS = null!;

    public enum RainType
    {
        Light = 0,
        Normal = 1,
        Strong = 2,
    }

    public override string Id { get; set; } = "RainEnvEffect";

    public RainType Type { get; set; }

    protected override bool IsEffectRunning => isRunning;

    /// <summary>
    /// Any value but Light and Normal gets the strongest rain. The rates are whole numbers, so
    /// light rain gives dropPS 50 / 4 = 12.
    /// </summary>
    public override void Run()
    {
        // Drops a second, and how far they slant.
        var (rate, slant) = Type switch
        {
            RainType.Light => (50, 3),
            RainType.Normal => (120, 8),
            _ => (200, 12),
        };
        (rainPS.Rate, dropPS.Rate) = (rate, rate / 4);
        rainPS.StartRotation = -slant;
        foreach (ref var drop in rainPS.Particles) drop.Velocity = new(slant, 0);
        rainPS.Play();
        dropPS.Play();
        isRunning = true;
    }

    public override bool Stop()
    {
        isRunning = false;
        rainPS.Stop();
        dropPS.Stop();
        return true;
    }

    protected override void OnCreated() => env = Object.InParents<BattleEnv>()!;

    protected override void OnUpdate()
    {
        // Only X follows the camera; without a camera the object stays where it is.
        if (isRunning && env?.BattleCamera is ICamera camera) Transform.SetPositionX(camera.Position.X);
    }
}
