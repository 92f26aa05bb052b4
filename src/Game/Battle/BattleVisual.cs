using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Speech;
using Ostrel.Game.Core;
using Ostrel.Game.Resources;
using Ostrel.Game.Visuals;
using Ostrel.Game.Visuals.Effects;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Battle;

public enum ResultStatus
{
    Won = 0,
    Lost = 1,
    Draw = 2,
}

/// <summary>Everything that is seen and heard of one battle. It is loaded, gets the battle's events, and runs until the scene is left.</summary>
public sealed class BattleVisual
{
    private const string FallbackEnv = "Env_01_a_forest";

    private readonly Root root;

    public BattleVisual(IBattleSession session, Root root, IBattleHud? hud)
    {
        this.root = root;
        UiGame = hud;
        Manager = new BattleVisualManager(root.Res);
        Context = new Context
        {
            ResourceManager = root.Res,
            TextManager = root.Text,
            PersistentData = root.PersistentData,
            Log = Logging.Get("default"),
            BattleSession = session,
            BattleVis = this,
        };
        Factory = new BattleFactory(Context);
        IntroUnits = IntrodactibleUnits.Load(root.DataSaver);
    }

    public Context Context { get; }

    public IBattleFactory Factory { get; }

    public IEffectManager? Effects => Context.Effects;

    public IBattleHud? UiGame { get; }

    public SoundHandler SoundHandler { get; private set; } = null!;

    public BattleVisualManager Manager { get; }

    public IntrodactibleUnits IntroUnits { get; }

    private IBattleSession Session => Context.BattleSession;

    /// <summary>Puts the battlefield into the scene.</summary>
    /// <param name="reinit">Another battle was fought in this scene before.</param>
    public IEnumerator<Wait> Load(bool reinit)
    {
        Template? sounds = null;
        yield return Wait.For(root.StartTask(root.Res.LoadTemplate("Prefabs/Snd/BattleSoundDefs", loaded => sounds = loaded, localAsync: true)));
        SoundHandler = new SoundHandler(root.Sound, sounds?.Get<SoundDef>());
        Report(25);

        var level = Session.BattleConfig.Level;
        var missionParams = root.Res.LoadTemplate("Prefabs/Battle/Env/MissionEnvParam")?.Get<MissionEnvParam>() ?? new MissionEnvParam();
        var environments = Session.User.Data.Env.MissionEnvironments;
        var param = new BattleEnv.Params { EnvToLoad = level.EnvironmentId ?? FallbackEnv, LevelLength = level.Distance }.ApplyMissionParam(
            missionParams.Find(level.EnvMissionId),
            level.EnvMissionId is { } id ? environments.GetValueOrDefault(id) : null,
            missionParams.UsesBossCutScene(level.EnvMissionId));
        Report(30);

        var env = root.Stage.Find<BattleEnv>();
        if (env is not null && env.Name != param.EnvToLoad)
        {
            env.Object.DestroyNow();
            env = null;
        }

        reinit &= env is not null;
        env ??= CreateEnv(param.EnvToLoad) ?? CreateEnv(FallbackEnv) ?? throw new InvalidOperationException($"There is no battlefield \"{param.EnvToLoad}\"");
        Context.BattleEnv = env;
        Report(40);
        yield return Wait.For(env.StartTask(env.Init(param, Context, reinit)));
        env.TouchManager.Enabled = false;
        Report(45);
        yield return Wait.NextFrame;
        Report(75);
        env.TouchManager.Enabled = true;
    }

    public void RegisterHandlers(BattleLogic battleLogic)
    {
        var events = battleLogic.Events;
        events.OnCharacterCreated += Manager.Add;
        events.OnUnitCreated += (unit, _) => Manager.Add(unit);
        events.OnProjectileCreated += Manager.Add;
        events.OnEntityDestroyed += unit => Manager.Remove(unit);
        events.OnUnitDamaged += static (unit, amount) => ((Visual)unit).OnDamage(amount);
        events.OnUnitCriticallyDamaged += static (unit, amount) => ((Visual)unit).OnDamage(amount);
        events.OnVictory += _ => FinishBattle(ResultStatus.Won);
        events.OnLoss += _ => FinishBattle(ResultStatus.Lost);
        events.OnDraw += _ => FinishBattle(ResultStatus.Draw);
    }

    public void Init(BattleLogic battleLogic, IBattleUiModel player, IBattleUiModel enemy)
    {
        Context.BattleLogic = battleLogic;
        UiGame?.Init(Session, player, enemy);
        Context.BattleEnv.SetInitialView();
        SoundHandler.OnMissionStarted(Session.CurrentMission.Id);
    }

    /// <summary>Once a frame, after the battle itself.</summary>
    public void Update() => Effects?.Update();

    /// <summary>The scene is about to be left.</summary>
    public void OnRelease() => Manager.RemoveAll();

    /// <summary>The battle is decided: what flies comes down, and the losing side falls.</summary>
    public void FinishBattle(ResultStatus status)
    {
        if (status == ResultStatus.Draw) return;
        var loser = status == ResultStatus.Won ? CombatSide.Enemy : CombatSide.Player;
        foreach (var visual in Manager.VisualEntities.ToArray())
        {
            if (visual.Type == Visual.VisType.Unit && visual.Side == loser) visual.KillAfterLostBattle();
        }
    }

    private BattleEnv? CreateEnv(string name)
    {
        if (root.Res.LoadTemplate($"Prefabs/Battle/Env/Env_prefabs/{name}/{name}") is not { } template) return null;
        var env = template.Make().Get<BattleEnv>()!;
        env.Name = template.Name;
        return env;
    }

    private void Report(int percent) => Session.LoadStepAction?.Invoke(percent);
}
