using System.Globalization;
using System.Numerics;
using Ostrel.Engine;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Engine.Scenes;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Battle;

/// <summary>One battle of a mission in a window of its own, both sides played by the computer.</summary>
public static class BattleTrial
{
    private const string Usage = "--battle MISSION [--level 5] [--shot FILE.png --at SECONDS] [--size 1920x1080]";

    private static readonly string[] Deck = ["Knight1", "Archer1", "Goblin1", "Druid1", "Dwarf1", "Pirate1"];

    public static int Run(ContentFolder content, string[] options)
    {
        var data = JSONDataFactory.Load(WorldFolder.Join(Path.Combine(content.Root, "Data", "World")));
        if (options is not [var missionId, ..] || !data.Missions.TryGetValue(missionId, out var mission))
        {
            Console.Error.WriteLine($"there is no such mission; {Usage}");
            return 1;
        }

        var stage = new Stage(new ConsoleLog());
        var size = Option("--size")?.Split('x') is [var width, var height] ? (int.Parse(width, CultureInfo.InvariantCulture), int.Parse(height, CultureInfo.InvariantCulture)) : (1280, 720);
        using var window = new Window(stage, $"Ostrel: {missionId}", size.Item1, size.Item2);
        var battle = Start(stage, data, mission, int.Parse(Option("--level") ?? "5", CultureInfo.InvariantCulture));
        if (Option("--shot") is not { } picture)
        {
            window.Run();
            return 0;
        }

        var until = float.Parse(Option("--at") ?? "10", CultureInfo.InvariantCulture) * 1000;
        while (battle.PlayTime < until) stage.Step(1 / 30f);
        stage.Painter.SavePicture(picture);
        while (stage.Painter.PictureIsWanted) window.Frame();
        return 0;

        string? Option(string wanted) => Array.IndexOf(options, wanted) is >= 0 and var at && at + 1 < options.Length ? options[at + 1] : null;
    }

    private static BattleLogic Start(Stage stage, Data data, Mission mission, int level)
    {
        var field = data.Env.MissionEnvironments[mission.Id];
        var rng = new BattleRandom(Random.Shared.Next());
        var user = new User(new UserProfile { Level = level }, data, null!, new Experimentation(), static () => { });
        var settings = data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Pve, "Map", mission.Id));
        var config = new BattleConfig(user, settings) { AutoPlay = true };
        var deck = Deck.Where(data.Units.ContainsKey).Select(id =>
        {
            var card = new CardInfo { Id = id, DefinitionId = id, Level = level };
            card.SetUnitDefinition(data);
            return card;
        });
        config.InitScriptedBattle(deck, mission, new() { EnvMissionId = mission.Id, EnvironmentId = field.Environment, Length = field.Length }, rng);

        var camera = new SceneObject(stage, "MainCamera") { Tag = "MainCamera" }.Add<Camera>();
        new SceneObject(stage, "Field").Add(new Landscape { File = "Sprites/Battle/Bg/forest/forest.layers", Length = field.Length });
        var units = new SceneObject(stage, "Units");
        var logic = BattleECSFactory.Create(config, new SketchFactory(units), BattleModes.Pve, rng);
        logic.InitEntities(config, data, rng, flipSides: false);
        logic.Events.OnEntityDestroyed += static visual => ((SketchUnit)visual).Object.Destroy();
        units.Add(new Ticker(logic, camera));
        return logic;
    }

    /// <summary>Runs the battle and keeps the camera where most units are.</summary>
    private sealed class Ticker(BattleLogic logic, Camera camera) : Component
    {
        protected override void OnUpdate()
        {
            logic.Update((int)(Clock.Delta * 1000));
            var units = Object.AllInChildren<SketchUnit>().Where(static unit => !unit.IsCharacter).ToList();
            var wanted = units.Count == 0 ? 0 : units.Average(static unit => unit.Position);
            camera.Transform.Position += new Vector3((wanted - camera.Transform.Position.X) * 0.05f, 0, 0);
        }
    }

    private sealed class ConsoleLog : IEngineLog
    {
        public void Warning(string text) => Console.Error.WriteLine(text);

        public void Error(string text, Exception? cause = null) => Console.Error.WriteLine(cause is null ? text : $"{text}: {cause}");
    }
}
