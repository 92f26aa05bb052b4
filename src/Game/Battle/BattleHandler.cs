/*
 * Subscribes to the battle's reporter when it is made, and from then on each event runs one of the
 * handlers here. Most of them look up lines in the effects table and give them to Show, which
 * checks the perk, starts the effect and plays the sound; Hide finds a running effect again by an
 * id built from the line and the unit. Two pieces of state link events that follow each other: the
 * last hit tells who struck when damage comes, and the last spell tells what gave a status. The
 * end of the battle stops aiming and touch, sends the outcome and shows the result after a pause.
 */
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Speech;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Effects;
using static Ostrel.Game.Battle.BattleEffects;
using static Ostrel.Logic.Battle.Engine.Components.EffectProgressComponentList;

namespace Ostrel.Game.Battle;

/// <summary>Turns what the battle reports into what the player sees and hears; which effect belongs to what stands in <see cref="BattleEffects"/>.</summary>
public sealed class BattleHandler
{
    /// <summary>
    /// Aiming starts the fade under this id, and the end of aiming looks it up by the same one to
    /// cancel it.
    /// </summary>
    private const string FadeId = "FadeScreenEffect";
    /// <summary>
    /// The one cast that shows something when a projectile is the caster; OnUnitCast drops its
    /// others.
    /// </summary>
    private const string Projectile = "SplashAoE";
    private const float HitFlash = 0.1f;

    /// <summary>Seconds from a unit's arrival to its introduction.</summary>
    private const float TimeToIntro = 0.9f;

    /// <summary>Seconds from the end of the battle to its result on the screen.</summary>
    private const float TimeToResult = 3;

    private static readonly Color HitColour = new(1, 0, 0, 1);

    private readonly BattleVisual visual;
    private readonly EventReporter reporter;
    private readonly SendFinishMission sendFinishMission;
    private readonly ProcessFinishMission processFinishMission;

    /// <summary>
    /// Written by OnHit and emptied by OnUnitDamaged, so it serves one damage event only. While it
    /// is empty there is no striker, and lines that ask for a perk of the striker stay away.
    /// </summary>
    private (IVisualUnit? Attacker, IVisualUnit? Target) lastHit;

    /// <summary>The type of the spell that acted last, and when: what it gives follows at once.</summary>
    private (string Type, int Time) lastSpell = ("", -1);

    /// <summary>How far the player has come in an event that counts damage.</summary>
    private int tierBefore;

    /// <summary>Listens to everything from now on; both end with the battle.</summary>
    public BattleHandler(BattleVisual visual, EventReporter reporter)
    {
        this.visual = visual;
        this.reporter = reporter;
        var session = visual.Context.BattleSession;
        sendFinishMission = new SendFinishMission(session.User);
        processFinishMission = new ProcessFinishMission(Root.Instance.DataSaver, visual.Context.PersistentData);
        ListenToUnits();
        ListenToEffects();
        reporter.OnVictory += record => OnBattleEnd(ResultStatus.Won, record);
        reporter.OnLoss += record => OnBattleEnd(ResultStatus.Lost, record);
        reporter.OnDraw += record => OnBattleEnd(ResultStatus.Draw, record);
        reporter.OnPlayerEnergyFull += static () => Event.Send(Types.PlayerEnergyFull, "");
        reporter.OnManualTargettingEffectStarted += OnTargettingStarted;
        reporter.OnManualTargettingEffectStopped += OnTargettingFinished;
        // Without a HUD the constructor ends here, so a subscription that does not need one
        // belongs above this line.
        if (visual.UiGame is not { } hud) return;
        hud.UnitUseAction += button => Use(button, hud.ExistsSpellCancel);
    }

    private Context Context => visual.Context;

    private IEffectManager Effects => Context.Effects;

    /// <summary>What falls in the battles of some events.</summary>
    private Sprite? Loot => field ??= Context.BattleSession is { BattleParams.EventId: { Length: > 0 } id, User: { } user } && user.Data.LiveOpsEvents.GetValueOrDefault(id)?.Loot is { } name
        ? Context.ResourceManager.Load<Sprite>($"Sprites/Battle/Loot/{name}")
        : null;

    /// <summary>
    /// Whether a spell is being aimed is asked at each press, not when the handler subscribes.
    /// While one is, a press on a button does nothing.
    /// </summary>
    private static void Use(IBattleUiButtonModel button, bool isAiming)
    {
        if (!isAiming && button.Available) button.Use();
    }

    /// <summary>It has fallen, and is seen no longer.</summary>
    public void OnUnitVanishing(Visual unit)
    {
        Effects.StartDyingEffect(unit);
        Show(Of(When.Moment, "Vanishing"), unit);
    }

    private void ListenToUnits()
    {
        // Characters and projectiles are only registered, while units go through OnUnitCreated for
        // their summoning, sound and introduction.
        reporter.OnCharacterCreated += visual.Manager.Add;
        reporter.OnProjectileCreated += visual.Manager.Add;
        reporter.OnUnitCreated += OnUnitCreated;
        reporter.OnEntityDestroyed += OnEntityDestroyed;
        reporter.OnUnitAttacking += Effects.StartAttackEffect;
        reporter.OnHit += OnHit;
        reporter.OnSplashHit += Effects.StartSplashEffect;
        reporter.OnUnitDamaged += OnUnitDamaged;
        reporter.OnUnitCriticallyDamaged += (unit, amount) =>
        {
            // Has to come before OnUnitDamaged, which empties the last hit. A striker with
            // Lent_Net shows both CriticalHit and Netted; without a known striker only CriticalHit
            // is seen.
            Show(Of(When.Moment, "Critical"), unit, by: StrikerOf(unit));
            // The critical hit counts with the limiter that OnHit asks before a hit may shout.
            Effects.Limiter.MarkStartedEffect();
            OnUnitDamaged(unit, amount);
        };
        reporter.OnUnitHealed += unit =>
        {
            Show(Of(When.Moment, "Heal"), unit);
            // The sign is turned because damage uses the same effect with a positive amount: if
            // OnHealed gives 30, -30 is passed on.
            Effects.StartHPEffect(unit, -((Visual)unit).OnHealed());
        };
        reporter.OnUnitDying += unit =>
        {
            var figure = (Visual)unit;
            figure.DisableAllParticleEffects();
            // A figure that fades when dying is still to be seen, so its vanishing is not shown
            // yet.
            if (!figure.FadesWhenDying) OnUnitVanishing(figure);
        };
        reporter.OnUnitTimeSpeedChanged += static (unit, speed) => ((Visual)unit).SetAnimatorSpeed(speed);
        reporter.OnPerkButtonAdded += static (unit, _) => ((Visual)unit).ActivateManualPerk();
        reporter.OnPerkButtonRemoved += static unit => ((Visual)unit).DeactivateManualPerk();
        reporter.OnScoreIncreased += (unit, points) =>
        {
            Effects.StartScoreEffect(unit, points);
            if (Loot is { } loot) visual.Factory.CreateDropItem((Visual)unit, loot).Caption.Text = "";
        };
        reporter.OnDamageCounterChange += (_, total, tier) =>
        {
            // Only a rise in tier drops something, and a jump drops one thing: tiers 0, 1, 1, 3
            // make two effects. The tier is remembered even in a battle without loot.
            if (tier > tierBefore && Loot is { } loot) Effects.StartCollectibleEffect(total, FindRoomForLoot(), loot);
            tierBefore = tier;
        };
    }

    /// <summary>Somewhere on the road before the opponent.</summary>
    private Vector3 FindRoomForLoot()
    {
        const float nearest = 1.6f, farthest = 3.6f;
        var field = Context.BattleEnv;
        // The random part is at least 0 and below 1, so the spot lies from 1.6 to just under 3.6
        // left of the opponent; 0.5 gives 2.6. The hill's height is then taken at that same x.
        var x = field.RightObj.Transform.Position.X - nearest - (farthest - nearest) * Random.Shared.NextSingle();
        return new Vector3(x, field.PathY + field.HillAt(x), 0);
    }

    private void ListenToEffects()
    {
        reporter.OnStatusApplied += (unit, status, _, _) => OnStatusApplied((Visual)unit, status);
        reporter.OnStatusRemoved += (unit, status) => OnStatusRemoved((Visual)unit, status);
        // An aura has to go on until it is removed, so its effect is set to loop as soon as it is
        // created.
        reporter.OnAuraAdded += (unit, aura, status) => Show(Of(aura, status), unit, static effect => (effect as BaseEffect)?.Looped = true);
        reporter.OnAuraRemoved += (unit, aura, status) =>
        {
            // Hiding must come first. For Fear, Berserk, Poison and Frozen the lines of Aura and
            // AuraEnd have the same id, so the other way round the closing effect would be
            // cancelled at once.
            Hide(Of(aura, status), unit);
            if (aura == AuraTypes.StatusAura) Show(Of(When.AuraEnd, Enum.GetName(status)!), unit);
        };
        reporter.OnEffectStarted += (source, target, stats) => Effects.StartCastEffect(source, target, stats, Vector3.Zero);
        reporter.OnEffectProgressed += OnEffectProgress;
        // Notes the spell with the play time, by which OnStatusApplied can tell whether a status
        // comes from it.
        reporter.OnEffectProgressed += (_, _, spell, _) => lastSpell = (spell.Type, Context.BattleLogic.PlayTime);
        reporter.OnUnitCast += OnUnitCast;
        reporter.OnPositionalEffectStarted += OnPositionalEffectStarted;
        // An effect that is not found, because it is over or was started without an id, is passed
        // over.
        reporter.OnPositionalEffectMoved += (id, position, _) => (Effects.GetEffect(PlacedId(id)) as BaseEffect)?.SetPositionX(position);
        reporter.OnPositionalEffectEnded += (id, _) => Cancel(PlacedId(id));
    }

    private void OnUnitCreated(IVisualUnit unit, IVisualUnit? owner)
    {
        visual.Manager.Add(unit);
        if (owner is not null)
        {
            Effects.StartSummonEffect(unit, owner);
            visual.SoundHandler.OnUnitSummoned(unit, owner);
        }

        visual.SoundHandler.OnUnitCreated(unit);
        // Much can happen in this time, so Introduce itself checks that the battle goes on and the
        // unit still lives.
        Effects.After(TimeToIntro, () => Introduce((Visual)unit));
    }

    /// <summary>The player's great units are introduced when they come for the first time, unless the opponent would play on meanwhile.</summary>
    private void Introduce(Visual unit)
    {
        if (Context.BattleLogic.GameOver || Context.BattleSession.BattleMode == BattleModes.Sync) return;
        if (unit is not { IsInBattle: true, Side: CombatSide.Player, Health: > 0, Prototype: { } prototype }) return;
        if (prototype.GetCustomData("intro")?.Value != "true" || visual.IntroUnits.Knows(prototype.Id)) return;
        // Remembered before the scene starts, so that a second unit of the same prototype is
        // turned away by the check above.
        visual.IntroUnits.Add(prototype.Id);
        var name = Context.BattleSession.User.Data.Units[prototype.Id].Name;
        Context.BattleEnv.CutScenes.IntroduceUnit(unit, TextUtils.GetUnitName(name, unit.Stars, Context.TextManager));
    }

    private void OnEntityDestroyed(IVisualUnit unit)
    {
        // A shot is told to land and is not taken from the manager here, although it was added
        // there.
        if (unit is ProjectileVisual shot) shot.Land();
        else visual.Manager.Remove(unit);
    }

    private void OnHit(IVisualUnit? attacker, IVisualUnit? target)
    {
        // Kept before any of the returns below, since the damage that follows needs its striker
        // even when the hit shouts nothing.
        lastHit = (attacker, target);
        Effects.StartImpactEffect(attacker, target);
        if (attacker is not Visual { Prototype: { } prototype } || target is not Visual hit || !Effects.Limiter.CanStart(hit)) return;
        // A missing or unknown weapon type finds no lines, and the hit stays silent.
        var words = Of(When.Shout, prototype.GetCustomData("weaponType")?.Value ?? "");
        if (words.IsEmpty) return;
        // Unlike other events, where all lines count, one is drawn here: Smack shows either Smack
        // or Bonk.
        Show(words[Random.Shared.Next(words.Length)], target);
        Effects.Limiter.MarkStartedEffect();
    }

    private void OnUnitDamaged(IVisualUnit unit, int amount)
    {
        Effects.StartFlashEffect(unit, HitColour, HitFlash);
        // Damage of 0 still flashes but shows no number.
        if (amount > 0) Effects.StartHPEffect(unit, amount);
        var figure = (Visual)unit;
        if (figure.Type == Visual.VisType.Character)
        {
            Show(Of(When.Moment, figure.Side == CombatSide.Player ? "AvatarHurt" : "RivalHurt"), unit, by: StrikerOf(unit));
            if (figure.Health < 1) Show(Of(When.Moment, "AvatarBeaten"), unit);
        }

        figure.OnDamage(amount);
        // Otherwise later damage without a hit, such as poison, would be put down to this striker.
        lastHit = default;
    }

    /// <summary>Damage follows its hit at once; what burns or poisons has none.</summary>
    private IVisualUnit? StrikerOf(IVisualUnit unit) => lastHit.Target == unit ? lastHit.Attacker : null;

    private void OnStatusApplied(Visual unit, UnitStatuses status)
    {
        switch (status)
        {
            case UnitStatuses.Fear:
                unit.OnFearApplied();
                // The Builder reacts to fear, but the effect of it is not shown.
                if (unit.Object.Name == "Builder") return;
                break;
            case UnitStatuses.Stealth:
                Effects.StartTransparencyEffect(unit, 1, 0.5f, 0.1f);
                break;
            case UnitStatuses.Frozen:
                unit.SetIdleSpeedMultiplier(0);
                break;
        }

        // A status given at the same play time as the last spell may have a look of its own: Dazed
        // from a Lullaby shows Asleep instead of Stunned. Where the table has no such line, the
        // plain ones of the status are used.
        Show(lastSpell.Time == Context.BattleLogic.PlayTime ? Of(status, lastSpell.Type) : Of(status), unit);
    }

    private void OnStatusRemoved(Visual unit, UnitStatuses status)
    {
        switch (status)
        {
            case UnitStatuses.Fear:
                unit.OnFearRemoved();
                break;
            case UnitStatuses.Stealth:
                Effects.StartTransparencyEffect(unit, 0.5f, 1, 0.1f);
                break;
            case UnitStatuses.Frozen:
                unit.SetIdleSpeedMultiplier(1);
                break;
        }

        // The spell is no longer known here, so only the plain lines are searched. A line "STATUS
        // by TYPE" therefore needs the Id of a plain one, as Asleep has "Stunned", or its effect
        // would not be found.
        Hide(Of(status), unit);
    }

    private void OnUnitCast(string name, IVisualUnit? caster, IVisualUnit[] targets, int count)
    {
        if (caster is not Visual unit) return;
        if (unit.Type == Visual.VisType.Projectile)
        {
            // The count is checked before the first target is read, as a splash can hit nobody.
            // The projectile's id keeps the effects of two shots apart.
            if (name == Projectile && count > 0) Effects.StartStatusEffect(targets[0], "DragonAoeImpact", $"DragonAoeImpact{unit.Id}", stopOnVisualDamage: false);
            return;
        }

        foreach (var effect in Of(When.Cast, name))
        {
            // Lines on Ground or Aimed have no case here, so under Cast they would show nothing.
            switch (effect.On)
            {
                case On.Unit:
                    Show(effect, caster, by: caster);
                    break;
                case On.Targets:
                    // Only the first count entries of the array are targets of this cast. The perk
                    // is asked of the caster, not of the target.
                    foreach (var target in targets.AsSpan(0, count)) Show(effect, target, by: caster);
                    break;
            }

            if (effect.ChangesEnergy && unit.Side == CombatSide.Player) Event.Send(Types.EffectStarted, "");
        }
    }

    private void OnPositionalEffectStarted(int id, float x, EffectStats stats)
    {
        var place = new Vector3(x, 0, 0);
        if (stats.Type == "DamageZone")
        {
            // A damage zone bypasses the table: its own name is that of the effect, and it has no
            // sound here. A delay of 1500 waits 1.5 seconds.
            Context.BattleSession.BattleScheduler.Schedule(
                () => Effects.StartWorldPositionEffect(place, stats.Name, randomYOnPath: true, PlacedId(id)), stats.Delay / 1000f);
            return;
        }

        var effects = Of(When.Spell, stats.Name);
        // Lines for the name replace those for the type; the two are never mixed.
        foreach (var effect in effects.IsEmpty ? Of(When.Spell, stats.Type) : effects)
        {
            // Aimed lines have no effect name, as the picture comes from the spell's stats. On the
            // ground, a line with a null Id, such as that of MeteorStormStrike, gets no placed id,
            // so later moves and the end do not reach its effect.
            if (effect.On == On.Aimed) Effects.StartCastEffect(null, null, stats, place);
            else Effects.StartWorldPositionEffect(place, effect.Name, randomYOnPath: true, effect.Id is null ? "" : PlacedId(id));
            visual.SoundHandler.Play(effect.Sound, place);
        }
    }

    private void OnEffectProgress(IVisualUnit? source, IVisualUnit? target, EffectStats stats, EffectProgress progress)
    {
        // The progress of all other spells, and other stages of the storm, are ignored.
        if (progress.Progress != MeteorStorm.CountingDown || stats.Name != "MeteorStorm") return;
        foreach (var effect in Of(When.Moment, "MeteorStormNears")) Effects.StartWorldPositionEffect(Vector3.Zero, effect.Name, randomYOnPath: true);
    }

    private void Show(ReadOnlySpan<BattleEffect> effects, IVisualUnit unit, Action<IEffect?>? onEffectCreated = null, IVisualUnit? by = null)
    {
        foreach (var effect in effects) Show(effect, unit, onEffectCreated, by);
    }

    private void Show(BattleEffect effect, IVisualUnit unit, Action<IEffect?>? onEffectCreated = null, IVisualUnit? by = null)
    {
        // Without the perk the line's sound is left out too.
        if (effect.By is { } perk && !HasPerk(by, perk)) return;
        // A line without a name is only heard, such as the first one of AvatarHurt.
        if (effect.Name.Length > 0) Effects.StartStatusEffect(unit, effect.Name, IdOf(effect, unit.Id), !effect.OutlivesUnit, onEffectCreated);
        visual.SoundHandler.Play(effect.Sound, ((Visual)unit).Transform.Position);
    }

    /// <summary>
    /// A missing unit has no perks, and the stats are asked whether they know the id before they
    /// are read with it.
    /// </summary>
    private bool HasPerk(IVisualUnit? unit, string perk) =>
        unit is not null && Context.BattleLogic.Lookup.Stats is var stats && stats.Has(unit.Id) && stats[unit.Id].Perks.Contains(perk);

    private void Hide(ReadOnlySpan<BattleEffect> effects, IVisualUnit unit)
    {
        foreach (var effect in effects) Cancel(IdOf(effect, unit.Id));
    }

    /// <summary>Many have ended with their unit before.</summary>
    private void Cancel(string id)
    {
        if (Effects.GetEffect(id) is { } effect) Effects.Cancel(effect);
    }

    /// <summary>
    /// For unit 12 the status Haste gives "Haste12", while the end of a haste aura gives
    /// "CastHaste12". Removing the status thus leaves the other effect alone, though both use the
    /// same template.
    /// </summary>
    private static string IdOf(BattleEffect effect, int unit) => effect.Id is null ? "" : $"{effect.Id}{unit}";

    /// <summary>
    /// The prefix keeps the numbers of placed effects apart from those of units.
    /// </summary>
    private static string PlacedId(int effect) => $"PosEff{effect}";

    // Aiming a spell

    private void OnTargettingStarted(int button)
    {
        var hud = visual.UiGame;
        Effects.StartFadeOutEffect(FadeId);
        visual.Picker.BattleFieldTouchAction = point =>
        {
            Context.BattleLogic.ManualTargetting(point.X);
            // Only a hint, as the point has already been handed to the battle. Where no reach is
            // known for the button, nothing is shown.
            if (SpellReach.Of(Context.BattleSession, button)?.IsAnybodyAt(point.X) == false) Effects.StartWorldPositionEffect(new Vector3(point.X, 0, 0), "NobodyHome", randomYOnPath: true);
            hud?.SetSpellCancelInactive();
        };
        hud?.ShowSpellCancel(button, Context.BattleLogic.Cancel);
    }

    /// <summary>
    /// The end of the battle calls this as well, whether or not a spell is being aimed, so it has
    /// to cope with a missing fade and a missing HUD.
    /// </summary>
    private void OnTargettingFinished()
    {
        visual.Picker.BattleFieldTouchAction = null;
        Cancel(FadeId);
        visual.UiGame?.HideSpellCancel();
    }

    // The end

    private void OnBattleEnd(ResultStatus status, MissionRecord record)
    {
        var session = Context.BattleSession;
        // Only a won mission with a league other than 0 is remembered as the last finished one.
        if (status == ResultStatus.Won && session.CurrentMission.League != 0)
        {
            Root.Instance.DataSaver.Save(KXUiConfig.DataKey.LastFinishedMission, session.CurrentMission.Id);
        }

        // The user's status is taken before the outcome is sent, so that it shows how things stood
        // before the processing.
        var model = new PostBattleModel(record, session.BattleParams) { PlayerWon = status == ResultStatus.Won, Before = UserStatusData.Of(session.User) };
        sendFinishMission.Send(model, processFinishMission.Process);
        visual.FinishBattle(status);
        OnTargettingFinished();
        Context.BattleEnv.TouchManager.Enabled = false;
        visual.Picker.Enabled = false;
        // Runs as a task of its own, so BattleFinished is sent without waiting for the result
        // screen.
        Root.Instance.StartTask(ShowResult(status, model));
        Event.Send(Types.BattleFinished, $"{status}");
    }

    private IEnumerator<Wait> ShowResult(ResultStatus status, PostBattleModel model)
    {
        yield return Wait.Seconds(TimeToResult);
        // The battle may have been left during the pause, and then there is nothing to show the
        // result on.
        if (visual.IsReleased) yield break;

        // The great word would lie over the last ones.
        foreach (var bubble in Root.Instance.Stage.FindAll<BattleSpeechBubble>()) bubble.Close();
        visual.UiGame?.ShowResult(status, model);
    }
}
