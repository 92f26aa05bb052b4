namespace Ostrel.Engine.Graphics.Text;

/// <summary>Everything that decides how an upright text looks, but for its place and opacity.</summary>
internal readonly record struct TextLook(int Version, float ScaleX, float ScaleY, TextStyle Style, Color Color);

/// <summary>Where a text that stands still lies on the sheet of finished texts.</summary>
internal sealed class TextPicture
{
    public TextLook Look { get; set; }

    /// <summary>The sheet's round in which it was drawn; an earlier one is gone.</summary>
    public int Round { get; set; }

    /// <summary>From the first letter's place to the lower left corner, in pixels.</summary>
    public Vector2 Offset { get; set; }

    public Vector2 Size { get; set; }

    public Vector2 Place { get; set; }

    /// <summary>What it may fill at its place.</summary>
    public Vector2 Room { get; set; }

    public int RoomRound { get; set; }
}
