using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>A place for a small picture of a tale, always another than the icons beside it show. One press, and the tale is told; then the place shows the next one.</summary>
public sealed class InteractiveIcon : Component
{
    private CrossPromoService? tales;
    private AdData? ad;

    /// <summary>Unseen as long as there is none.</summary>
    public SceneObject face = null!;
    public CButton frame = null!;
    public Image poster = null!;

    /// <summary>The tale that is being told already.</summary>
    public string? Except { get; set; }

    protected override void OnStart()
    {
        face.ActiveSelf = false;
        tales = SdkCore.GetService<CrossPromoService>();
        if (tales is null) return;
        frame.Clicked += OnClick;
        StartTask(GetNextAd(tales));
    }

    protected override void OnDestroyed()
    {
        if (ad is not null) tales!.GiveBackIcon(ad);
    }

    private void OnClick()
    {
        var pressed = ad!;
        TaleTeller.TellForPleasure(tales!, pressed.Id, () => Exceptions.Watch(tales!.ExecuteClick(pressed)));
        StartTask(GetNextAd(tales!));
    }

    private IEnumerator<Wait> GetNextAd(CrossPromoService tales)
    {
        face.ActiveSelf = false;
        AdData? next = null;
        yield return Wait.Until(() => (next = tales.TakeIcon(Except)) is not null);

        // Only now, so that it is another one.
        if (ad is not null) tales.GiveBackIcon(ad);
        ad = next!;
        yield return Wait.For(StartTask(TalePoster.ShowPicture(poster, ad, tales.GetFile(ad), () =>
        {
            face.ActiveSelf = true;
            tales.ExecuteImpression(ad);
        })));
    }
}
