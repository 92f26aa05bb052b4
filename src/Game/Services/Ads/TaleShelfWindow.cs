/*
 * Lays out the banner tales that Param lists on two boards, the first five above and the next
 * seven below, where each poster can start its tale. Param may be null: both boards are then empty
 * and lblNone shows. From Show until it is destroyed, the window holds a cover on the SDK's
 * banner.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>All tales that may be told already, to be heard again for nothing but the pleasure.</summary>
public sealed class TaleShelfWindow : GameWindow<TaleShelfWindow, CrossPromoService?>
{
    private const int OnUpperBoard = 5;
    private const int OnLowerBoard = 7;

    private IDisposable? covered;

    public PooledList upper = null!;
    public PooledList lower = null!;
    public SceneObject lblNone = null!;
    public CButton BtnAll = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var tales = Param?.GetAllAds(AdUnit.Banner) ?? [];
        lblNone.ActiveSelf = tales.Count == 0;
        BtnAll.Object.ActiveSelf = Param?.Shelf is not null;
        // Param! holds because the button is active only with a Shelf, and so with a Param.
        BtnAll.Clicked += () => Exceptions.Watch(Param!.ShowMoreGames());
        BtnBack.Clicked += Close;
        covered = SdkCore.GetService<QZSDK>()?.Banner.Cover();
        Fill(upper, tales.Take(OnUpperBoard));
        Fill(lower, tales.Skip(OnUpperBoard).Take(OnLowerBoard));

        void Fill(PooledList board, IEnumerable<AdData> on) => board.Show([.. on], (poster, ad) => poster.Get<TalePoster>()!.Show(Param!, ad));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        covered?.Dispose();
    }
}
