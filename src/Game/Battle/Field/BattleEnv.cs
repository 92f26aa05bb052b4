using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Field.Scenery;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Battle.Field;

/// <summary>
/// The battlefield: its scenery, the lane with the band in which units stand, the camera over it and the player's touches,
/// and the cut-scenes that take the camera away from him.
/// </summary>
public sealed class BattleEnv : BehaviourBase
{
    private readonly ActivityManager activities = new();
    private Params parameters = new();
    private Context context = null!;
    private CameraController cameraController = null!;
    private BattleEnvHandler handler = null!;
    private bool isInitialized;

    public string Name { get; set; } = "";

    public Template? MissionVisualParams { get; set; }

    /// <summary>The ends of the lane.</summary>
    public SceneObject LeftObj { get; set; } = null!;

    public SceneObject RightObj { get; set; } = null!;

    /// <summary>How far the view may go beyond the ends of the lane.</summary>
    public float LeftOstrelSpace { get; set; }

    public float RightOstrelSpace { get; set; }

    /// <summary>Height of the band in which units stand, half of it above the path.</summary>
    public float YRandomShift { get; set; } = 0.5f;

    /// <summary>The closest view, as half its height.</summary>
    public float MaxZoom { get; set; } = 4.46f;

    /// <summary>The dust that feet raise.</summary>
    public Template? GroundTouchTemplate { get; set; }

    /// <summary>Dust and other things of the ground take this colour.</summary>
    public Color GroundTouchColor { get; set; } = Color.White;

    public bool CanSwipe { get; set; } = true;

    public bool CanZoom { get; set; }

    /// <summary>The line that units walk on, the upper edge of the path, the line of the avatars, and the line that zooming keeps in place.</summary>
    public SceneObject PathYTransform { get; set; } = null!;

    public SceneObject PathYTopTransform { get; set; } = null!;

    public SceneObject CharYTopTransform { get; set; } = null!;

    public SceneObject ZoomLineTransform { get; set; } = null!;

    /// <summary>How much higher than <see cref="PathY"/> the path runs; null where it is flat.</summary>
    public Spline? SplinePath { get; set; }

    public BattleCam BattleCamera { get; private set; } = null!;

    public TouchManager TouchManager { get; private set; } = null!;

    public CutSceneDirector CutScenes { get; private set; } = null!;

    /// <summary>From camp to camp, in world units. Every lane is drawn as long, so that it fills the view; on longer ones the steps are shorter.</summary>
    public float LaneLength { get; set; } = 11;

    /// <summary>World units that a unit of the battle's lane takes.</summary>
    public float LaneScale => parameters.LevelLength > 0 ? LaneLength / parameters.LevelLength : 1;

    public float PathY => PathYTransform.Transform.Position.Y;

    public float CharacterY => CharYTopTransform.Transform.Position.Y;

    /// <summary>What a hill adds to the height there, and a valley takes away.</summary>
    public float HillAt(float x) => SplinePath is { } path ? path.SampleAt(Math.Clamp(x, path.Points[1].X, path.Points[^2].X)) : 0;

    /// <summary>0 at the upper edge of the band, 1 at the lower.</summary>
    public float PosYToOffset01(float posY) => (PathY + YRandomShift / 2 - posY) / YRandomShift;

    public float Offset01ToPosY(float offset01) => PathY + YRandomShift / 2 - YRandomShift * offset01;

    /// <summary>Gets the battlefield ready for a battle. When another was fought on it before, only what belongs to the battle is new.</summary>
    public IEnumerator<Wait> Init(Params param, Context context, bool reinit)
    {
        this.context = context;
        parameters = param;
        if (!reinit)
        {
            SetUpCamera();
            SplinePath?.MakeSamples(0.075f);
        }

        BattleCamera.Limits.UseCustomMinZoom = param.UseCustomCameraRange;
        BattleCamera.Limits.CustomMinZoomValue = param.CameraRange;
        BattleCamera.Displacement = Vector2.Zero;
        LeftObj.Transform.Position = new Vector3(-LaneLength / 2, PathY, 0);
        RightObj.Transform.Position = new Vector3(LaneLength / 2, PathY, 0);
        foreach (var landscape in Object.AllInChildren<Landscape>()) landscape.Length = LaneLength;
        Object.FindDeep("Layers")?.Transform.SetPositionX(-(param.OverrideCameraX ? param.CameraX : BattleCamera.InitialPos.X));
        if (!reinit)
        {
            foreach (var effect in Object.AllInChildren<EnvEffect>()) effect.Run();
        }

        handler.CutScenes = CutScenes = new CutSceneDirector(new(cameraController, BattleCamera, context.BattleSession, context.BattleVis, TouchManager), this, activities);
        isInitialized = true;
        if (GroundTouchTemplate is null)
            yield return Wait.For(StartTask(context.ResourceManager.LoadTemplate(Paths.EffectDir + "Dust2Slow", dust => GroundTouchTemplate = dust, localAsync: true)));
    }

    /// <summary>Opens the battle: the view settles on the player's side, or on the whole lane, and a new boss is introduced.</summary>
    public void SetInitialView()
    {
        if (FindNewBoss() is not { } boss)
        {
            Show(parameters.CameraStartPosition, 1, FinishIntro);
            return;
        }

        Show(parameters.CameraStartPosition, 0);
        var mission = context.BattleSession.CurrentMission;
        context.BattleVis.IntroUnits.Add(mission.Id);
        var name = mission.EnemyTeam!.Name;
        if (context.BattleSession.User.Data.EnemyOstrels.TryGetValue(name, out var known)) name = context.TextManager.GetText(known.Name);
        CutScenes.IntroduceBoss(boss, name, FinishIntro);
    }

    /// <summary>Shows as much of the lane as can be seen.</summary>
    public void Refresh() => Show(CameraStartPosition.Center, 0);

    /// <summary>Flies over the battlefield, to see how fast it is drawn.</summary>
    public void RunBenchmark(EnvFlyThrough flyThrough, float time, Action? onFinished = null)
    {
        cameraController.ZoomWithNormalizedCurve(flyThrough.ZoomCurve, isRelative: false, useLimits: true, time);
        cameraController.Move(flyThrough.FlySpline, time, useLimits: false, onFinished);
    }

    /// <summary>Touches there are not meant for the battlefield.</summary>
    public bool IsPointerOverUi() => Stage.Pointers.Target is not null;

    public void SetCanZoom(bool state) => CanZoom = handler.CanZoom = state;

    public void SetCanSwipe(bool state) => CanSwipe = handler.CanSwipe = state;

    protected override void OnUpdate()
    {
        if (!isInitialized) return;
        TouchManager.Update();
        BattleCamera.Update();
        handler.Update();
        activities.Update();
        (BattleCamera.Limits.LeftSpace, BattleCamera.Limits.RightSpace, BattleCamera.Limits.ZoomMax) = (LeftOstrelSpace, RightOstrelSpace, MaxZoom);
        if (Stage.Controls.WasPressed(KeyboardKey.O)) Refresh();
    }

    /// <summary>The opponent's leader in a mission with a boss that this player has not fought yet.</summary>
    private Visual? FindNewBoss()
    {
        var session = context.BattleSession;
        if (!parameters.RunBossCutScene || session.BattleMode != BattleModes.Pve || context.BattleVis.IntroUnits.Knows(session.CurrentMission.Id)) return null;
        return context.BattleVis.Manager.VisualEntities.Find(static visual => visual is { Type: Visual.VisType.Character, Side: CombatSide.Enemy });
    }

    private static void FinishIntro() => Event.Send(Types.BattleIntroFinished, "");

    /// <summary>With time the view starts a little wider and settles.</summary>
    private void Show(CameraStartPosition start, float time, Action? then = null)
    {
        const float wider = 0.5f;
        var isLeft = start == CameraStartPosition.Left;
        BattleCamera.Reset();
        BattleCamera.SetZoom(isLeft ? 4 : 100, useLimits: true);
        BattleCamera.SetPosition(BattleCamera.Position with { X = isLeft ? BattleCamera.Limits.XMin : BattleCamera.Limits.XMax }, useLimits: true);
        var zoom = BattleCamera.Zoom;
        if (time > 0) BattleCamera.ZoomBy(wider, useLimits: false);
        cameraController.Zoom(zoom, time, useLimits: false, onComplete: then);
    }

    private void SetUpCamera()
    {
        var main = Stage.FindWithTag("MainCamera")!.Get<Camera>()!;
        BattleCamera = new BattleCam(main) { CameraZoomLineInWorldTransform = ZoomLineTransform.Transform };
        BattleCamera.ZoomLimitReached += static limit => Event.Send(Types.ZoomLimit, limit);
        BattleCamera.Limits = new CameraLimits(BattleCamera, LeftObj.Transform, LeftOstrelSpace, RightObj.Transform, RightOstrelSpace, MaxZoom);
        cameraController = new CameraController(BattleCamera);
        handler = new BattleEnvHandler(BattleCamera, IsPointerOverUi) { CanSwipe = CanSwipe, CanZoom = CanZoom };
        TouchManager = new TouchManager(Stage.Controls)
        {
            TouchDownAction = handler.OnTouchDown,
            TouchUpAction = handler.OnTouchUp,
            TouchMoveAction = handler.OnTouchMove,
            ZoomGestureAction = handler.OnZoom,
            FingersLostAction = handler.OnFingersLost,
        };
    }

    /// <summary>What a battle wants of its battlefield.</summary>
    public sealed record Params
    {
        /// <summary>The id of the environment.</summary>
        public string EnvToLoad { get; init; } = "";

        /// <summary>From camp to camp, as the battle counts.</summary>
        public float LevelLength { get; init; }

        public float CameraX { get; init; }

        public bool OverrideCameraX { get; init; }

        public bool UseCustomCameraRange { get; init; }

        public float CameraRange { get; init; }

        public bool RunBossCutScene { get; init; }

        public CameraStartPosition CameraStartPosition { get; init; }

        /// <summary>With the mission's own look; what the world says of its environment counts more.</summary>
        public Params ApplyMissionParam(MissionEnvParam.Param param, EnvDefinition? definition, bool useBossIntro) => this with
        {
            CameraX = definition?.CameraX ?? param.CameraX,
            CameraStartPosition = definition?.CameraStartPosition ?? param.CameraStartPosition,
            OverrideCameraX = true,
            RunBossCutScene = useBossIntro,
            UseCustomCameraRange = param.UseCustomCameraRange,
            CameraRange = param.CameraRange,
        };
    }
}
