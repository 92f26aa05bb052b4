namespace Ostrel.Game.Sdk.CrossPromo;

/// <summary>A tale in a queue: the files that show it, one after the other, and where it leads.</summary>
public sealed class AdData(string id, string name, IReadOnlyList<QueueAsset> contents)
{
    private int contentIndex;

    public string Id => id;

    public string Name => name;

    /// <summary>What is shown next time.</summary>
    public QueueAsset CurrentContent => contents[contentIndex];

    public string? WebUrl { get; init; }

    public IReadOnlyList<string> ImpressionUrls { get; init; } = [];

    public IReadOnlyList<string> ClickUrls { get; init; } = [];

    /// <summary>What its maker pays for being shown once, in dollars. Our own tales bring nothing.</summary>
    public double? Revenue { get; init; }

    public void RotateContent() => contentIndex = (contentIndex + 1) % contents.Count;
}
