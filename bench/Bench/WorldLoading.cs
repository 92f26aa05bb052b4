using System.Text.Json.Nodes;
using BenchmarkDotNet.Attributes;
using Ostrel.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Bench;

/// <summary>The start of the game waits for the world: a full-size one, with 70 units and 400 scripted missions, must load within 150 ms.</summary>
[MemoryDiagnoser]
public class WorldLoading
{
    private string fullSize = "";

    [GlobalSetup]
    public void Setup()
    {
        var world = JsonNode.Parse(Join())!.AsObject();
        Fill(world["Minions"]!.AsObject(), 70);
        Fill(world["Missions"]!.AsObject(), 400);
        Fill(world["Ai"]!["Missions"]!.AsObject(), 400);
        Fill(world["Ai"]!["Definitions"]!.AsObject(), 400);
        fullSize = world.ToJsonString();
        Console.WriteLine($"// The document has {fullSize.Length / 1024} KB.");
    }

    [Benchmark]
    public string Join() => WorldFolder.Join(WorldFolder.In(ContentFolder.OfProgram.Root));

    [Benchmark]
    public Data Load() => JSONDataFactory.Load(fullSize);

    /// <summary>Repeats the rows of a table under new ids.</summary>
    private static void Fill(JsonObject table, int rows)
    {
        foreach (var (id, row) in table.ToList())
        {
            for (var copy = 0; table.Count < rows && copy < rows; copy++)
            {
                var clone = row!.DeepClone().AsObject();
                if (clone.ContainsKey("Id")) clone["Id"] = $"{id}_{copy}";
                table.Add($"{id}_{copy}", clone);
            }
        }
    }
}
