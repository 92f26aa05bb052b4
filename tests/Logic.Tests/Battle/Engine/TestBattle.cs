/*
 * Builds battles from the real game data for the other tests and adds helpers to drive and read
 * them. Auto, Campaign and Manual each fill a BattleConfig, let the caller adjust it where they
 * take a change, and pass it to Start, which creates the battle and its entities. One BattleRandom
 * with a fixed seed goes through both stages, so a test gets the same battle on every run. The
 * extension methods then advance the battle, find cards, count units and turn the recorded events
 * into text.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;

namespace Ostrel.Logic.Tests.Battle.Engine;

/// <summary>Battles of the game's own cards and missions, without a screen.</summary>
internal static class TestBattle
{
    public const int Length = 20;

    /// <summary>
    /// Loaded once and shared by all tests, so a test that needs other definitions should build its
    /// own Data. Static initializers run in textual order: this one must stay above DefaultRules
    /// and Cards, which read it.
    /// </summary>
    public static IData Data { get; } = JSONDataFactory.LoadFrom(GameContent.Folder);

    public static CustomSettings DefaultRules { get; } = Data.CustomSettings[CustomSettings.Default];

    public static MissionEnvSetup Environment { get; } = new() { EnvMissionId = "l01_t01_pve02", EnvironmentId = "Env_01_a_forest", Length = Length };

    /// <summary>Cards that can be drawn for a random deck.</summary>
    public static string[] Cards { get; } = [.. Data.Units.Values.Where(unit => unit.InTheGame).Select(unit => unit.Id)];

    /// <summary>Both sides played by the computer.</summary>
    public static BattleLogic Auto(int seed, UserInfo left, UserInfo right, bool gen2 = true, CustomSettings? rules = null)
    {
        // The config draws from rng before the battle does. Using a second generator or swapping
        // the order would change what a seed gives.
        var rng = new BattleRandom(seed);
        var config = new BattleConfig(Data, rules ?? DefaultRules) { UseGen2AI = gen2, AutoPlay = true };
        config.InitAutoBattle("arena", left, right, Environment, rng);
        return Start(config, BattleModes.Pvp, rng);
    }

    /// <summary>A small deck against the mission's team.</summary>
    public static BattleLogic Campaign(string missionId, bool autoPlay, Action<BattleConfig>? change = null) =>
        Campaign(missionId, autoPlay, 5, ["Knight1", "Archer1", "Goblin1"], change);

    public static BattleLogic Campaign(string missionId, bool autoPlay, int level, string[] deck, Action<BattleConfig>? change = null)
    {
        var rng = new BattleRandom(3);
        var mission = Data.Missions[missionId];
        var settings = Data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Pve, "Map", missionId));
        var config = new BattleConfig(User(level), settings) { AutoPlay = autoPlay };
        var field = Data.Env.MissionEnvironments[missionId];
        config.InitScriptedBattle(Deck(level, deck), mission, new() { EnvMissionId = missionId, EnvironmentId = field.Environment, Length = field.Length }, rng);
        // Runs after the teams and the AI setup are filled in, so that its changes are not
        // overwritten, and before Start, so that the entities are made from them.
        change?.Invoke(config);
        return Start(config, BattleModes.Pve, rng);
    }

    /// <summary>Two equal decks that only move when their buttons are pressed, after the change to what the battle starts from.</summary>
    public static BattleLogic Manual(string[] deck, Action<BattleConfig>? change = null, CustomSettings? rules = null, BattleModes mode = BattleModes.Validation)
    {
        var rng = new BattleRandom(1);
        var config = new BattleConfig(Data, rules ?? DefaultRules);
        // Each side gets a profile of its own, so the two decks share no card objects.
        config.InitAutoBattle("arena", Profile(5, deck), Profile(5, deck), Environment, rng);
        change?.Invoke(config);
        return Start(config, mode, rng);
    }

    public static BattleLogic Start(BattleConfig config, BattleModes mode, BattleRandom rng, bool flipSides = false, BattlePartners? partners = null)
    {
        var battle = BattleECSFactory.Create(config, new NullBattleFactory(), mode, rng);
        // The battle has no characters or cards until this call, so a battle should be made
        // through Start and not by the factory alone.
        battle.InitEntities(config, Data, rng, flipSides, partners);
        return battle;
    }

    public static UserInfo Profile(int level, params string[] deck) => new()
    {
        Key = string.Join('-', deck),
        LastKnownLevel = level,
        TeamPower = 100 * level,
        Units = [.. deck.Select(id => new PublicUnit { Id = id, Level = level })],
    };

    public static UserInfo RandomProfile(Random random) =>
        Profile(random.Next(1, 20), [.. random.GetItems(Cards, 40).Distinct().Take(6)]);

    public static User User(int level) => new(new UserProfile { Level = level }, Data, null!, new Experimentation(), () => { });

    public static List<CardInfo?> Deck(int level, params string[] deck) => [.. deck.Select(id =>
    {
        var card = new CardInfo { Id = id, DefinitionId = id, Level = level };
        // Ties the card to its definition, which it knows only by id until then.
        card.SetUnitDefinition(Data);
        return card;
    })];

    /// <summary>Plays on in steps until the result, or the time, and returns the log as text.</summary>
    public static string PlayToTheEnd(this BattleLogic battle, int limitMs = 600_000)
    {
        while (!battle.GameOver && battle.PlayTime < limitMs)
            battle.Update(BattleLogic.FRAME_LIMIT_MS);
        return battle.Log();
    }

    /// <summary>
    /// The R format writes a position so that it reads back as the same number. Equal logs
    /// therefore mean equal positions, not just equal rounded ones.
    /// </summary>
    public static string Log(this BattleLogic battle) => string.Join('\n', battle.Recording.Record.Events.Select(e =>
        $"{e.Time} {e.EventType} {e.Entity} {e.Side} {e.Pos:R} {e.Value} {e.Value2}"));

    /// <summary>
    /// Finds the button by its image name, which is the card's id here, and throws if the character
    /// has no such card.
    /// </summary>
    public static IBattleUiButtonModel Card(this BattleLogic battle, int character, string id) =>
        battle.GetBattleModel(character)!.UnitButtons.First(button => button.ImageName == id);

    /// <summary>Runs so many steps.</summary>
    public static void Step(this BattleLogic battle, int steps = 1) => battle.Update(steps * BattleLogic.FRAME_LIMIT_MS);

    /// <summary>
    /// Counts the units of both sides that are on the field now; those that have died are not
    /// included.
    /// </summary>
    public static int CountUnits(this BattleLogic battle, string id)
    {
        var count = 0;
        battle.Manager.RunOn(battle.Lookup.Health.Id | battle.Lookup.Stats.Id, 0, unit => count += battle.Lookup.Stats[unit].Id == id ? 1 : 0);
        return count;
    }
}
