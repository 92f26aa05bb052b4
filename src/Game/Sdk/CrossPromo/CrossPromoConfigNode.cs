using Ostrel.Game.Sdk.Core.Configuration;

namespace Ostrel.Game.Sdk.CrossPromo;

public sealed class CrossPromoConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "CrossPromo";

    /// <summary>Where the queues come from; a path alone lies on the game's server. Empty: there are no tales.</summary>
    public string QueueServerUrl { get; set; } = "/";

    public int MaximumConcurrentDownloads { get; set; } = 3;

    /// <summary>How many tales of each unit lie ready.</summary>
    public int AdsDownloadedInAdvance { get; set; } = 2;

    /// <summary>Tales that would give the story away, and the missions after which they may be told.</summary>
    public Dictionary<string, string> ToldAfter { get; set; } = [];
}
