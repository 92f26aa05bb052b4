using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>A tale on the shelf; who presses it hears the tale, for nothing but the pleasure.</summary>
public sealed class TalePoster : Component
{
    private Func<bool> isHeard = static () => true;

    public CButton frame = null!;
    public Image poster = null!;
    public Label title = null!;

    /// <summary>Burns as long as the player has not heard it.</summary>
    public SceneObject news = null!;

    public void Show(CrossPromoService tales, AdData ad)
    {
        title.Text = ad.Name;
        isHeard = () => tales.IsHeard(ad);
        frame.RemoveAllListeners();
        frame.Clicked += () => TaleTeller.TellForPleasure(tales, ad.Id, () => Exceptions.Watch(tales.ExecuteShelfClick(ad)));
        StartTask(ShowPicture(poster, ad, tales.GetFile(ad), () => tales.ExecuteShelfImpression(ad)));
    }

    protected override void OnUpdate() => news.ActiveSelf = !isHeard();

    /// <summary>Puts the tale's picture into a frame as soon as it is here.</summary>
    public static IEnumerator<Wait> ShowPicture(Image frame, AdData ad, Task<string?> coming, Action onSeen)
    {
        yield return Wait.For(coming);
        if (coming.Result is not { } file) yield break;
        var picture = new TextureRequest(frame.Stage.Painter.Sprites, $"Tales/{ad.Id}");
        yield return Wait.For(picture.LoadFromFile(file));
        if (!picture.IsSuccessful) yield break;
        (frame.Sprite, frame.Color) = (picture.LoadedTexture, Color.White);
        onSeen();
    }
}
