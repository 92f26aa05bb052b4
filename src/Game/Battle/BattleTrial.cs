/*
 * Plays a single mission without login or server, to be watched, played by hand or saved as a
 * picture at a chosen moment. Run builds the window, templates, sounds and Root.Setup, then Load
 * makes a player, opens the scene and starts the session's loading, which goes on over later
 * frames. ShowDisplay has to follow before those frames run, because loading looks for the
 * display. From then on the input phase of each frame moves the camera and, if asked, tops up the
 * units.
 */
using System.Globalization;
using System.Numerics;
using Ostrel.Engine;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Game.Core;
using Ostrel.Game.Net;
using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Visuals;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Battle;

/// <summary>One battle of a mission in a window of its own, played by you or by the computer. Needs no server and no player.</summary>
public static class BattleTrial
{
    private const string Usage = "--battle MISSION [--play] [--level 5] [--crowd UNITS] [--shot FILE.png --at SECONDS] [--size 1920x1080]";

    private static readonly string[] Deck = ["Knight1", "Archer1", "Goblin1", "Druid1", "Peasant1", "Ilvane1"];

    public static int Run(ContentFolder content, string[] options)
    {
        var data = JSONDataFactory.Load(WorldFolder.Join(Path.Combine(content.Root, "Data", "World")));
        if (options is not [var missionId, ..] || !data.Missions.ContainsKey(missionId))
        {
            Console.Error.WriteLine($"there is no such mission; {Usage}");
            return 1;
        }

        var log = new GameLog();
        var stage = new Stage(log);
        // Only a value that splits into exactly two parts counts: 1920x1080 gives 1920 by 1080,
        // while 1920 alone falls back to 1280 by 720.
        var size = Option("--size")?.Split('x') is [var width, var height] ? (Number(width), Number(height)) : (1280, 720);
        using var window = new Window(stage, $"Ostrel: {missionId}", size.Item1, size.Item2);
        var folder = Path.Combine(Path.GetTempPath(), "ostrel-trial");
        Directory.CreateDirectory(folder);
        using var logFile = Logging.File = new LogFile(Path.Combine(folder, "ostrel.log"));
        using var sounds = new SoundLibrary(content, Path.Combine(folder, "sounds"), log);
        stage.On(FramePhase.Draw, sounds.Update);
        var templates = new TemplateLibrary(stage, content.Open, typeof(Root).Assembly);
        templates.Read(sounds.Load);
        Root.Setup = new GameSetup
        {
            Templates = templates,
            Content = content,
            DataFolder = folder,
            Server = new ServerController(new Uri("http://localhost"), ""),
            Quit = () => window.IsClosing = true,
        };

        var session = Load(data, missionId, Number(Option("--level") ?? "5"));
        if (options.Contains("--play")) session.LoadFinishAction = null;
        ShowDisplay(Root.Instance.UiManager);
        var crowd = Number(Option("--crowd") ?? "0");
        // Registered before the battle exists; both methods do nothing while battle time is 0,
        // which covers the loading.
        stage.On(FramePhase.Input, () =>
        {
            FollowFight(session);
            if (crowd > 0) FillLane(session, crowd);
        });
        if (Option("--shot") is not { } picture)
        {
            window.Run();
            return 0;
        }

        // Seconds become milliseconds of battle time, 10 to 10000. Loading does not count, and the
        // loop stops at the first frame that reaches the mark, so it can overshoot a little.
        var until = float.Parse(Option("--at") ?? "10", CultureInfo.InvariantCulture) * 1000;
        stage.Clock.Scale = 4;
        while (session.BattleScheduler.BattleElapsedTime() < until) window.Frame();
        stage.Clock.Scale = 1;
        // Without logicOnly this brings VisualSpeed to 0 too, so figures and effects stand still
        // during the frames that take the picture.
        session.Pause("picture");
        stage.Painter.SavePicture(picture);
        while (stage.Painter.PictureIsWanted) window.Frame();
        return 0;

        // The word after the wanted one, or null if that is absent or last: with --level 7, asking
        // for --level gives 7.
        string? Option(string wanted) => Array.IndexOf(options, wanted) is >= 0 and var at && at + 1 < options.Length ? options[at + 1] : null;

        static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>Begins to load the battle scene for a made-up player.</summary>
    public static BattleSession Load(Data data, string missionId, int level)
    {
        var root = Root.Instance;
        var field = data.Env.MissionEnvironments[missionId];
        var battle = PreBattleModel.CreateForPve(missionId);
        battle.Environment = new() { EnvMissionId = missionId, EnvironmentId = field.Environment, Length = field.Length };
        root.PersistentData.PushData("SelectedBattleParams", battle, overwrite: true);
        Root.Setup.Templates.LoadScene("Scenes/Game");
        var session = root.Stage.Find<BattleSession>()!;
        // Has to come before Init: loading reads User, which would otherwise fall back to the one
        // in Root's session.
        session.User = CreatePlayer(data, level);
        // SetAutoplay goes to BattleLogic, which is created only during loading, so the call waits
        // for the end of it.
        session.LoadFinishAction = () => session.SetAutoplay(true);
        session.Init();
        return session;
    }

    /// <summary>Gives the battle its display before it looks for one.</summary>
    public static void ShowDisplay(UiManager ui)
    {
        var display = ui.Context.Factory.Create<UiSceneController>("UiSceneGame")!;
        display.InjectUiContext(ui.Context);
        display.View.SetParent(ui.Env.SceneCanvas.BottomPanel);
        display.Init();
        // Loading takes the first IBattleHud among the controllers; without one the battle runs
        // with no display.
        ui.Controllers.Add(display);
    }

    /// <summary>Sends in another unit whenever fewer are fighting, and lets no avatar fall. Call it every frame.</summary>
    public static void FillLane(BattleSession session, int units)
    {
        if (session.BattleScheduler.BattleElapsedTime() == 0) return;
        var logic = session.BattleLogic;
        // Done ahead of the checks below, so it holds in a full lane and during a pause as well.
        foreach (var avatar in (ReadOnlySpan<int>)[logic.PlayerId, logic.EnemyId]) logic.Lookup.Character[avatar].Untouchable = true;
        var fighting = session.BattleVisual.Manager.VisualEntities.Where(static visual => visual.Type == Visual.VisType.Unit).ToList();
        if (fighting.Count >= units || session.IsPaused) return;
        // The smaller side gets the unit, and the player's on a tie: with 2 of 5 units, 2 <= 2
        // picks the player; with 3 of 5, 3 <= 2 fails and picks the enemy. An empty lane begins
        // with the player.
        var isLeftWeaker = fighting.Count(static unit => unit.Side == CombatSide.Player) <= fighting.Count / 2;
        var team = isLeftWeaker ? session.BattleConfig.Player.Team : session.BattleConfig.Enemy.Team;
        logic.Factory.CreateUnit(isLeftWeaker ? logic.PlayerId : logic.EnemyId, team.FindAll(static card => !card.EffectOnly).Random());
    }

    /// <summary>Keeps the view where the units are until somebody touches it.</summary>
    private static void FollowFight(BattleSession session)
    {
        // A pointer stops the following only while it is down; afterwards the camera drifts back
        // to the units.
        if (session.BattleScheduler.BattleElapsedTime() == 0 || session.Stage.Controls.IsPointerDown) return;
        var units = session.BattleVisual.Manager.VisualEntities.Where(static visual => visual.Type == Visual.VisType.Unit).ToList();
        var camera = session.BattleVisual.Context.BattleEnv.BattleCamera;
        // Goes 3 percent of the remaining way per frame: from 100 towards a steady 200 it moves 3,
        // then 2.91. Average would throw on an empty list, hence the count.
        if (units.Count > 0) camera.Shift(new Vector3((units.Average(static unit => unit.Position) - camera.Position.X) * 0.03f, 0, 0), useLimits: true);
    }

    private static User CreatePlayer(Data data, int level)
    {
        var profile = new UserProfile { Level = level };
        profile.Cards.Teams.Add([]);
        foreach (var id in Deck.Where(data.Units.ContainsKey))
        {
            var card = new CardInfo { Id = id, DefinitionId = id, Level = level };
            card.SetUnitDefinition(data);
            profile.Cards.OwnedCards[id] = card;
            // The count before adding is the slot, so slots run from 0 without gaps: if the data
            // lacks Goblin1, Druid1 takes slot 2.
            profile.Cards.Teams[0][profile.Cards.Teams[0].Count] = id;
        }

        return new User(profile, data, new NetActions(new NobodyAnswers(), Root.Instance.DataSaver), new Experimentation(), static () => { });
    }

    /// <summary>There is no server to tell of the battle.</summary>
    private sealed class NobodyAnswers : IRequestQueue
    {
        public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse
        {
            var sent = new SentRequest();
            // The request is already finished when the caller gets it, and the callback is not
            // called, so nobody waits for an answer.
            sent.Complete(RequestEnd.Failed);
            return sent;
        }

        public void FlushRequests()
        {
        }
    }
}
