namespace Ostrel.Game.Services.CrossPromo;

/// <summary>A server that has queues of tales, and the protocol that it speaks.</summary>
public interface IWaterfallsSource
{
    /// <summary>All tales of these units; null when no answer makes sense. One that is odd is left out.</summary>
    /// <param name="units">Those that the source does not know have no tales.</param>
    /// <param name="idfa">By what the player may be known.</param>
    /// <param name="cancel">Nobody waits any more.</param>
    Task<IReadOnlyList<AdData>?> Query(IReadOnlyCollection<AdUnit> units, string idfa, CancellationToken cancel);

    /// <summary>The shelf of all tales, if the source has one.</summary>
    Task<MoreGames?> QueryForMoreGames(string idfa, CancellationToken cancel) => Task.FromResult<MoreGames?>(null);
}

/// <param name="Page">Of all tales, in the browser.</param>
/// <param name="Tales">By id: where each leads, and who counts what is seen and pressed on the shelf.</param>
public sealed record MoreGames(string Page, IReadOnlyDictionary<string, AdData> Tales);
