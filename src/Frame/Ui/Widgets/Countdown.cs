namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// A label that counts down to a time: <c>Countdown.On(label).Run(time, Refresh)</c>. When the time has come the server is
/// asked for news, once for all who wait for that time, and then <c>Refresh</c> reads them.
/// </summary>
public sealed class Countdown : UiComponent
{
    private const long None = -1;

    private long end = None;
    private Action? onDue;
    private string text = "{0}";
    private TimeUtils.TimeMode mode;

    public long SecondsLeft => end == None ? 0 : Math.Max(0, (end - Clock.UnixMilliseconds + 999) / 1000);

    public static Countdown On(Label label) => label.Object.GetOrAdd<Countdown>();

    /// <param name="time">In Unix milliseconds of this device.</param>
    /// <param name="then">Reads the news; without it nobody is asked, and the label stays at zero.</param>
    /// <param name="format">Where the time stands in the text.</param>
    /// <param name="timeMode">How it is written.</param>
    public void Run(long time, Action? then = null, string format = "{0}", TimeUtils.TimeMode timeMode = TimeUtils.TimeMode.CLASSIC)
    {
        Stop();
        (end, onDue, text, mode) = (time, then, format, timeMode);
        if (then is not null) Root.Instance.UiManager.DueTimes.Await(time, OnDue);
        Write();
    }

    /// <summary>The label belongs to its owner again.</summary>
    public void Stop()
    {
        if (end == None) return;
        if (onDue is not null) Root.Instance.UiManager.DueTimes.Forget(end, OnDue);
        (end, onDue) = (None, null);
    }

    protected override void OnCreated() => Root.Instance.UiManager.OnTimerTick += Write;

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        Stop();
        Root.Instance.UiManager.OnTimerTick -= Write;
    }

    private void Write()
    {
        // A tick may still reach one whose object has just been taken away.
        if (end != None && Get<Label>() is { } label) label.Text = string.Format(System.Globalization.CultureInfo.InvariantCulture, text, TimeUtils.FormatTime(SecondsLeft, mode));
    }

    private void OnDue()
    {
        var then = onDue;
        (end, onDue) = (None, null);
        then?.Invoke();
    }
}
