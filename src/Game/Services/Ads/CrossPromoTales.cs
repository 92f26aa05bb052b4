using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Tells what the queues hold.</summary>
public sealed class CrossPromoTales(CrossPromoService tales) : ITaleSource
{
    public bool IsReady(AdUnit unit, string place) => tales.IsAdAvailable(unit, place);

    public void Show(AdUnit unit, string place, Action<ShowResult> onEnd)
    {
        if (tales.GetAd(unit, place) is not { } ad)
        {
            onEnd(ShowResult.Failed);
            return;
        }

        // Also one that cannot be read has had its turn, else it would come for ever.
        tales.Advance(ad);
        var file = tales.GetFile(ad);
        if (TaleTeller.Tell(ad, file.IsCompletedSuccessfully ? file.Result : null, place, () => Exceptions.Watch(tales.ExecuteClick(ad)), onEnd)) tales.ExecuteImpression(ad);
    }
}
