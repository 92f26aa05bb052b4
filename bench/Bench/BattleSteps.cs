using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Ostrel.Engine;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;

namespace Ostrel.Bench;

/// <summary>
/// A battle of the game's own cards with both sides played by the computer and some 40 units on the lane. Three minutes must take
/// less than 90 ms (2,000 times faster than they are played), and a step in which nobody comes or dies must not allocate.
/// </summary>
[MemoryDiagnoser]
[SimpleJob(RunStrategy.Throughput, launchCount: 1, warmupCount: 10, iterationCount: 15)]
public class BattleSteps
{
    private const int UnitsOnTheLane = 40;
    private const int FillingMs = 20_000;

    private static readonly string[] Deck = ["Knight1", "Archer1", "Goblin1", "Mage1", "Orc1", "Thief1"];

    private readonly Data data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);
    private BattleLogic threeMinutes = null!;
    private BattleLogic standoff = null!;
    private int unitsAlive;

    [GlobalSetup(Target = nameof(Step))]
    public void FillTheLaneForGood() => standoff = CreateBattle(damage: 0, withStorm: false);

    [IterationSetup(Target = nameof(ThreeMinutes))]
    public void FillTheLane() => threeMinutes = CreateBattle(damage: 0.3f, withStorm: true);

    [Benchmark]
    public int ThreeMinutes()
    {
        Play(threeMinutes, 180_000);
        return threeMinutes.Frame;
    }

    /// <summary>Blows that do not hurt keep the lane as it is.</summary>
    [Benchmark]
    public void Step() => Play(standoff, BattleLogic.FRAME_LIMIT_MS);

    private BattleLogic CreateBattle(float damage, bool withStorm)
    {
        var rules = data.CustomSettings[CustomSettings.Default].Combine(new CustomSettings
        {
            MeleeDamage = new() { Coef = damage },
            RangedDamage = new() { Coef = damage },
        });
        var rng = new BattleRandom(7);
        var config = new BattleConfig(data, rules) { AutoPlay = true };
        config.InitAutoBattle("arena", CreateProfile(), CreateProfile(), new MissionEnvSetup { Length = 20 }, rng);
        if (!withStorm)
            config.StormCountdown = int.MaxValue;
        config.Player.Stats.Untouchable = config.Enemy.Stats.Untouchable = true;
        foreach (var card in config.Player.Team.Concat(config.Enemy.Team))
            card.SummonCooldown = 1000;

        var battle = BattleECSFactory.Create(config, new NullBattleFactory(), BattleModes.Pvp, rng);
        battle.InitEntities(config, data, rng, flipSides: false);
        unitsAlive = 0;
        battle.Events.OnUnitCreated += (_, _) => unitsAlive++;
        battle.Events.OnUnitDying += _ => unitsAlive--;
        Play(battle, FillingMs);
        return battle;
    }

    /// <summary>Gives both sides energy as long as there is room for more units.</summary>
    private void Play(BattleLogic battle, int milliseconds)
    {
        for (var end = battle.PlayTime + milliseconds; battle.PlayTime < end; battle.Update(BattleLogic.FRAME_LIMIT_MS))
        {
            var energy = unitsAlive < UnitsOnTheLane ? 10 : 0;
            battle.TutorialAccess.SetEnergy(battle.PlayerId, energy);
            battle.TutorialAccess.SetEnergy(battle.EnemyId, energy);
        }
    }

    private static UserInfo CreateProfile() => new()
    {
        Key = "bench",
        LastKnownLevel = 10,
        Units = [.. Deck.Select(id => new PublicUnit { Id = id, Level = 10 })],
    };
}
