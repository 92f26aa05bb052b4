/*
 * Plays one mission's battle in its own window, for a player made up on the spot. The constructor
 * opens the window first, then loads the battle through the shared Root and gives it a display.
 * From then on a callback in the input phase of each frame follows the fight and fills the lane.
 * Run is the way in from the command line: it either lets the window run until it ends, or steps
 * the frames itself through PlayTo to take a picture.
 */
using Ostrel.Game;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Tools;

/// <summary>One battle of a mission in a window of its own, played by you or by the computer. Needs no server and no player.</summary>
public sealed class BattleTrial : IDisposable
{
    /// <summary>
    /// CreatePlayer leaves out ids that the data doesn't know, while CreateRival takes all six as
    /// they are.
    /// </summary>
    private static readonly string[] Deck = ["Knight1", "Archer1", "Goblin1", "Druid1", "Peasant1", "Ilvane1"];

    private readonly LogFile log;
    private readonly GameHost window;
    /// <summary>
    /// Read anew in each frame, so Run can still set it after the constructor has registered the
    /// callback.
    /// </summary>
    private bool isPlayed;

    /// <param name="content">What came with the game.</param>
    /// <param name="missionId">The battle.</param>
    /// <param name="level">Of the player and his cards.</param>
    /// <param name="crowd">The lane is kept filled with so many units.</param>
    /// <param name="size">Of the window.</param>
    public BattleTrial(ContentFolder content, string missionId, int level = 5, int crowd = 0, (int Width, int Height)? size = null)
    {
        var folder = Path.Combine(Path.GetTempPath(), "ostrel-trial");
        Directory.CreateDirectory(folder);
        // Set before the window is made, so that what is logged while the game starts lands in
        // this file.
        Logging.File = log = new LogFile(Path.Combine(folder, "ostrel.log"));
        window = new GameHost(content, folder, title: $"Ostrel: {missionId}", size: size);
        Session = Load(JSONDataFactory.LoadFrom(content.Root), missionId, level);

        // The windows after the battle ask for the player.
        Root.Instance.UiManager.OnBootFinished(Session.User);
        ShowDisplay(Root.Instance.UiManager);
        Window.Stage.On(FramePhase.Input, () =>
        {
            // The clock of the battle stands at 0 until it has begun; the steps below need its
            // logic and its figures.
            if (Session.BattleScheduler.BattleElapsedTime() == 0) return;
            if (!isPlayed)
            {
                Session.FollowFight();
                // Looking for a bar first keeps a new one from being made in every frame.
                if (Window.Stage.Find<EnergyBarController>() is null) ShowOpponentsEnergy();
            }

            if (crowd > 0) FillLane(Session, crowd);
        });
    }

    public NativeWindow Window => window.Window;

    public BattleSession Session { get; }

    public static int Run(ContentFolder content, ToolOptions asked)
    {
        var mission = asked.Given[0];
        // Checked before a window opens, because Load looks the mission up by key and would throw.
        if (!JSONDataFactory.LoadFrom(content.Root).Missions.ContainsKey(mission))
        {
            Console.Error.WriteLine($"there is no mission \"{mission}\"");
            return 1;
        }

        using var trial = new BattleTrial(content, mission, asked.Number("--level", 5), asked.Number("--crowd", 0), asked.Size("--size"));
        // Load has left an action that turns autoplay on once loading is finished. Clearing it
        // before the frames run leaves the cards to whoever sits at the window.
        if (asked.Has("--play")) (trial.isPlayed, trial.Session.LoadFinishAction) = (true, null);
        if (asked.Find("--shot") is { } picture) trial.SavePicture(picture, asked.Seconds("--at", 10));
        else trial.Window.Run();
        return 0;
    }

    /// <summary>Plays fast to that second of the battle, or to its end.</summary>
    public void PlayTo(float seconds)
    {
        // The battle counts in milliseconds: for second 10 the loop runs until 10000. While
        // BattleLogic is still null the battle is loading, and frames must go on; a destroyed
        // session or a finished battle ends the loop early.
        Session.Clock.Scale = 4;
        while (Session.BattleScheduler.BattleElapsedTime() < seconds * 1000 && Session is { IsDestroyed: false, BattleLogic: null or { GameOver: false } }) Window.Frame();
        Session.Clock.Scale = 1;
    }

    public void Dispose()
    {
        // The window goes first, so that the log is still open for what it writes while closing.
        window.Dispose();
        log.Dispose();
    }

    /// <summary>Begins to load the battle scene for a made-up player.</summary>
    public static BattleSession Load(Data data, string missionId, int level)
    {
        var root = Root.Instance;
        var field = data.Env.MissionEnvironments[missionId];
        var player = CreatePlayer(data, level);
        var battle = PreBattleModel.CreateForPve(missionId);
        battle.Environment = new() { EnvMissionId = missionId, EnvironmentId = field.Environment, Length = field.Length };
        // The first event that lists the mission lends the battle its id and the event arena.
        if (data.LiveOpsEvents.Values.FirstOrDefault(happening => happening.MissionIds?.Contains(missionId) == true) is { } happening) (battle.EventId, battle.Arena) = (happening.EventId, Globals.EVENT);
        // Comes after the event, so a mission of this type ends up with the map's arena even if an
        // event lists it too; the event's id stays.
        if (data.Missions[missionId] is { MissionType: MissionTypes.MapPvp } mission)
            (battle.Mode, battle.Arena, battle.MissionTemplate, battle.Opponent) = (BattleModes.Pvp, data.Globals.MapArena, mission, CreateRival(player));
        Root.Setup.Templates.LoadScene("Scenes/Game");
        var session = root.Stage.Find<BattleSession>()!;
        session.User = player;
        // Must be set before Begin, which starts the loading that it waits for.
        session.LoadFinishAction = () => session.SetAutoplay(true);
        session.Begin(battle);
        return session;
    }

    /// <summary>Gives the battle its display before it looks for one.</summary>
    public static void ShowDisplay(UiManager ui, string template = "UiSceneGame")
    {
        var display = ui.Context.Factory.Create<UiSceneController>(template)!;
        display.InjectUiContext(ui.Context);
        display.View.SetParent(ui.Env.SceneCanvas.BottomPanel);
        display.Init();
        ui.Controllers.Add(display);
    }

    /// <summary>Sends in another unit whenever fewer are fighting, and lets no avatar fall.</summary>
    public static void FillLane(BattleSession session, int units)
    {
        var logic = session.BattleLogic;
        // Repeated on each call, before any return, so both avatars are covered even when no unit
        // is due.
        foreach (var avatar in (ReadOnlySpan<int>)[logic.PlayerId, logic.EnemyId]) logic.Lookup.Character[avatar].Untouchable = true;
        var (own, all) = (0, 0);
        foreach (var visual in session.BattleVisual.Manager.VisualEntities)
        {
            if (visual.Type != Visual.VisType.Unit) continue;
            all++;
            if (visual.Side == CombatSide.Player) own++;
        }

        // At most one unit comes per call, so an empty lane fills over several frames.
        if (all >= units || session.IsPaused) return;
        // Ties go to the player. Of 5 units with 2 his own, 2 <= 5 / 2 holds and he gets the next;
        // with 3 his own the enemy does.
        var isLeftWeaker = own <= all / 2;
        var team = isLeftWeaker ? session.BattleConfig.Player.Team : session.BattleConfig.Enemy.Team;
        logic.Factory.CreateUnit(isLeftWeaker ? logic.PlayerId : logic.EnemyId, team.FindAll(static card => !card.EffectOnly).Random());
    }

    /// <summary>Somebody who knows six cards.</summary>
    public static User CreatePlayer(Data data, int level)
    {
        var profile = new UserProfile { Level = level };
        profile.Cards.Teams.Add([]);
        foreach (var id in Deck.Where(data.Units.ContainsKey))
        {
            var card = new CardInfo { Id = id, DefinitionId = id, Level = level };
            card.SetUnitDefinition(data);
            profile.Cards.OwnedCards[id] = card;
            // The count before adding is the next free place, so places run from 0 without gaps
            // even if an id was left out.
            profile.Cards.Teams[0][profile.Cards.Teams[0].Count] = id;
        }

        return new User(profile, data, new NetActions(new NobodyAnswers(), Root.Instance.DataSaver), new Experimentation(), static () => { });
    }

    /// <summary>Somebody else with the same cards.</summary>
    private static UserInfo CreateRival(User player) => new()
    {
        Key = "rival",
        Name = "Rival",
        LastKnownLevel = player.Level,
        Customization = new() { BodyId = Globals.OstrelFemale },
        Units = [.. Deck.Select(id => new PublicUnit { Id = id, Level = player.Level })],
    };

    /// <summary>Whoever only watches can see what both might do next.</summary>
    private void ShowOpponentsEnergy()
    {
        var (logic, display) = (Session.BattleLogic, Root.Instance.UiManager.GetController<GameSceneController>()!);
        // Without a model of the opponent no bar is made, and the next frame tries again.
        if (logic.GetBattleModel(logic.OpposingCharacter) is not { } opponent) return;
        Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Game/Energy")!.Make(display.GameView.EnemyProfile.Object).Get<EnergyBarController>()!.Init(opponent.Energy);
    }

    private void SavePicture(string file, float at)
    {
        PlayTo(at);
        Session.Pause("picture");
        var painter = Session.Stage.Painter;
        // This only asks for the picture; the frames after it draw and save it, while the pause
        // holds the battle at the chosen second.
        painter.SavePicture(file);
        while (painter.PictureIsWanted) Window.Frame();
    }
}
