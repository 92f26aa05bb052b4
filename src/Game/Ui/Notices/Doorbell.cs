using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Ui.Arena.Live;

namespace Ostrel.Game.Ui.Notices;

/// <summary>
/// Asks the server every few seconds whether there is something that the player should know at once, and rings for one thing
/// after the other. Nobody is disturbed in a battle: his friends see meanwhile that he is not at home.
/// </summary>
public sealed class Doorbell : BehaviourBase
{
    private const double Pause = 4;

    /// <summary>What the clock decides need not be reckoned in every frame.</summary>
    private const double Tick = 1;

    /// <summary>After no answer.</summary>
    private const double LongPause = 30;

    /// <summary>A clan talks a lot: between two bells for the same.</summary>
    private const double Quiet = 300;

    /// <summary>Whoever gets something sees it first. It would be lost, or hang over the battle that a friend calls him to.</summary>
    private static readonly string[] Gifts =
    [
        KXUiConfig.Window.ChestRewardWindow, KXUiConfig.Window.ShopGemsThxWindow, KXUiConfig.Window.PromoRewardWindow,
        KXUiConfig.Window.LeagueTransitionWindow, KXUiConfig.Window.FinishLeagueRewardWindow,
    ];

    private readonly List<Notice> waiting = [];
    private readonly DueNotices due = new();
    private double nextTalk;
    private double nextLook;
    private double nextDue;
    private NoticeSlip? ringing;

    /// <summary>How many would like to become the player's friends, also while no slip says so.</summary>
    public int Knocking { get; set; }

    private static bool IsHome => Root.Instance is { SocialLoginFinished: true, UiManager.IsLoadingScene: false } root && root.Stage.SceneName == KXUiConfig.Scene.Map;

    /// <summary>A lesson may take no click but its own.</summary>
    private static bool HasTime => IsHome && Root.Instance is { UiManager: var ui, Stage: var stage }
        && stage.Pointers.Allows(ui.Env.SceneCanvas.TopPanel.Object) && !Array.Exists(Gifts, ui.WindowManager.IsOpen);

    protected override void OnUpdate()
    {
        if (Clock.RealTime >= nextDue && Root.Instance.Session.User is { } user)
        {
            nextDue = Clock.RealTime + Tick;
            foreach (var notice in due.Take(user, Clock.UnixMilliseconds)) Take(notice);
        }

        if (ringing.Alive()) ringing.Object.ActiveSelf = HasTime;
        if (!IsHome)
        {
            if (waiting.Count > 0 || ringing.Alive()) HangUp([]);
            return;
        }

        if (waiting.Count > 0 && !ringing.Alive() && HasTime)
        {
            var next = waiting[0];
            waiting.RemoveAt(0);
            Ring(next);
        }

        if (Clock.RealTime < nextLook) return;
        nextLook = Clock.RealTime + LongPause;
        Root.Instance.Session.Ask<WaitingNotices>("/friends/bells", null, answer =>
        {
            nextLook = Clock.RealTime + Pause;
            Knocking = answer.Knocking;
            HangUp(answer.Notices);
            answer.Notices.ForEach(Take);
        });
    }

    /// <summary>Nobody is called by a friend who has given up.</summary>
    /// <param name="open">Those who still call are among them.</param>
    private void HangUp(List<Notice> open)
    {
        waiting.RemoveAll(IsOver);
        if (ringing.Alive() && IsOver(ringing.Notice)) ringing.Object.Destroy();

        bool IsOver(Notice notice) => notice.Kind == Notice.Fight && !open.Exists(notice.IsLike);
    }

    /// <summary>What the player does not want to hear is gone, and nobody rings twice by pressing twice.</summary>
    private void Take(Notice notice)
    {
        if (!BellSwitches.MayRing(notice.Kind) || waiting.Exists(notice.IsLike)) return;
        if (notice.Kind == Notice.Fight && ringing.Alive() && notice.IsLike(ringing.Notice)) return;

        // Whoever has answered his first call reads how that goes, while his friend still waits.
        if (notice.Kind == Notice.Fight && Root.Instance.UiManager.WindowManager.IsOpen(nameof(FacebookSyncInfoWindow))) return;

        // Whoever sits by the fire hears and sees it anyway.
        if (notice.Kind is Notice.Clan or Notice.Card && Root.Instance.UiManager.MainFrame?.GetActiveButtonId() == ObjectNames.MainFrame.Clans) return;
        if (notice.Kind == Notice.Clan)
        {
            if (Clock.RealTime < nextTalk) return;
            nextTalk = Clock.RealTime + Quiet;
        }

        waiting.Add(notice);
    }

    private void Ring(Notice notice)
    {
        ringing = NoticeSlip.Ring(notice);
        if (ringing is not null) SdkCore.GetService<IFirebaseMessagingService>()?.Receive(notice.Kind, $"{ringing.lblTitle.Text} – {ringing.lblText.Text}");
    }
}
