using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.CrossPromo;

public sealed class CrossPromoConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "CrossPromo";

    /// <summary>Which protocol the queue server speaks: "CrossPromoWaterfallSource" or "JolkWaterfallSource". Empty: there are no tales.</summary>
    public string WaterfallsSource { get; set; } = nameof(CrossPromoWaterfallSource);

    /// <summary>Where the queues come from; a path alone lies on the game's server.</summary>
    public string QueueServerUrl { get; set; } = "/";

    public int MaximumConcurrentDownloads { get; set; } = 3;

    /// <summary>By <see cref="AdUnit"/>; one that is not named has the default values.</summary>
    public Dictionary<string, AdUnitConfiguration> Units { get; set; } = [];

    /// <summary>Tales that would give the story away, and the missions after which they may be told.</summary>
    public Dictionary<string, string> ToldAfter { get; set; } = [];

    public AdUnitConfiguration Of(AdUnit unit) => Units.GetValueOrDefault($"{unit}") ?? new();
}

public sealed class AdUnitConfiguration
{
    /// <summary>Whether the queue server is asked for it.</summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>Whose queue serves places that have none of their own.</summary>
    public string DefaultPlacementIdentifier { get; set; } = AdData.DefaultPlacement;

    /// <summary>How many tales of each queue lie ready.</summary>
    public int AdsDownloadedInAdvance { get; set; } = 2;
}
