using Ostrel.Balance;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Document;

const string usage = """
    dotnet run -c Release --project bench/Balance -- …
      levels               writes the level tables from their formulas
      cards [N] [LEVEL]    plays random decks against each other until every card has fought N battles (2000)
      pairs [N] [LEVEL]    lets every pair of cards fight N battles (10) and tells what no player would expect
      missions [N] [FROM]  plays the starting deck N times (200) through every mission, from that chapter on
      arena [N]            lets N new players (40) fight their first ten battles in the arena
      month [N]            plays the first month of three kinds of players N times (4) each
    """;

var world = Path.GetFullPath("content/Data/World");
if (!Directory.Exists(world))
{
    Console.Error.WriteLine("Run this in the project's folder: there is no content/Data/World here.");
    return 2;
}
if (args is ["levels"])
{
    LevelTables.Write(world);
    return 0;
}

var numbers = args.Skip(1).Select(text => int.TryParse(text, out var number) ? number : -1).ToList();
if (args.Length == 0 || args[0] is not ("cards" or "pairs" or "missions" or "arena" or "month") || numbers.Exists(number => number < 1))
{
    Console.Error.WriteLine(usage);
    return 2;
}

// A rule that fails only logs, and its battles prove nothing.
var failures = Path.Combine(Path.GetTempPath(), "ostrel-balance.log");
Logging.File = new LogFile(failures);
var data = JSONDataFactory.Load(WorldFolder.Join(world));
if (args[0] == "cards") CardReport.Print(data, numbers.ElementAtOrDefault(0) is > 0 and var battles ? battles : 2000, numbers.ElementAtOrDefault(1) is > 0 and var level ? level : 11);
else if (args[0] == "pairs") PairReport.Print(data, numbers.ElementAtOrDefault(0) is > 0 and var rounds ? rounds : 10, numbers.ElementAtOrDefault(1) is > 0 and var pairLevel ? pairLevel : 11);
else if (args[0] == "arena") ArenaReport.Print(data, Path.GetFullPath("content"), numbers.ElementAtOrDefault(0) is > 0 and var players ? players : 40);
else if (args[0] == "month") MonthReport.Print(data, Path.GetFullPath("content"), numbers.ElementAtOrDefault(0) is > 0 and var lives ? lives : 4);
else MissionReport.Print(data, numbers.ElementAtOrDefault(0) is > 0 and var battles ? battles : 200, numbers.ElementAtOrDefault(1));
Logging.File.Dispose();
if (new FileInfo(failures).Length == 0) return 0;
Console.Error.WriteLine($"Some rules failed on the way; {failures} says how.");
return 1;
