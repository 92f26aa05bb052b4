using Ostrel.Game.Ui.Rankings;

namespace Ostrel.Game.Ui.Arena.Leaderboard;

/// <summary>A league of the leaderboard.</summary>
public sealed record LeagueBand(string Title, IReadOnlyList<RankingEntry> Entries) : RankingBand(Title, Entries)
{
    /// <summary>From 0; below that are the player's friends.</summary>
    public int League { get; init; }

    public bool IsOpen { get; init; }
}

/// <summary>An awning with the emblem of its league. A click rolls it up and down.</summary>
public sealed class LeagueHeader : RankingRow
{
    public Image bg = null!;
    public Label leagueNumber = null!;

    /// <summary>The trophies of the league.</summary>
    public SceneObject interval = null!;

    /// <summary>Points up while the league is closed.</summary>
    public Transform arrow = null!;

    /// <summary>Taken in turns.</summary>
    public List<Color> Colors { get; set; } = [];

    public override void Show(RankingBand band)
    {
        base.Show(band);
        var league = (LeagueBand)band;
        bg.Color = Colors[Math.Abs(league.League) % Colors.Count];
        leagueNumber.Text = league.League < 0 ? "" : TextUtils.GetLeagueTitle(league.League);
        interval.ActiveSelf = league.Detail.Length > 0;
        arrow.LocalRotation = league.IsOpen ? 0 : 180;
    }
}

/// <summary>A spectator. The better the place, the softer the seat; from the fourth on it is the bench.</summary>
public sealed class LeaderboardItem : RankingRow
{
    /// <summary>The seat; none on the bench.</summary>
    public Image positionImage = null!;

    public Image rowImage = null!;

    /// <summary>Seats of the first places.</summary>
    public List<Sprite> PositonsSprites { get; set; } = [];

    /// <summary>Taken in turns.</summary>
    public List<Color> BgColors { get; set; } = [];

    public Color PlayerColor { get; set; }

    public override void Show(RankingEntry entry)
    {
        base.Show(entry);
        var place = entry.Position - 1;
        positionImage.Sprite = PositonsSprites.ElementAtOrDefault(place);
        positionImage.Object.ActiveSelf = positionImage.Sprite is not null;
        rowImage.Color = entry.IsOwn ? PlayerColor : BgColors[Math.Max(0, place) % BgColors.Count];
    }
}
