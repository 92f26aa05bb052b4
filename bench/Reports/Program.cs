using Ostrel.Reports;

const string usage = """
    dotnet run --project bench/Reports -- FOLDER [PAGE.html]
      reads the reports of all players below the folder and tells how they play: as tables, and with a page also in pictures
    """;

if (args is not [var folder, ..] || args.Length > 2 || !Directory.Exists(folder))
{
    Console.Error.WriteLine(usage);
    return 2;
}

var players = PlayerReport.ReadAll(folder);
if (players.Count == 0)
{
    Console.Error.WriteLine("No player below this folder has left reports.");
    return 1;
}

var tables = Insights.Of(players);
foreach (var table in tables) Console.WriteLine(table);
if (args is [_, var page]) File.WriteAllText(page, Page.Write(players.Count, tables));
return 0;
