/*
 * Pages of the console for frame rate, languages, object pools, the server and the room in labels.
 * While the console is shown, ConsoleWindow calls DrawOver on each page in every frame, but OnDraw
 * only on the open one, so work that has to go on behind another page belongs in DrawOver. A
 * button is drawn and reports its press in the same call, so whatever must last from frame to
 * frame is kept in fields.
 */
using System.Globalization;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Net;
using Ostrel.Tools.Texts;

namespace Ostrel.Tools.Debugging;

/// <summary>Counts the frames of each second, tells the mean of a minute and who draws them, and lets the parts of each be written down.</summary>
public sealed class FpsSubWindow() : ConsoleSubWindow("FPS")
{
    /// <summary>
    /// An interval lasts at least a second and the last 60 are kept, so the mean covers about a
    /// minute of counting.
    /// </summary>
    private readonly FrameMeasure frames = new(measureInterval: 1, remembered: 60);
    private EngineProfiler? profiler;

    public override Vector2 Size => new(620, 150);

    public override void OnDraw(QuickUi gui, Box place)
    {
        // Nothing else calls Count, so frames are counted only while this page is open.
        frames.Count(gui.Clock.UnscaledTime);
        gui.Label(Line(0), string.Create(CultureInfo.InvariantCulture, $"{frames.Fps:0} FPS, mean {frames.AvgFps:0}"), 26);
        gui.Label(Line(1), $"{TechSpecCollector.GraphicsDeviceName}, OpenGL {TechSpecCollector.GraphicsDeviceType}{(TechSpecCollector.NpotSupport ? "" : ", only even textures")}", 16);
        if (!gui.Button(Line(2), profiler is { Enabled: true } ? "Stop writing" : "Write the parts of each frame")) return;
        // The profiler is made on the first press and kept, as it hooks itself into the stage when
        // created. Later presses only switch it, and each time it is enabled it writes its file
        // anew.
        if (profiler is null) profiler = gui.Object.Add<EngineProfiler>();
        else profiler.Enabled = !profiler.Enabled;

        Box Line(int number) => new(place.Min + new Vector2(0, number * 34), new Vector2(place.Size.X, 32));
    }
}

/// <summary>Turns the game to another language.</summary>
public sealed class LocalizationSubWindow() : ConsoleSubWindow("Languages")
{
    private float scroll;

    public override void OnDraw(QuickUi gui, Box place)
    {
        var languages = Root.Instance.Text.Localizations;
        // The height given here must match the steps below: 50 for each language, made of a 40
        // high button and 5 above and below it.
        var at = gui.BeginList(place, languages.Count * 50, ref scroll);
        foreach (var language in languages)
        {
            // Texts are refreshed only if Load reports success; otherwise the labels stay as they
            // are.
            if (gui.Button(new Box(at + new Vector2(0, 5), new Vector2(260, 40)), $"{language}") && Root.Instance.Text.Load($"{language}")) Root.Instance.Localizator.RefreshTexts($"{language}");
            at.Y += 50;
        }

        gui.EndList();
    }
}

/// <summary>What waits in the pools to be used again.</summary>
public sealed class ObjectPoolSubWindow() : ConsoleSubWindow("Pools")
{
    private const float RowHeight = 28;

    private float scroll;

    public override Vector2 Size => new(620, float.MaxValue);

    public override void OnDraw(QuickUi gui, Box place)
    {
        var pools = Root.Instance.Res.ObjectPool.Data.PoolRecs;
        // One row more than there are pools, for the header, which scrolls along with the rest.
        var at = gui.BeginList(place, (pools.Count + 1) * RowHeight, ref scroll);
        Row("Template", "Free", "Total", "Max");
        foreach (var pool in pools) Row(pool.Name, Number(pool.Free), Number(pool.Total), Number(pool.Max));
        gui.EndList();

        static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

        void Row(params ReadOnlySpan<string> cells)
        {
            // The name has 280 to itself; the numbers follow in columns 90 wide at 290, 380 and
            // 470, so a row ends at 560 and fits the page's width of 620. Each call moves the
            // shared position down by one row.
            for (var i = 0; i < cells.Length; i++) gui.Label(new Box(at + new Vector2(i == 0 ? 0 : 200 + i * 90, 0), new Vector2(i == 0 ? 280 : 90, RowHeight)), cells[i], 18);
            at.Y += RowHeight;
        }
    }
}

/// <summary>Asks the server every few seconds whether it is there, and tells how fast newer content comes from it.</summary>
public sealed class ServerSubWindow() : ConsoleSubWindow("Server")
{
    private const float Interval = 5;

    private readonly Heartbeat heartbeat = new(static () => Root.Instance.Session.Connection.Answers());
    private readonly DataWatcher watcher = new(watchInterval: 1);
    private string news = "";

    public override Vector2 Size => new(560, 90);

    public override void DrawOver(QuickUi gui)
    {
        // Done here and not in OnDraw, so that the speed is also measured while another page is
        // open. Without bundles the total is 0, and so is the speed.
        watcher.UpdateData(Root.Setup.Bundles?.BytesDownloaded ?? 0, gui.Clock.UnscaledTime);
        // The label vanishes as soon as an interval brings nothing. 51200 bytes a second are shown
        // as 50 kB/s.
        if (watcher.DownloadSpeed > 0) gui.Label(new Box(new Vector2(gui.Stage.ScreenSize.X - 160, 5), new Vector2(150, 40)), string.Create(CultureInfo.InvariantCulture, $"{watcher.DownloadSpeed / 1024:0} kB/s"));
    }

    public override void OnDraw(QuickUi gui, Box place)
    {
        if (gui.Button(Cell(place, 0), heartbeat.Running ? "Stop" : "Ask")) Ask(gui);
        gui.Label(new Box(place.Min + new Vector2(150, 6), new Vector2(390, 34)), heartbeat.Running ? "It answers." : news);
    }

    /// <summary>
    /// Starts or stops the heartbeat. The old message is cleared first, so that after a stop by
    /// hand the page does not repeat an earlier failure; the callback sets a new one, which OnDraw
    /// shows once the heartbeat no longer runs.
    /// </summary>
    private void Ask(QuickUi gui)
    {
        news = "";
        if (heartbeat.Running) heartbeat.Stop();
        else heartbeat.Run(() => news = string.Create(CultureInfo.InvariantCulture, $"It has not answered at {DateTime.Now:T}."), gui, Interval);
    }
}

/// <summary>Shows on the screen itself how many letters each label has room for.</summary>
public sealed class TextSubWindow() : ConsoleSubWindow("Texts")
{
    private string file = "text-room.json";

    /// <summary>
    /// Wide enough for six cells: the last begins at 5 * 136 = 680 and ends at 810.
    /// </summary>
    public override Vector2 Size => new(860, 100);

    public override void OnDraw(QuickUi gui, Box place)
    {
        if (gui.Button(Cell(place, 0), "One word")) TextSizeChecker.CheckAllTexts(gui.Stage, fill: true);
        if (gui.Button(Cell(place, 1), "Sentences")) TextSizeChecker.CheckAllTexts(gui.Stage, fill: false);
        if (gui.Button(Cell(place, 2), "As before")) TextSizeChecker.RevertTexts(gui.Stage);
        if (gui.Button(Cell(place, 3), "Names")) TextSizeChecker.ShowTextFieldNames(gui.Stage);
        file = gui.Field(Cell(place, 4), "file", file, 60);
        if (gui.Button(Cell(place, 5), "Save")) TextSizeChecker.ExportMaxCharactersForVisibleLabels(gui.Stage, file);
    }

    public override void DrawOver(QuickUi gui)
    {
        foreach (var checker in gui.Stage.FindAll<TextSizeChecker>())
        {
            // Labels without a place on the screen, and those that still show their original text,
            // get no number.
            if (gui.Stage.Pointers.PlaceOf(checker.Object) is not { } middle || checker.TextField.Text == checker.OriginalText) continue;
            var text = checker.MaxCharactersCount.ToString(CultureInfo.InvariantCulture);
            if (checker.ShowTextFieldName) text = $"{checker.Object.Name} {text}";
            // The pointer's place counts up from the bottom and the gui down from the top: on a
            // screen 900 high, 300 becomes 600. The width grows by 9 a letter, so "12" gets 26.
            var place = new Box(new Vector2(middle.X, gui.Stage.ScreenSize.Y - middle.Y), new Vector2(8 + text.Length * 9, 20));
            gui.Fill(place, Engine.Graphics.Color.Ink);
            gui.Label(place, text, 15, centred: true);
        }
    }
}
