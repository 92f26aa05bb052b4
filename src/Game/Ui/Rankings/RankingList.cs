using System.Numerics;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui;

namespace Ostrel.Game.Ui.Rankings;

/// <summary>One player or clan of a ranking.</summary>
/// <param name="Key">By which the server knows it.</param>
/// <param name="Position">1 is the best; 0: not ranked.</param>
public sealed record RankingEntry(string Key, int Position, string Name, int Score)
{
    /// <summary>The face of a player.</summary>
    public Logic.Player.CustomizationConfig? Look { get; init; }

    /// <summary>The path of a picture, such as the flag of a clan.</summary>
    public string? Picture { get; init; }

    /// <summary>Whatever else a row has room for.</summary>
    public string Detail { get; init; } = "";

    public bool Vip { get; init; }

    /// <summary>The player himself, or his clan.</summary>
    public bool IsOwn { get; init; }
}

/// <summary>Entries under one header, such as a league or the places that win the same prize.</summary>
/// <param name="Title">Empty: they stand without a header.</param>
public record RankingBand(string Title, IReadOnlyList<RankingEntry> Entries)
{
    /// <inheritdoc cref="RankingEntry.Detail"/>
    public string Detail { get; init; } = "";

    /// <inheritdoc cref="RankingEntry.Picture"/>
    public string? Picture { get; init; }

    /// <summary>Between the header and the first row.</summary>
    public float Gap { get; init; }
}

/// <summary>
/// A ranking of any length in a scroll area: only the rows that are seen exist. It opens at the player's own row, which is
/// also pinned where the template has an <see cref="own"/> one. Rows and headers are templates with a <see cref="RankingRow"/>.
/// </summary>
public sealed class RankingList : UiComponent
{
    private readonly List<Line> lines = [];
    private readonly Dictionary<int, RankingRow> shown = [];
    private readonly Dictionary<Template, Stack<RankingRow>> spare = [];

    public Template Row { get; set; } = null!;

    public Template? Header { get; set; }

    public float RowHeight { get; set; } = 92;

    public float HeaderHeight { get; set; } = 88;

    public ScrollArea scrollArea = null!;

    public RankingRow? own;

    /// <summary>The player wants to know more about somebody.</summary>
    public event Action<RankingEntry>? RowClicked;

    public event Action<RankingBand>? HeaderClicked;

    /// <summary>Rows without headers.</summary>
    public void Show(IReadOnlyList<RankingEntry> entries, RankingEntry? ownEntry = null) => Show([new RankingBand("", entries)], ownEntry);

    /// <param name="bands">From the top down.</param>
    /// <param name="ownEntry">The player's own one, when he is not among them.</param>
    public void Show(IReadOnlyList<RankingBand> bands, RankingEntry? ownEntry = null)
    {
        foreach (var index in shown.Keys.ToList()) Store(index);
        lines.Clear();
        var top = 0f;
        foreach (var band in bands)
        {
            if (band.Title.Length > 0 && Header is not null) Add(new Line(Header, HeaderHeight + (band.Entries.Count > 0 ? band.Gap : 0), band, null));
            foreach (var entry in band.Entries) Add(new Line(Row, RowHeight, band, entry));
        }

        var content = scrollArea.Content.Rect;
        content.Size = content.Size with { Y = top };
        ownEntry ??= lines.Find(static line => line.Entry is { IsOwn: true })?.Entry;
        if (own is not null)
        {
            own.Object.ActiveSelf = ownEntry is not null;
            if (ownEntry is not null) own.Show(ownEntry);
        }

        ScrollToOwn();

        void Add(Line line)
        {
            lines.Add(line with { Top = top });
            top += line.Height;
        }
    }

    /// <summary>The player's own row lies in the middle, as far as the ends allow; without one the list begins at its top.</summary>
    public void ScrollToOwn()
    {
        var line = lines.Find(static line => line.Entry is { IsOwn: true });
        ScrollTo(line is null ? 0 : line.Top + (line.Height - scrollArea.Rect.Size.Y) / 2);
    }

    /// <summary>The header lies at the top, as far as the end allows.</summary>
    public void ScrollTo(RankingBand band) => ScrollTo(lines.Find(line => line.Band == band && line.Entry is null)?.Top ?? 0);

    private void ScrollTo(float wanted)
    {
        var (view, length) = (scrollArea.Rect.Size.Y, scrollArea.Content.Rect.Size.Y);
        scrollArea.Velocity = Vector2.Zero;
        scrollArea.VerticalPosition = length > view ? 1 - Math.Clamp(wanted / (length - view), 0, 1) : 1;
        Fill();
    }

    protected override void OnLateUpdate() => Fill();

    /// <summary>Gives a row to every line that is seen, taken from those that are not.</summary>
    private void Fill()
    {
        var view = scrollArea.Rect.Size.Y;
        var from = (1 - scrollArea.VerticalPosition) * MathF.Max(0, scrollArea.Content.Rect.Size.Y - view);
        var first = Math.Max(0, FindLine(from) - 1);
        var last = Math.Min(lines.Count - 1, FindLine(from + view) + 1);
        foreach (var index in shown.Keys.Where(index => index < first || index > last).ToList()) Store(index);
        for (var index = first; index <= last; index++)
        {
            if (shown.ContainsKey(index)) continue;
            shown[index] = Take(lines[index]);

            // What reaches out of its row lies over the row before.
            var place = shown[index].Object;
            place.SiblingIndex = int.MaxValue;
            place.SiblingIndex = index > first ? shown[index - 1].Object.SiblingIndex + 1 : 0;
        }
    }

    /// <summary>The line at that height.</summary>
    private int FindLine(float height)
    {
        var (low, high) = (0, lines.Count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (lines[middle].Top + lines[middle].Height <= height) low = middle + 1;
            else high = middle;
        }

        return low;
    }

    private RankingRow Take(Line line)
    {
        if (!spare.TryGetValue(line.Template, out var rows)) spare[line.Template] = rows = [];
        var row = rows.Count > 0 ? rows.Pop() : Make(line.Template);
        row.Object.ActiveSelf = true;
        row.Rect.AnchoredPosition = row.Rect.AnchoredPosition with { Y = -line.Top };
        if (line.Entry is { } entry) row.Show(entry);
        else row.Show(line.Band);
        return row;
    }

    private RankingRow Make(Template template)
    {
        var row = template.Make(scrollArea.Content).Get<RankingRow>()!;
        var place = row.Rect;
        (place.AnchorMin, place.AnchorMax, place.Pivot) = (place.AnchorMin with { Y = 1 }, place.AnchorMax with { Y = 1 }, place.Pivot with { Y = 1 });
        row.Clicked += () =>
        {
            if (row.Entry is { } entry) RowClicked?.Invoke(entry);
            else if (row.Band is { } band) HeaderClicked?.Invoke(band);
        };
        return row;
    }

    private void Store(int index)
    {
        if (!shown.Remove(index, out var row)) return;
        row.Object.ActiveSelf = false;
        spare[lines[index].Template].Push(row);
    }

    private sealed record Line(Template Template, float Height, RankingBand Band, RankingEntry? Entry)
    {
        public float Top { get; init; }
    }
}
