/*
 * Runs one balance report, chosen by the first argument, on the game data of the current
 * directory. Writing the level tables needs only the world folder and ends early; every other
 * command first sends the log to a temporary file and loads the data, then runs in the switch.
 * Exit code 0 means a finished run with an empty log, 1 a run whose log has entries, and 2 a wrong
 * folder or an unknown command.
 */
using Ostrel.Balance;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Document;

const string usage = """
    dotnet run -c Release --project bench/Balance -- …
      levels               writes the level tables from their formulas
      cards [N] [LEVEL]    plays random decks against each other until every card has fought N battles (2000)
      pairs [N] [LEVEL]    lets every pair of cards fight N battles (10) and tells what no player would expect
      sides [N] [LEVEL]    lets every card fight N battles (100) between two equal decks, of which people should win half on either side
      ways [N] [LEVEL]     lets people who think, press keys in turn or press any card fight N battles (4000) with equal decks
      missions [N] [FROM]  plays every mission of the map N times (200) with the decks that players have by then, from that chapter on
      missions [N] NAMES   plays these alone, N times (1000): l04_t02_pve04, or l04_t02 for a whole region
      tune [FROM] [REGION] writes how strong the map's opponents are, from that region of that chapter on
      tune [N] NAMES       writes it for these alone
      decks [N]            lets N steady players (12) live a month and writes with which decks they come to each mission, for the two above
      events [N]           fights every battle of the events N times (100) with decks of five levels
      arena [N]            lets N new players (200) fight their first ten battles in the arena
      month [N] [KIND]     plays the first month of curious, steady and hungry players N times (4) each

    A report without numbers also writes its page in bench/Balance/Measured.
    """;

var world = Path.GetFullPath("content/Data/World");
if (!Directory.Exists(world))
{
    Console.Error.WriteLine("Run this in the project's folder: there is no content/Data/World here.");
    return 2;
}
// Matches only when nothing follows the word: "levels 5" goes on to the switch, which has no case
// for it and prints the usage.
if (args is ["levels"])
{
    LevelTables.Write(world);
    return 0;
}

// A rule that fails only logs, and its battles prove nothing.
var failures = Path.Combine(Path.GetTempPath(), $"ostrel-balance-{Environment.ProcessId}.log");
Logging.File = new LogFile(failures);
var data = JSONDataFactory.Load(WorldFolder.Join(world));
var content = Path.GetFullPath("content");
var measured = Measured.Begin(args);
switch (args.FirstOrDefault())
{
    case "cards": CardReport.Print(data, Number(1, 2000), Number(2, 11)); break;
    case "pairs": PairReport.Print(data, Number(1, 10), Number(2, 11)); break;
    case "sides": SideReport.Print(data, Number(1, 100), Number(2, 11)); break;
    case "ways": WayReport.Print(data, Number(1, 4000), Number(2, 11)); break;
    // Must stand before the plain case, which would otherwise take names too. Without N the first
    // name does not parse as a number, so 1000 applies.
    case "missions" when Named() is { Length: > 0 } missions: new MissionReport(data, Number(1, 1000)).Print(missions); break;
    case "missions": new MissionReport(data, Number(1, 200)).Print(Number(2, 1)); break;
    // Names are prefixes of mission ids, so l04_t02 takes in l04_t02_pve04 as well.
    case "tune" when Named() is { Length: > 0 } missions: new MissionReport(data, Number(1, 2000)).Tune(world, mission => missions.Any(mission.Id.StartsWith)); break;
    // Compares the chapter first and the region only within the same chapter: "tune 2 3" takes
    // region 3 of chapter 2 and region 1 of chapter 3, but not region 2 of chapter 2. A third
    // number sets the battles.
    case "tune": new MissionReport(data, Number(3, 400)).Tune(world, mission => (mission.League, mission.Tier).CompareTo((Number(1, 1), Number(2, 1))) >= 0); break;
    case "decks": MonthReport.WriteDecks(data, content, Course.DecksFile, Number(1, 12)); break;
    case "events": new EventReport(data, Number(1, 100)).Print(); break;
    case "arena": ArenaReport.Print(data, content, Number(1, 200)); break;
    case "month": MonthReport.Print(data, content, Number(1, 4), args.ElementAtOrDefault(2)); break;
    default:
        Console.Error.WriteLine(usage);
        return 2;
}

measured?.Keep();
// Closed before its length is read, since that length decides the exit code.
Logging.File.Dispose();
if (new FileInfo(failures).Length == 0)
{
    File.Delete(failures);
    return 0;
}

Console.Error.WriteLine($"Some rules failed on the way; {failures} says how.");
return 1;

// A missing, unreadable, zero or negative argument gives the usual number, so "cards 0 5" plays
// 2000 battles at level 5.
int Number(int place, int usual) => int.TryParse(args.ElementAtOrDefault(place), out var number) && number > 0 ? number : usual;

string[] Named() => [.. args.Skip(1).Where(static arg => arg.StartsWith('l'))];
