using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Cameras;

/// <summary>Finds the place of the battlefield that the player taps, and the figures that stand there.</summary>
public sealed class BattleEnvPicker(ICamera camera, BattleVisualManager manager, Func<bool> isOverUi)
{
    private readonly List<Visual> touchedVisuals = [];

    /// <summary>Gets every tap on the battlefield, in the world.</summary>
    public Action<Vector2>? BattleFieldTouchAction { get; set; }

    /// <summary>Gets the figures under a tap, when there are any. The list is used again.</summary>
    public Action<List<Visual>>? VisualTouchAction { get; set; }

    /// <summary>Which figures can be picked.</summary>
    public Predicate<Visual> VisualFilter { get; set; } = static _ => true;

    public Action<List<Visual>>? VisualSorter { get; set; }

    public bool Enabled { get; set; } = true;

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        var controls = camera.Main.Stage.Controls;
        if (!Enabled || !controls.PointerWentDown || isOverUi()) return;
        var place = camera.Main.ToWorld(controls.Pointer);
        BattleFieldTouchAction?.Invoke(place);
        if (VisualTouchAction is not null && FindTouchedVisuals(place) is { Count: > 0 } touched) VisualTouchAction(touched);
    }

    /// <summary>Those whose box holds the place. The next call uses the list again.</summary>
    public List<Visual> FindTouchedVisuals(Vector2 worldPosition)
    {
        touchedVisuals.Clear();
        foreach (var visual in manager.VisualEntities)
        {
            if (VisualFilter(visual) && visual.Box().Contains(worldPosition)) touchedVisuals.Add(visual);
        }

        VisualSorter?.Invoke(touchedVisuals);
        return touchedVisuals;
    }
}
