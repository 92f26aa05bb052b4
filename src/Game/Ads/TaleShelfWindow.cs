using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Ui;
using Ostrel.Game.Sdk.CrossPromo;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;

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
        BtnAll.Clicked += () => _ = Param!.ShowMoreGames();
        BtnBack.Clicked += Close;
        Fill(upper, tales.Take(OnEachBoard));
        Fill(lower, tales.Skip(OnEachBoard).Take(OnEachBoard));

        void Fill(PooledList board, IEnumerable<AdData> on) => board.Show([.. on], (poster, ad) => poster.Get<TalePoster>()!.Show(Param!, ad));
    }
}

/// <summary>The poster of a tale.</summary>
public sealed class TalePoster : Component
{
    public CButton frame = null!;
    public Image poster = null!;
    public Label title = null!;

    public void Show(CrossPromoService tales, AdData ad)
    {
        title.Text = ad.Name;
        frame.RemoveAllListeners();
        frame.Clicked += () => _ = Tell(tales, ad);
        _ = LoadPicture(tales, ad);
    }

    private static async Task Tell(CrossPromoService tales, AdData poster)
    {
        if (tales.GetAllAds(AdUnit.Rewarded).FirstOrDefault(ad => ad.Id == poster.Id) is not { } ad || await tales.GetFile(ad) is not { } file || Tale.Read(file) is not { } tale) return;
        TaleWindow.Open(new TaleShow(tale, ad, "", () => _ = tales.ExecuteClick(ad), static _ => { }), addBG: false, toFrontLayer: true);
    }

    private async Task LoadPicture(CrossPromoService tales, AdData ad)
    {
        if (await tales.GetFile(ad) is not { } file || IsDestroyed) return;
        if (Stage.Painter.Sprites.FromDrawing($"Tales/{ad.Id}", await File.ReadAllTextAsync(file)) is not { } picture) return;
        (poster.Sprite, poster.Color) = (picture, Color.White);
    }
}
