using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>The place for one banner at the lower edge of the screen, above all windows. Whoever has put one up takes it away.</summary>
public sealed class BannerStand(Root root)
{
    private const string Template = "Prefabs/Ui/Components/Tales/Banner";

    private (object Owner, SceneObject Banner)? shown;

    public void Put(object owner, AdData ad, Task<string?> file, Action onSeen, Action onClick)
    {
        if (shown is { } before) Take(before.Owner);
        if (Root.Setup.Templates.Make(Template, root.UiManager.Env.SceneCanvas.TopPanel.Object) is not { } banner) return;
        var canvas = UiManager.InsertCanvas(banner);
        (canvas.SortingLayer, canvas.PointerPriority) = (DrawLayer.UI_fg, short.MaxValue);
        banner.Get<Banner>()!.Show(ad, file, onSeen, onClick);
        shown = (owner, banner);
    }

    public void Take(object owner)
    {
        if (shown is not { } now || now.Owner != owner) return;
        if (now.Banner.Alive()) now.Banner.Destroy();
        shown = null;
    }
}

/// <summary>A tale in a line: its picture and its title.</summary>
public sealed class Banner : Component
{
    public CButton frame = null!;
    public Image poster = null!;
    public Label title = null!;

    public void Show(AdData ad, Task<string?> file, Action onSeen, Action onClick)
    {
        title.Text = ad.Name;
        frame.Clicked += onClick;
        StartTask(TalePoster.ShowPicture(poster, ad, file, onSeen));
    }
}
