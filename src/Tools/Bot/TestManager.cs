using System.Runtime.InteropServices;
using Ostrel.Frame.Resources;
using Ostrel.Game.Services.Slack;

namespace Ostrel.Tools.Bot;

/// <summary>
/// Lets the bot play one scenario after the other and reports how they ended: in the log, and in the developers' chat where
/// one is set. A scenario that fails ends there; the next one begins from wherever the player is.
/// </summary>
public sealed class TestManager
{
    private const string Results = "automatic_tests";
    private const string Exceptions = "exceptions";

    /// <summary>A command in which something does happen may take so many times its time-out.</summary>
    private const int Rounds = 5;

    private static readonly BaseLog Log = Logging.Get("default");

    /// <summary>Only one can hold the mouse. It outlives the restarts of the game.</summary>
    private static TestManager? current;

    private readonly Stage stage;
    private readonly Queue<TestScenario> waiting;
    private readonly Action<string> tell;
    private readonly SlackBot? chat;
    private readonly TestBot bot;
    private TestScenario? scenario;
    private IEnumerator<Command>? steps;
    private Command? command;
    private double startTime;
    private Waiting lastSign;
    private string lastNote = "";
    private Waiting commandStart;
    private int loopsCounter;
    private bool hasStarted;
    private bool hasFailed;
    private bool hasReported;

    /// <param name="stage">Where the game runs.</param>
    /// <param name="scenarios">What is played, in this order.</param>
    /// <param name="tell">Hears of every step.</param>
    /// <param name="chat">None: nobody else wants to know.</param>
    public TestManager(Stage stage, IEnumerable<TestScenario> scenarios, Action<string> tell, SlackBot? chat = null)
    {
        (this.stage, this.tell, this.chat) = (stage, tell, chat);
        waiting = new Queue<TestScenario>(scenarios);
        bot = new TestBot(stage, Note);
        bot.MessageDismissed += message => Post(Results, message is null ? "Unknown dialog dismissed" : $"{InEnglish(message.Title)}\n{InEnglish(message.Message)}");
        stage.On(FramePhase.Input, Follow);
        current = this;
    }

    /// <summary>The scenario that runs ends before its time.</summary>
    public event Action? ScenarioFailed;

    /// <summary>Which machine the reports come from.</summary>
    public static string TesterName => $"device: {DeviceInfo.Name}|{RuntimeInformation.OSDescription}";

    /// <summary>How long each scenario took.</summary>
    public KXProfiler Profiler { get; } = new();

    /// <summary>How fast the game's time runs; whoever sets it otherwise is overruled.</summary>
    public float? TimeScale { get; init; }

    /// <inheritdoc cref="TestBot.Haste"/>
    public int Haste
    {
        set => bot.Haste = value;
    }

    /// <summary>Somebody takes a picture: the bot does nothing until then.</summary>
    public bool IsPosing { get; set; }

    public bool IsFighting => bot.IsFighting;

    public bool HasEnded { get; private set; }

    /// <summary>Every scenario was played to its end, and nothing went wrong meanwhile.</summary>
    public bool Succeeded => HasEnded && !hasFailed && Logging.File?.FirstError is null;

    /// <summary>What is played and how far it has come; empty between two scenarios.</summary>
    public string Title => steps is null ? "" : $"{scenario!.Name} {(int)(Progress * 100)}%";

    /// <summary>What the bot is after.</summary>
    public string Info => bot.IsAway ? "F2 gives it back" : command?.Name ?? "";

    private float Progress => scenario!.Progress(loopsCounter, stage.Clock.RealTime - startTime);

    /// <summary>In a game that runs: goes on with what F2 has interrupted, or fights the next battles from wherever the player is.</summary>
    public static void PlayOn(Stage stage)
    {
        if (current is { HasEnded: false } && current.stage == stage) current.bot.TakeOver();
        else TestPanel.Show(stage, new TestManager(stage, [TestScenario.Read("campaign:1000")!], static _ => { }));
    }

    private void Follow()
    {
        if (HasEnded) return;
        bot.WatchForPerson();
        if (bot.IsAway || IsPosing)
        {
            lastSign = commandStart = new Waiting(stage.Clock);
            return;
        }

        if (TimeScale is { } scale) stage.Clock.Scale = scale;
        ReportError();
        try
        {
            if (command is null) Advance();
            else if (bot.Step(command)) command = null;
            else if (lastSign.Seconds > command.TimeOut) throw new CommandFailedException($"nothing happened for {command.TimeOut} s");
            else if (commandStart.Seconds > Rounds * command.TimeOut) throw new CommandFailedException($"it went round in circles for {Rounds * command.TimeOut} s");
        }
        catch (Exception error)
        {
            OnFailed(error);
        }
    }

    /// <summary>To the next step of the script, or to the next scenario.</summary>
    private void Advance()
    {
        if (steps is null)
        {
            StartNext();
        }
        else if (steps.MoveNext())
        {
            command = steps.Current;
            lastSign = commandStart = new Waiting(stage.Clock);
        }
        else
        {
            Note($"{scenario!.Name} is over");
            Profiler.StopMeasure(scenario.Name);
            Post(Results, $"Test scenario {scenario.Name} FINISHED");
            steps = null;
        }
    }

    private void StartNext()
    {
        if (waiting.TryDequeue(out scenario))
        {
            startTime = stage.Clock.RealTime;
            Profiler.StartMeasure(scenario.Name);
            steps = Play(scenario).GetEnumerator();
            return;
        }

        Post(Results, $"All test scenarios on {TesterName.Replace("|", " | ", StringComparison.Ordinal)}: FINISHED");
        HasEnded = true;
        bot.GiveBack();
    }

    private IEnumerable<Command> Play(TestScenario played)
    {
        yield return TestBot.WaitFor("the start", static () => Root.Instance.BootFinished);
        if (!hasStarted) Root.Instance.UiManager.OnTransitionOutFinished += OnStarted;
        for (loopsCounter = 0; Progress < 1; loopsCounter++)
        {
            foreach (var step in played.Script(bot))
            {
                yield return step;
                if (played.Time > 0 && Progress >= 1) break;
            }
        }

        yield return bot.GoHome();
    }

    /// <summary>From here on a player could do something.</summary>
    private void OnStarted()
    {
        Root.Instance.UiManager.OnTransitionOutFinished -= OnStarted;
        hasStarted = true;
        Note("sees the first screen");
    }

    private void OnFailed(Exception error)
    {
        var message = $"Test scenario {scenario!.Name} FAILED on {command?.Name ?? "its script"} : {lastNote} with error: {(error is CommandFailedException ? error.Message : error)}";
        Note($"{scenario.Name} has failed on {command?.Name ?? "its script"}");
        ScenarioFailed.Raise();
        ReportError();
        Log.Error(message);
        Profiler.StopMeasure(scenario.Name, saveToLog: false);
        Post(Results, stage.Find<MessageController>() is { } open ? $"{message} ({InEnglish(open.Title)} {InEnglish(open.Message)}) " : message);
        (hasFailed, hasReported, command, steps) = (true, true, null, null);
    }

    private void Note(string what)
    {
        (lastSign, lastNote) = (new Waiting(stage.Clock), what);
        tell(what);
    }

    /// <summary>The first error of all; those that follow from it only hide it.</summary>
    private void ReportError()
    {
        if (hasReported || Logging.File?.FirstError is not { } error) return;
        hasReported = true;
        Post(Results, "Exception thrown, see #exceptions channel");
        Post(Exceptions, $"Exception occured {error}");
    }

    /// <summary>The developers read English, whatever the game is played in. What no table holds is left out.</summary>
    private static string InEnglish(string text)
    {
        var texts = Root.Instance.Text;
        if (texts.GetTextId(text) is not { } id) return "";
        texts.Load(DeviceLanguages.Default);
        var english = texts.GetText(id);
        texts.Load(texts.CurrentLocale);
        return english;
    }

    private void Post(string channel, string text) => _ = chat?.SendMessage(TesterName, channel, text);
}
