/*
 * Gives lessons a handle on a running battle: they read its state and change it through the
 * session, its display and its camera. Lasting changes such as a pause or a lock return an
 * IDisposable that ends them. A Step does nothing until it is called with the action to go on
 * with, and then returns such an IDisposable too. RestCard, SetEnergy, GetReady and SetRange have
 * no undo. Cards are named by their index among the display's unit buttons, which Card turns into
 * a button model.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>The battle that runs, as lessons use it.</summary>
/// <param name="session">The battle.</param>
/// <param name="hud">Its display.</param>
internal sealed class LessonBattle(BattleSession session, GameSceneController hud) : ILessonBattle
{
    /// <summary>
    /// Pause and Resume must be given the same owner, so both take it from here.
    /// </summary>
    private const string Owner = "Lesson";

    /// <summary>The height of what the player sees of his own side, in units.</summary>
    private const float HomeView = 4.2f;

    private const float TimeToLookHome = 0.8f;

    private const float TimeToTakeBack = 0.1f;

    /// <summary>Milliseconds after which every spell has struck.</summary>
    private const int TimeToStrike = 1100;

    /// <summary>The share of the way between the leaders after which an opponent has left his leader's side.</summary>
    private const float Near = 0.1f;

    /// <summary>The share of the energy bar that may run out in a second while the battle is slow.</summary>
    private const float SlowEnergy = 0.6f;

    /// <summary>So many opponents are worth a spell.</summary>
    private const int Crowd = 3;

    public bool CanWait => session.BattleMode is not (BattleModes.Hotseat or BattleModes.Sync);

    public bool IsAiming => hud.ExistsSpellCancel;

    public string? SkillButton => Skill is { } skill ? ObjectNames.Battle.BtnSkill + skill.ImageName : null;

    public bool IsSkillReady => Skill is { Available: true };

    public bool IsRoadQuiet => !Opponents.Any();

    /// <summary>
    /// Measures the way from the enemy's leader (0) to the player's (1), whichever of them stands
    /// on the left. With the leaders at 10 and -10, a unit at 7 has gone (7 - 10) / (-10 - 10) =
    /// 0.15 and counts. While either leader is missing, the answer is false.
    /// </summary>
    public bool IsSomebodyNear => Leader(CombatSide.Enemy) is { } from && Leader(CombatSide.Player) is { } to
        && Opponents.Any(unit => (PlaceOf(unit) - PlaceOf(from)) / (PlaceOf(to) - PlaceOf(from)) >= Near);

    public bool SeesAll => MathF.Abs(Field.BattleCamera.Zoom - Field.BattleCamera.Limits.ZoomMin) < 0.01f;

    /// <summary>
    /// Zoom is half the height of the view, hence the 2: with a ZoomMin of 3 and an Aspect of 2 the
    /// widest view is 12 units.
    /// </summary>
    public float WidestView => Field.BattleCamera.Limits.ZoomMin * Field.BattleCamera.Aspect * 2;

    /// <summary>Both leaders.</summary>
    public IEnumerable<Visual> Leaders => Figures.Where(static figure => figure.Type == Visual.VisType.Character);

    private IBattleUiButtonModel? Skill => Skills.FirstOrDefault();

    private IEnumerable<IBattleUiButtonModel> Skills => hud.BattleUiModel.UnitButtons.Select(static card => card.SkillButtonModel).OfType<IBattleUiButtonModel>();

    private List<Visual> Figures => session.BattleVisual.Manager.VisualEntities;

    /// <summary>
    /// Filtered anew at each enumeration, so the dead drop out by themselves. Take a list first if
    /// the loop could add or remove figures.
    /// </summary>
    private IEnumerable<Visual> Opponents => Figures.Where(static figure => figure is { Side: CombatSide.Enemy, Type: Visual.VisType.Unit, Health: > 0 });

    private BattleEnv Field => session.BattleVisual.Context.BattleEnv;

    /// <summary>
    /// Returns the first card whose spell reaches a crowd, with the kind of the unit in the crowd's
    /// middle. FollowEnemy takes that kind.
    /// </summary>
    public (int Card, string Kind)? FindGoodThrow()
    {
        var opponents = Opponents.ToList();
        var cards = hud.BattleUiModel.UnitButtons;
        // The crowd is tested in the loop condition, so with fewer than three opponents no card is
        // looked at.
        for (var card = 0; opponents.Count >= Crowd && card < cards.Count; card++)
        {
            if (!cards[card].Available || session.BattleLogic.Lookup.Stats[cards[card].Entity].EffectStats is not { Friendly: false, Positional: false } spell) continue;
            var reach = spell.Range * session.BattleLogic.LogicToVisualScale;
            // The middle one counts itself. With opponents at 0, 1 and 2 and a reach of 1, the one
            // at 0 counts two, the one at 1 counts three and is taken.
            if (opponents.Find(middle => opponents.Count(other => MathF.Abs(other.Position - middle.Position) <= reach) >= Crowd) is { Prototype: { } kind }) return (card, kind.Id);
        }

        return null;
    }

    public int? FindCard(string id)
    {
        var place = hud.BattleUiModel.UnitButtons.Select(static card => card.ImageName).ToList().IndexOf(id);
        return place < 0 ? null : place;
    }

    /// <summary>
    /// Stops the battle at once, or 0.1 seconds later on the battle's own scheduler if an aim had
    /// to be taken back first.
    /// </summary>
    public IDisposable Pause()
    {
        // While a place is chosen, no other card can be played. The battle needs a moment to take the choice back.
        var takingBack = hud.TakeBackAiming() ? After(TimeToTakeBack)(Stop) : null;
        if (takingBack is null) Stop();
        return new Undo(() =>
        {
            // A stop that is still to come must be called off before resuming, or it would halt
            // the battle after the pause has ended.
            takingBack?.Dispose();
            session.Resume(Owner);
        });

        void Stop() => session.Pause(Owner);
    }

    public IDisposable SlowDown(float speed)
    {
        session.SetBattleSpeed(speed);
        hud.GameView.NoCostEnergyBar.DischargeMaxDelta = SlowEnergy;
        // Hands back null and 0, not the values found before, so of two overlapping slowdowns the
        // first to end ends both.
        return new Undo(() =>
        {
            session.SetBattleSpeed(null);
            if (hud.Alive()) hud.GameView.NoCostEnergyBar.DischargeMaxDelta = 0;
        });
    }

    /// <summary>
    /// Counts on the battle's scheduler. Undoing only clears the flag: the scheduled call still
    /// comes, but then does nothing.
    /// </summary>
    public Step After(float seconds) => goOn =>
    {
        var isWanted = true;
        session.BattleScheduler.Schedule(
            () =>
            {
                if (isWanted) goOn();
            },
            seconds);
        return new Undo(() => isWanted = false);
    };

    public bool IsReady(int card) => Card(card).Available;

    public void RestCard(int card, float seconds)
    {
        var access = session.BattleLogic.TutorialAccess;
        // The charge is set in milliseconds, so 2.5 seconds become 2500. Zero or less charges the
        // card fully.
        if (seconds > 0) access.SetChargeByRemainingTime(Card(card), (int)(seconds * 1000));
        else access.SetCharge(Card(card), 1);
    }

    public void SetEnergy(float energy) => session.BattleLogic.TutorialAccess.SetEnergy(session.BattleLogic.LocalCharacter, energy);

    public void GetReady(int card)
    {
        RestCard(card, 0);
        // Energy is only ever raised here: for a cost of 4, an energy of 2 becomes 4, while 7
        // stays 7.
        if (hud.BattleUiModel.Energy.Value < Card(card).Cost) SetEnergy(Card(card).Cost);
    }

    public void SetRange(int card, int range) => session.BattleLogic.TutorialAccess.GetUnitStatsOfEntity(Card(card).Entity)?.Range = range;

    public IDisposable LockCards(params IReadOnlyCollection<int> cards)
    {
        // The list is complete before the first lock, so a wrong index throws with nothing locked.
        // The undo then frees these same buttons, even if the cards have changed places meanwhile.
        var buttons = cards.Select(card => hud.GetButtonCntr(Card(card))).OfType<BattleButtonController>().ToList();
        foreach (var button in buttons) button.LockButton(true);
        return new Undo(() =>
        {
            foreach (var button in buttons.Where(static button => button.Alive())) button.LockButton(false);
        });
    }

    public IDisposable LockAllCardsBut(int card) => LockCards([.. Enumerable.Range(0, hud.BattleUiModel.UnitButtons.Count).Where(other => other != card)]);

    public IDisposable LockButtons()
    {
        // Skills lie over the road, where the player is to click.
        var lifted = Skills.Select(hud.GetButtonCntr).OfType<BattleButtonController>().Select(static button => button.Object.Add<IgnoreRaycast>()).ToList();
        // What still answers the pointer is whatever lies in a window, and the cross that takes an
        // aim back.
        var restriction = hud.Stage.Pointers.Restrict(static thing => thing.InParents<Window>() is not null || TakesBack(thing));
        return new Undo(() =>
        {
            restriction.Dispose();
            foreach (var button in lifted) button.Destroy();
        });
    }

    /// <summary>
    /// Calls tell for each unit of the player's side that is created until it is disposed, not just
    /// for the first.
    /// </summary>
    public IDisposable OnSummoned(Action tell)
    {
        var events = session.BattleLogic.Events;
        events.OnUnitCreated += Hear;
        return new Undo(() => events.OnUnitCreated -= Hear);

        void Hear(IVisualUnit unit, IVisualUnit? owner)
        {
            if (unit is Visual { Side: CombatSide.Player }) tell();
        }
    }

    /// <summary>
    /// Holds those opponents that are there now; later ones walk on. The undo halts whoever is
    /// there by then for 1100 milliseconds, so a spell just thrown can still strike them where they
    /// stand.
    /// </summary>
    public IDisposable HoldOpponents()
    {
        Halt(int.MaxValue);
        return new Undo(() =>
        {
            if (hud.Alive()) Halt(TimeToStrike);
        });

        void Halt(int time)
        {
            foreach (var unit in Opponents) session.BattleLogic.TutorialAccess.Halt(unit.Id, time);
        }
    }

    /// <summary>
    /// The returned function keeps to one enemy between calls and picks another only when that one
    /// is dead or gone. It gives null while there is none, and looks again at the next call.
    /// </summary>
    public Func<Vector2?> FollowEnemy(string kind)
    {
        var enemy = ChooseEnemy(Opponents, kind);
        var place = enemy?.Position ?? 0;
        return () =>
        {
            if (enemy is not { IsDestroyed: false, IsInBattle: true, Health: > 0 })
            {
                var sight = Field.BattleCamera.Size.X / 2;
                // The next one must be within half a screen of where the last was seen: with a
                // view 12 wide and the last at 3, only from -3 to 9.
                enemy = ChooseEnemy(Opponents.Where(other => MathF.Abs(other.Position - place) <= sight), kind);
            }

            if (enemy is null) return null;
            place = enemy.Position;
            return hud.Stage.Pointers.CameraOf(enemy.Object)?.ToScreen(ToPoint(enemy.Center().Position));
        };
    }

    public Step LookHome() => goOn =>
    {
        var camera = Field.BattleCamera;
        var (place, zoom) = (camera.Position.X, camera.Zoom);
        var glide = hud.Object.Tween(0, 1, TimeToLookHome, way =>
        {
            // Zoom comes first and XMin is read after it in each step, so the glide ends at the
            // left limit that holds for the final zoom. Zoom is half a height, hence HomeView / 2.
            camera.SetZoom(float.Lerp(zoom, HomeView / 2, way), useLimits: true);
            camera.SetPosition(camera.Position with { X = float.Lerp(place, camera.Limits.XMin, way) }, useLimits: true);
        }).Ease(Eases.OutCubic).Then(goOn);
        return new Undo(glide.Cancel);
    };

    /// <summary>
    /// Takes the range as a width in units. The undo only cancels the glide; the custom limit stays
    /// in force.
    /// </summary>
    public Step SetCameraRange(float range, float seconds) => goOn =>
    {
        // The limit glides along, so the view never leaves it.
        var (camera, limits) = (Field.BattleCamera, Field.BattleCamera.Limits);
        limits.UseCustomMinZoom = true;
        var glide = hud.Object.Tween(camera.Size.X, range, seconds, width =>
        {
            limits.CustomMinZoomValue = width;
            camera.SetZoom(limits.ZoomMin, useLimits: true);
        }).Ease(Eases.OutCubic).Then(goOn);
        return new Undo(glide.Cancel);
    };

    /// <summary>
    /// Compares only the horizontal place, edges included.
    /// </summary>
    public bool Sees(string name)
    {
        var camera = Field.BattleCamera;
        return Figures.Exists(figure => figure.Object.Name == name && figure.Transform.Position.X >= camera.MinCoords.X && figure.Transform.Position.X <= camera.MaxCoords.X);
    }

    public IDisposable ForbidZoom()
    {
        var field = Field;
        field.SetCanZoom(false);
        // The field is kept from the start, so the undo reaches the same one. It allows zooming
        // again whatever was set before.
        return new Undo(() => field.SetCanZoom(true));
    }

    public IDisposable ForbidSwipe()
    {
        var field = Field;
        field.SetCanSwipe(false);
        return new Undo(() => field.SetCanSwipe(true));
    }

    /// <summary>The cross on what the player is aiming, which Escape presses too.</summary>
    private static bool TakesBack(SceneObject thing) =>
        thing.InParents<BattleButtonController>() is { InCancelMode: true } card && thing.InParents<CButton>() == card.View.Cancel;

    private static Vector2 ToPoint(Vector3 place) => new(place.X, place.Y);

    private static float PlaceOf(Visual figure) => figure.Transform.Position.X;

    private Visual? Leader(CombatSide side) => Leaders.FirstOrDefault(leader => leader.Side == side);

    /// <summary>One of that kind, else the unit that has come the furthest. Nothing that is thrown hurts their leader.</summary>
    private Visual? ChooseEnemy(IEnumerable<Visual> among, string kind)
    {
        var home = Leader(CombatSide.Player) is { } leader ? PlaceOf(leader) : 0;
        // False sorts before true, so the wanted kind wins over distance: with home at 0, a wanted
        // unit at 9 beats another at 2, but loses to a wanted one at 5. An empty sequence gives
        // null.
        return among.MinBy(unit => (unit.Prototype?.Id != kind, MathF.Abs(PlaceOf(unit) - home)));
    }

    /// <summary>
    /// A negative or too large index throws here, so callers need not check it.
    /// </summary>
    private IBattleUiButtonModel Card(int card) => hud.BattleUiModel.UnitButtons.ElementAtOrDefault(card) ?? throw new LessonException($"there is no card {card}");
}
