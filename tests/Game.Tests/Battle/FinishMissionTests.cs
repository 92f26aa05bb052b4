/*
 * Checks what follows the end of a battle: which request reports it, what a reply leaves for the
 * result screens, and how the result of a live battle is fetched once the connection is lost.
 * SendFinishMission is watched through Recorder, which answers nothing, while ProcessFinishMission
 * is given its replies by hand. SyncResult hears its news from Line and gets its answers through
 * SilentLine. The tests use the saver and persistent data of the shared Root.Instance, and the
 * xUnit collection keeps its tests from running side by side.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Tests.Ui;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Game.Tests.Battle;

[Collection(TestGame.Collection)]
public sealed class FinishMissionTests : IDisposable
{
    /// <summary>
    /// Static, so the content is read once although xUnit makes a new instance of the class for
    /// each test.
    /// </summary>
    private static readonly Data Data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);

    private readonly TestUi ui = new();
    private readonly Recorder sent = new();
    private readonly User user;

    public FinishMissionTests() =>
        user = new User(new UserProfile { Level = 1 }, Data, new NetActions(sent, Root.Instance.DataSaver), new Experimentation(), static () => { });

    private static IPersistentData HandOver => Root.Instance.PersistentData;

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// Mode, arena, event id and the request expected. In Pvp the arena decides: "Map" is reported
    /// as a plain mission with PveCamp false, "Event" by its event id, another arena with the
    /// mission id. An empty expectation means that nothing is sent.
    /// </summary>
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
        // Recorder never calls back, so a battle that is sent gets no reply here. One that needs
        // no request must call back once by itself, or its caller would wait for ever.
        Assert.Equal(expected.Length == 0 ? 1 : 0, replies);
    }

    [Fact]
    public void A_reply_leaves_what_the_result_screens_need()
    {
        List<Types> events = [];
        Event.Register(happening => events.Add(happening.Type));
        var saver = Root.Instance.DataSaver;
        var process = new ProcessFinishMission(saver, HandOver);

        // A live battle may come without a reply; that must neither throw nor raise an event.
        process.Process(null, Battle(BattleModes.Sync));
        var plain = Battle(BattleModes.Pve);
        process.Process(new FinishMissionResponse { Reward = new Reward { Soft = 7 } }, plain);
        Assert.Equal(7, plain.Reply.Chest.SC);
        Assert.Empty(events);

        var won = Battle(BattleModes.Pvp, "arena") with { PlayerWon = true };
        process.Process(new FinishPvpMissionResponse { Trophies = 30, NewLeagueReached = false, SlotId = 2 }, won);
        Assert.Equal([Types.MissionWon], events);
        Assert.Equal(2, HandOver.GetData(KXUiConfig.DataKey.NewArenaChestIndex));
        // Must be checked before the next reply, which reaches a new league and so writes this
        // key.
        Assert.False(saver.HasKey(KXUiConfig.DataKey.LeagueReward));

        process.Process(new FinishPvpMissionResponse { Trophies = 30, NewLeagueReached = true }, won);
        Assert.True(saver.HasKey(KXUiConfig.DataKey.LeagueReward));

        // The server has not seen him win.
        var doubted = Battle(BattleModes.Pve) with { PlayerWon = true };
        // The player won by his own reckoning but the reply bears nothing out, so the victory is
        // marked as refused and BattleQuit is raised in place of MissionWon.
        process.Process(new FinishMissionResponse(), doubted);
        Assert.Equal((true, false), (doubted.Reply.IsVictoryRefused, won.Reply.IsVictoryRefused));
        Assert.Equal([Types.MissionWon, Types.MissionWon, Types.BattleQuit], events);

        var race = Battle(BattleModes.Pvp, "Event", "race");
        process.Process(new FinishEventMissionResponse { DamageDone = 900, HunterKills = { ["Goblin1"] = 3 } }, race);
        Assert.Equal((900, 3), (race.DamageDone, race.HunterKills["Goblin1"]));
        // Six battles were processed but the count is 4, so not each of them adds to it.
        Assert.Equal(4, saver.GetInt(KXUiConfig.DataKey.BattlesPlayedCount));
    }

    /// <summary>Before or after the player has seen the end, but before the server has told what it has brought.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_loses_the_line_at_the_end_of_a_live_battle_asks_for_its_result(bool isCutFirst)
    {
        var (server, line, told) = (new Line(), new SilentLine(), new List<int?>());
        // Needs a user of its own, whose requests wait in SilentLine until the test answers them;
        // the shared one records into Recorder and gets no answers.
        var result = new SyncResult(server, new User(new UserProfile { Level = 1 }, Data, new NetActions(line, Root.Instance.DataSaver), new Experimentation(), static () => { }));
        // The start of the battle brings the key that the later request must carry.
        server.Tell(new SyncPvpBattle { Key = "duel", State = SyncPvpBattle.BattleState.Started }.ToEvent());
        if (isCutFirst) server.Tell(new(PvpServerEvent.EventType.Disconnected));
        result.Await(reply => told.Add(reply?.Trophies));
        if (!isCutFirst) server.Tell(new(PvpServerEvent.EventType.Disconnected));

        // The server has not noticed yet that he is gone.
        line.Answer<GetSyncPvpResultRequest>(new GetSyncPvpResultResponse());
        // An answer without a Result settles nothing: SyncResult has to ask again by itself, and
        // the wait ends when that request has arrived.
        ui.Driver.WaitUntil(() => !line.IsEmpty);
        Assert.Empty(told);
        // Answer hands back the request it has answered, which shows that the second one still
        // names the battle.
        Assert.Equal("duel", line.Answer<GetSyncPvpResultRequest>(new GetSyncPvpResultResponse { Result = new() { Trophies = 30, NewLeagueReached = false } }).Battle);
        // One entry: the empty answer was not passed on, and the result was told only once.
        Assert.Equal([30], told);
    }

    /// <summary>
    /// Builds a finished battle from a real engine with a fixed random seed. The "l01" and 42 set
    /// here are the ids that the expected requests contain.
    /// </summary>
    private static PostBattleModel Battle(BattleModes mode, string arena = "", string eventId = "")
    {
        var config = new BattleConfig(Data, Data.CustomSettings[CustomSettings.Default]);
        var logic = BattleECSFactory.Create(config, new NullBattleFactory(), mode, new BattleRandom(1));
        logic.Recording.BattleId = "l01";
        return new PostBattleModel(logic.Recording, new PreBattleModel { Mode = mode, Arena = arena, EventId = eventId, PvpMissionId = 42 });
    }

    /// <summary>
    /// A connection to the battle server whose news is whatever the test tells it. IsConnected
    /// stays true even after Disconnected has been told, so the loss shows only through the event.
    /// </summary>
    private sealed class Line : IPvpServerConnection
    {
        private readonly List<(PvpServerEvent.EventType Type, Action<PvpServerEvent> Handler)> handlers = [];

        public bool IsConnected => true;

        public void SetHandler(PvpServerEvent.EventType type, Action<PvpServerEvent> handler) => handlers.Add((type, handler));

        /// <summary>
        /// The matching handlers are copied to a list first, so one of them may call SetHandler
        /// while the message is being delivered.
        /// </summary>
        public void Tell(PvpServerEvent message) => handlers.Where(entry => entry.Type == message.Type).ToList().ForEach(entry => entry.Handler(message));

        public void Perform(PvpServerAction action)
        {
        }

        public void Disconnect()
        {
        }
    }

    /// <summary>
    /// Writes each request down as its type name and the fields that matter here. As the test joins
    /// the lines with spaces, a request too many also fails it.
    /// </summary>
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
