/*
 * Turns events of the battle such as hits, casts, deaths and scores into effects. Most methods
 * take a template from a figure's prototype or load one by its path, have StartAt, StartOn or Make
 * prepare a copy of it, and Add sets that running. Flashes and fades change the figure itself, so
 * they need no template and go straight to Add. Without a template nothing is shown, and only a
 * missing status effect is logged here as an error.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Effects.Parts;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Addons;
using Ostrel.Game.Battle.Figures.Prototypes;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Effects;

/// <summary>What the battle's events look like. Pictures of strikes face left and are mirrored for the player's side.</summary>
public sealed partial class EffectManager
{
    private const float SummonTime = 0.66f;
    private const float DyingTime = 1.5f;
    private const float Together = 0.2f;

    /// <summary>Where a strike lands on the one it hits.</summary>
    public void StartImpactEffect(IVisualUnit? attacker, IVisualUnit? target)
    {
        if (attacker is not Visual { Prototype.ImpactEffect: { } template } striker || target is not Visual hit) return;
        var middle = hit.Center().World.Translation;
        // A projectile hits at the height of the target's middle. Others use the height of their
        // own impact point, or the target's middle if they have none; x is the target's in both
        // cases.
        var height = striker is ProjectileVisual ? middle.Y : (striker.Poi(Defs.Poi.Impact) ?? hit.Center()).World.Translation.Y;
        // One step above the target's order draws it just before the figure. The target is the
        // owner, so OnGone can find the effect.
        StartAt(template, middle with { Y = height }, IsOwn(striker), hit.SortingOrder + 1, hit.Object);
    }

    public void StartSplashEffect(IVisualUnit? attacker, float position)
    {
        if (attacker is not Visual { Prototype.ImpactEffect: { } template } striker) return;
        // The striker's height is carried along the road: at 2, with a hill of 0.5 below it and
        // one of 1.5 at the strike, the splash appears at 3.
        var height = striker.PositionY + context.BattleEnv.HillAt(position) - context.BattleEnv.HillAt(striker.Transform.Position.X);
        StartAt(template, new Vector2(position, height), IsOwn(striker), striker.SortingOrder + 1, striker.Object);
    }

    public void StartAttackEffect(IVisualUnit? attacker, IVisualUnit? target)
    {
        // Without an attack point there is no effect, as no other place stands in for it.
        if (attacker is not Visual { Prototype.AttackEffect: { } template } striker || striker.Poi(Defs.Poi.Attack) is not { } weapon) return;
        StartAt(template, weapon.World.Translation, IsOwn(striker), striker.SortingOrder + 1, striker.Object);
    }

    public void StartFlashEffect(IVisualUnit unit, Color colour, float duration)
    {
        var flash = ColorFilterAddon.Of((Visual)unit)!.Flash;
        (flash.Color, flash.Duration) = (colour, duration);
        // A running flash is already in the list. Adding it again would update it twice in each
        // pass and halve its time, so it is only restarted.
        if (flash.IsRunning) flash.Run();
        else Add(flash);
    }

    /// <summary>
    /// Works on Clarity, while summoning and dying work on Presence, so neither kind of fade
    /// overwrites the other's value.
    /// </summary>
    public void StartTransparencyEffect(IVisualUnit unit, float valueFrom, float valueTo, float duration, bool dontInterpolate = false) =>
        Add(new TransparencyEffect((Visual)unit, static (figure, clarity) => figure.Clarity = clarity, valueFrom, valueTo, duration, dontInterpolate));

    /// <summary>The leader's sign appears on the ground, and after a moment the unit in it.</summary>
    public void StartSummonEffect(IVisualUnit unit, IVisualUnit owner)
    {
        var (summoned, leader) = ((Visual)unit, (Visual)owner);
        if (leader.Prototype?.SummonEffect is { } sign)
            StartAt(sign, new Vector2(summoned.Transform.Position.X, summoned.PositionY), IsOwn(leader), summoned.SortingOrder, leader.Object);
        StartAbilityEffect(leader);
        FadePresence(summoned, 0, 1, SummonTime, dontInterpolate: true);
    }

    public void StartDyingEffect(IVisualUnit unit) => FadePresence((Visual)unit, 1, 0, DyingTime);

    public void StartCastEffect(IVisualUnit? source, IVisualUnit? target, EffectStats stats, Vector3 position)
    {
        if (source is Visual caster)
        {
            StartAbilityEffect(caster);
            caster.TriggerAnimState(Defs.Triggers.Cast);
        }

        // The caster has already shown its gesture by now, even if the skill itself turns out to
        // have no picture.
        if (Load(Paths.ConsSkillPrototypeDir + stats.Type)?.Get<Prototype>() is not { } prototype) return;
        // Levels below 1 use the picture of level 1.
        var level = Math.Max(1, stats.VisualLevel);
        if (prototype.GetBattleVisual(level) is not { } template) return;
        // Only a figure of the enemy's side makes it false; a cast without a source is mirrored
        // like the player's.
        var isOwn = source is not Visual { Side: CombatSide.Enemy };
        // A target's position takes precedence over the given one.
        var x = target?.Position ?? position.X;
        var effect = Make(template);
        effect.Transform.Position = new Vector3(x, RandomHeight() + context.BattleEnv.HillAt(x), 0);
        // Has to come before Add, because Run looks at the scale to turn effects with IgnoreFlip
        // back.
        if (isOwn) effect.Transform.SetScaleX(-effect.Transform.LocalScale.X);

        // Its signs on the ground lie so much deeper that they stay behind the units.
        effect.SortingOrder = Battle.BattleFactory.BeforeUnits;
        // Lane units become world units here, before Add, so that the range is known when the
        // parts run.
        effect.Get<EffectChainer>()?.Range = stats.Range * context.BattleEnv.LaneScale;
        Add(effect);
    }

    public void StartStatusEffect(IVisualUnit target, string effectName, string effectId, bool stopOnVisualDamage = true, Action<IEffect?>? onEffectCreated = null)
    {
        BaseEffect? effect = null;
        if (Load(Paths.StatusEffectDir + effectName) is { } template)
        {
            effect = StartOn((Visual)target, template, effectId);
            // StartOn has already run the effect, so listeners of OnEffectStarted do not see this
            // value yet. It makes OnDeath cancel the effect.
            effect.EndsWithOwner = stopOnVisualDamage;
        }
        else
        {
            context.Log.Error($"There is no effect \"{effectName}\"");
        }

        // Called with null too when the template is missing, so the receiver has to expect that.
        onEffectCreated?.Invoke(effect);
    }

    public void StartWorldPositionEffect(Vector3 position, string effectName, bool randomYOnPath, string id = "")
    {
        if (Load(Paths.EffectDir + effectName) is not { } template) return;
        var y = randomYOnPath ? RandomHeight() : position.Y;
        // The hill is added to a random height only, as a given one is used unchanged. The sorting
        // order comes from the height without the hill, which would otherwise shift the depth.
        StartAt(template, new Vector2(position.X, randomYOnPath ? y + context.BattleEnv.HillAt(position.X) : y), sortingOrder: SortingOrderAt(y), id: id);
    }

    /// <summary>Blows that fall together are one number.</summary>
    public void StartHPEffect(IVisualUnit target, int hpDecrease)
    {
        if (hpDecrease == 0) return;
        // A positive value is damage and a negative one is healing.
        var (figure, isGain) = ((Visual)target, hpDecrease < 0);
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            // Damage of 30 and then 12 within 0.2 seconds goes into one number, while healing of 5
            // in between gets its own. Age runs on battle time, so a pause does not separate
            // blows.
            if (effects[i] is not BaseEffect { Age: < Together } last || last.Owner != figure.Object || last.Get<HealthNumber>() is not { } number || number.IsGain != isGain) continue;
            number.Add(hpDecrease);
            return;
        }

        Write(figure, isGain ? "HPGainEffect" : "HPEffect")?.Get<HealthNumber>()!.Add(hpDecrease);
    }

    public void StartScoreEffect(IVisualUnit target, int points)
    {
        if (Write((Visual)target, "ScoreEffect") is { } effect) TextOf(effect).Text = context.TextManager.GetText("STR_PTS", "value", $"+{points}");
    }

    public void StartTextualEffect(string text)
    {
        if (Load(Paths.EffectDir + "EndlessWave") is { } template) TextOf(StartAt(template, Vector2.Zero)).Text = text;
    }

    public void StartCollectibleEffect(int value, Vector3 pos, Sprite? thing = null)
    {
        if (Load(Paths.EffectDir + "CollectibleEffect") is not { } template) return;
        var effect = StartAt(template, new Vector2(pos.X, pos.Y), sortingOrder: SortingOrderAt(pos.Y));
        // The effect has been run by now, so its parts cannot rely on the value or the sprite in
        // Run.
        var inside = effect.Get<CollectEffect>()!;
        inside.Value = value;
        if (thing is not null) inside.Collectible.Sprite = thing;
    }

    public void StartFadeOutEffect(string id)
    {
        // The id is what a later Cancel or GetEffect finds it by.
        if (Load(Paths.EffectDir + "Fade") is { } template) StartAt(template, Vector2.Zero, id: id);
    }

    private static bool IsOwn(Visual visual) => visual.Side == CombatSide.Player;

    private void FadePresence(Visual figure, float from, float to, float duration, bool dontInterpolate = false) =>
        Add(new TransparencyEffect(figure, static (figure, presence) => figure.Presence = presence, from, to, duration, dontInterpolate));

    private Template? Load(string path) => context.ResourceManager.LoadTemplate(path);

    /// <summary>
    /// A random place across the road, still without the hill, which the caller adds for its own x.
    /// </summary>
    private float RandomHeight() => context.BattleEnv.Offset01ToPosY(Random.Shared.NextSingle());

    /// <summary>
    /// Expects a height without the hill, since it is turned back into a share of the road's width.
    /// </summary>
    private int SortingOrderAt(float y) => Battle.BattleFactory.Offset01ToSortingOrder(context.BattleEnv.PosYToOffset01(y));

    private void StartAbilityEffect(Visual caster)
    {
        // Falls back from the ability point to the attack point, and StartOn falls back to the
        // figure's center if that is missing too.
        if (caster.Prototype?.AbilityEffect is { } template) StartOn(caster, template, point: caster.Poi(Defs.Poi.Ability) is null ? Defs.Poi.Attack : Defs.Poi.Ability);
    }

    private static Label TextOf(BaseEffect effect) => effect.Object.InChildren<Label>(includeInactive: true)!;

    /// <summary>A text that rises over a figure, never twice at the very same place. Its bar and all faces stay free.</summary>
    private BaseEffect? Write(Visual figure, string effectName)
    {
        if (Load(Paths.StatusEffectDir + effectName) is not { } template) return null;
        var effect = StartOn(figure, template);
        var away = Random.Shared.NextSingle() * 0.25f;
        // Enemies' texts move right and the others' left, by less than 0.25: a player's figure at
        // x 3 with 0.1 drawn writes at 2.9. SetPositionX also follows the hill.
        effect.SetPositionX(effect.Transform.Position.X + (figure.VisualSide == CombatSide.Enemy ? away : -away));
        return effect;
    }
}
