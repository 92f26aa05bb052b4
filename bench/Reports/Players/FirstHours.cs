using System.Globalization;
using Ostrel.Engine;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net;
using Ostrel.Game;
using Ostrel.Game.Battle;
using Ostrel.Logic.Core;
using Ostrel.Server;
using Ostrel.Tools;
using Ostrel.Tools.Bot;

namespace Ostrel.Reports.Players;

/// <summary>The whole game with its own server, but without a window, as fast as the machine can: both take a minute.</summary>
internal static class FirstHours
{
    /// <summary>Seconds of a frame: longer ones would make long presses of all clicks. Battles run faster than that, but their clock does, too.</summary>
    private const float Frame = 1 / 15f;

    /// <summary>Somebody for whom nothing goes on for so many minutes of the machine is lost.</summary>
    private const double LongestMinutes = 10;

    /// <returns>How it went, in a line.</returns>
    public static string Play(int number, string folder)
    {
        Directory.CreateDirectory(folder);
        var (content, clock) = (ContentFolder.OfProgram, new FastClock());
        SystemTime.Clock = clock;
        using var log = Logging.File = new LogFile(Path.Combine(folder, "ostrel.log"));
        var stage = new Stage(new GameLog(), clock);
        stage.TakeThread();
        using var sounds = new SoundLibrary(content, Path.Combine(folder, "sounds"), stage.Log, silent: true);
        var templates = new TemplateLibrary(stage, content.Open, Features.Code);
        templates.Read(sounds.Load);
        GameServer? server = null;
        var hasQuit = false;
        Root.Setup = new GameSetup
        {
            Templates = templates,
            Content = content,
            DataFolder = folder,
            Server = new ServerController(() => Task.Run(StartServer)),
            Features = new Features(),
            Time = clock,
            Quit = () => hasQuit = true,
        };

        var beginner = new Beginner(number, clock);
        var steps = new List<string>();
        var play = new TestManager(stage, [new TestScenario("first hours", beginner.Play)], step => steps.Add($@"{clock.Passed:hh\:mm\:ss} {step}"));
        templates.LoadScene("Scenes/Start");
        var began = DateTime.UtcNow;
        while (!play.HasEnded && !hasQuit && (DateTime.UtcNow - began).TotalMinutes < LongestMinutes)
        {
            var battle = play.IsFighting ? stage.Find<BattleSession>() : null;
            if (battle is { BattleLogic.GameOver: true }) battle = null;
            if (battle is not null) beginner.Fight(battle);
            clock.Pass(Frame * (battle?.BattleSpeedCoef ?? 1));
            stage.Step(Frame);

            // The server does not share in the haste.
            if (Root.IsQuitting || !Root.Instance.BootFinished || !Root.Instance.Session.Queue.IsIdle) Thread.Sleep(1);
        }

        var user = Root.Instance.Session.User;
        var line = string.Create(CultureInfo.InvariantCulture, $"{number,4}  skill {beginner.Skill:0.0}  patience {beginner.Patience}  care {beginner.Care,-12}  {(beginner.IsCurious ? "curious" : "       ")}  {beginner.Minutes,3:0} min  {beginner.Victories,2} won {beginner.Defeats,2} lost  {user?.GetFinishedMissionCount(),2} missions  level {user?.Level}  {beginner.End}");
        stage.Quit();
        foreach (var top in stage.Top.ToArray()) top.DestroyNow();
        if (server is not null) Task.Run(async () => await server.DisposeAsync()).Wait();
        if (log.FirstError is { } error) line += $"  {error}";
        File.WriteAllLines(Path.Combine(folder, "steps.txt"), [line, .. steps]);
        ForgetScreens(Path.Combine(folder, "reports", "events.jsonl"));
        return line;

        async Task<ServerAddress> StartServer()
        {
            server = await GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(folder, "server"), ContentFolder = content.Root }, clock);
            return new ServerAddress(server.Address, server.Key);
        }
    }

    /// <summary>Without a screen and with a hurried clock, nobody can tell how smoothly and how quickly the game comes to it.</summary>
    private static void ForgetScreens(string reports)
    {
        if (!File.Exists(reports)) return;
        var lines = File.ReadAllLines(reports);
        File.WriteAllLines(reports, lines.Where(static line => !line.Contains("_performance\"", StringComparison.Ordinal) && !line.Contains("_load_time\"", StringComparison.Ordinal)));
    }
}
