/*
 * Stays idle until Fade fixes a starting place and time, then takes its height and alpha from the
 * curves at each update. It destroys its own object once the position curve has run out, even if
 * the alpha curve is longer.
 */
namespace Ostrel.Game.Battle.Figures;

/// <summary>Something won rises from a figure and fades.</summary>
public sealed class DropItem : Component
{
    private Vector3 start;
    /// <summary>
    /// Not a number means that Fade has not been called yet.
    /// </summary>
    private double startTime = double.NaN;

    public SpriteRenderer Picture { get; set; } = null!;

    public Label Caption { get; set; } = null!;

    /// <summary>World units over seconds; its last key is the end.</summary>
    public Curve PositionCurve { get; set; } = new();

    public Curve AlphaCurve { get; set; } = new();

    public void Fade(Visual visual)
    {
        var place = visual.Poi(Defs.Poi.Icon) ?? visual.Poi(Defs.Poi.StatusIcon)!;
        (start, startTime) = (new Vector3(place.World.Translation, 0), Clock.Time);
        Object.Add<SortingOffset>().Offset = visual.SortingOrder + 1;
        // Puts it in place at once instead of waiting for the next update.
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (double.IsNaN(startTime)) return;
        var elapsed = (float)(Clock.Time - startTime);
        Transform.Position = start + new Vector3(0, PositionCurve.At(elapsed), 0);
        Get<Fade>()!.Alpha = AlphaCurve.At(elapsed);
        if (elapsed > PositionCurve.Length) Object.Destroy();
    }
}
