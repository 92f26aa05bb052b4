using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Game.Tests.Battle;

[Collection(TestGame.Collection)]
public sealed class FinishMissionTests : IDisposable
{
    private static readonly Data Data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);

    private readonly TestUi ui = new();
    private readonly Recorder sent = new();
    private readonly User user;

    public FinishMissionTests() =>
        user = new User(new UserProfile { Level = 1 }, Data, new NetActions(sent, Root.Instance.DataSaver), new Experimentation(), static () => { });

    private static IPersistentData HandOver => Root.Instance.PersistentData;

    public void Dispose() => ui.Dispose();

    public static TheoryData<BattleModes, string, string, string> Battles => new()
    {
        { BattleModes.Pve, "", "", "FinishMissionRequest l01 True" },
        { BattleModes.Pvp, "Map", "", "FinishMissionRequest l01 False" },
        { BattleModes.Pvp, "arena", "", "FinishPvpMissionRequest arena 42" },
        { BattleModes.Pvp, "Event", "race", "FinishEventMissionRequest race" },
        { BattleModes.Sync, "arena", "", "" },
        { BattleModes.Hotseat, "arena", "", "" },
    };

    [Theory]
    [MemberData(nameof(Battles))]
    public void Each_kind_of_battle_is_reported_in_its_own_way(BattleModes mode, string arena, string eventId, string expected)
    {
        var replies = 0;
        new SendFinishMission(user).Send(Battle(mode, arena, eventId), (_, _) => replies++);
        Assert.Equal(expected, string.Join(' ', sent.Requests));
        Assert.Equal(expected.Length == 0 ? 1 : 0, replies);
    }

    [Fact]
    public void A_reply_leaves_what_the_result_screens_need()
    {
        List<Types> events = [];
        Event.Register(happening => events.Add(happening.Type));
        var saver = Root.Instance.DataSaver;
        var process = new ProcessFinishMission(saver, HandOver);

        process.Process(null, Battle(BattleModes.Sync));
        var plain = Battle(BattleModes.Pve);
        process.Process(new FinishMissionResponse { Reward = new Reward { Soft = 7 } }, plain);
        Assert.Equal(7, plain.Reply.Chest.SC);
        Assert.Empty(events);

        var won = Battle(BattleModes.Pvp, "arena") with { PlayerWon = true };
        process.Process(new FinishPvpMissionResponse { Trophies = 30, NewLeagueReached = false, SlotId = 2 }, won);
        Assert.Equal([Types.MissionWon], events);
        Assert.Equal(2, HandOver.GetData(KXUiConfig.DataKey.NewArenaChestIndex));
        Assert.False(saver.HasKey(KXUiConfig.DataKey.LeagueReward));

        process.Process(new FinishPvpMissionResponse { Trophies = 30, NewLeagueReached = true }, won);
        Assert.True(saver.HasKey(KXUiConfig.DataKey.LeagueReward));

        // The server has not seen him win.
        var doubted = Battle(BattleModes.Pve) with { PlayerWon = true };
        process.Process(new FinishMissionResponse(), doubted);
        Assert.Equal((true, false), (doubted.Reply.IsVictoryRefused, won.Reply.IsVictoryRefused));
        Assert.Equal([Types.MissionWon, Types.MissionWon, Types.BattleQuit], events);

        var race = Battle(BattleModes.Pvp, "Event", "race");
        process.Process(new FinishEventMissionResponse { DamageDone = 900, HunterKills = { ["Goblin1"] = 3 } }, race);
        Assert.Equal((900, 3), (race.DamageDone, race.HunterKills["Goblin1"]));
        Assert.Equal(4, saver.GetInt(KXUiConfig.DataKey.BattlesPlayedCount));
    }

    private static PostBattleModel Battle(BattleModes mode, string arena = "", string eventId = "")
    {
        var config = new BattleConfig(Data, Data.CustomSettings[CustomSettings.Default]);
        var logic = BattleECSFactory.Create(config, new NullBattleFactory(), mode, new BattleRandom(1));
        logic.Recording.BattleId = "l01";
        return new PostBattleModel(logic.Recording, new PreBattleModel { Mode = mode, Arena = arena, EventId = eventId, PvpMissionId = 42 });
    }

    private sealed class Recorder : IRequestQueue
    {
        public List<string> Requests { get; } = [];

        public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse
        {
            Requests.Add(request switch
            {
                FinishMissionRequest mission => $"{nameof(FinishMissionRequest)} {mission.LevelId} {mission.PveCamp}",
                FinishPvpMissionRequest pvp => $"{nameof(FinishPvpMissionRequest)} {pvp.Arena} {pvp.PvpMissionId}",
                FinishEventMissionRequest mission => $"{nameof(FinishEventMissionRequest)} {mission.EventId}",
                _ => request.GetType().Name,
            });
            return new SentRequest();
        }

        public void FlushRequests()
        {
        }
    }
}
