using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Prototypes;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>
/// Makes everything that a battle will show before it begins, so that nothing is read or built while it runs: the figures
/// of both sides with all that they can summon, what they shoot, their leaders and the pictures of the effects.
/// </summary>
public sealed class KXBattleCache(Context context)
{
    private const string Placeholder = "Placeholder";

    private readonly HashSet<string> known = [];
    private readonly HashSet<string> pooled = [];

    public UnitSizes UnitSizes { get; } = new();

    private IBattleSession Session => context.BattleSession;

    /// <summary>How many of each unit are made beforehand, and how many are kept; the rest are made and thrown away.</summary>
    private (int Initial, int Most) Units => Defs.LessUnitsMissionIds.Contains(Session.BattleParams.MissionId) ? (1, 10) : Projectiles;

    private static (int Initial, int Most) Projectiles => (2, 40);

    /// <summary>One kind in each frame, with progress from 45 to 70.</summary>
    public IEnumerator<Wait> Pool()
    {
        var objects = context.ResourceManager.ObjectPool;
        objects.PoolTransform ??= new SceneObject(objects.Stage, "ObjectPool", objects.Object).Transform;
        AskForPictures();
        ReadEffects("Prefabs/Battle/Effects");
        ReadEffects("Prefabs/Battle/ConSkills");
        yield return Wait.NextFrame;

        // On a battlefield that is only looked at nobody fights.
        var (player, enemy) = (Session.BattleConfig.Player, Session.BattleConfig.Enemy);
        if (player is null || enemy is null) yield break;
        List<(UnitStats Unit, List<UnitSizes.UnitSurface> Sizes)> units = [];
        Collect(player.Team, UnitSizes.PlayerUnits, units);
        Collect(enemy.Team, UnitSizes.EnemyUnits, units);
        var step = Math.Max(1, 12 / Math.Max(1, units.Count));
        var progress = 45;
        foreach (var (unit, sizes) in units)
        {
            PoolUnit(unit, sizes);
            progress += step;
            Session.LoadStepAction?.Invoke(Math.Min(progress, 57));
            yield return Wait.NextFrame;
        }

        UnitSizes.Sort();
        Session.LoadStepAction?.Invoke(60);
        foreach (var leader in (ReadOnlySpan<CharacterStats>)[player.Stats, enemy.Stats]) PoolLook(FindCharacter(leader.Id), 1, (1, 1));
        Session.LoadStepAction?.Invoke(63);
        yield return Wait.NextFrame;
        Session.LoadStepAction?.Invoke(70);
    }

    /// <summary>The prototype of a unit, or one that stands in for what is missing.</summary>
    public Prototype FindUnit(string id) => Find(Paths.UnitPrototypeDir, id, Placeholder);

    public Prototype FindCharacter(string id) => Find(Paths.CharacterPrototypeDir, id, "OstrelMale");

    public Prototype FindProjectile(Prototype? shooter) =>
        shooter?.Projectile?.Get<Prototype>() ?? Find("Prefabs/Battle/Projectiles/Prototypes/", "Arrow", "Arrow");

    /// <summary>A figure of a prototype, from the pool if there is one.</summary>
    public T Make<T>(Prototype prototype, int stars, string name) where T : Visual
    {
        var made = context.ResourceManager.Instantiate(LookOf(prototype, stars), useObjectPool: true);
        made.Name = name;
        var visual = made.Get<T>()!;
        (visual.Prototype, visual.Stars) = (prototype, stars);
        return visual;
    }

    /// <summary>Keeps copies of a template for the rest of the battle.</summary>
    public void Keep(Template template, int initial, int most)
    {
        context.ResourceManager.ObjectPool.CreatePool(template, initial, most);
        pooled.Add(template.Name);
    }

    /// <summary>The battle is over; nothing of it is kept but the templates.</summary>
    public void Release()
    {
        foreach (var name in pooled) context.ResourceManager.ObjectPool.Release(name);
        pooled.Clear();
    }

    /// <summary>The unit itself and all that it and its summoned ones can summon, each once.</summary>
    private static void Collect(IEnumerable<UnitStats> units, List<UnitSizes.UnitSurface> sizes, List<(UnitStats, List<UnitSizes.UnitSurface>)> found)
    {
        foreach (var unit in units)
        {
            if (unit.EffectOnly || found.Exists(entry => entry.Item1.Id == unit.Id && entry.Item2 == sizes)) continue;
            found.Add((unit, sizes));
            Collect(unit.SummonableUnits, sizes, found);
        }
    }

    private void PoolUnit(UnitStats unit, List<UnitSizes.UnitSurface> sizes)
    {
        var prototype = FindUnit(unit.Id);
        var look = PoolLook(prototype, unit.Stars, Units);
        if (look.Get<Visual>() is { } visual)
        {
            var scale = look.Original.Transform.LocalScale;
            sizes.Add(new(unit.Id, visual.BoxDef.X * scale.X, visual.BoxDef.Y * scale.Y));
            if (look.Get<RigRenderer>()?.Rig is { } rig) StarDress.Find(context.ResourceManager.ObjectPool.Stage, rig.Path, unit.Stars);
        }

        if (unit.Ranged) PoolLook(FindProjectile(prototype), unit.Stars, Projectiles);
        if (unit.BuilderRange > 0) PoolLook(FindUnit("Builder"), 1, (2, 4));
    }

    /// <summary>A prototype without any is seen as the one that stands in for what is missing.</summary>
    private Template LookOf(Prototype prototype, int stars) => prototype.GetBattleVisual(stars) ?? FindUnit(Placeholder).GetBattleVisual(1)!;

    private Template PoolLook(Prototype prototype, int stars, (int Initial, int Most) counts)
    {
        var look = LookOf(prototype, stars);
        if (!known.Add(look.Path)) return look;
        Keep(look, counts.Initial, counts.Most);
        foreach (var sound in prototype.Sounds) sound.Prepare();
        return look;
    }

    private Prototype Find(string folder, string id, string otherwise) =>
        (context.ResourceManager.LoadTemplate(folder + id) ?? context.ResourceManager.LoadTemplate(folder + otherwise))!.Get<Prototype>()!;

    /// <summary>Anything may happen in a battle, and few effects are large.</summary>
    private void ReadEffects(string folder)
    {
        var resources = context.ResourceManager;
        foreach (var file in resources.ObjectPool.Stage.Painter.Content.List(folder, ".xml")) resources.LoadTemplate(file[..^".xml".Length])?.Get<BaseEffect>()?.Sfx?.Prepare();
    }

    /// <summary>What flashes for a moment must be there at once.</summary>
    private void AskForPictures()
    {
        var painter = context.ResourceManager.ObjectPool.Stage.Painter;
        foreach (var file in painter.Content.List("Sprites/Battle", ".svg"))
        {
            if (!file.StartsWith(Paths.EnvVisualDir, StringComparison.OrdinalIgnoreCase)) painter.Sprites.Load(file[..^".svg".Length])?.Prepare();
        }
    }
}
