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

    public EmbeddedSquareAdUnitConfiguration EmbeddedSquareConfiguration { get; set; } = new();

    public AdUnitConfiguration BannerConfiguration { get; set; } = new();

    public AdUnitConfiguration InterstitialConfiguration { get; set; } = new();

    public AdUnitConfiguration RewardedConfiguration { get; set; } = new();

    public AdUnitConfiguration MoreGamesConfiguration { get; set; } = new() { IsWanted = false };

    public AdUnitConfiguration InteractiveIconsConfiguration { get; set; } = new();

    /// <summary>Tales that would give the story away, and the missions after which they may be told.</summary>
    public Dictionary<string, string> ToldAfter { get; set; } = [];

    public AdUnitConfiguration Of(AdUnit unit) => unit switch
    {
        AdUnit.EmbeddedSquare => EmbeddedSquareConfiguration,
        AdUnit.Banner => BannerConfiguration,
        AdUnit.Interstitial => InterstitialConfiguration,
        AdUnit.Rewarded => RewardedConfiguration,
        AdUnit.MoreGames => MoreGamesConfiguration,
        AdUnit.InteractiveIcon => InteractiveIconsConfiguration,
        _ => throw new ArgumentOutOfRangeException(nameof(unit)),
    };
}

public class AdUnitConfiguration
{
    /// <summary>Whether the queue server is asked for it.</summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>Whose queue serves places that have none of their own.</summary>
    public string DefaultPlacementIdentifier { get; set; } = AdData.DefaultPlacement;

    /// <summary>How many tales of each queue lie ready.</summary>
    public int AdsDownloadedInAdvance { get; set; } = 1;
}

public sealed class EmbeddedSquareAdUnitConfiguration : AdUnitConfiguration
{
    public EmbeddedSquareAdUnitConfiguration() => AdsDownloadedInAdvance = 2;

    public EmbeddedSquareBehaviourOnClick BehaviourOnClick { get; set; } = EmbeddedSquareBehaviourOnClick.ShowNextVideo;

    /// <summary>Seconds between the press and the next tale.</summary>
    public float NextVideoDelay { get; set; } = 0.5f;
}

/// <summary>What becomes of the theatre when somebody has pressed it.</summary>
public enum EmbeddedSquareBehaviourOnClick
{
    DoNothing = 0,
    ShowNextVideo = 1,
    Hide = 2,
}
