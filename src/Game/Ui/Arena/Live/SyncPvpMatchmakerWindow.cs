/*
 * Waits on the real-time server for an opponent and hands the player over to the versus screen.
 * Show connects and starts the rocking board; OnConnected then listens for battle updates, and a
 * filled battle starts Greet, which opens the versus window and closes this one. Cancelling, a
 * cancelled battle and a lost connection all end in Leave instead. isWaiting decides who owns the
 * connection: while it is true, closing this window also disconnects, and Greet clears it so that
 * the battle can go on with the same connection.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Versus;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;
using static Ostrel.Logic.Protocol.RealTime.SyncPvpBattle;

namespace Ostrel.Game.Ui.Arena.Live;

/// <summary>The player sits on one end of a see-saw until somebody sits down on the other.</summary>
public sealed class SyncPvpMatchmakerWindow : GameWindow<SyncPvpMatchmakerWindow, SyncPvpMatchmakerWindow.SyncPvpMatchmakerParams>
{
    private const float Slope = 12;
    private const float Swing = 2;
    private const float LightTime = 0.8f;
    private const float LandingTime = 0.5f;

    /// <summary>How long both are seen together.</summary>
    private const float GreetingTime = 1.1f;

    /// <summary>
    /// True as long as this window has to end the connection itself. Leave and Greet both set it to
    /// false, the first after giving up, the second when the battle takes over.
    /// </summary>
    private bool isWaiting = true;
    private SceneTask? rocking;

    public SceneObject seesaw = null!;
    public AvatarFigure player = null!;
    public AvatarFigure friend = null!;
    public SceneObject nobody = null!;
    public SceneObject lights = null!;
    public Label lblStatus = null!;
    public CButton BtnCancel = null!;

    public Sprite LightOn { get; set; } = null!;

    public Sprite LightOff { get; set; } = null!;

    private int Order => Get<Canvas>()!.SortingOrder;

    private static PvpServerConnection Server => Root.Instance.Session.PvpServerConnection;

    protected override void Show()
    {
        // PlayTogether passes an empty address when the reply has none. Nothing has been started
        // by then, so the window only closes.
        if (Param.BattleUrl.Length == 0)
        {
            Close();
            return;
        }

        player.Show(Context.User.Customization, Order);
        BtnCancel.Clicked += OnCancel;
        SetStatus("STR_CONNECTING");
        rocking = StartTask(Rock());
        Server.Connect(Param.BattleUrl, OnConnected);
        Server.SetHandler(EventType.Disconnected, OnDisconnected);
    }

    protected override void OnDestroyed()
    {
        // Only whoever has found an opponent goes on talking.
        if (!Root.IsQuitting && isWaiting) Leave();
    }

    private void SetStatus(string text) => lblStatus.Text = Text(text);

    private void OnConnected(PvpServerEvent message)
    {
        AnalyticsManager.Track(AnalyticsEvent.sync_pvp_connect);
        if (Param.Friend.Length > 0) lblStatus.Text = Text("STR_WAITING_FOR_FRIEND", "name", Param.Friend);
        else SetStatus("STR_WAITING_FOR_OPPONENT");
        Server.ClearHandler(EventType.BattleUpdated);
        Server.SetHandler(EventType.BattleUpdated, OnBattleUpdated);
    }

    /// <summary>
    /// Stays registered during the greeting, so a battle that is cancelled in that time still ends
    /// here. States other than Cancelled and Filled change nothing.
    /// </summary>
    private void OnBattleUpdated(PvpServerEvent message)
    {
        var battle = From(message);
        if (battle.State == BattleState.Cancelled)
        {
            Leave();
            Close();
        }
        else if (battle.State == BattleState.Filled)
        {
            AnalyticsManager.Track(AnalyticsEvent.sync_pvp_opponent_found);
            BtnCancel.Object.ActiveSelf = false;
            // The player is the second one only if the key of Player2 is his own; the model needs
            // this to tell him from his opponent.
            StartTask(Greet(VersusScreenModel.CreateForSyncPvP(battle, isPlayer2: battle.Player2?.Key == Root.Instance.Session.UserKey)));
        }
    }

    /// <summary>The opponent lands on his end, and up goes the player.</summary>
    private IEnumerator<Wait> Greet(VersusScreenModel battle)
    {
        // The loop is stopped before its last turn is cancelled; otherwise its next step would
        // turn the board back while the opponent lands.
        rocking?.Stop();
        Stage.Tweens.Cancel(seesaw);
        SetLights(lights.Children.Count);
        var opponent = battle.Opponent!;
        lblStatus.Text = TextUtils.GetPlayerName(opponent);
        friend.LoadingWheel = nobody;
        AvatarLook.DressOpponent(opponent);
        friend.Show(opponent.Customization, Order);
        seesaw.TurnTo(-Slope, LandingTime).Ease(Eases.OutBack);
        Context.SoundManager.PlaySfx("ShelfDrop");
        yield return Wait.Seconds(GreetingTime);
        // Leave may have run during the pause, through a disconnection or a cancelled battle. Then
        // there is no battle left to open.
        if (!isWaiting) yield break;

        // From here on the messages are no longer for this window. With isWaiting false,
        // OnDestroyed leaves the connection open for the battle.
        Server.ClearHandler(EventType.BattleUpdated);
        Server.ClearHandler(EventType.Disconnected);
        isWaiting = false;
        var windows = Context.WindowManager;
        windows.CloseWindow(KXUiConfig.Window.LeaderboardWindow, immediately: true);

        // A friend may have called him from the screen before another battle.
        windows.CloseWindow(KXUiConfig.Window.VersusWindow, immediately: true);
        VersusWindowLauncher.Open(battle);
        // Keeps this window until the versus window has finished opening. The wait also ends if
        // that window is gone, because the pattern does not match null.
        yield return Wait.Until(() => windows.GetWindow(KXUiConfig.Window.VersusWindow) is not { View.CurrentState: Window.State.Opening });
        CloseNow();
    }

    /// <summary>
    /// The button is disabled so that a second click sends nothing, and the handlers go first so
    /// that a late update or disconnection cannot start a greeting or a message while the request
    /// runs. The window closes however the request ends.
    /// </summary>
    private void OnCancel()
    {
        BtnCancel.Enabled = false;
        BtnCancel.SetGrey(true);
        Server.ClearAllHandlers();
        Context.User.Actions.CancelSyncPvpMission().Covered(patient: true).Finally(_ =>
        {
            Leave();
            Close();
        });
    }

    private void OnDisconnected(PvpServerEvent message)
    {
        Leave();
        Close();
        var texts = Context.TextManager;
        if (Param.Friend.Length > 0) UiMessageBox.Say("STR_FRIEND_IS_GONE", "name", Param.Friend);
        else UiMessageBox.OpenMessage(texts.GetText("STR_CONNECTION_PROBLEM"), texts.GetText("STR_PVP_SYNC_DISCONNECTED"), closeImmediately: true);
    }

    /// <summary>
    /// Setting isWaiting to false keeps OnDestroyed from leaving a second time and stops a greeting
    /// that is still in its pause.
    /// </summary>
    private void Leave()
    {
        isWaiting = false;
        Server.ClearAllHandlers();
        Server.Disconnect();
    }

    /// <summary>The board rocks a little, and the lanterns light one after the other.</summary>
    private IEnumerator<Wait> Rock()
    {
        // Counts from 1 to the number of lanterns and begins again: with three it goes 1, 2, 3, 1.
        // There has to be at least one, since the count is a divisor.
        for (var lit = 1; ; lit = lit % lights.Children.Count + 1)
        {
            SetLights(lit);
            // An odd count turns the board to 12 - 2 = 10, an even one to 12, so it stays tilted
            // to the same side until Greet turns it to -12.
            seesaw.TurnTo(Slope - (lit % 2 * Swing), LightTime).Ease(Eases.InOutQuad);
            yield return Wait.Seconds(LightTime);
        }
    }

    private void SetLights(int lit)
    {
        for (var i = 0; i < lights.Children.Count; i++) lights.Children[i].Get<Image>()!.Sprite = i < lit ? LightOn : LightOff;
    }

    /// <param name="BattleUrl">Where the battle is.</param>
    /// <param name="Friend">Whom the player waits for; empty: for anybody.</param>
    public sealed record SyncPvpMatchmakerParams(string BattleUrl, string Friend = "");
}
