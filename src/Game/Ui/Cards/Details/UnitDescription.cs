using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>The line about a card. Held, it can be read in large letters; until the player has done so, it glows.</summary>
public sealed class UnitDescription : UiComponent, IPointerPress
{
    private string id = "";

    public Label description = null!;

    /// <summary>The same words in <see cref="descriptionPanel"/>.</summary>
    public Label largeDescription = null!;

    /// <summary>Shown while the line is held.</summary>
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

    public void OnPress(PointerEvent pointer) => descriptionPanel.ActiveSelf = true;

    public void OnRelease(PointerEvent pointer)
    {
        descriptionPanel.ActiveSelf = infoGlow.ActiveSelf = false;
        var seen = Helper.GetSeenHeroesDesc();
        if (seen.Items.Contains(id)) return;
        seen.Items.Add(id);
        Helper.Save(NewUnitsHelper.SeenHeroDescriptionKey, seen);
    }
}
