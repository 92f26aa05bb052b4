using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Addons;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Cameras;

/// <summary>
/// Takes the view away from the player to show something. One scene at a time, the next waits; however one ends, he gets
/// back the view, the battle and its display as they were.
/// </summary>
/// <param name="context">The battle and its camera.</param>
/// <param name="stage">With it all scenes end.</param>
/// <param name="activities">Lets one scene follow another.</param>
public sealed class CutSceneDirector(CutSceneContext context, Component stage, ActivityManager activities)
{
    /// <summary>Half the height of the close view: a figure fills about half of it, but small ones are not blown up.</summary>
    private const float CloseZoom = 1.6f;

    /// <summary>From a figure's middle to over its head: this place keeps where it is on the screen, so that hats and title both have room.</summary>
    private const float StillPoint = 0.3f;

    /// <summary>Opponents at most so far away are seen with it, in units.</summary>
    private const float Near = 3;

    /// <summary>How far the land behind a figure is out of focus.</summary>
    private const float Blur = 7;

    private const float Roll = 4;
    private const float TitleTime = 2.5f;
    private const float DimTime = 0.2f;
    private const float FlightTime = 1;
    private const float SlowMotion = 0.1f;

    private const string TitlePath = "Prefabs/Battle/Env/CutScenes/Title";
    private const string DimPath = "Prefabs/Battle/Env/DimBg";

    /// <summary>Puts back what a close-up has changed.</summary>
    private Action endCloseUp = static () => { };

    private Activity last = new("") { Finished = true };

    /// <summary>The player does not move the view now.</summary>
    public bool IsPlaying => !last.Finished;

    private ICamera Camera => context.BattleCamera;

    private IBattleSession Session => context.BattleSession;

    /// <summary>Flies to the opposing leader and tells who that is. A touch on the way ends it.</summary>
    public void IntroduceBoss(Visual boss, string name, Action then) => Play(ShowBoss(boss, name), () =>
    {
        Event.Send(Types.BossIntroFinished, "");
        then();
    });

    /// <summary>Shows a unit at its first appearance, while the battle waits.</summary>
    public void IntroduceUnit(Visual unit, string name) => Play(ShowUnit(unit, name));

    /// <summary>Closes in on a leader who falls near the edge of the view on his own side.</summary>
    public void OnOstrelDestroyed(Visual leader)
    {
        const float time = 3.5f;
        const float closer = 0.8f;
        const float beyond = 10;
        if (IsPlaying) return;
        var center = new Vector3(leader.Center().World.Translation, 0);
        var place = Camera.ViewportCoord(center).X;
        var side = leader.Side == CombatSide.Player && place is > 0 and < 0.33f ? -1
            : leader.Side == CombatSide.Enemy && place is > 0.66f and < 1 ? 1
            : 0;
        if (side != 0) context.CameraController.Zoom(Camera.Zoom - closer, time, useLimits: false, center + new Vector3(side * beyond, 0, 0));
    }

    private void Play(IEnumerator<Wait> scene, Action? then = null)
    {
        var next = new Activity("scene") { CompleteAction = then };
        next.RunAction = () => stage.StartTask(Perform(scene, next));
        if (IsPlaying) last.SetNext(next);
        else next.Run(activities);
        last = next;
    }

    private IEnumerator<Wait> Perform(IEnumerator<Wait> scene, Activity step)
    {
        var (position, zoom, rotation) = (Camera.Position, Camera.Zoom, Camera.Rotation);
        var touches = context.TouchManager.Enabled;
        var display = Root.Instance.UiManager.Env.SceneCanvas;
        var dimmer = Root.Instance.Res.LoadTemplate(DimPath)!.Make().Get<DimBg>()!;
        try
        {
            display.DisableMainframeAndHud();
            context.TouchManager.Enabled = false;
            Session.Pause(nameof(CutSceneDirector), logicOnly: true);
            yield return Wait.For(stage.StartTask(scene));
            yield return Dim(dimmer, 0, 1);
            GiveBack();
            yield return Dim(dimmer, 1, 0);
        }
        finally
        {
            // Also when the scene is left in the middle of it.
            GiveBack();
            context.TouchManager.Enabled = touches;
            Session.Resume(nameof(CutSceneDirector));
            if (dimmer.Alive()) dimmer.Object.Destroy();
            step.Finished = true;
        }

        void GiveBack()
        {
            endCloseUp();
            Camera.SetRotation(rotation);
            Camera.SetZoom(zoom, useLimits: false);
            Camera.SetPosition(position, useLimits: false);
            if (!Root.IsQuitting) display.EnableMainframeAndHud();
        }
    }

    private IEnumerator<Wait> ShowBoss(Visual boss, string name)
    {
        boss.SetAnimatorSpeed(SlowMotion);
        try
        {
            var flight = context.CameraController.Move(Beside(boss, 0.13f), FlightTime, useLimits: false)!;
            while (!flight.HasEnded)
            {
                if (stage.Stage.Controls.PointerWentDown || stage.Stage.Controls.ConfirmWasPressed)
                {
                    flight.Cancel();
                    yield break;
                }

                yield return Wait.NextFrame;
            }

            yield return Wait.For(stage.StartTask(CloseUp(boss, name)));
        }
        finally
        {
            boss.SetAnimatorSpeed(1);
        }
    }

    private IEnumerator<Wait> ShowUnit(Visual unit, string name)
    {
        const float flightTime = 0.1f;
        yield return Until(context.CameraController.Move(Beside(unit, 0.07f), flightTime, useLimits: false));
        yield return Wait.For(stage.StartTask(CloseUp(unit, name)));
    }

    /// <summary>The figure stands out before everything else, with its name and whom it fights, until the screen is dark.</summary>
    private IEnumerator<Wait> CloseUp(Visual figure, string name)
    {
        const float time = 0.3f;
        var title = Root.Instance.Res.LoadTemplate(TitlePath)!.Make();
        title.InChildren<Label>(includeInactive: true)!.Text = name;
        var shown = context.BattleVisual.Manager.VisualEntities.FindAll(other => other == figure || (other.Side != figure.Side && MathF.Abs(other.Position - figure.Position) < Near));
        var land = stage.Object.AllInChildren<IBlurable>();
        foreach (var one in shown) Utils.SetSortingLayer(one.Object, DrawLayer.CutSceneFg);
        figure.GetAddon<Bar>()?.Hide();
        endCloseUp = () =>
        {
            endCloseUp = static () => { };
            foreach (var one in shown.Where(static one => one.Alive())) Utils.SetSortingLayer(one.Object, DrawLayer.Default);
            if (figure.Alive()) figure.GetAddon<Bar>()?.Show();
            foreach (var part in land) part.BlurSize = 0;
            title.Destroy();
        };
        var middle = figure.Center().World.Translation;
        var still = Vector2.Lerp(middle, figure.Poi(Defs.Poi.Bar)?.World.Translation ?? middle, StillPoint);
        context.CameraController.Rotate(Roll, time);
        context.BattleCamera.Main.Object.Tween(0, Blur, time, blur =>
        {
            foreach (var part in land) part.BlurSize = blur;
        });
        yield return Until(context.CameraController.Zoom(MathF.Max(CloseZoom, figure.Box().Size.Y * 1.2f), time, useLimits: false, new Vector3(still, 0)));
        yield return Wait.Seconds(TitleTime);
    }

    /// <summary>A little to the right of the figure, by a share of the view.</summary>
    private Vector3 Beside(Visual figure, float share) => new(figure.Position + share * Camera.Size.X, Camera.Position.Y, Camera.Position.Z);

    private static Wait Until(Tween? tween) => Wait.Until(() => tween is null || tween.HasEnded);

    private static Wait Dim(DimBg dimmer, float from, float to)
    {
        var isDone = false;
        dimmer.FinishedAction = () => isDone = true;
        dimmer.FadeToAlpha(from, to, DimTime);
        return Wait.Until(() => isDone);
    }
}
