using System.Text.Json;

namespace Ostrel.Server.Pennies;

/// <summary>What things cost at the store, from <c>content/Data/Server/Pennies.json</c>.</summary>
/// <param name="PocketMoney">Pennies that Grandma sends every Sunday.</param>
/// <param name="Wares">By the name under which the game knows them.</param>
internal sealed record PriceList(int PocketMoney, Dictionary<string, PriceList.Ware> Wares)
{
    private static readonly JsonSerializerOptions Format = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectRequiredConstructorParameters = true,
    };

    public static PriceList Load(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "Data", "Server", "Pennies.json");
        try
        {
            return JsonSerializer.Deserialize<PriceList>(File.ReadAllBytes(path), Format)!;
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{path}: {error.Message}", error);
        }
    }

    /// <param name="Pennies">The price.</param>
    /// <param name="Days">A subscription lasts so long, then it is paid again; 0 for everything else.</param>
    internal sealed record Ware(int Pennies, int Days = 0);
}
