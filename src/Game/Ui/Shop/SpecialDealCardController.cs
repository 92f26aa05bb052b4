using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Cards.Details;

namespace Ostrel.Game.Ui.Shop;

/// <summary>The face of a card among other wares: frame and portrait, and how many there are.</summary>
public sealed class SpecialDealCardController : UiComponent
{
    private string shown = "";

    public Image BackgroundImg = null!;
    public Image UnitPortraitImg = null!;
    public Image FrameImg = null!;
    public Label cardLevel = null!;

    /// <summary>Tells about the card; only where nothing else is to be pressed.</summary>
    public CButton BtnDetail = null!;

    public string UnitId { get; private set; } = "";

    /// <summary>As the player's own card of it looks, or a new one.</summary>
    public void Show(string unitId, string text)
    {
        var stars = Root.User.Cards.GetValueOrDefault(unitId)?.Stars ?? 1;
        (UnitId, cardLevel.Text) = (unitId, text);
        if ($"{unitId}_{stars}" is var portrait && portrait == shown) return;
        shown = portrait;
        if (CardSettings.Shared.GetRaritySettings(Root.User.Data.Units[unitId].Rarity) is { } look) (FrameImg.Sprite, BackgroundImg.Ramp) = (look.FrameSprite, look.Ramp);
        Root.Instance.StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(
            unitId,
            stars,
            sprite =>
            {
                if (UnitPortraitImg.Alive() && shown == portrait) UnitPortraitImg.Sprite = sprite;
            },
            UnitPortraitImg,
            squared: true));
    }

    protected override void OnCreated() => BtnDetail.Clicked += () => CardInfoController.Open(UnitId);
}
