using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Battle.Ending;

/// <summary>Takes the server's reply to a finished battle and lays out what the result screens need.</summary>
public sealed class ProcessFinishMission(IDataSaver saver, IPersistentData handOver)
{
    public void Process(ActionResponse? resp, PostBattleModel model)
    {
        Root.Instance.Object.Get<BattleReports>()?.ReportEnd();
        // Battles in real time are the server's own, and those between friends bring nothing.
        model.Reply.IsVictoryRefused = model.PlayerWon && model.BattleRecord.Mode != BattleModes.Sync
            && resp is FinishPvpMissionResponse { Trophies: <= 0 } or FinishMissionResponse { Reward: null };
        model.Reply.Settle(resp);
        if (resp is null) return;
        if (resp is not (FinishPvpMissionResponse or FinishEventMissionResponse or FinishMissionResponse))
            throw new NotImplementedException($"{resp.GetType().Name} is no reply to a finished battle");

        if (model.Reply.IsVictoryRefused)
        {
            // Whoever waits for the end of this battle must not wait for ever.
            Event.Send(Types.BattleQuit, "");
            return;
        }

        if (model.PlayerWon) Event.Send(Types.MissionWon, "");
        if (resp is FinishPvpMissionResponse pvp && model.PlayerWon)
        {
            if (pvp.NewLeagueReached) saver.Save(KXUiConfig.DataKey.LeagueReward, new LeagueReward(pvp.LeagueReward!));
            handOver.PushData(KXUiConfig.DataKey.NewArenaChestIndex, pvp.SlotId, overwrite: true);
        }

        if (model.BattleRecord.Mode != BattleModes.Sync) saver.Save(KXUiConfig.DataKey.BattlesPlayedCount, saver.GetInt(KXUiConfig.DataKey.BattlesPlayedCount) + 1);
        if (resp is FinishEventMissionResponse mission) (model.DamageDone, model.HunterKills) = (mission.DamageDone, mission.HunterKills);
    }
}
