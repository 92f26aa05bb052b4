namespace Ostrel.Game.Sdk.CrossPromo;

/// <summary>
/// The tales of one unit in turn. Only those whose file is here and that may be told are given out; who had to wait for a
/// file comes next.
/// </summary>
public sealed class AdQueue(IReadOnlyList<AdData> ads, AdAssets assets, Func<AdData, bool> canBeTold)
{
    private readonly List<AdData> waiting = [.. ads];

    public IReadOnlyList<AdData> Ads => waiting;

    /// <summary>The next tale; asking changes nothing.</summary>
    public AdData? Next => waiting.Find(ad => assets.PathOf(ad.CurrentContent.Url) is not null && canBeTold(ad));

    /// <summary>Brings the files of the next tales here; one that cannot come does not hold up the others.</summary>
    public void Prefetch(int count)
    {
        foreach (var ad in waiting.Where(canBeTold))
        {
            if (assets.Want(ad.CurrentContent.Url) && --count <= 0) return;
        }
    }

    /// <summary>After it was shown a tale goes to the end.</summary>
    public void Advance(AdData shown)
    {
        if (!waiting.Remove(shown)) return;
        shown.RotateContent();
        waiting.Add(shown);
    }
}
