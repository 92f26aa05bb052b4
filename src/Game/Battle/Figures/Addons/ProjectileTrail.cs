using Ostrel.Engine.Graphics.Effects;

namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>What a projectile leaves in the air, as wide as the two points on it are apart.</summary>
public sealed class ProjectileTrail : Addon
{
    private const string TemplatePath = "Prefabs/Battle/Other/ProjectileTrail";

    public Trail Trail { get; set; } = null!;

    /// <summary>False when the projectile has no points for one.</summary>
    public static bool Add(ProjectileVisual projectile)
    {
        if (projectile.Poi(Defs.Poi.Trail) is not { } place || projectile.Poi(Defs.Poi.TrailEnd) is not { } end) return false;
        var made = Root.Instance.Res.LoadTemplate(TemplatePath)!.Make(place.Object, Defs.Poi.Trail).Get<ProjectileTrail>()!;
        var width = Vector2.Distance(place.World.Translation, end.World.Translation);
        (made.Trail.StartWidth, made.Trail.EndWidth) = (2 * width, width);
        made.Visual = projectile;
        projectile.InsertAddon(made);
        return true;
    }
}
