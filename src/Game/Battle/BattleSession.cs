using Ostrel.Game.Battle.Field;
using Ostrel.Game.Ui;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Battle.Engine.Setup;
using static Ostrel.Frame.Ui.KXUiConfig;
using Window = Ostrel.Frame.Ui.KXUiConfig.Window;

namespace Ostrel.Game.Battle;

/// <summary>Runs one battle: builds it from what the screens before it have handed over, loads what is seen of it, and keeps both going.</summary>
public sealed class BattleSession : BehaviourBase, IBattleSession
{
    /// <summary>Who has paused the battle, and whether figures and effects go on.</summary>
    private readonly Dictionary<string, bool> pauses = [];

    private float? chosenSpeed;
    private float missionSpeed = 1;
    private bool isLoaded;
    private bool isRunning;
    private bool pvpBattleTimeElapsed;
    private SyncClock? syncClock;

    /// <summary>Comes between loading and fighting, and lets the battle begin.</summary>
    private Action<Action> prelude = static fight => fight();

    /// <summary>Stops every battle of this program, as while a video plays over it.</summary>
    public static HardPause HardPause { get; } = new();

    public Action? QuitAction { get; set; }

    public Action? LoadFinishAction { get; set; }

    public Action<int>? LoadStepAction { get; set; }

    /// <summary>The player of the game unless another was set.</summary>
    public IUser User
    {
        get => field ?? Root.Instance.Session.User!;
        set;
    }

    public Mission CurrentMission { get; private set; } = null!;

    public BattleConfig BattleConfig { get; private set; } = null!;

    public CustomSettings BattleCustomSettings { get; private set; } = null!;

    public BattleLogic BattleLogic { get; private set; } = null!;

    public BattleVisual BattleVisual { get; private set; } = null!;

    public BattleSessionScheduler BattleScheduler { get; private set; } = new();

    public PreBattleModel BattleParams { get; private set; } = null!;

    public BattleModes BattleMode => BattleParams.Mode;

    public string ArenaId => BattleParams.Arena;

    public float BattleSpeedCoef => chosenSpeed ?? missionSpeed;

    public float VisualSpeed => HardPause.IsPaused || pauses.ContainsValue(false) ? 0 : BattleSpeedCoef;

    public bool IsPaused => pauses.Count > 0;

    public bool IsHeldUp => !IsPaused && syncClock is { IsHeldUp: true };

    /// <summary>Leaves for the battlefield, and loads the battle there.</summary>
    /// <param name="battle">Which one.</param>
    /// <param name="onStep">Hears how much has been loaded, 2 to 100 percent.</param>
    /// <param name="onLoaded">What covers the battlefield meanwhile can go.</param>
    /// <param name="prelude">What comes before the fight, and then lets it begin.</param>
    /// <param name="scene">Whose display it has, if not the usual one.</param>
    public static void Open(PreBattleModel battle, Action<int> onStep, Action? onLoaded = null, Action<Action>? prelude = null, string? scene = null)
    {
        var ui = Root.Instance.UiManager;
        scene ??= Root.User.Data.RandomDecks.Enabled ? Scene.GameRandomDeck : Scene.Game;
        ui.LoadScene(scene, data: null, withTransition: false, () =>
        {
            if (ui.Stage.Find<BattleSession>() is not { } session) return;
            session.LoadStepAction += onStep;
            session.LoadFinishAction += onLoaded;
            if (prelude is not null) session.prelude = prelude;
            session.Begin(battle);
        });
    }

    /// <summary>Loads that battle; another one may have been fought here before.</summary>
    public void Begin(PreBattleModel battle)
    {
        BattleParams = battle;
        Init();
    }

    public override void Init()
    {
        OnLeave();
        pauses.Clear();
        (BattleScheduler, chosenSpeed, pvpBattleTimeElapsed, isLoaded) = (new(), null, false, false);
        StartTask(LoadOrLeave());
    }

    /// <summary>The battle begins now. A real-time battle waits for its server to say so.</summary>
    public void StartBattle() => isRunning = true;

    public void Pause(string owner, bool logicOnly = false) => pauses[owner] = logicOnly && pauses.GetValueOrDefault(owner, true);

    public void Resume(string owner)
    {
        if (pauses.Remove(owner) && !IsPaused) chosenSpeed = null;
    }

    public void SetBattleSpeed(float? speed) => chosenSpeed = speed;

    public void SetAutoplay(bool enable) => BattleLogic.SetAutoplay(enable);

    public void Quit()
    {
        BattleLogic.Events.RaiseOnQuit();
        LeaveServer();
        Event.Send(Types.BattleQuit, "");
        Pause(nameof(Quit));
    }

    public void QuitEventBattle()
    {
        BattleLogic.QuitEventBattle();
        Event.Send(Types.BattleQuit, "");
    }

    protected override void OnCreated() => Root.Instance.UiManager.OnPreloadScene += OnLeave;

    protected override void OnUpdate()
    {
        if (HardPause.Consume() || !isRunning) return;
        var elapsed = GetElapsedMs();
        BattleLogic.Update(elapsed);
        BattleVisual.Update();
        BattleScheduler.Update(elapsed);
        EndOverlongBattle();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting)
        {
            Root.Instance.UiManager.OnPreloadScene -= OnLeave;
            BattleVisual?.OnRelease();
        }

        QuitAction?.Invoke();
    }

    private void OnLeave()
    {
        isRunning = false;
        BattleVisual?.OnRelease();
    }

    /// <summary>A real-time battle follows its server, whatever was missed; any other goes on from where it is.</summary>
    private int GetElapsedMs() => IsPaused ? 0 : syncClock?.Advance() ?? (int)(Clock.Delta * 1000 * BattleSpeedCoef);

    /// <summary>Battles between players in an arena end for both when they take too long. Rests do not count.</summary>
    private void EndOverlongBattle()
    {
        if (pvpBattleTimeElapsed || BattleLogic.GameOver || ArenaId.Length == 0 || ArenaId == User.Data.Globals.MapArena) return;
        if (BattleScheduler.BattleElapsedTime() / 1000 < User.Data.Globals.PvpBattleDurationLimitSec) return;
        pvpBattleTimeElapsed = true;
        Pause(nameof(EndOverlongBattle));
        var windows = Root.Instance.UiManager.WindowManager;
        if (windows.GetActualWindow() is { } window) windows.CloseWindow(window.Name, immediately: true);
        UiMessageBox.OpenMessage("", Root.Instance.Text.GetText("STR_PVP_TIMEOUT_BATTLE"), Leave, closeImmediately: true);

        void Leave()
        {
            Quit();
            SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.Battle, skipFade: true);
        }
    }

    /// <summary>A battle that cannot be fought is told, and the player is back on the map.</summary>
    private IEnumerator<Wait> LoadOrLeave()
    {
        yield return Wait.For(StartTask(Load()));
        if (isLoaded) yield break;
        LeaveServer();
        var message = new MessageController.MessageParams { Message = Root.Instance.Text.GetText("STR_BATTLE_FAILED") };
        SceneUtils.LoadSceneSplashWithWindow(ObjectNames.MainFrame.Battle, Window.VersusWindow, skipFade: true, new(Window.MessageWindow, message));
    }

    private IEnumerator<Wait> Load()
    {
        var root = Root.Instance;
        Event.Send(Types.BattleLoadStarted, "");
        var musicStopped = false;
        root.Sound.StopMusic(useFade: true, () => musicStopped = true);
        yield return Wait.Until(() => musicStopped);
        Report(2);
        root.Res.ExTextureLoader.ClearAllTextureReferences();
        yield return Wait.For(StartTask(root.Sound.LoadSoundDef()));

        Report(10);
        Configure(BattleParams);
        Report(15);
        yield return Wait.NextFrame;

        Report(20);
        BattleVisual = new BattleVisual(this, root, root.UiManager.Controllers.OfType<IBattleHud>().FirstOrDefault());
        yield return Wait.For(StartTask(BattleVisual.Load()));
        missionSpeed = BattleVisual.Context.BattleEnv.MissionVisualParams?.Get<MissionEnvParam>()?.SlowdownOf(CurrentMission.Id) ?? 1;
        Report(80);
        yield return Wait.NextFrame;

        BattleLogic = BattleECSFactory.Create(BattleConfig, BattleVisual.Factory, BattleMode, BattleParams.BattleRandom);
        Report(85);
        BattleVisual.RegisterHandlers(BattleLogic);
        yield return Wait.NextFrame;

        syncClock = BattleMode == BattleModes.Sync ? new SyncClock(BattleParams.Partners!.PvpServerConnection!, TimeProvider.System) : null;
        BattleLogic.InitEntities(BattleConfig, User.Data, BattleParams.BattleRandom, BattleParams.AsEnemyPlayer, BattleParams.Partners);
        Report(90);
        yield return Wait.NextFrame;

        var (own, other) = BattleParams.AsEnemyPlayer ? (BattleLogic.EnemyId, BattleLogic.PlayerId) : (BattleLogic.PlayerId, BattleLogic.EnemyId);
        BattleVisual.Init(BattleLogic.GetBattleModel(own)!, BattleLogic.GetBattleModel(other)!);
        Report(95);
        yield return Wait.NextFrame;

        Report(100);
        yield return Wait.NextFrame;

        LevelLoadingVisual.Hide();
        Event.Send(Types.BattleLoaded, CurrentMission.Id);
        isLoaded = true;
        if (BattleMode != BattleModes.Sync) prelude(StartBattle);
        LoadFinishAction?.Invoke();
    }

    private void Configure(PreBattleModel battle)
    {
        var data = User.Data;
        CurrentMission = battle.Mode == BattleModes.Pve ? data.Missions[battle.MissionId]
            : battle.MissionTemplate ?? throw new BattleConfigException("A battle between players has no mission.");
        BattleCustomSettings = data.Utils.SelectBattleSettings(new BattleRequest(battle.Mode, battle.Arena, battle.MissionId, battle.EventId));
        BattleConfig = new BattleConfig(User, BattleCustomSettings, Root.Instance.Experimentation);
        var team = User.GetTeam(User.Teams.CurrentTeam);
        try
        {
            if (battle.Mode == BattleModes.Pve)
                BattleConfig.InitScriptedBattle(team, CurrentMission, battle.Environment, battle.BattleRandom);
            else if (battle is { Mode: BattleModes.Sync, Player: { } player, Opponent: { } rival, Environment: { } field })
                BattleConfig.InitSyncBattle(
                    battle.Arena, battle.AsEnemyPlayer ? rival : player, battle.AsEnemyPlayer ? player : rival, battle.AsEnemyPlayer, field, battle.BattleRandom);
            else if (battle is { Opponent: { } opponent, Environment: { } environment })
                BattleConfig.InitPvpBattle(
                    battle.Arena, team, opponent, battle.AsEnemyPlayer, battle.Arena == data.Globals.MapArena,
                    CurrentMission, environment, battle.BattleRandom);
            else
                throw new BattleConfigException("A battle between players has no opponent or no battlefield.");
        }
        catch (BattleConfigException error)
        {
            throw new BattleConfigException($"{error.Message}({battle.Mode},{battle.Retry},{battle.MissionId}", error);
        }

        // Opponents in an arena begin with what their league gives them; two friends begin alike.
        if (battle.Mode == BattleModes.Hotseat) BattleConfig.Enemy.Stats.InitialEnergy = BattleConfig.Player.Stats.InitialEnergy;
        ImproveStats();
        if (battle.EventId.Length > 0) BattleConfig.MarkAsEventBattle(battle.EventId, ClaimedTier(battle.EventId));
    }

    private int ClaimedTier(string eventId) => User.LiveOpsEvents.Find(running => running.Id == eventId)?.RewardTierClaimed ?? -1;

    /// <summary>A boost that the player has earned is used up. Both sides of a real-time battle build the same one, so there it waits.</summary>
    private void ImproveStats()
    {
        var saver = Root.Instance.DataSaver;
        if (BattleMode == BattleModes.Sync || !saver.GetBool(DataKey.StatsForBattleImproved)) return;
        saver.DeleteKey(DataKey.StatsForBattleImproved);
        foreach (var unit in BattleConfig.Player.Team) unit.Attack += (int)(User.Data.Globals.IncreaseStatsForRVValue * unit.Attack / 100);
    }

    /// <summary>The opponent of a real-time battle is not kept waiting.</summary>
    private void LeaveServer() => BattleParams?.Partners?.PvpServerConnection?.Disconnect();

    private void Report(int percent) => LoadStepAction?.Invoke(percent);
}
