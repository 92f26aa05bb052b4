/*
 * Splits the tales listed for the embedded square unit over two boards by their order: of eight,
 * six go to the upper and two to the lower, while a thirteenth would appear on neither. Each
 * poster is filled by TalePoster.Show, which also makes it tell its tale when pressed.
 */
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Sdk.CrossPromo;

namespace Ostrel.Game.Ads;

/// <summary>All tales that may be told already, to be heard again for nothing but the pleasure.</summary>
public sealed class TaleShelfWindow : GameWindow<TaleShelfWindow, CrossPromoService?>
{
    private const int OnEachBoard = 6;

    public PooledList upper = null!;
    public PooledList lower = null!;
    public SceneObject lblNone = null!;
    public CButton BtnAll = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var tales = Param?.GetAllAds(AdUnit.EmbeddedSquare) ?? [];
        lblNone.ActiveSelf = tales.Count == 0;
        BtnAll.Object.ActiveSelf = Param?.MoreGamesUrl is not null;
        // Param is not null whenever this button is seen, because the line above shows it only for
        // a service with a MoreGamesUrl.
        BtnAll.Clicked += () => _ = Param!.ShowMoreGames();
        BtnBack.Clicked += Close;
        Fill(upper, tales.Take(OnEachBoard));
        Fill(lower, tales.Skip(OnEachBoard).Take(OnEachBoard));

        void Fill(PooledList board, IEnumerable<AdData> on) => board.Show([.. on], (poster, ad) => poster.Get<TalePoster>()!.Show(Param!, ad));
    }
}
