namespace Ostrel.Game.Ui.Cards;

/// <summary>How each rarity looks, and each other thing that is shown as a card. There is one table for the whole game.</summary>
public sealed class CardSettings : Engine.Scenes.Component
{
    public List<RaritySettings> RarityDef { get; set; } = [];

    public static CardSettings Shared => Root.Instance.UiManager.Resources.Get<CardSettings>()!;

    /// <summary>Null for a name that is not in the table.</summary>
    public RaritySettings? GetRaritySettings(string rarity) => RarityDef.Find(entry => entry.Name == rarity);

    /// <param name="Name">A rarity, or "coin", "gem", "xp", "gear", "chest".</param>
    /// <param name="Frame">The colour of the light and the things around such a card.</param>
    /// <param name="Background">A deeper one.</param>
    /// <param name="FrameSprite">The card's frame.</param>
    /// <param name="Ramp">The colours of the window behind the portrait.</param>
    /// <param name="Ribbon">The colours of the plate with its name.</param>
    public sealed record RaritySettings(string Name, Color Frame, Color Background, Sprite FrameSprite, string Ramp, string Ribbon = "steel");
}
