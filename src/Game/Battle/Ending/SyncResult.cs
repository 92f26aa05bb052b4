using System.Text.Json;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Game.Battle.Ending;

/// <summary>How the server has settled a real-time battle. It may tell so before or after the player has seen the end.</summary>
public sealed class SyncResult
{
    private readonly IUser user;
    private FinishPvpMissionResponse? response;
    private Action<FinishPvpMissionResponse>? waiting;

    public SyncResult(IPvpServerConnection server, IUser user)
    {
        this.user = user;
        server.SetHandler(EventType.BattleUpdated, Hear);
    }

    /// <param name="onSettled">Called once, now or when the server has told; never when the line was cut before.</param>
    public void Await(Action<FinishPvpMissionResponse> onSettled)
    {
        if (response is null) waiting = onSettled;
        else onSettled(response);
    }

    private void Hear(PvpServerEvent message)
    {
        if (message.Payload?["result"] is not { } result) return;
        response = result.Deserialize<FinishPvpMissionResponse>(Wire.Replies);

        // What was won lies on the server; the profile learns of it by asking.
        user.Actions.Refresh();
        if (response is not null) waiting?.Invoke(response);
    }
}
