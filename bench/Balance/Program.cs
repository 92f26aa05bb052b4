using Ostrel.Balance;

var content = Path.GetFullPath("content/Data/World");
if (!Directory.Exists(content))
{
    Console.Error.WriteLine("Run this in the project's folder: there is no content/Data/World here.");
    return 2;
}

switch (args)
{
    case ["levels"]:
        LevelTables.Write(content);
        return 0;
    default:
        Console.Error.WriteLine("usage: dotnet run --project bench/Balance -- levels");
        return 2;
}
