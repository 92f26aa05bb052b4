using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>One line of a <see cref="LongList"/>, whether it is seen or not.</summary>
public abstract class LongListLine
{
    /// <summary>Its row is a copy of that.</summary>
    public abstract Template Template { get; }

    /// <summary>Only a guess until it <see cref="IsMeasured"/>.</summary>
    public float Height { get; set; }

    /// <summary>If not, the row itself tells how high it is when it is first seen.</summary>
    public bool IsMeasured { get; set; }

    public abstract void Show(SceneObject row);
}

/// <summary>
/// A list of any length in the scroll area beside it: only the rows that are seen exist. Whatever happens above them, they
/// stay where they are; whoever looks at the end stays at the end, but no button slips away from under the pointer.
/// </summary>
public sealed class LongList : UiComponent
{
    /// <summary>Rows that turn out lower than guessed make room for others.</summary>
    private const int MostPasses = 8;

    private static readonly (int First, int Last) None = (-1, -1);

    private readonly Dictionary<LongListLine, SceneObject> rows = [];
    private readonly Dictionary<Template, Stack<SceneObject>> spare = [];
    private IReadOnlyList<LongListLine> lines = [];

    /// <summary>Where each line begins, and last where the list ends.</summary>
    private float[] tops = [0];

    /// <summary>The first and last line that have rows, while nothing else has changed.</summary>
    private (int First, int Last) filled = None;

    /// <summary>Where the list stands while it waits for the pointer to leave a button; then it scrolls to its end.</summary>
    private float? waitsAt;

    /// <summary>Between two lines.</summary>
    public float Spacing { get; set; }

    /// <summary>A few lines lie at the lower edge, not at the upper one.</summary>
    public bool FromBelow { get; set; }

    /// <summary>A row that comes back for other lines again and again.</summary>
    public event Action<SceneObject>? RowMade;

    public bool IsAtEnd => MostScrolled - Area.ScrolledDown < 1;

    private bool IsButtonAimedAt => Stage.Pointers.Target?.InParents<Button>()?.Object.IsWithin(Area.Object) == true;

    private ScrollComponent Area => field ??= Get<ScrollComponent>()!;

    private float MostScrolled => MathF.Max(0, tops[^1] - Area.Rect.Size.Y);

    /// <summary>Shows these lines from the top down, and at first the top. Those that were shown before keep their rows and their place.</summary>
    public void Show(IReadOnlyList<LongListLine> wanted)
    {
        var (wasAtEnd, kept) = ((IsAtEnd || waitsAt is not null) && (FromBelow || lines.Count > 0), new HashSet<LongListLine>(wanted));
        var held = FindHeld(kept);
        var place = held is null ? 0 : TopOf(held) - Area.ScrolledDown;
        lines = wanted;
        foreach (var line in rows.Keys.Where(line => !kept.Contains(line)).ToList()) Store(line);
        Refresh();
        Measure();
        filled = None;
        if (wasAtEnd && !IsButtonAimedAt) ScrollToEnd();
        else if (held is not null) Area.Shift(TopOf(held) - place - Area.ScrolledDown);
        else Area.ScrolledDown = 0;
        var waits = wasAtEnd && !IsAtEnd;
        Fill();
        waitsAt = waits ? Area.ScrolledDown : null;
    }

    /// <summary>What the lines show has changed.</summary>
    public void Refresh()
    {
        foreach (var (line, row) in rows) line.Show(row);
    }

    /// <summary>Null while the line is not seen.</summary>
    public SceneObject? RowOf(LongListLine line) => rows.GetValueOrDefault(line);

    /// <summary>Whether nothing of the line is cut off.</summary>
    public bool IsWhollySeen(LongListLine line) =>
        TopOf(line) - Area.ScrolledDown is var top && top > -1 && top + line.Height < Area.Rect.Size.Y + 1;

    /// <summary>The line lies so far below the upper edge, as far as the ends allow.</summary>
    public void ScrollTo(LongListLine line, float below = 0) => ScrollTo(TopOf(line) - below);

    /// <inheritdoc cref="ScrollTo(LongListLine, float)"/>
    public void ScrollTo(float top)
    {
        waitsAt = null;
        Area.Velocity = Vector2.Zero;
        Area.ScrolledDown = Math.Clamp(top, 0, MostScrolled);
        Fill();
    }

    public void ScrollToEnd() => ScrollTo(MostScrolled);

    protected override void OnLateUpdate()
    {
        // Whoever scrolls meanwhile wants to see something else.
        if (waitsAt != Area.ScrolledDown) waitsAt = null;
        else if (!IsButtonAimedAt) ScrollToEnd();
        Fill();
    }

    private float TopOf(LongListLine line)
    {
        for (var i = 0; i < lines.Count; i++)
        {
            if (lines[i] == line) return tops[i];
        }

        return 0;
    }

    /// <summary>The first line that is seen now and will be there afterwards.</summary>
    private LongListLine? FindHeld(HashSet<LongListLine> kept)
    {
        for (var i = FindLine(Area.ScrolledDown); i < lines.Count; i++)
        {
            if (kept.Contains(lines[i])) return lines[i];
        }

        return null;
    }

    private void Measure()
    {
        if (tops.Length != lines.Count + 1) tops = new float[lines.Count + 1];
        tops[0] = FromBelow ? MathF.Max(0, Area.Rect.Size.Y - lines.Sum(line => line.Height + Spacing)) : 0;
        for (var i = 0; i < lines.Count; i++) tops[i + 1] = tops[i] + lines[i].Height + Spacing;
        var content = Area.Content.Rect;
        content.Size = content.Size with { Y = tops[^1] };
    }

    /// <summary>Gives a row to every line that is seen, taken from those that are not.</summary>
    private void Fill()
    {
        for (var pass = 0; pass < MostPasses; pass++)
        {
            var (wasAtEnd, from, view) = (IsAtEnd, Math.Clamp(Area.ScrolledDown, 0, MostScrolled), Area.Rect.Size.Y);
            var first = Math.Max(0, FindLine(from) - 1);
            var last = Math.Min(lines.Count - 1, FindLine(from + view) + 1);
            if (filled == (first, last)) return;
            filled = (first, last);
            var seen = new HashSet<LongListLine>();
            for (var i = first; i <= last; i++) seen.Add(lines[i]);
            foreach (var line in rows.Keys.Where(line => !seen.Contains(line)).ToList()) Store(line);

            var (grown, isChanged) = (0f, false);
            for (var i = first; i <= last; i++)
            {
                var line = lines[i];
                if (rows.ContainsKey(line)) continue;
                var by = Take(line);
                isChanged |= by != 0;
                if (tops[i] < from) grown += by;
            }

            var before = Area.ScrolledDown;
            if (isChanged) Measure();
            Place(first, last);
            if (!isChanged) return;
            Area.Shift((wasAtEnd ? MostScrolled : before + grown) - Area.ScrolledDown);
        }
    }

    private void Place(int first, int last)
    {
        for (var i = first; i <= last; i++)
        {
            var row = rows[lines[i]];
            if (row.Rect.AnchoredPosition.Y != -tops[i]) row.Rect.AnchoredPosition = row.Rect.AnchoredPosition with { Y = -tops[i] };

            // What reaches out of its row lies over the row before.
            var above = i > first ? rows[lines[i - 1]].SiblingIndex : -1;
            if (row.SiblingIndex > above) continue;
            row.SiblingIndex = int.MaxValue;
            row.SiblingIndex = above + 1;
        }
    }

    /// <summary>The line at that height.</summary>
    private int FindLine(float height)
    {
        var found = Array.BinarySearch(tops, 0, lines.Count, height);
        return found >= 0 ? found : Math.Max(0, ~found - 1);
    }

    /// <summary>Shows a line and returns by how much it is higher than guessed.</summary>
    private float Take(LongListLine line)
    {
        if (!spare.TryGetValue(line.Template, out var waiting)) spare[line.Template] = waiting = [];
        var row = rows[line] = waiting.Count > 0 ? waiting.Pop() : Make(line.Template);
        row.ActiveSelf = true;
        line.Show(row);
        if (line.IsMeasured) return 0;
        LayoutGroup.Rebuild(row);
        var grown = row.Rect.Size.Y - line.Height;
        (line.Height, line.IsMeasured) = (row.Rect.Size.Y, true);
        return grown;
    }

    private SceneObject Make(Template template)
    {
        var row = template.Make(Area.Content);
        var place = row.Rect;
        (place.AnchorMin, place.AnchorMax, place.Pivot) = (place.AnchorMin with { Y = 1 }, place.AnchorMax with { Y = 1 }, place.Pivot with { Y = 1 });
        RowMade?.Invoke(row);
        return row;
    }

    private void Store(LongListLine line)
    {
        if (!rows.Remove(line, out var row)) return;
        row.ActiveSelf = false;
        spare[line.Template].Push(row);
    }
}
