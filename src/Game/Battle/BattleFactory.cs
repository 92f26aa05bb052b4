using System.Numerics;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Visuals;
using Ostrel.Game.Visuals.Prototypes;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>Makes the figures that the battle asks for, spreads the units over the lane's height and draws the nearer ones in front.</summary>
public sealed class BattleFactory(Context context) : IBattleFactory
{
    public const int MAX_SORTING_ORDER = 20000;
    public const int UNIT_SORTING_ORDER_INTERVAL = 50;
    public const string UnitPath = "Prefabs/Battle/Units/Prototypes/";
    public const string CharPath = "Prefabs/Battle/Characters/Prototypes/";

    private const string Arrow = "Prefabs/Battle/Projectiles/Prototypes/Arrow";

    private UnitPositionGenerator? positionGenerator;
    private int charIndex;

    private BattleEnv Env => context.BattleEnv;

    /// <summary>In steps of 50, so that the parts of a figure have room between two.</summary>
    public static int Offset01ToSortingOrder(float offset01)
    {
        var order = (int)(MAX_SORTING_ORDER * offset01);
        return order - order % UNIT_SORTING_ORDER_INTERVAL + UNIT_SORTING_ORDER_INTERVAL / 2;
    }

    public IVisualUnit CreateUnit(UnitStats stats, int unitId, CombatSide team)
    {
        var visual = Make<Visual>(Load(UnitPath + stats.Id) ?? Load(UnitPath + "Placeholder")!, stats.Stars, stats.Id);
        (visual.Type, visual.Level) = (Visual.VisType.Unit, stats.Level);

        // Everybody's health can be told at a glance, not only that of the great ones.
        (visual.UseHealthBar, visual.PermanentBar) = (stats.Level > 0, true);
        visual.Get<Animator>()?.SetFloat("AttackTiming", stats.AttackTiming / 1000f);
        positionGenerator ??= new UnitPositionGenerator(new(Env.Offset01ToPosY(0), Env.Offset01ToPosY(1)), new UnitSizes { PlayerUnits = { new("", 1, 1) }, EnemyUnits = { new("", 1, 1) } });
        visual.PositionY = positionGenerator.Generate("", team);
        visual.SortingOrder = Offset01ToSortingOrder(Env.PosYToOffset01(visual.PositionY));
        visual.Init(context);
        visual.Id = unitId;
        return visual;
    }

    public IVisualUnit CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId)
    {
        var (shooter, aim) = ((Visual)attacker, (Visual)target);
        var prototype = shooter.Prototype?.Projectile?.Get<Prototype>() ?? Load(Arrow)!;
        var projectile = Make<ProjectileVisual>(prototype, shooter.Stars, $"{shooter.Object.Name}_{prototype.Id}");
        (projectile.Type, projectile.Id) = (Visual.VisType.Projectile, projectileId);
        projectile.SetTeam(shooter.Side);
        var weapon = (shooter.Poi(Defs.Poi.Attack) ?? shooter.Center()).World.Translation;
        var landing = projectile.ImpactPoi.Length > 0 && aim.Poi(projectile.ImpactPoi) is { } point
            ? point.World.Translation
            : new Vector2(aim.Position, aim.PositionY);
        projectile.SortingOrder = Math.Max(shooter.SortingOrder, aim.SortingOrder) + UNIT_SORTING_ORDER_INTERVAL / 2;
        projectile.Init(context);
        projectile.Init(new Vector2(shooter.Position, weapon.Y), landing, weapon, shooter.PoiDirection(Defs.Poi.Attack) ?? Vector2.UnitX, shooter, aim);
        return projectile;
    }

    public IVisualUnit CreateCharacter(CharacterStats stats, int charId)
    {
        var visual = Make<Visual>(Load(CharPath + stats.Id) ?? Load(CharPath + "OstrelMale")!, stars: 1, stats.Id);
        visual.Type = Visual.VisType.Character;
        visual.PositionY = Env.CharacterY;
        visual.SortingOrder = Offset01ToSortingOrder(Env.PosYToOffset01(visual.PositionY) + charIndex++ * 10);
        visual.Init(context);
        visual.Id = charId;
        return visual;
    }

    private Prototype? Load(string path) => context.ResourceManager.LoadTemplate(path)?.Get<Prototype>();

    private T Make<T>(Prototype prototype, int stars, string name) where T : Visual
    {
        var made = context.ResourceManager.Instantiate(prototype.GetBattleVisual(stars)!, useObjectPool: true);
        made.Name = name;
        var visual = made.Get<T>()!;
        (visual.Prototype, visual.Stars) = (prototype, stars);
        return visual;
    }
}
