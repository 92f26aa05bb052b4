/*
 * Turns the words of the command line into one object from which the start of the program takes
 * its choices. Read cuts options off the front of the array, in whatever order they come, until no
 * word is left, and gives up with null at the first that does not fit. The setters are private, so
 * callers only look at the result. StartTools comes into play later, once a Root exists to which
 * the chosen tools can be added.
 */
using Ostrel.Engine.Ui;
using Ostrel.Frame.Core;
using Ostrel.Game.Tools;
using Ostrel.Game.Tools.Bot;
using Ostrel.Game.Tools.Debugging;
using Ostrel.Game.Tools.Month;

namespace Ostrel.Desktop;

/// <summary>What the program was asked to do.</summary>
internal sealed record Arguments
{
    public const string Usage = """
        Ostrel                              plays the game
          --data FOLDER                     keeps everything in that folder
          --server ADDRESS --key KEY        plays on a game server that runs elsewhere
          --skip-lessons                    begins without the story and the lessons
          --arcade                          two players at one keyboard, battle after battle
          --cheats                          with buttons for testers in the options, and codes tapped into the corners
          --load-test                       shows a thousand portraits at once over the menu, and tells how long that took
          --test SCENARIO,… [--pictures F]  plays by itself, as in "--test campaign:3,shop,random:60s", and keeps pictures of every step
            --speed 2                       in half the time, up to 9 times as fast
          --month FOLDER [KIND]             plays thirty days within minutes and writes a diary with pictures: a curious,
                                            a hasty and a competitive player, or one of them
          --gallery [NAME] [--shot FILE]    shows a template of the game
          --battle MISSION [--shot FILE]    shows the computer playing a mission against itself
            --play                          lets you play it
          --preview [TABLE]                 shows a battlefield to put figures on, as in "Env;Env_02_a_frost;Length;24"
          --console                         shows the log, frame rate, languages, pools, the server and room for texts (F1)
          --tester [PATH]                   opens a tester's menu by a stroke through corners, such as "TL;TR;BR;BL"
          --capture FOLDER                  F9 begins and ends a film of what the camera sees
          --check-texts [FILE]              names texts that have no room; writes how many letters each label takes
          --magnets                         a toy
          --record FIGURE FOLDER            writes its movements as pictures and as one that moves
          --pack FOLDER                     packs the game's content into bundles
          --bundles FOLDER                  plays from such bundles, and from newer ones that the server has
          --publish FOLDER NUMBER           packs them for a server's folder Remote/AssetBundles
        """;

    public string? Data { get; private set; }

    /// <summary>
    /// Read lets it through only together with Key, and only as an absolute http or https address.
    /// </summary>
    public Uri? Server { get; private set; }

    public string? Key { get; private set; }

    public string? Bundles { get; private set; }

    public bool SkipLessons { get; private set; }

    public bool Arcade { get; private set; }

    public bool Console { get; private set; }

    /// <summary>
    /// Null: no tester's menu. A bare --tester puts TesterGUI.DefaultSequence here.
    /// </summary>
    public string? TesterPath { get; private set; }

    public string? CaptureFolder { get; private set; }

    public bool Cheats { get; private set; }

    public bool LoadTest { get; private set; }

    /// <summary>
    /// Null without --test. Otherwise it holds at least one scenario, since Split returns at least
    /// one name and Read refuses a name that gives no scenario.
    /// </summary>
    public List<TestScenario>? Tests { get; private set; }

    public string? Pictures { get; private set; }

    /// <summary>For the diaries.</summary>
    public string? Month { get; private set; }

    /// <summary>Whose month it is; null: that of all, side by side.</summary>
    public Habits? Habits { get; private set; }

    /// <summary>
    /// From 1 to 9, as --speed takes a single digit.
    /// </summary>
    public int Speed { get; private set; } = 1;

    /// <summary>What stands over the game from its start on.</summary>
    public void StartTools(Root root)
    {
        // Each tool is hung on the stage or the object of the root, which must exist by now. They
        // do not exclude each other: several may start in one run.
        if (Console) ConsoleWindow.CreateInstance(root.Stage);
        if (TesterPath is not null) QuickUi.Create<TesterGUI>(root.Stage).Sequence = TesterPath;
        if (Cheats) root.Object.Add(new CheatEngine());
        if (LoadTest) LoadTester.Begin(root);
        if (CaptureFolder is not null) root.Object.Add(new Camera2Texture { KeyFolder = CaptureFolder });
    }

    /// <summary>Null when something is unknown, incomplete or makes no sense.</summary>
    public static Arguments? Read(string[] words)
    {
        var read = new Arguments();
        // Every case that fits must shorten the array, or this would run for ever. "--speed 2
        // --cheats" loses two words in the first round and one in the second.
        while (words.Length > 0)
        {
            // Cases are tried from the top, so of two forms of an option the longer one must stand
            // first. An option whose value is missing or unfit matches no case and ends at the
            // default.
            switch (words)
            {
                case ["--data", { Length: > 0 } folder, ..]:
                    (read.Data, words) = (folder, words[2..]);
                    break;
                case ["--server", var address, ..] when Uri.TryCreate(address, UriKind.Absolute, out var server) && server.Scheme is "http" or "https":
                    (read.Server, words) = (server, words[2..]);
                    break;
                case ["--key", var key, ..]:
                    (read.Key, words) = (key, words[2..]);
                    break;
                case ["--bundles", { Length: > 0 } folder, ..]:
                    (read.Bundles, words) = (folder, words[2..]);
                    break;
                case ["--skip-lessons", ..]:
                    (read.SkipLessons, words) = (true, words[1..]);
                    break;
                case ["--console", ..]:
                    (read.Console, words) = (true, words[1..]);
                    break;
                // A path is known by its first letter. In "--tester --cheats" the next word begins
                // with a dash, so the case below takes --tester alone and leaves --cheats for the
                // next round.
                case ["--tester", ['T' or 'B' or 'U' or 'D', ..] path, ..]:
                    (read.TesterPath, words) = (path, words[2..]);
                    break;
                case ["--tester", ..]:
                    (read.TesterPath, words) = (TesterGUI.DefaultSequence, words[1..]);
                    break;
                case ["--capture", { Length: > 0 } folder, ..]:
                    (read.CaptureFolder, words) = (folder, words[2..]);
                    break;
                case ["--arcade", ..]:
                    (read.Arcade, words) = (true, words[1..]);
                    break;
                case ["--cheats", ..]:
                    (read.Cheats, words) = (true, words[1..]);
                    break;
                case ["--load-test", ..]:
                    (read.LoadTest, words) = (true, words[1..]);
                    break;
                // One name that TestScenario.Read answers with null spoils the whole list, and the
                // case does not fit. OfType therefore drops nothing here; it only gives the
                // elements a type that is not nullable.
                case ["--test", var names, ..] when Array.ConvertAll(names.Split(','), TestScenario.Read) is var tests && !tests.Contains(null):
                    (read.Tests, words) = ([.. tests.OfType<TestScenario>()], words[2..]);
                    break;
                // The kind must be exactly the Name of one of Habits.All. If it is not, the case
                // below takes the folder alone and the word is read as the next option: "--month
                // out --cheats" works, while a misspelt kind leads to null.
                case ["--month", { Length: > 0 } folder, var kind, ..] when Habits.All.FirstOrDefault(habits => habits.Name == kind) is { } habits:
                    (read.Month, read.Habits, words) = (folder, habits, words[3..]);
                    break;
                case ["--month", { Length: > 0 } folder, ..]:
                    (read.Month, words) = (folder, words[2..]);
                    break;
                // Exactly one character fits: '2' - '0' is 2, while "0" and "10" lead to null.
                case ["--speed", [>= '1' and <= '9' and var speed], ..]:
                    (read.Speed, words) = (speed - '0', words[2..]);
                    break;
                case ["--pictures", { Length: > 0 } folder, ..]:
                    (read.Pictures, words) = (folder, words[2..]);
                    break;
                default:
                    return null;
            }
        }

        // Both null or both set: an address without a key is refused, and so is a key without an
        // address. This can be judged only after the loop, since the two may come in either order
        // with other options between them.
        return read.Server is null == read.Key is null ? read : null;
    }
}
