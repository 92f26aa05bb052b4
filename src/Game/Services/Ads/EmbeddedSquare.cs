using Ostrel.Engine.Graphics;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>A tale that tells itself in a frame among other things, page after page, and then the next one. Who presses it hears it from the beginning.</summary>
public sealed class EmbeddedSquare : Component
{
    private const float SecondsPerPage = 3;

    private CrossPromoService? tales;
    private SceneTask? telling;
    private AdData? ad;

    /// <summary>Unseen as long as there is nothing to tell.</summary>
    public SceneObject face = null!;
    public CButton frame = null!;
    public Image picture = null!;
    public Label line = null!;

    /// <summary>Off: it keeps to one tale.</summary>
    public bool AutoDisplayNextCreation { get; set; } = true;

    /// <summary>That one over and over; off: once, and then the frame goes.</summary>
    public bool LoopCreationInManualMode { get; set; } = true;

    /// <summary>Off: whoever has put up the frame says when the tale was seen.</summary>
    public bool AutoExecuteImpression { get; set; } = true;

    public void Impress()
    {
        if (!AutoExecuteImpression && ad is not null) tales!.ExecuteImpression(ad);
    }

    public void Next()
    {
        telling?.Stop();
        telling = StartTask(TellOn(tales!));
    }

    /// <summary>Until somebody wants the next tale.</summary>
    public void Hide()
    {
        telling?.Stop();
        face.ActiveSelf = false;
    }

    protected override void OnStart()
    {
        face.ActiveSelf = false;
        tales = SdkCore.GetService<CrossPromoService>();
        if (tales is null) return;
        frame.Clicked += OnClick;
        Next();
    }

    private void OnClick()
    {
        var pressed = ad!;
        TaleTeller.TellForPleasure(tales!, pressed.Id, () => Exceptions.Watch(tales!.ExecuteClick(pressed)));
        var node = tales!.ConfigNode.EmbeddedSquareConfiguration;
        if (node.BehaviourOnClick == EmbeddedSquareBehaviourOnClick.Hide) Hide();
        else if (node.BehaviourOnClick == EmbeddedSquareBehaviourOnClick.ShowNextVideo) After(node.NextVideoDelay, Next);
    }

    private IEnumerator<Wait> TellOn(CrossPromoService tales)
    {
        do
        {
            if (tales.GetAd(AdUnit.EmbeddedSquare) is null)
            {
                face.ActiveSelf = false;
                yield return Wait.Until(() => tales.IsAdAvailable(AdUnit.EmbeddedSquare));
            }

            ad = tales.GetAd(AdUnit.EmbeddedSquare)!;
            tales.Advance(ad);
            var reading = tales.GetFile(ad);
            yield return Wait.For(reading);
            if (reading.Result is not { } file || Tale.Read(file) is not { } tale)
            {
                yield return Wait.RealSeconds(SecondsPerPage);
                continue;
            }

            if (AutoExecuteImpression) tales.ExecuteImpression(ad);
            do
            {
                for (var i = 0; i < tale.Pages.Count; i++)
                {
                    picture.Sprite = Stage.Painter.Sprites.FromDrawing($"Tales/{ad.Id}/{i + 1}", tale.Pages[i].Picture);
                    line.Text = tale.Pages[i].Line;
                    face.ActiveSelf = true;
                    yield return Wait.RealSeconds(SecondsPerPage);
                }
            }
            while (!AutoDisplayNextCreation && LoopCreationInManualMode);
        }
        while (AutoDisplayNextCreation);
        face.ActiveSelf = false;
    }
}
