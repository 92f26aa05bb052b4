/*
 * Gathers log lines from its construction on and draws them as a filtered, scrolling list. The
 * handler of Logging.Written only puts records into a concurrent queue, so it may run on another
 * thread than the drawing. Filter, which OnDraw calls in each frame, moves them from there into
 * the plain list and trims it. Dispose has to end the subscription, since the event would
 * otherwise keep the page alive and feeding its queue.
 */
using System.Collections.Concurrent;
using Ostrel.Engine.Ui;

namespace Ostrel.Tools.Debugging;

/// <summary>All that the game has written since its start, also while nobody looked.</summary>
public sealed class DebugConsoleSubWindow : ConsoleSubWindow
{
    private const int MostLines = 1000;
    private const float LineHeight = 28;

    private readonly ConcurrentQueue<LogRecord> written = new();
    private readonly List<LogRecord> logs = [];
    private string filterMask = "";
    private bool follow;
    private float scroll;
    private int forgotten;

    public DebugConsoleSubWindow() : base("Log") => Logging.Written += Log;

    public override void Dispose()
    {
        Logging.Written -= Log;
        base.Dispose();
    }

    /// <summary>The lines that the filter lets through, with the numbers that they have among all.</summary>
    public IReadOnlyList<(LogRecord Record, string Line)> Filter(string mask)
    {
        Collect();
        // The number counts forgotten lines too: after 3 of them the first one left is number 4.
        // The mask is sought in the numbered first line, so a number can be found as well, but not
        // the text of a stack trace.
        return [.. logs.Select((record, i) => (record, Line: $"{forgotten + i + 1}: {record.Text}")).Where(entry => mask.Length == 0 || entry.Line.Contains(mask, StringComparison.OrdinalIgnoreCase))];
    }

    public override void OnDraw(QuickUi gui, Box place)
    {
        filterMask = gui.Field(Cell(place, 0), "filter", filterMask, 25);
        var page = place.Size.Y - 2 * LineHeight;
        if (gui.Button(Cell(place, 1), "CLEAR")) Clear();
        if (gui.Button(Cell(place, 2), "UP")) scroll -= page;
        if (gui.Button(Cell(place, 3), "DOWN")) scroll += page;
        if (gui.Button(Cell(place, 4), follow ? "FOLLOW ON" : "FOLLOW OFF")) follow = !follow;

        var room = Box.Between(place.Min + new Vector2(0, 46), place.Max);
        var width = room.Size.X * 0.8f;
        var shown = Filter(filterMask);
        var heights = shown.Select(entry => entry.Record.Full ? MathF.Max(LineHeight, gui.MeasureHeight(entry.Line + entry.Record.StackTrace, width, 18)) : LineHeight).ToList();
        if (follow) scroll = float.MaxValue;
        var at = gui.BeginList(room, heights.Sum(), ref scroll);
        // The height is added in the loop's step, so that rows skipped by continue still take up
        // their room.
        for (var i = 0; i < shown.Count; at.Y += heights[i++])
        {
            // What is out of sight is not even laid out.
            if (at.Y > room.Max.Y || at.Y + heights[i] < room.Min.Y) continue;
            var (record, line) = shown[i];
            gui.Label(new Box(at, new Vector2(width, heights[i])), record.Full ? line + record.StackTrace : line, 18, wrap: record.Full);
            if (gui.Button(new Box(at + new Vector2(width + 10, 2), new Vector2(60, LineHeight - 4)), record.Full ? "-" : "+")) record.Full = !record.Full;
        }

        gui.EndList();
    }

    private void Log(string kind, string module, string text)
    {
        // "a\nb" becomes "a" and "\nb": the line break stays with the rest, so the two can simply
        // be joined when the record is shown in full.
        var end = text.IndexOf('\n') is >= 0 and var found ? found : text.Length;
        written.Enqueue(new LogRecord($"{kind} [{module}] {text[..end]}", text[end..]));
    }

    private void Collect()
    {
        while (written.TryDequeue(out var record)) logs.Add(record);
        if (logs.Count <= MostLines) return;
        // Of 1003 lines the oldest 3 go. They are counted before the removal, because that changes
        // logs.Count.
        forgotten += logs.Count - MostLines;
        logs.RemoveRange(0, logs.Count - MostLines);
    }

    /// <summary>
    /// Numbers begin at 1 again. Records still in the queue are not dropped; the next Collect
    /// brings them in.
    /// </summary>
    private void Clear()
    {
        logs.Clear();
        forgotten = 0;
    }

    public sealed record LogRecord(string Text, string StackTrace)
    {
        /// <summary>Shown with all that belongs to it.</summary>
        public bool Full { get; set; }
    }
}
