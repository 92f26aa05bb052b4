namespace Ostrel.Game.Battle.Ending;

/// <summary>Reports a finished battle to the server, which finds the winner in its record.</summary>
public sealed class SendFinishMission(IUser user)
{
    /// <param name="model">The battle.</param>
    /// <param name="onFinished">Gets the reply, or null at once for a battle that is not reported here.</param>
    public void Send(PostBattleModel model, Action<ActionResponse?, PostBattleModel> onFinished)
    {
        var (battle, record) = (model.InputBattleParams, model.BattleRecord);
        switch (record.Mode)
        {
            case var _ when battle.EventId.Length > 0:
                user.Actions.FinishEventMission(battle.EventId, record.Record, Answer).Finally(StopWaiting);
                break;
            case BattleModes.Pve:
            case var _ when battle.Arena == user.Data.Globals.MapArena:
                user.Actions.FinishMission(record.BattleId, record.Mode == BattleModes.Pve, record.Record, Answer).Finally(StopWaiting);
                break;
            case BattleModes.Pvp:
                user.Actions.FinishPvpMission(battle.Arena, battle.PvpMissionId, record.Record, Answer).Finally(StopWaiting);
                break;
            case BattleModes.Sync when battle.SyncResult is { } settlement:
                settlement.Await(Answer);
                break;
            case BattleModes.Sync or BattleModes.Hotseat:
                onFinished(null, model);
                break;
            default:
                throw new NotSupportedException($"Game mode is not supported {record.Mode}");
        }

        void Answer(ActionResponse? response) => onFinished(response, model);

        // A reply that will never come is one without a reward: the result screens go on.
        void StopWaiting(RequestEnd end)
        {
            if (end != RequestEnd.Answered) model.Reply.Settle(null);
        }
    }
}
