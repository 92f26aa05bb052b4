namespace Ostrel.Game.Battle.Figures.Panels;

/// <summary>Lets a light sweep over the picture of its object, also while the game stands still.</summary>
public sealed class UIShineEffect : Component
{
    /// <summary>A little beyond the far corner.</summary>
    private const float End = 1.1f;

    private readonly Material material = Material.Find("Shine")!.Copy();
    private SceneTask? shineRoutine;

    /// <summary>For ever.</summary>
    public bool Loop { get; set; } = true;

    /// <summary>Sweeps a second; 0: none.</summary>
    public float ShineSpeed { get; set; } = 1;

    /// <summary>Seconds before each sweep.</summary>
    public float ShineWaitTime { get; set; } = 0.5f;

    /// <summary>How many there are when it does not loop.</summary>
    public int ShineRepeats { get; set; } = 1;

    /// <summary>Slow at both ends.</summary>
    public static float ShineCurve(float progress) => progress * progress * progress * (progress * (6 * progress - 15) + 10);

    public void StartShine(float delay)
    {
        StopShine();
        if (ShineSpeed <= 0 || (!Loop && ShineRepeats <= 0)) return;
        Get<Image>()!.Material = material;
        shineRoutine = StartTask(Shine(delay));
    }

    public void StopShine()
    {
        shineRoutine?.Stop();
        shineRoutine = null;
        material["_ShineLocation"] = -1;
    }

    protected override void OnEnabled() => StartShine(0);

    protected override void OnDisabled() => StopShine();

    private IEnumerator<Wait> Shine(float delay)
    {
        yield return Wait.RealSeconds(delay);
        for (var i = 0; Loop || i < ShineRepeats; i++)
        {
            yield return Wait.RealSeconds(ShineWaitTime);
            for (var start = Clock.UnscaledTime; (float)(Clock.UnscaledTime - start) * ShineSpeed is < 1 and var way;)
            {
                material["_ShineLocation"] = ShineCurve(way) * End;
                yield return Wait.NextFrame;
            }

            material["_ShineLocation"] = -1;
        }
    }
}
