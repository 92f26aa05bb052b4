/*
 * Runs the choice of teams and starts the battle. Show connects the devices and buttons and hands
 * each Side its panels; key presses then reach Turn or LockIn of that player's Side. Once both
 * sides are locked in, OnStartBattle takes the listeners off the devices, writes the first
 * player's team into his profile, gives the second player's to a new enemy and opens the session,
 * which reports its progress to ShowLoading. The devices belong to QmrOMatRoot and outlive the
 * window.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Cards;
using Ostrel.Logic.Battle.Engine.Modes;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>Each player takes one of the fixed teams with his keys. When both are ready the battle is loaded behind the window.</summary>
[WindowName(QmrOMatKXUiConfig.Window.QmrOMatVersusWindow)]
public sealed class QmrOMatVersusController : GameWindow<QmrOMatVersusController, object?, QmrOMatVersusView>
{
    /// <summary>
    /// In milliseconds, like Now and lastPress.
    /// </summary>
    private const long BUTTON_PRESS_TIMEOUT = 200;

    /// <summary>So long nothing is chosen by those who still hammer on the keys of the last battle.</summary>
    private const long TimeToCalmDown = 600;
    private const float SMALLER_SCALE = 0.8f;
    private const float LARGER_SCALE = 1.05f;
    private const float TWEEN_SPEED = 0.2f;

    /// <summary>
    /// The position in this array is also the position of the panel: Deal fills panel i from
    /// Teams[i], and OnStartBattle looks up Teams by Side.Selected. So there must be a team for
    /// every panel, and each id must be a unit of the game data, or the lookup in OwnedCards fails.
    /// </summary>
    private static readonly List<PublicUnit>[] Teams =
    [
        CreateTeam("Peasant1", "Ilvane1", "Grandpa1", "Druid1", "Rocket1", "Lightning1"),
        CreateTeam("Alchemist1", "Paladin1", "Mine1", "Shaman1", "Sniper1", "Lightning1"),
        CreateTeam("Goblin1", "Druid1", "Wall1", "Mortar1", "Barrel1", "FirePillar1"),
    ];

    private static readonly string[] MissionTemplates = [Globals.FirstMissionId];

    private readonly Side[] sides = [new(), new()];
    private long lastPress;
    private bool isStarting;

    public List<QmrOMatVersusTeamController> Player1Teams { get; set; } = [];

    public List<QmrOMatVersusTeamController> Player2Teams { get; set; } = [];

    private static IQmrOMatController[] Devices => [QmrOMatRoot.Partners.Player1Controller!, QmrOMatRoot.Partners.Player2Controller!];

    private long Now => (long)(Clock.Time * 1000);

    private static User User => Root.Instance.Session.User!;

    protected override void Show()
    {
        // The window has to survive the change of scene, since it shows the progress while the
        // battle loads.
        DestroyOnSceneLoad = false;
        // Put into the future, so the usual pause comes on top: shown at 10000 ms, lastPress is
        // 10600, and presses count from 10800 on.
        lastPress = Now + TimeToCalmDown;
        sides[0].Show(Player1Teams, View.Player1QmrOMat, View.Player1ChoosePartyText, View.Player1ReadyText);
        sides[1].Show(Player2Teams, View.Player2QmrOMat, View.Player2ChoosePartyText, View.Player2ReadyText);
        foreach (var side in sides) Deal(side.Panels);
        CustomOstrelIcon.ShowFace(View.PlayerIcon, new CustomizationConfig { BodyId = Globals.OstrelMale }, isPlayer: true);
        CustomOstrelIcon.ShowFace(View.EnemyIcon, new CustomizationConfig { BodyId = Globals.OstrelFemale }, isPlayer: false);
        View.BattleButton.Clicked += OnStartBattle;
        View.BtnQuit.Clicked += Root.Instance.Quit;
        Context.SoundManager.PlayMusic("MenuMusic");
        for (var i = 0; i < sides.Length; i++)
        {
            // The handler needs its own copy. Both would otherwise share i, which is 2 after the
            // loop and lies outside sides.
            var player = i;
            Devices[i].OnButtonPressed += button => OnButtonPressed(player, button);
            Light(Devices[i], choosing: true);
        }
    }

    private static List<PublicUnit> CreateTeam(params string[] ids) => [.. ids.Select(static id => new PublicUnit { Id = id, Level = 1 })];

    /// <summary>Shows which buttons do something before the battle: previous, next and ready.</summary>
    private static void Light(IQmrOMatController device, bool choosing)
    {
        device.SetButtonsStates([choosing, choosing, false, false, false, choosing]);
        device.SetEnergy(0);
    }

    private static void Deal(List<QmrOMatVersusTeamController> panels)
    {
        for (var i = 0; i < panels.Count; i++)
        {
            // Zip ends with the shorter of the two, so cards without a slot are left out.
            foreach (var (slot, card) in panels[i].Slots.Zip(new BaseCardContentLoader().GetInitializedTeamCards(BaseCardContentLoader.LoadCardTemplate(), Teams[i])))
            {
                card.SetDraggable(false);
                slot.AddCard(card);
            }
        }
    }

    /// <summary>For a moment after each press both players' keys rest.</summary>
    private void OnButtonPressed(int player, int button)
    {
        var side = sides[player];
        // A refused press does not prolong the pause. An accepted one does start it, even on a
        // button that has no case below.
        if (side.IsReady || isStarting || Now < lastPress + BUTTON_PRESS_TIMEOUT) return;
        lastPress = Now;
        switch (button)
        {
            case QmrOMatKeyboardController.Previous:
                Turn(side, -1);
                break;
            case QmrOMatKeyboardController.Next:
                Turn(side, 1);
                break;
            case QmrOMatKeyboardController.Ready:
                Context.SoundManager.PlaySfx("CardReady");
                // Runs when the panel has arrived in the middle; the first player to lock in finds
                // the other not ready, and nothing starts yet.
                side.LockIn(() =>
                {
                    if (Array.TrueForAll(sides, static each => each.IsReady)) OnStartBattle();
                });
                break;
        }
    }

    private void Turn(Side side, int by)
    {
        Context.SoundManager.PlaySfx("ButtonClick");
        side.Turn(by);
    }

    private void OnStartBattle()
    {
        // The button leads here, and so does each side's callback. If the second player locks in
        // before the first one's panel has arrived, both callbacks find both sides ready; only the
        // first call may go on.
        if (isStarting) return;
        isStarting = true;
        foreach (var device in Devices)
        {
            // The battle display listens to these same devices, so this window's handlers must go
            // before the session opens.
            device.ClearListeners();
            Light(device, choosing: false);
        }

        View.ShowLoading(0);

        var cards = User.Profile.Cards;
        (cards.CurrentTeam, cards.Teams[0]) = (0, []);
        // Teams[0] maps a position to a card id. Its count before each write is the next free
        // position, so the units get 0, 1, 2 and so on in the order of the team.
        foreach (var unit in Teams[sides[0].Selected])
        {
            cards.OwnedCards[unit.Id].Level = unit.Level;
            cards.Teams[0][cards.Teams[0].Count] = unit.Id;
        }

        var mission = User.Data.Missions[Random.Shared.GetItems(MissionTemplates, 1)[0]];
        var battle = PreBattleModel.CreateForQMRoMat(mission, QmrOMatDummyEnemy.Create(Teams[sides[1].Selected]));
        battle.Partners = QmrOMatRoot.Partners;
        BattleSession.Open(battle, View.ShowLoading, Close, scene: QmrOMatKXUiConfig.Scene.Game);
    }

    /// <summary>What one of the players sees and has chosen.</summary>
    private sealed class Side
    {
        private SceneObject keys = null!;
        private Label choose = null!;
        private Label ready = null!;

        public List<QmrOMatVersusTeamController> Panels { get; private set; } = null!;

        public int Selected { get; private set; }

        public bool IsReady { get; private set; }

        public void Show(List<QmrOMatVersusTeamController> panels, SceneObject keys, Label choose, Label ready)
        {
            (Panels, this.keys, this.choose, this.ready) = (panels, keys, choose, ready);
            ready.Object.ActiveSelf = false;
            for (var i = 0; i < panels.Count; i++) panels[i].Rect.LocalScale = ScaleOf(i == Selected ? LARGER_SCALE : SMALLER_SCALE);
        }

        public void Turn(int by)
        {
            Panels[Selected].Object.ScaleTo(ScaleOf(SMALLER_SCALE), TWEEN_SPEED);
            // Adding the count keeps the remainder from being negative. With three panels, going
            // back from 0 gives (0 - 1 + 3) % 3 = 2, and going on from 2 gives 6 % 3 = 0.
            Selected = (Selected + by + Panels.Count) % Panels.Count;
            Panels[Selected].Object.ScaleTo(ScaleOf(LARGER_SCALE), TWEEN_SPEED);
        }

        /// <summary>Only the chosen team stays; it moves to the middle.</summary>
        public void LockIn(Action then)
        {
            IsReady = true;
            keys.ActiveSelf = choose.Object.ActiveSelf = false;
            ready.Object.ActiveSelf = true;
            // The second panel marks the middle, so there must be at least two. Its place is read
            // before anything moves.
            var middle = Panels[1].Rect.LocalPosition;
            for (var i = 0; i < Panels.Count; i++)
            {
                if (i != Selected) Panels[i].Object.ScaleTo(ScaleOf(0), TWEEN_SPEED);
            }

            // Runs even if the chosen panel is already the middle one, because the callback hangs
            // on the end of this move.
            Panels[Selected].Object.MoveLocalTo(middle, TWEEN_SPEED).Then(then);
        }

        private static Vector3 ScaleOf(float size) => new(size, size, 1);
    }
}

/// <summary>One of the teams to choose from.</summary>
public sealed class QmrOMatVersusTeamController : Controller
{
    public List<SlotController> Slots { get; set; } = [];
}

public sealed class QmrOMatVersusView : Window
{
    public CButton BattleButton = null!;
    public Label BattleText = null!;
    public Image BattleLoadingImage = null!;
    public CButton BtnQuit = null!;
    public Image PlayerIcon = null!;
    public Image EnemyIcon = null!;

    /// <summary>Say which keys do what, until their player is ready.</summary>
    public SceneObject Player1QmrOMat = null!;
    public SceneObject Player2QmrOMat = null!;
    public Label Player1ChoosePartyText = null!;
    public Label Player2ChoosePartyText = null!;
    public Label Player1ReadyText = null!;
    public Label Player2ReadyText = null!;

    /// <param name="percent">Of the battle that begins.</param>
    public void ShowLoading(int percent)
    {
        // The session holds this method as a callback and may still report when the window is
        // gone.
        if (!this.Alive()) return;
        // OnStartBattle calls this with 0 at once, so neither button can be clicked during
        // loading.
        BattleButton.Enabled = BtnQuit.Enabled = false;
        BattleLoadingImage.Object.ActiveSelf = true;
        BattleLoadingImage.FillAmount = percent / 100f;
        // 24 still shows the first text, 25 to 74 the second, and 75 and above the third.
        BattleText.Text = Root.Instance.Text.GetText(percent switch { < 25 => "STR_ARCADE_COUNT_1", < 75 => "STR_ARCADE_COUNT_2", _ => "STR_ARCADE_COUNT_3" });
    }
}
