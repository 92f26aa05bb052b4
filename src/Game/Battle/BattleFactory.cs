/*
 * Builds units, characters and projectiles from prototypes in the battle's cache, initialises them
 * with the context and sets their id last. Units get their height from a generator that this
 * factory keeps, or from their own overrider, while characters stand at one fixed height. For
 * both, the sorting order is worked out from the height, so the height has to be set first.
 * Projectiles take theirs from the two figures they fly between, in Aim.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Placement;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>Makes the figures that the battle asks for, spreads the units over the lane's height and draws the nearer ones in front.</summary>
public sealed class BattleFactory(Context context) : IBattleFactory
{
    public const int MAX_SORTING_ORDER = 20000;
    public const int UNIT_SORTING_ORDER_INTERVAL = 50;

    /// <summary>The order of what is seen before every unit.</summary>
    public const int BeforeUnits = MAX_SORTING_ORDER + UNIT_SORTING_ORDER_INTERVAL;

    private UnitPositionGenerator? positionGenerator;
    private int charIndex;

    private BattleEnv Env => context.BattleEnv;

    private KXBattleCache Cache => context.BattleVis.BattleCache;

    /// <summary>In steps of 50, so that the parts of a figure have room between two.</summary>
    public static int Offset01ToSortingOrder(float offset01)
    {
        // The remainder is cut off and half a step added, so that a figure stands in the middle of
        // its step: 0.123 gives 2460, then 2450, then 2475. An offset of 1 gives 20025, still
        // below BeforeUnits at 20050.
        var order = (int)(MAX_SORTING_ORDER * offset01);
        return order - order % UNIT_SORTING_ORDER_INTERVAL + UNIT_SORTING_ORDER_INTERVAL / 2;
    }

    public IVisualUnit CreateUnit(UnitStats stats, int unitId, CombatSide team)
    {
        var visual = Cache.Make<Visual>(Cache.FindUnit(stats.Id), stats.Stars, stats.Id);
        (visual.Type, visual.Level) = (Visual.VisType.Unit, stats.Level);
        (visual.UseHealthBar, visual.PermanentBar) = (stats.Level > 0, stats.HPBar);
        visual.Get<Animator>()?.SetFloat("AttackTiming", stats.AttackTiming / 1000f);
        // Made for the first unit and kept for later ones, with the heights at offsets 0 and 1 as
        // its range.
        positionGenerator ??= new UnitPositionGenerator(new(Env.Offset01ToPosY(0), Env.Offset01ToPosY(1)), Cache.UnitSizes);
        visual.PositionY = visual.Get<PathPositionOverrider>() is { } own ? Env.Offset01ToPosY(own.Get()) : positionGenerator.Generate(stats.Id, team);
        visual.SortingOrder = Offset01ToSortingOrder(Env.PosYToOffset01(visual.PositionY));
        visual.SetPath(Env);
        visual.Init(context);
        visual.Id = unitId;
        return visual;
    }

    public IVisualUnit CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId)
    {
        var shooter = (Visual)attacker;
        var prototype = Cache.FindProjectile(shooter.Prototype);
        var projectile = Cache.Make<ProjectileVisual>(prototype, shooter.Stars, $"{shooter.Object.Name}_{prototype.Id}");
        Aim(projectile, shooter, (Visual)target);
        projectile.Id = projectileId;
        return projectile;
    }

    /// <summary>Puts something that is shot on its way.</summary>
    public void Aim(ProjectileVisual projectile, Visual shooter, Visual target)
    {
        projectile.Type = Visual.VisType.Projectile;
        projectile.SetTeam(shooter.Side);
        // A figure without a pair of attack points shoots from its single one, or else from its
        // centre, and then straight along the x axis.
        var (weapon, way) = shooter.PoiPair(Defs.Poi.Attack) ?? ((shooter.Poi(Defs.Poi.Attack) ?? shooter.Center()).World.Translation, Vector2.UnitX);
        var landing = ((projectile.ImpactPoi.Length > 0 ? target.Poi(projectile.ImpactPoi) : null) ?? target.Transform).World.Translation;
        // Orders of units lie in the middle of a step, so half a step more falls between the
        // nearer figure and the next: 2475 and 10025 give 10050, in front of both but behind a
        // unit at 10075.
        projectile.SortingOrder = Math.Max(shooter.SortingOrder, target.SortingOrder) + UNIT_SORTING_ORDER_INTERVAL / 2;
        projectile.Init(context);
        projectile.Init(weapon, landing, way, shooter, target);
    }

    /// <summary>Lets something that was won rise from a figure.</summary>
    public DropItem CreateDropItem(Visual visual, Sprite? icon = null)
    {
        var item = context.ResourceManager.LoadTemplate(Paths.DropItemPath)!.Make().Get<DropItem>()!;
        if (icon is not null) item.Picture.Sprite = icon;
        item.Fade(visual);
        return item;
    }

    public IVisualUnit CreateCharacter(CharacterStats stats, int charId)
    {
        var visual = Cache.Make<Visual>(Cache.FindCharacter(stats.Id), stars: 1, stats.Id);
        visual.Type = Visual.VisType.Character;
        visual.PositionY = Env.CharacterY;
        visual.SortingOrder = Offset01ToSortingOrder(Env.PosYToOffset01(visual.PositionY) + charIndex++ * 10);
        visual.SetPath(Env);
        // The prototype's id also names the rig to load; a figure without the container is passed
        // over.
        visual.Get<CustomVisualDataContainer>()?.SetCustomisations(stats.SpriteOptions, visual.Prototype!.Id);
        visual.Init(context);
        visual.OnVisualDamaged += Env.CutScenes.OnOstrelDestroyed;
        visual.Id = charId;
        return visual;
    }
}
