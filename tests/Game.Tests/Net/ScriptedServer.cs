/*
 * Stands in for the network and the game server below the client's HTTP calls. SendAsync asks
 * NextFault once per transfer, fails early or serves the two plain pages, and otherwise passes the
 * batch to Receive, which checks its order, runs its actions through Answer and builds the reply.
 * The fault is then applied to that finished reply. Receive remembers the last batch and its
 * reply, so a repeated batch is answered again without being carried out twice.
 */
using System.Net;
using System.Text;
using System.Text.Json.Nodes;

namespace Ostrel.Game.Tests.Net;

/// <summary>What goes wrong with one transfer.</summary>
public enum Fault
{
    None,
    LostOnTheWay,
    LostReply,
    Hangs,
    CutReply,
    EmptyReply,
    WebPage,
    NoUpdates,
    NoTime,
    BrokenSection,
    ShuffledReactions,
    MissingReaction,
    Unavailable,
}

/// <summary>
/// A game server that knows one thing: which coin purchases it has made. It keeps the rules of the line as the real one
/// does, notes where the client breaks them, and treats each transfer as badly as it is told to.
/// </summary>
public sealed class ScriptedServer : HttpMessageHandler
{
    /// <summary>
    /// Starts at -1 so that the number expected next, one higher, is 0.
    /// </summary>
    private int lastRequest = -1;
    /// <summary>
    /// Text of the last batch taken in; together with the reply it lets a repeat be recognised.
    /// </summary>
    private string? batch;
    private string? reply;
    /// <summary>
    /// Counts the sessions opened so far and makes up the current key: "s1" after the first
    /// UserInfoRequest.
    /// </summary>
    private int sessions;

    public Func<Fault> NextFault { get; set; } = () => Fault.None;

    /// <summary>Changes a reaction before it is sent.</summary>
    public Func<ActionRequest, ActionResponse> Answer { get; set; } = _ => new EmptyResponse();

    public string WorldVersion { get; set; } = "";

    /// <summary>What "/world" answers.</summary>
    public string World { get; set; } = "";

    /// <summary>How often each purchase was made, by its amount.</summary>
    public Dictionary<int, int> Purchases { get; } = [];

    /// <summary>
    /// Receive adds a line here and still answers the batch, so a broken rule shows up in this list
    /// and not as a failed transfer.
    /// </summary>
    public List<string> Violations { get; } = [];
    public List<RequestBatch> Batches { get; } = [];
    public int Status { get; set; } = 200;

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var fault = NextFault();
        if (fault == Fault.LostOnTheWay) throw new HttpRequestException("no route");
        // A Status other than 200 wins over the fault: Unavailable gives 503 if Status is 200, but
        // 507 if Status is 507.
        if (fault == Fault.Unavailable || Status != 200) return new HttpResponseMessage((HttpStatusCode)(Status == 200 ? 503 : Status));

        // Both pages return before the batch is read, so the faults applied further down do not
        // touch them.
        switch (request.RequestUri!.AbsolutePath)
        {
            case "/":
                return Text(GameServerPage.Text);
            case "/world":
                return Text(World);
        }

        // Splitting at & and = works because form values arrive percent-encoded; the values are
        // decoded only after the split.
        var form = request.Content!.ReadAsStringAsync(CancellationToken.None).Result.Split('&')
            .Select(field => field.Split('=')).ToDictionary(field => field[0], field => WebUtility.UrlDecode(field[1]));
        // The batch is carried out before the fault strikes. With LostReply or Hangs the purchase
        // is therefore already made, and the client can learn of it only by sending the same batch
        // again.
        var text = Receive(form["data"]);
        switch (fault)
        {
            case Fault.LostReply:
                throw new HttpRequestException("connection reset");
            case Fault.Hangs:
                // Ends only by cancellation, which throws, so a hanging transfer lasts until the
                // client gives it up.
                await Task.Delay(Timeout.Infinite, cancellationToken);
                break;
            case Fault.CutReply:
                text = text[..(text.Length / 2)];
                break;
            case Fault.EmptyReply:
                text = "";
                break;
            case Fault.WebPage:
                text = "<!DOCTYPE html><p>Welcome to the airport's network</p>";
                break;
            case Fault.NoUpdates or Fault.NoTime:
                text = Change(text, json => json.Remove(fault == Fault.NoTime ? "time" : "updates"));
                break;
            case Fault.BrokenSection:
                text = Change(text, json => json["updates"]!["userProfile"]!["property"]!.AsObject().Remove("hard"));
                break;
            case Fault.ShuffledReactions:
                // A JSON node can have only one parent, so the reactions are cloned before they go
                // into the new array.
                text = Change(text, json => json["reactions"] = new JsonArray([.. json["reactions"]!.AsArray().Reverse().Select(reaction => reaction!.DeepClone())]));
                break;
            case Fault.MissingReaction:
                text = Change(text, json => json["reactions"]!.AsArray().RemoveAt(0));
                break;
        }
        return Text(text);
    }

    private static HttpResponseMessage Text(string text) => new(HttpStatusCode.OK) { Content = new ByteArrayContent(Encoding.UTF8.GetBytes(text)) };

    private static string Change(string text, Action<JsonObject> change)
    {
        var json = JsonNode.Parse(text)!.AsObject();
        change(json);
        return json.ToJsonString();
    }

    private string Receive(string data)
    {
        // The comparison covers the whole text, so a repeat has to match to the letter. It is
        // neither counted in Batches nor checked for order.
        if (data == batch) return reply!;
        var received = RequestBatch.FromJson(data);
        Batches.Add(received);
        // A batch with a UserInfoRequest may come with any key and number, and the numbering goes
        // on from there. After such a batch with number 40, the next must be 41 and carry the new
        // session's key.
        var opens = received.Actions.Exists(action => action is UserInfoRequest);
        if (!opens && (received.SessionKey != $"s{sessions}" || received.RequestId != lastRequest + 1))
            Violations.Add($"Batch {received.RequestId} of {received.SessionKey} came after {lastRequest} of s{sessions}");
        if (opens) sessions++;

        var reactions = received.Actions.ConvertAll(action =>
        {
            var response = Answer(action);
            // A response with a Status counts as refused and books nothing. The reply's soft
            // currency is the sum of these counts, so purchases of 5 and 7 coins make 2.
            if (response.Status is null && action is BuyCoinsRequest coins) Purchases[coins.Amount] = Purchases.GetValueOrDefault(coins.Amount) + 1;
            return RequestBatchResponse.Reaction.To(action.Id, response);
        });
        (lastRequest, batch) = (received.RequestId, data);
        reply = new RequestBatchResponse
        {
            LastResponseId = lastRequest + 1,
            ResponseCode = RequestBatchResponse.Ok,
            Time = DateTimeOffset.UnixEpoch,
            Updates = new BatchUpdates
            {
                Key = "u1",
                SessionKey = $"s{sessions}",
                WorldVersion = WorldVersion,
                UserProfile = new ProfileSections { Property = new PropertySection { Soft = Purchases.Values.Sum() } },
                MatchProfile = new MatchProfile(),
            },
            Reactions = reactions,
        }.ToJson();
        return reply;
    }
}
