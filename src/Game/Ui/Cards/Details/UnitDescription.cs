using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>The line about a card. Clicked, it can be read in large letters until the mouse leaves; before the player has done so, it glows.</summary>
public sealed class UnitDescription : UiComponent, IPointerPress, IPointerHover
{
    private string id = "";

    public Label description = null!;

    /// <summary>The same words in <see cref="descriptionPanel"/>.</summary>
    public Label largeDescription = null!;

    public SceneObject descriptionPanel = null!;

    public SceneObject infoGlow = null!;

    private static NewUnitsHelper Helper => new(Root.Instance.DataSaver, Root.User);

    public void Init(UnitDefinition def, string text)
    {
        id = def.PrototypeId;
        description.Text = largeDescription.Text = text;
        descriptionPanel.ActiveSelf = false;
        infoGlow.ActiveSelf = !def.IsSpell && !Helper.GetSeenHeroesDesc().Items.Contains(id);
    }

    public void OnPress(PointerEvent pointer)
    {
        descriptionPanel.ActiveSelf = true;
        infoGlow.ActiveSelf = false;
        var seen = Helper.GetSeenHeroesDesc();
        if (seen.Items.Contains(id)) return;
        seen.Items.Add(id);
        Helper.Save(NewUnitsHelper.SeenHeroDescriptionKey, seen);
    }

    public void OnExit(PointerEvent pointer) => descriptionPanel.ActiveSelf = false;
}
