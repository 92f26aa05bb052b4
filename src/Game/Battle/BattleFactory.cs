using System.Numerics;
using Ostrel.Engine;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Visuals;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>Makes the figures that the battle asks for, spreads the units over the lane's height and draws the nearer ones in front.</summary>
public sealed class BattleFactory(Context context) : IBattleFactory
{
    private const int MAX_SORTING_ORDER = 20000;
    private const int UNIT_SORTING_ORDER_INTERVAL = 50;

    private UnitPositionGenerator? positionGenerator;
    private int charIndex;

    private BattleEnv Env => context.BattleEnv;

    private Stage Stage => Env.Stage;

    /// <summary>In steps of 50, so that the parts of a figure have room between two.</summary>
    public static int Offset01ToSortingOrder(float offset01)
    {
        var order = (int)(MAX_SORTING_ORDER * offset01);
        return order - order % UNIT_SORTING_ORDER_INTERVAL + UNIT_SORTING_ORDER_INTERVAL / 2;
    }

    public IVisualUnit CreateUnit(UnitStats stats, int unitId, CombatSide team)
    {
        var rig = stats switch
        {
            { Ranged: true } => stats.Id.Contains("irate", StringComparison.Ordinal) ? "pirate" : "archer",
            { UnitType: UnitTypes.Tank } => stats.Id.StartsWith("Knight", StringComparison.Ordinal) ? "knight" : "orc",
            { UnitType: UnitTypes.Wildcard } => "robot",
            _ => unitId % 2 == 0 ? "dwarf" : "villager",
        };
        var visual = Make(rig, stats.Id, unitId, 0.40f);
        visual.Get<Animator>()!.SetFloat("AttackTiming", stats.AttackTiming / 1000f);
        positionGenerator ??= new UnitPositionGenerator(new(Env.Offset01ToPosY(0), Env.Offset01ToPosY(1)), new UnitSizes { PlayerUnits = { new("", 1, 1) }, EnemyUnits = { new("", 1, 1) } });
        visual.PositionY = positionGenerator.Generate("", team);
        SetSortingOrder(visual, Env.PosYToOffset01(visual.PositionY));
        return visual;
    }

    public IVisualUnit CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId)
    {
        var thing = new SceneObject(Stage, "Projectile");
        thing.Add(new Dot { SortingOrder = MAX_SORTING_ORDER + 100 });
        var visual = thing.Add<Visual>();
        (visual.Id, visual.Type) = (projectileId, Visual.VisType.Projectile);
        visual.PositionY = ((Visual)attacker).PositionY + 0.4f;
        return visual;
    }

    public IVisualUnit CreateCharacter(CharacterStats stats, int charId)
    {
        var visual = Make("commander", stats.Id, charId, 0.62f);
        visual.Type = Visual.VisType.Character;
        visual.PositionY = Env.CharacterY;
        SetSortingOrder(visual, Env.PosYToOffset01(visual.PositionY) + charIndex++ * 10);
        return visual;
    }

    private static void SetSortingOrder(Visual visual, float offset01) =>
        visual.Object.Add(new SortingOffset { Offset = Offset01ToSortingOrder(offset01) });

    private Visual Make(string rig, string name, int id, float scale)
    {
        var thing = new SceneObject(Stage, name);
        thing.Transform.LocalScale = new Vector3(scale, scale, 1);
        thing.Add(new SideRing { SortingOrder = -1 });
        thing.Add(new RigRenderer { Rig = Stage.Painter.Animations.LoadRig($"Rigs/{rig}") });
        thing.Add(new Animator { StartsAnywhere = true, Controller = Stage.Painter.Animations.LoadController("Animations/Units") });
        var visual = thing.Add<Visual>();
        visual.Id = id;
        return visual;
    }

    /// <summary>A ring on the ground in the colour of the side, and the health above the head.</summary>
    private sealed class SideRing : Renderer
    {
        public override Box Area => new(new Vector2(-1.4f, -0.5f), new Vector2(2.8f, 4));

        protected override void Draw(Batcher batch)
        {
            var unit = Get<Visual>()!;
            var isOwn = unit.Side == CombatSide.Player;
            var (light, dark) = isOwn ? (Color.Parse("#35A8F7"), Color.Parse("#24489C")) : (Color.Parse("#F8575C"), Color.Parse("#8A1F56"));
            var toPixels = Transform.World * batch.View;
            Ellipse(batch, toPixels, 0.95f, dark);
            Ellipse(batch, toPixels, 0.82f, light);
            if (unit.MaxHealth <= 0 || unit.Health <= 0) return;
            batch.DrawArea(new Box(new Vector2(-0.62f, 2.72f), new Vector2(1.24f, 0.30f)), toPixels, Color.Parse("#2E1A52"));
            var part = Math.Clamp((float)unit.Health / unit.MaxHealth, 0, 1);
            batch.DrawArea(new Box(new Vector2(isOwn ? -0.55f : 0.55f - 1.1f * part, 2.79f), new Vector2(1.1f * part, 0.16f)), toPixels, light);
        }

        private static void Ellipse(Batcher batch, in Matrix3x2 toPixels, float width, Color color)
        {
            const int corners = 24;
            Span<(Vector2, Color)> triangles = stackalloc (Vector2, Color)[corners * 3];
            for (var i = 0; i < corners; i++)
            {
                triangles[i * 3] = (Vector2.Zero, color);
                triangles[i * 3 + 1] = (At(i), color);
                triangles[i * 3 + 2] = (At(i + 1), color);
            }

            batch.DrawTriangles(triangles, toPixels);

            Vector2 At(int corner)
            {
                var (sin, cos) = MathF.SinCos(corner * MathF.Tau / corners);
                return new Vector2(cos, sin * 0.28f) * width;
            }
        }
    }

    private sealed class Dot : Renderer
    {
        public override Box Area => new(new Vector2(-0.2f), new Vector2(0.4f));

        protected override void Draw(Batcher batch)
        {
            var toPixels = Transform.World * batch.View;
            batch.DrawArea(new Box(new Vector2(-0.16f, -0.05f), new Vector2(0.32f, 0.1f)), toPixels, Color.Parse("#2E1A52"));
            batch.DrawArea(new Box(new Vector2(-0.12f, -0.02f), new Vector2(0.24f, 0.04f)), toPixels, Color.Parse("#FFC935"));
        }
    }
}
