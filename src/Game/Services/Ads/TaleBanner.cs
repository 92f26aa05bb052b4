using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Shows the next tale's picture on something that leads to the tales.</summary>
public sealed class TaleBanner : Component
{
    public Image poster = null!;

    protected override void OnStart()
    {
        if (SdkCore.GetService<CrossPromoService>() is not { } tales || tales.GetAd(AdUnit.Banner) is not { } ad) return;
        tales.Advance(ad);
        StartTask(TalePoster.ShowPicture(poster, ad, tales.GetFile(ad), () => tales.ExecuteImpression(ad)));
    }
}
