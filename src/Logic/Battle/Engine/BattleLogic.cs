using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Battle.Engine.Opponents;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Effects;
using Ostrel.Logic.Battle.Rules.Processors;
using Ostrel.Logic.Battle.Rules.Skills;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Who takes part in a battle from outside of this program.</summary>
public sealed record BattlePartners
{
    /// <summary>The battle server of a real-time battle.</summary>
    public IPvpServerConnection? PvpServerConnection { get; init; }

    /// <summary>The local player's key, for the battle server.</summary>
    public string UserKey { get; init; } = "";

    /// <summary>The devices of two players at one machine: the local player's, then the other's.</summary>
    public IQmrOMatController? Player1Controller { get; init; }

    public IQmrOMatController? Player2Controller { get; init; }
}

/// <summary>
/// One running battle. <see cref="BattleECSFactory"/> makes it, <see cref="InitEntities"/> brings both sides in, and <see cref="Update"/>
/// advances it in steps of fixed length until <see cref="Events"/> reports the result.
/// </summary>
public sealed class BattleLogic
{
    /// <summary>The length of a logic step.</summary>
    public const int FRAME_LIMIT_MS = 33;

    private const int WeightedAIStepMs = 250;

    private readonly ProcessorScheduler scheduler;
    private readonly TargetMemoryProcessor targets;
    private readonly MovingProcessor moving;
    private readonly SpellForesight foresight;
    private readonly EnergyTweaker energyTweaker;
    private readonly CardProcessor cardProcessor;
    private readonly Dictionary<int, IBattleUiModel> battleModels = [];
    private readonly HashSet<string> reportedErrors = [];
    private BattlePartners partners = new();
    private SyncPvpProcessor? syncPvpProcessor;
    private AIModule? autoPlayAI;
    private bool initialized;

    public BattleLogic(
        ComponentLookup lookup, ProcessorScheduler scheduler, IEntityFactory factory, HitCalculator hits, TargetMemoryProcessor targets,
        MovingProcessor moving, EffectProgressProcessor effects, TimePhaseProcessor timePhases, BattleModes battleMode)
    {
        Lookup = lookup;
        BattleMode = battleMode;
        this.scheduler = scheduler;
        Factory = factory;
        Hits = hits;
        this.targets = targets;
        this.moving = moving;
        foresight = new SpellForesight(lookup, effects, moving);
        lookup.Logic = this;
        scheduler.OnError = ReportError;
        energyTweaker = new EnergyTweaker(lookup);
        cardProcessor = new CardProcessor(lookup, factory);
        Events = new EventReporter(this, hits, effects, moving, timePhases, energyTweaker);
        Recording = new MissionRecord(lookup, Events, battleMode);
        // The first listeners of the result, so that the battle is over for everyone else.
        Events.OnVictory += OnGameOver;
        Events.OnLoss += OnGameOver;
        Events.OnDraw += OnGameOver;
        TutorialAccess = new TutorialAccess(lookup);
    }

    public ComponentLookup Lookup { get; }

    public EntityManager Manager => Lookup.Manager;

    public IEntityFactory Factory { get; }

    public HitCalculator Hits { get; }

    /// <summary>Everything that happens, and the result.</summary>
    public EventReporter Events { get; }

    public MissionRecord Recording { get; }

    public TutorialAccess TutorialAccess { get; }

    public BattleModes BattleMode { get; }

    /// <summary>The character on the left, of the side Player.</summary>
    public int PlayerId { get; private set; } = -1;

    /// <summary>The character on the right, of the side Enemy.</summary>
    public int EnemyId { get; private set; } = -1;

    /// <summary>The card buttons of each character.</summary>
    public Dictionary<int, PlayerInfo> Players { get; } = [];

    /// <summary>The battle's own random source.</summary>
    public BattleRandom Rng { get; private set; } = null!;

    /// <summary>The local player fights from the right, so everything is shown mirrored.</summary>
    public bool FlippedSides { get; private set; }

    public bool GameOver { get; private set; }

    /// <summary>The simulated milliseconds, always whole steps.</summary>
    public int PlayTime { get; private set; }

    /// <summary>All milliseconds handed to <see cref="Update"/>.</summary>
    public int RealTime { get; private set; }

    /// <summary>Logic steps done.</summary>
    public int Frame { get; private set; }

    /// <summary>The local player's character.</summary>
    public int LocalCharacter => FlippedSides ? EnemyId : PlayerId;

    public int OpposingCharacter => FlippedSides ? PlayerId : EnemyId;

    /// <summary>How long a unit of the lane is on the screen.</summary>
    public float LogicToVisualScale { get; set; } = 1;

    /// <summary>A lane position as the local player sees it.</summary>
    public float ToVisual(float position) => (FlippedSides ? -position : position) * LogicToVisualScale;

    /// <summary>Where on the lane the local player sees that place.</summary>
    public float ToLane(float place) => (FlippedSides ? -place : place) / LogicToVisualScale;

    /// <summary>Called once, before the first <see cref="Update"/>.</summary>
    /// <param name="rng">The source that the battle was configured with.</param>
    /// <param name="flipSides">The local player fights from the right.</param>
    /// <param name="partners">Needed in real-time battles and for two players at one machine.</param>
    public void InitEntities(BattleConfig config, IData data, BattleRandom rng, bool flipSides, BattlePartners? partners = null)
    {
        if (flipSides && BattleMode == BattleModes.Pve)
            throw new BattleConfigException("The script of a campaign battle plays the right side only.");
        this.partners = partners ?? new();
        Rng = rng;
        FlippedSides = flipSides;
        Recording.FlippedSides = flipSides;
        Recording.BattleId = config.BattleId;
        var halfLane = config.Level.Distance / 2;
        moving.UnitBoundary = halfLane;

        var usedPerks = config.Player.Team.Concat(config.Enemy.Team).SelectMany(CollectUsedPerks).ToHashSet();
        var skillFactory = new SkillFactory(data, Hits, Factory, rng, usedPerks);
        PlayerId = CreateSide(config.Player, -halfLane, CombatSide.Player, skillFactory);
        // The buttons are made already: this only counts for later draws, which must stay the same everywhere.
        if (Lookup.GlobalParams.RandomDecks)
            config.Player.Team.Shuffle(rng);
        EnemyId = CreateSide(config.Enemy, halfLane, CombatSide.Enemy, skillFactory);

        if (BattleMode == BattleModes.Sync)
            syncPvpProcessor = new SyncPvpProcessor(Lookup, Factory, Require(this.partners.PvpServerConnection));
        initialized = true;

        scheduler.AddProcessor(energyTweaker, 0, ProcessorGroupTag.Default);
        AddOpponent(config);
        scheduler.AddProcessor(cardProcessor, 0, ProcessorGroupTag.Default);
        MeteorStorm.Begin(Factory, Lookup, config.StormCountdown, config.StormPower);
        autoPlayAI = CreateWeightedAI(config, LocalCharacter, OpposingCharacter, paused: !config.AutoPlay);
        Recording.Start();
    }

    /// <summary>The input of a character's side; none before the battle has its entities.</summary>
    public IBattleUiModel? GetBattleModel(int character)
    {
        if (!initialized)
            return null;
        if (!battleModels.TryGetValue(character, out var model))
            battleModels[character] = model = new BattleUiModel(Lookup, Players[character], character, cardProcessor, syncPvpProcessor);
        return model;
    }

    /// <summary>
    /// Runs the steps that have fallen due; what is left of a step counts for the next call. Never fails: a rule that does is logged
    /// and skipped. A long frame runs many steps, so hand a local battle no more than it should leap.
    /// </summary>
    public void Update(int elapsedMs)
    {
        RealTime += elapsedMs;
        while (RealTime >= PlayTime + FRAME_LIMIT_MS)
        {
            PlayTime += FRAME_LIMIT_MS;
            scheduler.Run(FRAME_LIMIT_MS);
            Frame++;
            ResolveTargeting();
        }
    }

    /// <summary>Lets the computer play the local side, or stops it.</summary>
    public void SetAutoplay(bool enable) => autoPlayAI?.Paused = !enable;

    /// <summary>Sends a taunt to the other player of a real-time battle.</summary>
    public void PlayerTaunt(string taunt) => syncPvpProcessor?.Taunt(taunt);

    /// <summary>Whom a spell may hit that the local player throws now at that place of the screen's lane.</summary>
    public IEnumerable<(int Unit, bool IsSure)> Foresee(EffectStats spell, float place) => foresight.Foresee(Lookup.Team[LocalCharacter], spell, ToLane(place));

    /// <summary>The player has picked a position on the screen's lane for the card that waits for one.</summary>
    public void ManualTargetting(float position) => Lookup.TargetingTracker.SelectedPos(ToLane(position));

    /// <summary>The player does not want to aim any more.</summary>
    public void Cancel() => Lookup.TargetingTracker.Cancel();

    /// <summary>The player gives up an event battle.</summary>
    public void QuitEventBattle() => Events.QuitEventBattle();

    private void ResolveTargeting()
    {
        try
        {
            Lookup.TargetingTracker.Update();
        }
        catch (Exception error)
        {
            ReportError(Lookup.TargetingTracker, error);
        }
    }

    private static IEnumerable<string> CollectUsedPerks(UnitStats stats) =>
        stats.Perks.Concat(stats.SummonableUnits.SelectMany(CollectUsedPerks));

    private int CreateSide(PlayerConfig config, float position, CombatSide side, SkillFactory skillFactory)
    {
        var character = Factory.CreateCharacter(config.Stats, position, side);
        var info = Players[character] = new PlayerInfo();
        foreach (var stats in config.Team)
        {
            CreateSkills(skillFactory, stats);
            var card = Factory.CreateUnitButton(stats, character);
            info.UnitIds.Add(card);
            if (stats.ManualEffect is { } effect)
                info.UnitSkillIds.Add((card, Factory.CreateUnitSkillButton(effect, character)));
        }
        return character;
    }

    private static void CreateSkills(SkillFactory skillFactory, UnitStats stats)
    {
        foreach (var summoned in stats.SummonableUnits)
            CreateSkills(skillFactory, summoned);
        stats.Skills = skillFactory.CreateSkillsForUnit(stats.Perks);
    }

    private void AddOpponent(BattleConfig config)
    {
        switch (BattleMode)
        {
            case BattleModes.Pve when config.Enemy.AISetup is { OverrideWithPvpAI: false } script:
                var spawner = new PressureAI(Lookup, Factory, EnemyId, config.Enemy.Team);
                scheduler.AddProcessor(
                    new AIStateMachine(Lookup, script, spawner, config, targets, Hits.DamageApplicator, Rng.CreateNewFromSameSeed()),
                    0, ProcessorGroupTag.Default);
                break;
            case BattleModes.Pve or BattleModes.Pvp:
                if (Lookup.GlobalParams.RandomDecks)
                    GetBattleModel(OpposingCharacter)!.CardButtonSwitcher.TrimForAI();
                CreateWeightedAI(config, OpposingCharacter, LocalCharacter, paused: false);
                break;
            case BattleModes.Hotseat:
                AddController(LocalCharacter, partners.Player1Controller);
                AddController(OpposingCharacter, partners.Player2Controller);
                break;
            case BattleModes.Sync:
                scheduler.AddProcessor(syncPvpProcessor!, 0, ProcessorGroupTag.Default);
                break;
        }
    }

    private void AddController(int character, IQmrOMatController? controller) => scheduler.AddProcessor(
        new QmrOMatProcessor(Lookup, GetBattleModel(character)!, Require(controller)), 0, ProcessorGroupTag.Default);

    private AIModule CreateWeightedAI(BattleConfig config, int controlled, int opposing, bool paused)
    {
        var rng = Rng.CreateNewFromSameSeed();
        AIModule ai = config.UseGen2AI
            ? new WeightedAIGen2(Lookup, config, targets, controlled, opposing)
            : new WeightedAIGen1(Lookup, config, targets, rng, controlled, opposing);
        ai.Paused = paused;
        scheduler.AddProcessor(ai, WeightedAIStepMs, ProcessorGroupTag.Default);
        return ai;
    }

    private void OnGameOver(MissionRecord record)
    {
        Lookup.TargetingTracker.ClearQueue();
        syncPvpProcessor?.FinishBattle(record.IsPlayerVictory, partners.UserKey);
        GameOver = true;
        scheduler.RemoveByTag(ProcessorGroupTag.RemoveAtEnd);
        // Also those that have set off in this very step, and whose walk is not shown yet.
        Manager.RunOn(Lookup.Stats.Id | Lookup.Moving.Id | Lookup.Visual.Id | Lookup.Animation.Id, Lookup.Stunned.Id,
            unit => Lookup.Animation.StartStateTransition(unit, AnimationStates.ToIdle));
    }

    /// <summary>A rule that fails does so in every step; once in the log is enough.</summary>
    private void ReportError(object rule, Exception error)
    {
        if (reportedErrors.Add($"{rule.GetType().Name} {error.GetType().Name}"))
            Logging.Get("default").Error($"{rule.GetType().Name} failed at {PlayTime} ms of a battle: {error}");
    }

    private T Require<T>(T? partner) where T : class =>
        partner ?? throw new BattleConfigException($"A battle of the mode {BattleMode} needs its {typeof(T).Name}.");
}
