using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>The market stall on which one ware lies alone, and what the keeper says about it.</summary>
public sealed class ShopStall : UiComponent
{
    private const float JumpTime = 0.16f;

    public Label lblTitle = null!;
    public Image back = null!;
    public Image imgIcon = null!;
    public SpecialDealCardController card = null!;
    public SceneObject speech = null!;
    public Label lblDescription = null!;

    /// <summary>A short shower of stars.</summary>
    public SceneObject starsParticles = null!;

    /// <param name="item">The ware.</param>
    /// <param name="text">What the keeper says; nothing is no bubble.</param>
    public void Show(ShopItemData item, string text)
    {
        var isCard = item.Type == ShopItemData.ItemType.HERO;
        lblTitle.Text = item.Bonus.Length > 0 ? item.Bonus : item.Name;
        lblDescription.Text = text;
        speech.ActiveSelf = text.Length > 0;
        card.Object.ActiveSelf = isCard;
        imgIcon.Object.ActiveSelf = !isCard;
        if (isCard) card.Show(item.SpriteIcon, $"x{item.Reward.Units[item.ID]}");
        else imgIcon.Sprite = PictureOf(item);
    }

    /// <summary>It is sold.</summary>
    public void Jump()
    {
        Root.Instance.Sound.PlaySfx("MagpiePleased");
        (starsParticles.ActiveSelf, var ware) = (false, card.Object.ActiveSelf ? card.Object : imgIcon.Object);
        starsParticles.ActiveSelf = true;
        ware.Transform.LocalScale = Vector3.One;
        ware.Tween(0, 1, JumpTime * 2, way => ware.Transform.LocalScale = new Vector3(1 + 0.18f * MathF.Sin(way * MathF.PI), 1 + 0.18f * MathF.Sin(way * MathF.PI), 1));
    }

    private static Sprite? PictureOf(ShopItemData item) => item.Chest is null
        ? Root.Instance.Res.Load<Sprite>($"Sprites/Shop/{item.SpriteIcon}")
        : UiHelper.GetChestPicture(item.SpriteIcon);
}
