namespace Ostrel.Game.Battle.Figures.Looks;

/// <summary>Its sprite keeps its colour, whatever happens to those round it.</summary>
public sealed class ColorForcer : Component
{
    private Renderer? renderer;
    private Color color;

    protected override void OnCreated()
    {
        renderer = Get<Renderer>();
        color = renderer?.Color ?? Color.White;
    }

    protected override void OnLateUpdate() => renderer?.Color = color;
}
