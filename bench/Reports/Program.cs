/*
 * Picks one of three jobs by the shape of the command line: play one beginner, play a crowd of
 * them, or evaluate the reports below a folder. The exit code is 0 when that is done, 1 when the
 * folder has no players, and 2, with the usage, when the words fit nothing.
 */
using System.Globalization;
using Ostrel.Reports;
using Ostrel.Reports.Players;

const string usage = """
    dotnet run --project bench/Reports -- FOLDER [PAGE.html]
      reads the reports of all players below the folder and tells how they play: as tables, and with a page also in pictures
    dotnet run --project bench/Reports -- --play PLAYERS FOLDER [AT-A-TIME]
      lets so many beginners play their first two hours, each in a folder of his own
    """;

switch (args)
{
    // FirstHours.Play sets the clock, the log file and Root.Setup for the whole process, so one
    // process plays one beginner.
    case ["--player", var number, var own]:
        Console.WriteLine(FirstHours.Play(int.Parse(number, CultureInfo.InvariantCulture), own));
        return 0;
    case ["--play", var players, var folder, .. var more] when int.TryParse(players, out var count):
        // Without a number it is half the processors, but at least one: 8 give 4, and 1 gives 1.
        await Crowd.Play(count, folder, more is [var few] ? int.Parse(few, CultureInfo.InvariantCulture) : Math.Max(1, Environment.ProcessorCount / 2));
        return 0;
    case [var folder, .. { Length: <= 1 } page] when Directory.Exists(folder):
        return Read(folder, page.FirstOrDefault());
    default:
        Console.Error.WriteLine(usage);
        return 2;
}

static int Read(string folder, string? page)
{
    var players = PlayerReport.ReadAll(folder);
    if (players.Count == 0)
    {
        Console.Error.WriteLine("No player below this folder has left reports.");
        return 1;
    }

    var tables = Insights.Of(players);
    foreach (var table in tables) Console.WriteLine(table);
    if (page is not null) File.WriteAllText(page, Page.Write(players.Count, tables));
    return 0;
}
