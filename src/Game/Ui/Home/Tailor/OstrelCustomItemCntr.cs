/*
 * Shows one piece of gear or one body in the list, with picture, name and price. Init fills in
 * what stays the same and passes clicks on; Refresh sets owned and selected, which the caller
 * works out, and has to be called after Init and after each change.
 */
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Home.Tailor;

/// <summary>Something to wear, or somebody to be, with its price.</summary>
public sealed class OstrelCustomItemCntr : UiComponent
{
    public CButton BtnSelect = null!;
    public Image imgIcon = null!;
    public SceneObject imgSelected = null!;
    public SceneObject imgTick = null!;
    public SceneObject pnlOwned = null!;
    public SceneObject pnlPrice = null!;
    public Image imgPriceIcon = null!;
    public Label lblPrice = null!;

    /// <summary>Only people have one.</summary>
    public Label? lblName;

    public OstrelGearDefinition GearDef { get; private set; } = null!;

    /// <summary>
    /// Call it once for each item, as every call adds another click handler.
    /// </summary>
    public void Init(OstrelGearDefinition gear, IUser user, Action<OstrelCustomItemCntr> onClick)
    {
        GearDef = gear;
        BtnSelect.Object.Name = "Btn_" + gear.ID;
        BtnSelect.Clicked += () => onClick(this);
        // A body is drawn with the user's saved options, not with what is being tried on.
        if (gear.Type == OstrelGearDefinition.Body) CustomOstrelIcon.ShowFace(imgIcon, new CustomizationConfig { BodyId = gear.ID, SpriteOptions = user.Customization.SpriteOptions }, isPlayer: true);
        else Wardrobe.Shared.ShowPicture(imgIcon, gear);
        lblName?.Text = gear.ID is Globals.OstrelMale or Globals.OstrelFemale ? TextUtils.OwnName : TextUtils.GetOstrelName(gear.ID);
        // An HC above zero decides both icon and number: HC 5 with SC 200 shows the gem and 5.
        // Otherwise the coin stands beside SC.
        imgPriceIcon.Sprite = Stage.Painter.Sprites.Load(gear.HC > 0 ? "Sprites/Ui/i-gem" : "Sprites/Ui/i-coin");
        lblPrice.Text = $"{(gear.HC > 0 ? gear.HC : gear.SC)}";
    }

    public void Refresh(bool owned, bool selected)
    {
        (pnlOwned.ActiveSelf, pnlPrice.ActiveSelf) = (owned, !owned);
        imgSelected.ActiveSelf = imgTick.ActiveSelf = selected;
    }
}
