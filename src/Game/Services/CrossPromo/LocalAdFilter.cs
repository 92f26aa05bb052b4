namespace Ostrel.Game.Services.CrossPromo;

/// <summary>Knows which tales are for this player now.</summary>
public interface IAdFilter
{
    bool CanShowAd(AdData ad);

    /// <summary>Others come first.</summary>
    bool IsHeard(AdData ad);

    void Remember(AdData heard);
}

/// <summary>Remembers on this device what was heard to its end, and keeps back what would tell too much of the game's story.</summary>
/// <param name="toldAfter">The missions after which some tales may be told.</param>
/// <param name="hasWon">Whether the player has won a mission.</param>
/// <param name="saver">Keeps what was heard.</param>
public sealed class LocalAdFilter(IReadOnlyDictionary<string, string> toldAfter, Func<string, bool> hasWon, IDataSaver saver) : IAdFilter
{
    private const string HeardKey = "TalesHeard";

    private readonly HashSet<string> heard = [.. (saver.FindString(HeardKey) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)];

    public IReadOnlyCollection<string> Heard => heard;

    /// <summary>Those that may not be told yet.</summary>
    public IEnumerable<string> Hidden => toldAfter.Where(entry => !hasWon(entry.Value)).Select(static entry => entry.Key);

    public bool CanShowAd(AdData ad) => !toldAfter.TryGetValue(ad.Id, out var mission) || hasWon(mission);

    public bool IsHeard(AdData ad) => heard.Contains(ad.Id);

    public void Remember(AdData heard)
    {
        if (this.heard.Add(heard.Id)) saver.Save(HeardKey, string.Join(' ', this.heard));
    }
}
