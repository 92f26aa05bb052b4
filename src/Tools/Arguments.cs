using Ostrel.Engine.Ui;
using Ostrel.Frame.Resources;
using Ostrel.Tools.Bot;
using Ostrel.Tools.Debugging;
using Ostrel.Tools.Month;

namespace Ostrel.Tools;

/// <summary>What the program was asked to do, in the words of <see cref="CommandWord.All"/>.</summary>
public sealed record Arguments
{
    /// <summary>What runs in place of the game, if anything.</summary>
    public Func<ContentFolder, ToolOptions, int>? Tool { get; private set; }

    /// <summary>For that tool.</summary>
    public ToolOptions Options { get; private set; } = new();

    /// <summary>A link to the game that was opened outside of it.</summary>
    public string? Link { get; private set; }

    public string? Data { get; internal set; }

    public Uri? Server { get; internal set; }

    public string? Key { get; internal set; }

    /// <summary>Back from the server of an invitation.</summary>
    public bool Home { get; internal set; }

    public string? Bundles { get; internal set; }

    public bool SkipLessons { get; internal set; }

    /// <summary>Of the window; null: as the screen allows.</summary>
    public (int Width, int Height)? Size { get; internal set; }

    public DeviceLanguage? Language { get; internal set; }

    public bool Arcade { get; internal set; }

    public bool Console { get; internal set; }

    public string? TesterPath { get; internal set; }

    public string? CaptureFolder { get; internal set; }

    public bool Cheats { get; internal set; }

    public bool LoadTest { get; internal set; }

    public TestScenario[]? Tests { get; internal set; }

    public string? Pictures { get; internal set; }

    /// <summary>For whoever has started the test.</summary>
    public string? Results { get; internal set; }

    /// <summary>For the diaries.</summary>
    public string? Month { get; internal set; }

    /// <summary>Whose month it is; null: that of all, side by side.</summary>
    public Habits? Habits { get; internal set; }

    public int Speed { get; internal set; } = 1;

    /// <exception cref="FormatException">Something is unknown, incomplete or makes no sense.</exception>
    public static Arguments Read(params string[] words)
    {
        var asked = new Arguments();
        var known = CommandWord.All;
        for (var at = 0; at < words.Length;)
        {
            if (words[at].Contains("://", StringComparison.Ordinal))
            {
                asked.Link = words[at++];
                continue;
            }

            var word = known.FirstOrDefault(word => word.Name == words[at]) ?? throw new FormatException($"\"{words[at]}\" is unknown here.");
            var given = word.TakeValues(words.Skip(at + 1));
            at += 1 + given.Length;
            if (word.Tool is not null) (asked.Tool, asked.Options, known) = (word.Tool, new ToolOptions(given), word.Options);
            else if (word.Ask is not null) word.Ask(asked, given);
            else asked.Options.Add(word.Name, given.FirstOrDefault(""));
        }

        return asked.Server is null == asked.Key is null ? asked : throw new FormatException("A server is reached with its address and its key.");
    }

    /// <summary>What stands over the game from its start on.</summary>
    public void StartTools(Root root)
    {
        if (Console) ConsoleWindow.CreateInstance(root.Stage);
        if (TesterPath is not null) QuickUi.Create<TesterGUI>(root.Stage).Sequence = TesterPath;
        else if (Cheats) root.StartTask(TesterGUI.CreateWhenWanted(root.Stage));
        if (Cheats) root.Object.Add(new CheatEngine());
        if (LoadTest) LoadTester.Begin(root);
        if (CaptureFolder is null) return;
        root.Object.Add(new Camera2Texture { KeyFolder = CaptureFolder });
        root.Object.Add(new FrameCapture { KeyFolder = CaptureFolder });
    }
}
