using System.Text;
using System.Text.Json.Nodes;
using Ostrel.Server.Protocol;

namespace Ostrel.Server.Tales;

/// <summary>
/// Offers tales to the game, which knows two queues and an advertising network, each with its own protocol. With "?mood=" testers
/// make it slow, empty, failing or capped, to see how the game bears that.
/// </summary>
internal sealed class TaleQueues(TaleShelf shelf) : IService
{
    private static readonly TimeSpan SlowAnswer = TimeSpan.FromSeconds(8);

    private readonly TaleQueue queue = new(shelf);
    private readonly TaleNetwork network = new(shelf);

    public string Prefix => "/api/";

    public async Task<Reply> Answer(Call call)
    {
        var mood = call["mood"];
        if (mood == "failing") throw new BadHttpRequestException("As it was wished.", StatusCodes.Status503ServiceUnavailable);
        if (mood == "slow") await Task.Delay(SlowAnswer);
        var query = await call.Read<JsonObject>();
        var tales = mood == "empty" ? [] : shelf.Row(call["lang"]);
        var answer = call.Path switch
        {
            "runtime/queue" => TaleQueue.Answer(query, tales),
            "runtime/MoreGamesQueue" => queue.AnswerMoreGames(call["lang"]),
            "queue" => JolkQueue.Answer(query, tales),
            "event" => JolkQueue.Receive(query, shelf),
            "network" => network.Answer(query, call["lang"], mood == "empty", mood == "capped"),
            _ => throw new BadHttpRequestException("There is nothing here.", StatusCodes.Status404NotFound),
        };
        return Reply.Json(Encoding.UTF8.GetBytes(answer.ToJsonString()));
    }
}
