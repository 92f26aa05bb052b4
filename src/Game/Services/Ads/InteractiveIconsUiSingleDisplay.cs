using Ostrel.Engine.Graphics;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>A place for a small picture of a tale, always another than the icons beside it show. One press, and the tale is told; then the place shows the next one.</summary>
public sealed class InteractiveIconsUiSingleDisplay : Component
{
    private CrossPromoService? tales;
    private SceneTask? loading;
    private AdData? ad;
    private bool isLoaded;
    private bool forceHide;

    /// <summary>Unseen as long as there is none.</summary>
    public SceneObject face = null!;
    public CButton frame = null!;
    public Image poster = null!;

    /// <summary>Off: it stays empty until somebody calls <see cref="Show"/> or <see cref="NextAd"/>.</summary>
    public bool LoadAdAtStart { get; set; } = true;

    /// <summary>Of several that begin together the lowest takes the first tale.</summary>
    public int Priority { get; set; } = 1;

    /// <summary>The tale that is being told already.</summary>
    public string? Except { get; set; }

    public bool IsVisible => face.ActiveSelf;

    /// <summary>Ends <see cref="Hide"/>; the tale that was there is there again.</summary>
    public void Show()
    {
        forceHide = false;
        if (isLoaded) face.ActiveSelf = true;
        else if (loading is not { HasEnded: false }) NextAd();
    }

    public void Hide()
    {
        forceHide = true;
        face.ActiveSelf = false;
    }

    public void NextAd()
    {
        tales ??= SdkCore.GetService<CrossPromoService>();
        loading?.Stop();
        if (tales is not null) loading = StartTask(GetNextAd(tales));
    }

    /// <summary>Gives its tale back, for others to show.</summary>
    public void Unload()
    {
        loading?.Stop();
        if (ad is not null) tales!.GiveBackIcon(ad);
        ad = null;
        face.ActiveSelf = isLoaded = false;
    }

    protected override void OnStart()
    {
        frame.Clicked += OnClick;
        if (loading is not null) return;
        face.ActiveSelf = false;
        if (LoadAdAtStart) NextAd();
    }

    protected override void OnDestroyed()
    {
        if (ad is not null) tales!.GiveBackIcon(ad);
    }

    private void OnClick()
    {
        var pressed = ad!;
        TaleTeller.TellForPleasure(tales!, pressed.Id, () => Exceptions.Watch(tales!.ExecuteClick(pressed)));
        NextAd();
    }

    private IEnumerator<Wait> GetNextAd(CrossPromoService tales)
    {
        face.ActiveSelf = isLoaded = false;
        yield return Wait.Until(() => tales.IsAdAvailable(AdUnit.InteractiveIcon));
        for (var turn = 1; turn < Priority; turn++) yield return Wait.NextFrame;
        AdData? next = null;
        yield return Wait.Until(() => (next = tales.TakeIcon(Except)) is not null);

        // Only now, so that it is another one.
        if (ad is not null) tales.GiveBackIcon(ad);
        ad = next!;
        using var showing = TalePoster.ShowPicture(poster, ad, tales.GetFile(ad), () =>
        {
            isLoaded = true;
            face.ActiveSelf = !forceHide;
            tales.ExecuteImpression(ad);
        });
        while (showing.MoveNext()) yield return showing.Current;
    }
}
