namespace Ostrel.Game.Services.CrossPromo;

/// <summary>A tale as a server offers it for one form: the files that show it, one after the other, and where it leads.</summary>
public sealed class AdData(AdUnit unit, string id, string name, IReadOnlyList<QueueAsset> contents)
{
    public const string DefaultPlacement = "default";

    private int current;
    private int next;

    public AdUnit Unit => unit;

    public string Id => id;

    public string Name => name;

    /// <summary>The place of the game that it is meant for, if it is not for all.</summary>
    public string Placement { get; init; } = DefaultPlacement;

    /// <summary>What is shown next time.</summary>
    public QueueAsset NextContent => contents[next];

    /// <summary>What is shown now, and of what is reported.</summary>
    public QueueAsset CurrentContent => contents[current];

    public string? WebUrl { get; init; }

    /// <summary>Without any nobody wants to know that it was seen.</summary>
    public IReadOnlyList<string> ImpressionUrls { get; init; } = [];

    public IReadOnlyList<string> ClickUrls { get; init; } = [];

    /// <summary>What its maker pays for being shown once, in dollars. Those of the queues bring nothing.</summary>
    public double? Revenue { get; init; }

    /// <summary>A click has led on, and is not reported again.</summary>
    public bool AlreadyClicked { get; set; }

    /// <summary>Its turn has come: with the next file, and nobody has clicked yet.</summary>
    public void RotateContent() => (current, next, AlreadyClicked) = (next, (next + 1) % contents.Count, false);

    /// <summary>The link with what tells the file that was shown.</summary>
    public string Complete(string link)
    {
        if (CurrentContent.AssetId is not { Length: > 0 } asset) return link;
        var joint = link.Contains('?', StringComparison.Ordinal) ? '&' : '?';
        return $"{link}{joint}af_ad_id={Uri.EscapeDataString(asset)}&af_ad={Uri.EscapeDataString(CurrentContent.OriginalName ?? "")}";
    }
}
