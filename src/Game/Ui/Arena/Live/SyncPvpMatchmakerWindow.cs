using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Battle;
using Ostrel.Game.Visuals.Avatars;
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

    private bool isWaiting = true;

    public SceneObject seesaw = null!;
    public AvatarFigure player = null!;
    public SceneObject lights = null!;
    public Label lblStatus = null!;
    public CButton BtnCancel = null!;

    public Sprite LightOn { get; set; } = null!;

    public Sprite LightOff { get; set; } = null!;

    private static PvpServerConnection Server => Root.Instance.Session.PvpServerConnection;

    protected override void Show()
    {
        if (Param.BattleUrl.Length == 0)
        {
            Close();
            return;
        }

        var order = Get<Canvas>()!.SortingOrder;
        var look = Context.User.Customization;
        player.Show(new() { BodyId = look.BodyId, SpriteOptions = CustomOstrelIcon.WithoutStaff(look.SpriteOptions) }, isPlayer: true, order);
        BtnCancel.Enabled = false;
        BtnCancel.Clicked += OnCancel;
        SetStatus("STR_CONNECTING");
        StartTask(Rock());
        Server.Connect(Param.BattleUrl, OnConnected);
        Server.SetHandler(EventType.Disconnected, OnDisconnected);
    }

    protected override void OnDestroyed()
    {
        // Only whoever has found an opponent goes on talking.
        if (!Root.IsQuitting && isWaiting) Leave();
    }

    private void SetStatus(string text) => lblStatus.Text = Context.TextManager.GetText(text);

    private void OnConnected(PvpServerEvent message)
    {
        SetStatus("STR_WAITING_FOR_OPPONENT");
        BtnCancel.Enabled = true;
        Server.ClearHandler(EventType.BattleUpdated);
        Server.SetHandler(EventType.BattleUpdated, OnBattleUpdated);
    }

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
            Server.ClearHandler(EventType.BattleUpdated);
            Server.ClearHandler(EventType.Disconnected);
            isWaiting = false;
            Context.WindowManager.CloseWindow(Name, immediately: true);
            Context.WindowManager.CloseWindow(KXUiConfig.Window.LeaderboardWindow, immediately: true);
            var isPlayer2 = battle.Player2?.Key == Root.Instance.Session.UserKey;
            Context.WindowManager.OpenWindow(KXUiConfig.Window.VersusWindow, VersusScreenModel.CreateForSyncPvP(battle, isPlayer2));
        }
    }

    private void OnCancel()
    {
        BtnCancel.Enabled = false;
        Server.ClearAllHandlers();
        Context.User.Actions.CancelSyncPvpMission().Covered(unseen: true).Finally(_ =>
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
        UiMessageBox.OpenMessage(texts.GetText("STR_CONNECTION_PROBLEM"), texts.GetText("STR_PVP_SYNC_DISCONNECTED"), closeImmediately: true);
    }

    private void Leave()
    {
        isWaiting = false;
        Server.ClearAllHandlers();
        Server.Disconnect();
    }

    /// <summary>The board rocks a little, and the lanterns light one after the other.</summary>
    private IEnumerator<Wait> Rock()
    {
        var lanterns = lights.Children.Select(static light => light.Get<Image>()!).ToList();
        for (var lit = 1; ; lit = lit % lanterns.Count + 1)
        {
            for (var i = 0; i < lanterns.Count; i++) lanterns[i].Sprite = i < lit ? LightOn : LightOff;
            seesaw.TurnTo(Slope - (lit % 2 * Swing), LightTime).Ease(Eases.InOutQuad);
            yield return Wait.Seconds(LightTime);
        }
    }

    public sealed record SyncPvpMatchmakerParams(string BattleUrl);
}
