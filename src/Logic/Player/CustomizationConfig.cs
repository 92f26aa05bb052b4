namespace Ostrel.Logic.Player;

/// <summary>An avatar's look.</summary>
public sealed class CustomizationConfig
{
    public string BodyId { get; set; } = "";

    /// <summary>Category to option id.</summary>
    public Dictionary<string, string> SpriteOptions { get; set; } = [];

    /// <summary>How the photo was taken, as <see cref="PhotoChoice"/> writes it. Everybody's game draws the picture itself.</summary>
    public string? ProfilePhotoUrl { get; set; }

    /// <summary>The category's option id, or the empty text.</summary>
    public string GetCustomSpriteId(string category) => SpriteOptions.GetValueOrDefault(category, "");
}
