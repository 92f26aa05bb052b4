using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>A tale that tells itself in a frame among other things, page after page, and then the next one. Who presses it hears it from the beginning.</summary>
public sealed class EmbeddedSquare : Component
{
    private const float SecondsPerPage = 3;

    private CrossPromoService? tales;
    private AdData? ad;

    /// <summary>Unseen as long as there is nothing to tell.</summary>
    public SceneObject face = null!;
    public CButton frame = null!;
    public Image picture = null!;
    public Label line = null!;

    /// <summary>Off: the same tale over and over.</summary>
    public bool AutoDisplayNextCreation { get; set; } = true;

    protected override void OnStart()
    {
        face.ActiveSelf = false;
        tales = SdkCore.GetService<CrossPromoService>();
        if (tales is null) return;
        frame.Clicked += () => TaleTeller.TellForPleasure(tales, ad!.Id, () => Exceptions.Watch(tales.ExecuteClick(ad)));
        StartTask(TellOn(tales));
    }

    private IEnumerator<Wait> TellOn(CrossPromoService tales)
    {
        while (true)
        {
            yield return Wait.Until(() => (ad = tales.GetAd(AdUnit.EmbeddedSquare)) is not null);
            tales.Advance(ad!);
            var reading = tales.GetFile(ad!);
            yield return Wait.For(reading);
            if (reading.Result is not { } file || Tale.Read(file) is not { } tale)
            {
                yield return Wait.RealSeconds(SecondsPerPage);
                continue;
            }

            tales.ExecuteImpression(ad!);
            do
            {
                for (var i = 0; i < tale.Pages.Count; i++)
                {
                    picture.Sprite = Stage.Painter.Sprites.FromDrawing($"Tales/{ad!.Id}/{i + 1}", tale.Pages[i].Picture);
                    line.Text = tale.Pages[i].Line;
                    face.ActiveSelf = true;
                    yield return Wait.RealSeconds(SecondsPerPage);
                }
            }
            while (!AutoDisplayNextCreation);
        }
    }
}
