using System.Text.Json;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Game.Battle.Ending;

/// <summary>How the server has settled a real-time battle. It may tell so before or after the player has seen the end; if the line is cut in between, it is asked.</summary>
public sealed class SyncResult
{
    private readonly IUser user;
    private string battle = "";
    private bool isCut;
    private FinishPvpMissionResponse? response;
    private Action<FinishPvpMissionResponse?>? waiting;

    public SyncResult(IPvpServerConnection server, IUser user)
    {
        this.user = user;
        server.SetHandler(EventType.BattleUpdated, Hear);
        server.SetHandler(EventType.Disconnected, _ =>
        {
            isCut = true;
            Ask();
        });
    }

    /// <param name="onSettled">Called once, now or when the server has told; with null when it cannot be asked.</param>
    public void Await(Action<FinishPvpMissionResponse?> onSettled)
    {
        waiting = onSettled;
        if (response is not null) Answer();
        else if (isCut) Ask();
    }

    private void Hear(PvpServerEvent message)
    {
        battle = SyncPvpBattle.From(message).Key ?? battle;
        if (message.Payload?["result"] is not { } result) return;
        response = result.Deserialize<FinishPvpMissionResponse>(Wire.Replies);

        // What was won lies on the server; the profile learns of it by asking.
        user.Actions.Refresh();
        if (response is not null) Answer();
    }

    private void Ask()
    {
        if (waiting is null) return;
        user.Actions.GetSyncPvpResult(battle, reply => response = reply.Result).Finally(end =>
        {
            if (end == RequestEnd.Answered && response is null) Root.Instance.StartTask(AskAgain());
            else Answer();
        });
    }

    /// <summary>The server may notice some seconds later than the player that his line is cut.</summary>
    private IEnumerator<Wait> AskAgain()
    {
        yield return Wait.RealSeconds(1);
        Ask();
    }

    private void Answer()
    {
        var asked = waiting;
        waiting = null;
        asked?.Invoke(response);
    }
}
