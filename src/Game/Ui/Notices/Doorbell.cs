namespace Ostrel.Game.Ui.Notices;

/// <summary>
/// Asks the server every few seconds whether there is something that the player should know at once, and rings for one thing
/// after the other. Nobody is disturbed in a battle: his friends see meanwhile that he is not at home.
/// </summary>
public sealed class Doorbell : BehaviourBase
{
    private const double Pause = 4;

    /// <summary>After no answer.</summary>
    private const double LongPause = 30;

    private readonly Queue<Notice> waiting = [];
    private double nextLook;
    private NoticeSlip? ringing;

    private static bool IsHome => Root.Instance is { SocialLoginFinished: true, UiManager.IsLoadingScene: false } root && root.Stage.SceneName == KXUiConfig.Scene.Map;

    protected override void OnUpdate()
    {
        if (!IsHome) return;
        if (waiting.Count > 0 && !ringing.Alive()) Ring(waiting.Dequeue());
        if (Clock.RealTime < nextLook) return;
        nextLook = Clock.RealTime + LongPause;
        Root.Instance.Session.Ask<Answer>("/friends/bells", null, answer =>
        {
            nextLook = Clock.RealTime + Pause;
            answer.Notices.ForEach(waiting.Enqueue);
        });
    }

    /// <summary>Whoever calls waits for an answer, so that rings again.</summary>
    private void Ring(Notice notice)
    {
        ringing = NoticeSlip.Ring(notice);
        if (notice.Rings > 1) ringing?.Missed += () => waiting.Enqueue(notice with { Rings = notice.Rings - 1 });
    }

    private sealed record Answer(List<Notice> Notices);
}

/// <summary>Something that the player is told without having asked.</summary>
/// <param name="Kind">What it is about.</param>
/// <param name="Values">What its text is filled with, and where a click leads.</param>
/// <param name="Rings">How often, if nobody answers.</param>
public sealed record Notice(string Kind, Dictionary<string, string> Values, int Rings = 1);
