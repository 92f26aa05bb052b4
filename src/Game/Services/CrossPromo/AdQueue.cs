namespace Ostrel.Game.Services.CrossPromo;

/// <summary>
/// The tales for one place in turn. Only those whose file is here and that may be told are given out, and first those that
/// the player has not heard; who had to wait for a file comes next.
/// </summary>
public sealed class AdQueue(IReadOnlyList<AdData> ads, AdAssets assets, IAdFilter filter)
{
    private readonly List<AdData> waiting = [.. ads];

    public IReadOnlyList<AdData> Ads => waiting;

    /// <summary>The next tale; asking changes nothing.</summary>
    public AdData? Next => Find(static _ => true);

    public AdData? Find(Predicate<AdData> wanted) => waiting.Find(ad => !filter.IsHeard(ad) && IsReady(ad) && wanted(ad)) ?? waiting.Find(ad => IsReady(ad) && wanted(ad));

    /// <summary>Brings the files of the next tales here; one that cannot come does not hold up the others.</summary>
    public void Prefetch(int count)
    {
        foreach (var ad in waiting.Where(filter.CanShowAd).OrderBy(filter.IsHeard))
        {
            if (assets.Want(ad.NextContent.Url) && --count <= 0) return;
        }
    }

    /// <summary>A tale that is shown goes to the end.</summary>
    public void Advance(AdData shown)
    {
        if (!waiting.Remove(shown)) return;
        shown.RotateContent();
        waiting.Add(shown);
    }

    private bool IsReady(AdData ad) => assets.PathOf(ad.NextContent.Url) is not null && filter.CanShowAd(ad);
}
