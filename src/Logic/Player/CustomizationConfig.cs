namespace Ostrel.Logic.Player;

/// <summary>An avatar's look.</summary>
public sealed class CustomizationConfig
{
    public string BodyId { get; set; } = "";

    /// <summary>Category to option id.</summary>
    public Dictionary<string, string> SpriteOptions { get; set; } = [];

    public string? ProfilePhotoUrl { get; set; }

    /// <summary>The loaded picture, kept by the screen that downloaded it.</summary>
    public object? ProfilePhoto { get; set; }

    /// <summary>The category's option id, or the empty text.</summary>
    public string GetCustomSpriteId(string category) => SpriteOptions.GetValueOrDefault(category, "");
}
