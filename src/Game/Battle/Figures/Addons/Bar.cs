using Ostrel.Frame.Resources;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>
/// A unit's health and level over its head. What was lost or won is shown behind it and caught up with, a full bar in a
/// second.
/// </summary>
public sealed class Bar : Addon, IHealthBar
{
    private const string TemplatePath = "Prefabs/Battle/Bar";

    private const float FirstShown = 0.7f;
    private const float FirstHidden = 3;
    private const float PermanentShown = 1;

    /// <summary>Seconds that it stays after a change.</summary>
    private const float StaysFor = 1;

    private const float BumpTime = 0.16f;

    /// <summary>The share of its way to another row that is left after a second.</summary>
    private const float Climb = 0.001f;

    private double showAt = double.PositiveInfinity;
    private double hideAt = double.PositiveInfinity;
    private float bump;
    private float health = 1;
    private float past = 1;
    private bool isCatchingUp;
    private bool isGain;
    private float heightOverFeet;
    private float rise;

    public SceneObject Holder { get; set; } = null!;

    /// <summary>Stretched by the present health.</summary>
    public SceneObject FillRed { get; set; } = null!;

    /// <summary>Behind it: the health before.</summary>
    public SceneObject FillYellow { get; set; } = null!;

    public Label LevelText { get; set; } = null!;

    public SpriteRenderer LevelFrameBgFill { get; set; } = null!;

    /// <summary>Marks of what the unit suffers or enjoys hang beside the bar.</summary>
    public SceneObject StatusRow { get; set; } = null!;

    /// <summary>What was just lost, and what was just won.</summary>
    public Color YellowColor { get; set; }

    public Color GreenColor { get; set; }

    public Color PlayerColor { get; set; }

    public Color EnemyColor { get; set; }

    public Color PlayerDarkerColor { get; set; }

    public Color EnemyDarkerColor { get; set; }

    public bool IsShown
    {
        get => Get<Fade>()!.Alpha > 0;
        private set => Get<Fade>()!.Alpha = value ? 1 : 0;
    }

    /// <summary>Where it hangs while its figure stands still, in the world.</summary>
    public float RestingHeight => Visual.PositionY + heightOverFeet;

    /// <summary>How far above that it should be, to be seen beside others.</summary>
    public float Rise { get; set; }

    private float HealthOfVisual => Visual.MaxHealth >= 1 ? (float)Visual.Health / Visual.MaxHealth : 1;

    /// <summary>Gives the figure its bar, hidden at first. False when it had one, or has no place for it.</summary>
    public static bool Add(Visual visual, IResourceManager resources)
    {
        if (!visual.UseHealthBar || visual.Poi(Defs.Poi.Bar) is not { } place) return false;
        var bar = visual.GetAddon<Bar>();
        var isNew = bar is null;
        if (bar is null)
        {
            if (resources.LoadTemplate(TemplatePath) is not { } template) return false;
            bar = template.Make(place.Object).Get<Bar>()!;
            bar.Visual = visual;
            visual.InsertAddon(bar);
        }

        bar.Begin();
        return isNew;
    }

    public void Show() => IsShown = true;

    /// <summary>Until the next change of health.</summary>
    public void Hide() => (IsShown, showAt, hideAt) = (false, double.PositiveInfinity, double.PositiveInfinity);

    /// <summary>Shows the health of now, without a transition.</summary>
    public void InitBar()
    {
        health = past = MathF.Min(1, HealthOfVisual);
        isCatchingUp = false;
        Draw();
    }

    public void SetLevel(int level) => LevelText.Text = $"{level}";

    public void OnDamage()
    {
        health = HealthOfVisual;
        Change(gain: false);
    }

    public void OnHealed()
    {
        past = MathF.Min(1, HealthOfVisual);
        Change(gain: true);
    }

    /// <summary>Whatever it died of, the bar runs out and goes.</summary>
    public void Empty()
    {
        if (health <= 0) return;
        health = 0;
        Change(gain: false);
    }

    /// <summary>The side has changed its colours.</summary>
    public void Recolour()
    {
        var isOwn = Visual.FightsFor == CombatSide.Player;
        Fill(FillRed).Color = isOwn ? PlayerColor : EnemyColor;
        LevelFrameBgFill.Color = isOwn ? PlayerDarkerColor : EnemyDarkerColor;
    }

    protected override void OnLateUpdate()
    {
        // It reads from left to right on mirrored figures, too, and is as large on small ones.
        var around = Transform.Parent!.WorldScale;
        var scale = new Vector3(1 / around.X, 1 / around.Y, 1);
        if (Transform.LocalScale != scale) Transform.LocalScale = scale;
        ClimbToRow(around.Y);
        if (isCatchingUp) CatchUp();
        if (bump > 0)
        {
            bump = MathF.Max(0, bump - Clock.Delta / BumpTime);
            var size = 1 + 0.3f * MathF.Sin(bump * MathF.PI);
            Holder.Transform.LocalScale = new Vector3(size, size, 1);
        }

        if (Clock.Time >= showAt) (IsShown, showAt) = (true, double.PositiveInfinity);
        if (Clock.Time >= hideAt) Hide();
    }

    private static SpriteRenderer Fill(SceneObject fill) => fill.InChildren<SpriteRenderer>(includeInactive: true)!;

    private void Begin()
    {
        Hide();
        heightOverFeet = Transform.Parent!.World.Translation.Y - Visual.PositionY;
        Rise = 0;
        InitBar();
        SetLevel(Visual.Level);
        showAt = Clock.Time + (Visual.PermanentBar ? PermanentShown : FirstShown);
        if (!Visual.PermanentBar) hideAt = Clock.Time + FirstHidden;
    }

    private void ClimbToRow(float size)
    {
        if (rise == Rise) return;
        rise = IsShown ? Rise + (rise - Rise) * MathF.Pow(Climb, Clock.Delta) : Rise;
        if (MathF.Abs(rise - Rise) < 0.002f) rise = Rise;
        Transform.LocalPosition = Transform.LocalPosition with { Y = rise / size };
    }

    private void Change(bool gain)
    {
        Fill(FillYellow).Color = gain ? GreenColor : YellowColor;
        (isGain, isCatchingUp, bump, hideAt) = (gain, true, 1, double.PositiveInfinity);
        Draw();
        Show();
    }

    private void CatchUp()
    {
        if (isGain) health = MathF.Min(past, health + Clock.Delta);
        else past = MathF.Max(health, past - Clock.Delta);
        Draw();
        if (past > health) return;
        isCatchingUp = false;
        if (health <= 0) hideAt = Clock.Time;
        else if (!Visual.PermanentBar) hideAt = Clock.Time + StaysFor;
    }

    private void Draw()
    {
        FillRed.Transform.LocalScale = new Vector3(MathF.Max(0, health), 1, 1);
        FillYellow.Transform.LocalScale = new Vector3(MathF.Max(0, past), 1, 1);
    }
}
