/*
 * Holds the visible and audible half of a battle and ties it to the logic through one shared
 * Context. The session drives it in a fixed order: the constructor builds the managers, Load
 * brings sounds, battlefield and pooled figures over several frames, RegisterHandlers connects the
 * new BattleLogic, and Init hands both sides to the display. Update then runs once a frame, and
 * OnRelease ends it for good, so another battle needs a new object. The display may be null
 * throughout.
 */
using Ostrel.Engine.Templates;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Addons;
using Ostrel.Game.Battle.Speech;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;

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
    /// <summary>
    /// Used when the level names no environment, and again when the named one has no template.
    /// </summary>
    private const string FallbackEnv = "Env_01_a_forest";

    private readonly Root root;
    private readonly BarRows barRows = new();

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
        // Set afterwards because EffectManager needs the Context itself. BattleEnv and BattleLogic
        // are filled in later, by Load and RegisterHandlers.
        Context.Effects = new EffectManager(Context);
        Factory = new BattleFactory(Context);
        BattleCache = new KXBattleCache(Context);
        IntroUnits = IntrodactibleUnits.Load(root.DataSaver);
    }

    public Context Context { get; }

    public BattleFactory Factory { get; }

    /// <summary>Figures and effects that are ready for use.</summary>
    public KXBattleCache BattleCache { get; }

    public IEffectManager Effects => Context.Effects;

    public BattleHandler BattleHandler { get; private set; } = null!;

    /// <summary>
    /// Null until Load is nearly through, so Update must not run earlier.
    /// </summary>
    public BattleEnvPicker Picker { get; private set; } = null!;

    /// <summary>The battle's scene has been left.</summary>
    public bool IsReleased { get; private set; }

    public IBattleHud? UiGame { get; }

    public SoundHandler SoundHandler { get; private set; } = null!;

    public BattleVisualManager Manager { get; }

    public IntrodactibleUnits IntroUnits { get; }

    private IBattleSession Session => Context.BattleSession;

    /// <summary>Puts the battlefield into the scene.</summary>
    public IEnumerator<Wait> Load()
    {
        Template? sounds = null;
        yield return Wait.For(root.StartTask(root.Res.LoadTemplate(SoundHandler.SoundTable, loaded => sounds = loaded, localAsync: true)));
        var soundDef = sounds?.Get<SoundDef>();
        // Made even when there is no sound table, since later calls use it without a check; only
        // the preparing of music and clips is skipped then.
        SoundHandler = new SoundHandler(root.Sound, soundDef, Context);
        if (soundDef is not null && Session.CurrentMission is { } mission) SoundHandler.PrepareMusic(soundDef, mission.Id);
        soundDef?.sfxDefs.ForEach(static sound => sound.Clip?.Prepare());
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
        // A battlefield left in the scene by an earlier battle is kept if its name fits, otherwise
        // destroyed before the new one is made.
        if (env is not null && env.Name != param.EnvToLoad)
        {
            env.Object.DestroyNow();
            env = null;
        }

        // Has to be read before the next line fills env, as it tells Init whether the battlefield
        // was already there.
        var reinit = env is not null;
        env ??= CreateEnv(param.EnvToLoad) ?? CreateEnv(FallbackEnv) ?? throw new InvalidOperationException($"There is no battlefield \"{param.EnvToLoad}\"");
        Context.BattleEnv = env;
        Report(40);
        yield return Wait.For(env.StartTask(env.Init(param, Context, reinit)));
        env.TouchManager.Enabled = false;
        Report(45);
        yield return Wait.For(root.StartTask(BattleCache.Pool()));
        Report(75);
        env.TouchManager.Enabled = true;
        Picker = new BattleEnvPicker(env.BattleCamera, Manager, env.IsPointerOverUi) { VisualFilter = static visual => visual.HasManualPerkActive };
    }

    /// <summary>From now on everything that happens in the battle is seen and heard.</summary>
    public void RegisterHandlers(BattleLogic battleLogic)
    {
        // Needs Load first, for BattleEnv and SoundHandler. The session calls it before
        // InitEntities, so the handler is there when the first entities are made.
        Context.BattleLogic = battleLogic;
        battleLogic.LogicToVisualScale = Context.BattleEnv.LaneScale;
        BattleHandler = new BattleHandler(this, battleLogic.Events);
        UiGame?.UnitUseAction += SoundHandler.OnUnitUse;
    }

    /// <summary>
    /// The session passes its own side as player, which is the logic's enemy when AsEnemyPlayer is
    /// set. Both sides report their spells through the same event.
    /// </summary>
    public void Init(IBattleUiModel player, IBattleUiModel enemy)
    {
        UiGame?.Init(Session, player, enemy);
        player.OnSpellCasted += SendSpellCasted;
        enemy.OnSpellCasted += SendSpellCasted;
        Context.BattleEnv.SetInitialView();
        SoundHandler.OnMissionStarted(Session.CurrentMission.Id);
    }

    /// <summary>Once a frame, after the battle itself.</summary>
    public void Update()
    {
        // Goes on during an ordinary pause, when the session passes 0 ms to the logic; HardPause
        // stops it too.
        Effects.Update();
        barRows.Arrange(Manager.VisualEntities);
        Picker.Update();
    }

    /// <summary>The scene is left.</summary>
    public void OnRelease()
    {
        // The session can release twice, on leaving the scene and again when it is destroyed or
        // started anew.
        if (IsReleased) return;
        IsReleased = true;
        Effects.ReleaseAll();
        Manager.RemoveAll();
        BattleCache.Release();
    }

    /// <summary>The battle is decided: the music holds its breath, what flies comes down, and the losing side falls.</summary>
    public void FinishBattle(ResultStatus status)
    {
        UiGame?.ToggleSFX(false);
        SoundHandler.StopBattleMusic();
        CombatSide? loser = status switch
        {
            ResultStatus.Won => CombatSide.Enemy,
            ResultStatus.Lost => CombatSide.Player,
            _ => null,
        };
        // Goes through a copy, because the calls below may change the collection.
        foreach (var visual in Manager.VisualEntities.ToArray())
        {
            // Projectiles come first, whatever their side. On Won the player's visuals rest as
            // winners, living enemy units are killed, and the enemy's other visuals are left as
            // they are. On Draw loser is null, so both sides rest without a win.
            if (visual is ProjectileVisual projectile) projectile.SwitchToManualMode();
            else if (visual.Side != loser) visual.Rest(hasWon: loser is not null);
            else if (visual is { Type: Visual.VisType.Unit, Health: > 0 }) visual.KillAfterLostBattle();
        }
    }

    private static void SendSpellCasted(string card) => Event.Send(Types.SpellCasted, card);

    private BattleEnv? CreateEnv(string name)
    {
        // Null lets Load try the next name. The path uses the name twice, as folder and as
        // template: Env_01_a_forest/Env_01_a_forest.
        if (root.Res.LoadTemplate($"{Paths.EnvDir}{name}/{name}") is not { } template) return null;
        var env = template.Make().Get<BattleEnv>()!;
        // Load compares this name with the wanted one when it decides whether to keep the
        // battlefield.
        env.Name = template.Name;
        return env;
    }

    private void Report(int percent) => Session.LoadStepAction?.Invoke(percent);
}
