using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Clans;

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

    public static RankingEntry Of(GetLeaderboardResponse.Record player) =>
        new(player.Key!, player.Position, string.IsNullOrEmpty(player.Nick) ? player.Id! : player.Nick, player.Trophies) { Look = player.Customization, Vip = player.Vip, Picture = player.ClanIcon is { } flag ? ClansUtils.GetFlagPath(flag) : null };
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
    private const string Gap = "Prefabs/Ui/Components/Rankings/RankingGap";
    private const float GapHeight = 44;

    private readonly List<Line> lines = [];
    private LongList list = null!;

    public Template Row { get; set; } = null!;

    public Template? Header { get; set; }

    public float RowHeight { get; set; } = 92;

    public float HeaderHeight { get; set; } = 88;

    public ScrollComponent scrollArea = null!;

    public RankingRow? own;

    /// <summary>The player wants to know more about somebody.</summary>
    public event Action<RankingEntry>? RowClicked;

    public event Action<RankingBand>? HeaderClicked;

    /// <summary>The player need not look for his own row.</summary>
    public bool IsOwnSeen => OwnLine is { } line && list.IsWhollySeen(line);

    private Line? OwnLine => lines.Find(static line => line.Entry is { IsOwn: true });

    /// <summary>Rows without headers.</summary>
    public void Show(IReadOnlyList<RankingEntry> entries, RankingEntry? ownEntry = null) => Show([new RankingBand("", entries)], ownEntry);

    /// <param name="bands">From the top down.</param>
    /// <param name="ownEntry">The player's own one, when he is not among them.</param>
    public void Show(IReadOnlyList<RankingBand> bands, RankingEntry? ownEntry = null)
    {
        lines.Clear();
        foreach (var band in bands)
        {
            if (band.Title.Length > 0 && Header is not null) lines.Add(new Line(Header, HeaderHeight + (band.Entries.Count > 0 ? band.Gap : 0), band, null));
            for (var i = 0; i < band.Entries.Count; i++)
            {
                // Between the best and the player's own place stand others.
                if (i > 0 && band.Entries[i].Position > i + 1 && band.Entries[i - 1].Position <= i) lines.Add(new Line(Root.Instance.Res.LoadTemplate(Gap)!, GapHeight, band, null));
                lines.Add(new Line(Row, RowHeight, band, band.Entries[i]));
            }
        }

        ownEntry ??= OwnLine?.Entry;
        if (own is not null)
        {
            own.Object.ActiveSelf = ownEntry is not null;
            if (ownEntry is not null) own.Show(ownEntry);
        }

        list.Show([.. lines]);
        ScrollToOwn();
    }

    /// <summary>The player's own row lies in the middle, as far as the ends allow; without one the list begins at its top.</summary>
    public void ScrollToOwn()
    {
        if (OwnLine is { } line) list.ScrollTo(line, (scrollArea.Rect.Size.Y - line.Height) / 2);
        else list.ScrollTo(0);
    }

    /// <summary>The header lies at the top, as far as the end allows.</summary>
    public void ScrollTo(RankingBand band)
    {
        if (lines.Find(line => line.Band == band && line.Entry is null) is { } line) list.ScrollTo(line);
        else list.ScrollTo(0);
    }

    protected override void OnCreated()
    {
        list = scrollArea.Object.Add<LongList>();
        list.RowMade += made =>
        {
            var row = made.Get<RankingRow>()!;
            row.Clicked += () =>
            {
                if (row.Entry is { } entry) RowClicked?.Invoke(entry);
                else if (row.Band is { } band) HeaderClicked?.Invoke(band);
            };
        };
    }

    private sealed class Line : LongListLine
    {
        public Line(Template template, float height, RankingBand band, RankingEntry? entry) =>
            (Template, Height, IsMeasured, Band, Entry) = (template, height, true, band, entry);

        public override Template Template { get; }

        public RankingBand Band { get; }

        public RankingEntry? Entry { get; }

        public override void Show(SceneObject row)
        {
            if (Entry is not null) row.Get<RankingRow>()!.Show(Entry);
            else row.Get<RankingRow>()!.Show(Band);
        }
    }
}
