using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>
/// Answers requests on the device, by the method names that have a handler. The names of the two below are asked by no
/// request, so every one goes to the game server; a game without one can enter them under the server's own names.
/// </summary>
public sealed class LocalServer
{
    private static readonly BaseLog Log = Logging.Get("default");

    public Dictionary<string, Func<IEditableUser, ActionRequest, ActionResponse>> Handlers { get; } = new()
    {
        ["LevelUpAction"] = LevelUpUnitHandler.Process,
        ["UpdateTeamAction"] = UpdateTeamHandler.Process,
    };

    public bool HandledBy(ActionRequest request) => Handlers.ContainsKey(request.Type);

    public ActionResponse Process(IEditableUser user, ActionRequest request)
    {
        ActionResponse response;
        try
        {
            response = Handlers[request.Type](user, request);
            (response.Status, response.ResponseCode) = ("OK", ActionResponse.Ok);
        }
        catch (Exception error)
        {
            Log.Error($"{request.Type} failed on the device: {error}");
            response = new ActionResponse
            {
                Message = error.Message,
                ResponseCode = error is InvalidRequestException ? ActionResponse.InvalidError : ActionResponse.InternalError,
            };
        }
        response.OriginalRequest = request;
        return response;
    }
}

/// <summary>A request that the device refuses.</summary>
public sealed class InvalidRequestException(string message) : Exception(message);

/// <summary>Raises a card by one level for its copies and price.</summary>
public static class LevelUpUnitHandler
{
    public static ActionResponse Process(IEditableUser user, ActionRequest request)
    {
        var card = user.Profile.Cards.OwnedCards[((LevelUpUnitRequest)request).UnitId];
        return new LevelUpUnitResponse { XpGained = user.LevelUpCard(card) };
    }
}

/// <summary>Replaces the decks.</summary>
public static class UpdateTeamHandler
{
    public static ActionResponse Process(IEditableUser user, ActionRequest request)
    {
        var (teams, index) = (UpdateTeamRequest)request;
        var cards = user.Profile.Cards;
        if (teams is not null) cards.Teams = teams.ConvertAll(team => team.ToDictionary(slot => slot.Slot, slot => slot.Id));
        user.Profile.TeamPower = user.Data.Utils.CalculateTeamPowerOrsk(cards.GetAsTeam(index, size: RandomDeckSwitcher.TeamSizeIn(user.Data)));
        return new EmptyResponse();
    }
}
