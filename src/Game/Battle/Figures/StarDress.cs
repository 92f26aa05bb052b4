using Ostrel.Engine.Animation.Rigs;

namespace Ostrel.Game.Battle.Figures;

/// <summary>A card shows its stars: with the second it gets a cape and a medal, with each of the next ones finer ones.</summary>
public static class StarDress
{
    private const int MostStars = 5;

    public static void Dress(Visual figure, int stars)
    {
        if (figure.Get<RigRenderer>() is { Rig: { } rig } renderer) renderer.Rig = Find(figure.Stage, rig.Path.Split(' ')[0], stars) ?? rig;
    }

    /// <summary>The drawing of a card at so many stars.</summary>
    public static Rig? Find(Stage stage, string path, int stars)
    {
        var drawings = stage.Painter.Animations;
        return stars < 2 ? drawings.LoadRig(path) : drawings.LoadRig(path, $"star-cape-{Math.Min(stars, MostStars)}", stars < 4 ? "star-medal" : "star-order");
    }
}
