using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events.Ranking;

/// <summary>What each range of places wins, the best on top: layers of a cake, hats on a pile.</summary>
public sealed class PlacePrizes : UiComponent, IEventPart
{
    private const float LandTime = 0.07f;

    public Template Band { get; set; } = null!;

    /// <summary>One for each range; the last one serves all further ones.</summary>
    public List<Sprite> Pictures { get; set; } = [];

    /// <inheritdoc cref="Pictures"/>
    public List<float> Widths { get; set; } = [];

    /// <summary>Colours in place of pictures, taken in turns.</summary>
    public List<string> Ramps { get; set; } = [];

    /// <summary>Builds the pile from below.</summary>
    public void Show(EventModel model)
    {
        if (Object.Children.Count > 0) return;
        foreach (var (index, places) in (model.Data.LadderRewards ?? []).Index())
        {
            var band = Band.Make(Object).Get<PlaceBand>()!;
            band.Show(places, Prize.OfPlace(model.GetPrize(places)));
            if (Pictures.Count > 0) band.background.Sprite = Pictures[Math.Min(index, Pictures.Count - 1)];
            if (Ramps.Count > 0) band.background.Ramp = Ramps[index % Ramps.Count];
            band.Transform.LocalScale = Vector3.Zero;
            band.Object.SpringFrom(0, 0.24f).Delay(LandTime * (model.Data.LadderRewards!.Count - index));
            if (Widths.Count > 0) band.Rect.Size = band.Rect.Size with { X = Widths[Math.Min(index, Widths.Count - 1)] };
        }
    }
}

/// <summary>A range of places with its prizes.</summary>
public sealed class PlaceBand : UiComponent
{
    public Template Slot { get; set; } = null!;

    public Image background = null!;
    public Label positionText = null!;
    public SceneObject slots = null!;

    public void Show(LadderRewards places, List<Prize> prizes)
    {
        var range = places.From == places.Top ? $"{places.Top}" : $"{places.From}-{places.Top}";
        positionText.Text = Root.Instance.Text.GetText("STR_TOP", "places", range);
        foreach (var prize in prizes) Slot.Make(slots).Get<PrizePicture>()!.Show(prize);
    }
}
