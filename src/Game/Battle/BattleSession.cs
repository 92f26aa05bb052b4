using Ostrel.Engine.Scenes;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Core;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Battle;

/// <summary>Runs one battle: builds it from what the screens before it have handed over, loads what is seen of it, and keeps both going.</summary>
public sealed class BattleSession : BehaviourBase, IBattleSession
{
    private const string SelectedBattleParams = "SelectedBattleParams";
    private const string ReinitBattle = "ReinitBattle";
    private const string StatsForBattleImproved = "StatsFotBattleImproved";

    private readonly Dictionary<string, bool> pauses = [];
    private float? chosenSpeed;
    private float missionSpeed = 1;
    private bool isRunning;
    private long startedAt;

    public Action? QuitAction { get; set; }

    public Action? LoadFinishAction { get; set; }

    public Action<int>? LoadStepAction { get; set; }

    /// <summary>Who plays; the player of the game unless another was set.</summary>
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

    public BattleSessionScheduler BattleScheduler { get; } = new();

    public PreBattleModel BattleParams { get; private set; } = null!;

    public BattleModes BattleMode => BattleParams.Mode;

    public string ArenaId => BattleParams.Arena;

    public float BattleSpeedCoef => chosenSpeed ?? missionSpeed;

    public float VisualSpeed => pauses.ContainsValue(false) ? 0 : BattleSpeedCoef;

    public bool IsPaused => pauses.Count > 0;

    public override void Init() => StartTask(Load());

    /// <summary>The battle begins now. A real-time battle waits for its server to say so.</summary>
    public void StartBattle() => (isRunning, startedAt) = (true, TimeProvider.System.GetTimestamp());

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
        Pause(nameof(Quit));
        BattleVisual.Effects?.ReleaseAll();
    }

    public void QuitEventBattle() => BattleLogic.QuitEventBattle();

    protected override void OnUpdate()
    {
        if (!isRunning) return;
        var elapsed = GetElapsedMs();
        BattleLogic.Update(elapsed);
        BattleVisual.Update();
        BattleScheduler.Update(elapsed);
    }

    protected override void OnDestroyed() => QuitAction?.Invoke();

    /// <summary>A real-time battle follows the clock, whatever was missed; any other goes on from where it is.</summary>
    private int GetElapsedMs()
    {
        if (IsPaused) return 0;
        if (BattleMode == BattleModes.Sync) return (int)TimeProvider.System.GetElapsedTime(startedAt).TotalMilliseconds - BattleLogic.RealTime;
        return (int)(Clock.Delta * 1000 * BattleSpeedCoef);
    }

    private IEnumerator<Wait> Load()
    {
        var root = Root.Instance;
        Report(2);
        yield return Wait.For(StartTask(root.Sound.LoadSoundDef()));
        var reinit = root.PersistentData.PopData(ReinitBattle) is not null;

        Report(10);
        BattleParams = (PreBattleModel)root.PersistentData.PopData(SelectedBattleParams)!;
        Configure();
        Report(15);
        yield return Wait.NextFrame;

        BattleVisual = new BattleVisual(this, root, hud: null);
        yield return Wait.For(StartTask(BattleVisual.Load(reinit)));
        missionSpeed = BattleVisual.Context.BattleEnv.MissionVisualParams?.Get<MissionEnvParam>()?.SlowdownOf(CurrentMission.Id) ?? 1;
        Report(80);
        yield return Wait.NextFrame;

        BattleLogic = BattleECSFactory.Create(BattleConfig, BattleVisual.Factory, BattleMode, BattleParams.BattleRandom);
        Report(85);
        BattleVisual.RegisterHandlers(BattleLogic);
        BattleLogic.InitEntities(BattleConfig, User.Data, BattleParams.BattleRandom, flipSides: BattleParams.AsEnemyPlayer);
        Report(90);
        yield return Wait.NextFrame;

        var (own, other) = BattleParams.AsEnemyPlayer ? (BattleLogic.EnemyId, BattleLogic.PlayerId) : (BattleLogic.PlayerId, BattleLogic.EnemyId);
        BattleVisual.Init(BattleLogic, BattleLogic.GetBattleModel(own)!, BattleLogic.GetBattleModel(other)!);
        Report(95);
        yield return Wait.NextFrame;

        Report(100);
        if (BattleMode != BattleModes.Sync) StartBattle();
        LoadFinishAction?.Invoke();
    }

    private void Configure()
    {
        var data = User.Data;
        var battle = BattleParams;
        CurrentMission = battle.Mode == BattleModes.Pve ? data.Missions[battle.MissionId] : battle.MissionTemplate!;
        BattleCustomSettings = data.Utils.SelectBattleSettings(new BattleRequest(battle.Mode, battle.Arena, battle.MissionId, battle.EventId));
        BattleConfig = new BattleConfig(User, BattleCustomSettings, Root.Instance.Experimentation);
        var team = User.GetTeam(User.Teams.CurrentTeam);
        try
        {
            if (battle.Mode == BattleModes.Pve)
                BattleConfig.InitScriptedBattle(team, CurrentMission, battle.Environment, battle.BattleRandom);
            else
                BattleConfig.InitPvpBattle(
                    battle.Arena, team, battle.Opponent!, battle.AsEnemyPlayer, battle.Arena == data.Globals.MapArena,
                    CurrentMission, battle.Environment!, battle.BattleRandom, battle.Mode);
        }
        catch (BattleConfigException error)
        {
            throw new BattleConfigException($"{error.Message}({battle.Mode},{battle.Retry},{battle.MissionId}", error);
        }

        ImproveStats();
        if (battle.EventId.Length > 0) BattleConfig.MarkAsEventBattle(battle.EventId, claimedTier: -1);
    }

    /// <summary>A boost that the player has earned is used up. Both sides of a real-time battle build the same one, so there it waits.</summary>
    private void ImproveStats()
    {
        var saver = Root.Instance.DataSaver;
        if (BattleMode == BattleModes.Sync || !saver.GetBool(StatsForBattleImproved)) return;
        saver.DeleteKey(StatsForBattleImproved);
        foreach (var unit in BattleConfig.Player.Team) unit.Attack += (int)((float)User.Data.Globals.IncreaseStatsForRVValue * unit.Attack / 100);
    }

    private void Report(int percent) => LoadStepAction?.Invoke(percent);
}
