/*
 * Keeps the command line as a table, in which each entry either changes the Arguments of the game
 * through Ask or runs a Tool in its place. The text in Form does three jobs: Name takes the word
 * from it, TakeValues counts the values that belong to it, and Describe prints it in the help. The
 * Read methods turn values into what the game needs and throw a FormatException with a message for
 * the user when they can't. The static members build on one another from top to bottom, so their
 * order matters.
 */
using System.Globalization;
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Frame.Resources;
using Ostrel.Tools.Bot;
using Ostrel.Tools.Magnets;
using Ostrel.Tools.Month;
using Ostrel.Tools.Preview;
using Ostrel.Tools.Recorder;
using Ostrel.Tools.Texts;

namespace Ostrel.Tools;

/// <summary>A word that the program understands on its command line.</summary>
/// <param name="Form">The word, what must follow it, and in brackets what may: "--month FOLDER [KIND]".</param>
/// <param name="Does">For the help.</param>
/// <param name="Ask">What it changes about the game that is played.</param>
public sealed record CommandWord(string Form, string Does, Action<Arguments, string[]>? Ask = null)
{
    /// <summary>
    /// Margin and Form together should stay shorter than this, or the explanation follows without a
    /// gap.
    /// </summary>
    private const int HelpColumn = 36;

    /// <summary>
    /// Shared by the tools that take it as an option, where it has no Ask; the game's own entry is
    /// a copy with one. It must stand above All, since static initialisers run in the order of the
    /// text and All would otherwise pick up null.
    /// </summary>
    private static readonly CommandWord Size = new("--size 1920x1080", "in a window of that size");

    /// <summary>
    /// Only for the options of tools. The game's own "--language" is written out separately in All,
    /// so a change to its form belongs in both places.
    /// </summary>
    private static readonly CommandWord Language = new("--language German", "as on a desktop that speaks it");

    /// <summary>The game's own words first, then the tools that run in its place.</summary>
    public static IReadOnlyList<CommandWord> All { get; } =
    [
        new("--data FOLDER", "keeps everything in that folder", static (asked, given) => asked.Data = given[0]),
        new("--server ADDRESS", "plays on a game server that runs elsewhere", static (asked, given) => asked.Server = ReadAddress(given[0])),
        new("--key KEY", "opens that server", static (asked, given) => asked.Key = given[0]),
        new("--home", "plays in the player's own game again, after an invitation to a server", static (asked, _) => asked.Home = true),
        Size with { Ask = static (asked, given) => asked.Size = ToolOptions.ReadSize(given[0]) },
        new("--skip-lessons", "begins without the story and the lessons", static (asked, _) => asked.SkipLessons = true),
        new("--language German", "begins as on a desktop that speaks it", static (asked, given) => asked.Language = ReadLanguage(given[0])),
        new("--arcade", "two players at one keyboard, battle after battle", static (asked, _) => asked.Arcade = true),
        new("--bundles FOLDER", "plays from packed content, and from newer one that the server has", static (asked, given) => asked.Bundles = given[0]),
        new("--cheats", "with buttons for testers in the options, and codes tapped into the corners", static (asked, _) => asked.Cheats = true),
        new("--console", "shows the log, frame rate, languages, pools, the server and room for texts (F1)", static (asked, _) => asked.Console = true),
        new("--tester [PATH]", "opens a tester's menu by a stroke through corners, such as \"TL;TR;BR;BL\"", static (asked, given) => asked.TesterPath = given is [var path] ? path : TesterGUI.DefaultSequence),
        new("--capture FOLDER", "F9 begins and ends a film of what the camera sees, F10 one of the whole screen", static (asked, given) => asked.CaptureFolder = given[0]),
        new("--load-test", "shows a thousand portraits at once over the menu, and tells how long that took", static (asked, _) => asked.LoadTest = true),
        new("--test SCENARIO,…", "plays by itself, as in \"--test campaign:3,shop,random:60s\"", static (asked, given) => asked.Tests = Array.ConvertAll(given[0].Split(','), ReadScenario)),
        new("--pictures FOLDER", "keeps pictures of every step of a test", static (asked, given) => asked.Pictures = given[0]),
        new("--results FILE", "writes there how the test has gone", static (asked, given) => asked.Results = given[0]),
        new("--speed 2", "tests in half the time, up to 9 times as fast", static (asked, given) => asked.Speed = ReadSpeed(given[0])),
        new("--month FOLDER [KIND]", "plays thirty days within minutes and writes a diary with pictures: a curious,\na hasty and a competitive player, or one of them", static (asked, given) => (asked.Month, asked.Habits) = (given[0], ReadHabits(given))),

        new("--gallery [NAME]", "shows a template of the game")
        {
            Tool = Gallery.Gallery.Run,
            Options = [new("--shot FILE", "only saves a picture of it"), new("--at SECONDS", "after that time"), Size, Language, new("--points", "with the joints and points of figures"), new("--sheets FOLDER", "writes pictures of all drawings side by side"), new("--windows FOLDER", "writes a picture of each window")],
        },
        new("--battle MISSION", "shows the computer playing a mission against itself")
        {
            Tool = BattleTrial.Run,
            Options =
            [
                new("--play", "lets you play it"), new("--level 5", "of the player and his cards"), new("--crowd UNITS", "keeps the lane filled with so many"),
                new("--shot FILE", "only saves a picture of it"), new("--at SECONDS", "after that time"), Size,
            ],
        },
        new("--preview [TABLE]", "shows a battlefield to put figures on, as in \"Env;Env_02_a_frost;Length;24\"") { Tool = BattlePreview.Run },
        new("--record FIGURE FOLDER", "writes its movements as pictures and as one that moves")
        {
            Tool = SceneObjectSampler.Run,
            Options =
            [
                new("--clips attack,idle", "only these"), new("--every MILLISECONDS", "from picture to picture"), new("--size PIXELS", "of a picture"),
                new("--jpg", "in place of PNG"), new("--tga", "the same"), new("--exr", "the same"), new("--moving", "keeps only the ones that move"),
                new("--convert COMMAND", "runs it for each movement, as in\n\"magick INPUT_PATH/*.png OUTPUT_PATH/GIFNAME.gif\""),
            ],
        },
        new("--check-texts [FILE]", "names texts that have no room; writes how many letters each label takes") { Tool = TextTour.Run, Options = [Language] },
        new("--magnets", "a toy") { Tool = static (content, _) => MagnetToy.Run(content) },
        new("--pack FOLDER", "packs the game's content into bundles") { Tool = static (content, asked) => Pack(content, asked.Given[0]) },
        new("--publish FOLDER NUMBER", "packs them for a server's folder Remote/AssetBundles") { Tool = static (content, asked) => Publish(content, asked.Given[0], asked.Given[1]) },
        new("--help", "tells this") { Tool = static (_, _) => ShowHelp() },
    ];

    /// <summary>What runs in place of the game; its result is that of the program.</summary>
    public Func<ContentFolder, ToolOptions, int>? Tool { get; private init; }

    /// <summary>Understood behind the tool.</summary>
    public IReadOnlyList<CommandWord> Options { get; private init; } = [];

    /// <summary>
    /// "--month FOLDER [KIND]" gives "--month".
    /// </summary>
    public string Name => Form.Split(' ')[0];

    /// <summary>
    /// Stands below All because it reads it while the class is initialised. Each Prepend puts its
    /// line before what is there already, so the last one, "Ostrel", comes out on top, then the
    /// link, then each word with its options indented below it.
    /// </summary>
    public static string Help { get; } = string.Join('\n', All.SelectMany(static word => word.Options.Select(static option => option.Describe("    ")).Prepend(word.Describe("  "))).Prepend("Ostrel LINK".PadRight(HelpColumn) + "follows an invitation, or another link to the game").Prepend("Ostrel".PadRight(HelpColumn) + "plays the game"));

    /// <summary>As many of the words behind this one as belong to it.</summary>
    public string[] TakeValues(IEnumerable<string> words)
    {
        var forms = Form.Split(' ')[1..];
        // A form without a bracket must be given. The values are counted from the left, so those
        // in brackets have to come last in Form.
        var needed = forms.Count(static form => form[0] != '[');
        // For "--month FOLDER [KIND]" one value is needed and two are possible: "out hasty" gives
        // both, while "out --cheats" gives only "out", as the second is the next word. A needed
        // value is taken even if it begins with "--".
        var values = words.Take(forms.Length).TakeWhile((value, index) => index < needed || !value.StartsWith("--", StringComparison.Ordinal)).ToArray();
        // An empty value counts as missing, even one that could have been left out.
        return values.Length >= needed && !values.Contains("") ? values : throw new FormatException($"Something is missing: {Form}");
    }

    /// <summary>
    /// The scheme is checked as well, because "localhost:8080" also passes as an absolute address,
    /// with "localhost" as its scheme.
    /// </summary>
    private static Uri ReadAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var server) && server.Scheme is "http" or "https" ? server : throw new FormatException($"{text} is no address of a server.");

    private static DeviceLanguage ReadLanguage(string name) =>
        Enum.TryParse<DeviceLanguage>(name, out var language) ? language : throw new FormatException($"There is no language \"{name}\".");

    /// <summary>
    /// Read gives null for an unknown name and for an unreadable amount; one such scenario in the
    /// list refuses the whole "--test".
    /// </summary>
    private static TestScenario ReadScenario(string text) => TestScenario.Read(text) ?? throw new FormatException($"There is no scenario \"{text}\".");

    /// <summary>
    /// The pattern fits a text of exactly one character: "7" gives 7, while "10", "0" and "1.5"
    /// throw.
    /// </summary>
    private static int ReadSpeed(string text) => text is [>= '1' and <= '9' and var speed] ? speed - '0' : throw new FormatException("The speed is a digit from 1 to 9.");

    /// <summary>
    /// Null when only the folder was given, which stands for all players. A kind has to match a
    /// name exactly.
    /// </summary>
    private static Habits? ReadHabits(string[] given) =>
        given is [_, var kind] ? Habits.All.FirstOrDefault(habits => habits.Name == kind) ?? throw new FormatException($"Nobody is {kind}.") : null;

    private static int Pack(ContentFolder content, string folder)
    {
        BundlePacker.Pack(content.Root, folder);
        return 0;
    }

    private static int Publish(ContentFolder content, string folder, string number)
    {
        // Digits only, without sign or spaces. Read before the packing starts, so a wrong number
        // leaves the folder untouched.
        if (!int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var set)) throw new FormatException($"{number} is no number.");
        BundlePacker.Publish(content.Root, folder, set);
        return 0;
    }

    /// <summary>
    /// All mentions this before Help has its value; that works because the tool is run only later.
    /// </summary>
    private static int ShowHelp()
    {
        Console.WriteLine(Help);
        return 0;
    }

    /// <summary>
    /// "--help" with a margin of two takes 8 characters and gets 28 spaces. Further lines of the
    /// explanation are moved in by the full width, so that they stand below the first.
    /// </summary>
    private string Describe(string margin) => (margin + Form).PadRight(HelpColumn) + Does.Replace("\n", "\n" + new string(' ', HelpColumn), StringComparison.Ordinal);
}
