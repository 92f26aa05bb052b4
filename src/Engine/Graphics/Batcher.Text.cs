using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Engine.Graphics.Text;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// Letters cost many times what a picture costs. So a text that looks the same as in the frame before is drawn once onto a
/// sheet, and from then on shown as a picture.
/// </summary>
public sealed partial class Batcher
{
    private readonly Pass texts = new();
    private readonly Shelves textRoom = new(SheetSize, SheetSize);
    private int textRound = 1;
    private bool textSheetIsFull;

    /// <summary>Whether all pictures and letters that were asked for are there, so that what is drawn now can be kept.</summary>
    internal bool IsSettled { get; set; }

    internal void DrawText(TextLayout text, TextPicture picture, Matrix3x2 toPixels, TextStyle style, Color color, FontLibrary fonts)
    {
        if (color.A * Alpha <= 0 || text.Letters.IsEmpty) return;
        if (toPixels is not { M12: 0, M21: 0, M11: > 0, M22: > 0 })
        {
            DrawLetters(text.Letters, toPixels, style, color, fonts);
            return;
        }

        // Upright text stands on whole pixels: its left edge and its first baseline.
        var first = Vector2.Transform(text.Letters[0].Place, toPixels);
        var anchor = new Vector2(MathF.Round(first.X), MathF.Round(first.Y));
        toPixels.Translation += anchor - first;

        var look = new TextLook(text.Version, toPixels.M11, toPixels.M22, style, color with { A = 1 });
        if (picture.Look != look)
        {
            (picture.Look, picture.Round) = (look, 0);
        }
        else if (picture.Round == textRound || (IsSettled && fonts.AreReady(text.Letters) && Keep(text, picture, anchor, toPixels, style, color, fonts)))
        {
            var low = anchor + picture.Offset;
            Use(texts.Target!.Texture, null);
            AddQuad(Matrix3x2.Identity, low, low + picture.Size, picture.Place / SheetSize, (picture.Place + picture.Size) / SheetSize, Tint(Color.White.WithAlpha(color.A)), Vector2.Zero, Vector2.One, default);
            return;
        }

        DrawLetters(text.Letters, toPixels, style, color, fonts);
    }

    private void StartTexts()
    {
        texts.Runs.Clear();
        if (!textSheetIsFull) return;
        textRoom.Clear();
        textRound++;
        textSheetIsFull = false;
    }

    /// <summary>Draws a text onto the sheet, in the place it had there before if that is large enough.</summary>
    private bool Keep(TextLayout text, TextPicture picture, Vector2 anchor, in Matrix3x2 toPixels, TextStyle style, Color color, FontLibrary fonts)
    {
        var area = Box.Around(text.Ink, toPixels);
        var low = new Vector2(MathF.Floor(area.Min.X), MathF.Floor(area.Min.Y));
        var size = new Vector2(MathF.Ceiling(area.Max.X), MathF.Ceiling(area.Max.Y)) - low;
        if (picture.RoomRound != textRound || size.X > picture.Room.X || size.Y > picture.Room.Y)
        {
            if (size.X > SheetSize || size.Y > SheetSize) return false;
            if (!textRoom.TryPlace((int)size.X, (int)size.Y, out var x, out var y))
            {
                textSheetIsFull = true;
                return false;
            }

            (picture.Place, picture.Room, picture.RoomRound) = (new Vector2(x, y), size, textRound);
        }

        (picture.Offset, picture.Size, picture.Round) = (low - anchor, size, textRound);
        var before = TurnTo(texts, new Box(low, size), picture.Place, Vector2.One);
        DrawLetters(text.Letters, toPixels, style, color with { A = 1 }, fonts);
        Return(before);
        return true;
    }

    /// <summary>
    /// First all outlines, then sprites, then all fills: no outline covers the neighbouring letter. A text whose letters are
    /// still being made waits for the last of them.
    /// </summary>
    private void DrawLetters(ReadOnlySpan<Letter> letters, in Matrix3x2 toPixels, TextStyle style, Color color, FontLibrary fonts)
    {
        if (!fonts.AreReady(letters))
        {
            AskForPictures(letters, toPixels);
            return;
        }

        var scale = MathF.Sqrt(MathF.Abs(toPixels.GetDeterminant()));
        if (style.Outline > 0) DrawLetters(letters, toPixels, style, color, fonts, scale, pass: 0);
        foreach (ref readonly var letter in letters)
        {
            if (letter.Sprite is not { } sprite) continue;
            DrawPart(sprite, new Box(Vector2.Zero, sprite.Size), letter.SpritePlace, toPixels, Color.White.WithAlpha(color.A));
        }

        DrawLetters(letters, toPixels, style, color, fonts, scale, pass: 1);
        foreach (ref readonly var letter in letters)
        {
            if (!letter.Look.IsStruck) continue;
            var place = new Box(letter.Place + new Vector2(0, letter.Look.Size * 0.28f), new Vector2(letter.Width, letter.Look.Size * 0.1f));
            DrawArea(place, toPixels, letter.Look.Color ?? style.Foot * color);
        }
    }

    /// <summary>They are made together with the letters, or the text would be kept without them.</summary>
    private static void AskForPictures(ReadOnlySpan<Letter> letters, in Matrix3x2 toPixels)
    {
        foreach (ref readonly var letter in letters)
        {
            if (letter.Sprite is { } sprite) sprite.Picture.At(ScaleOf(letter.SpritePlace.Size / sprite.Size, toPixels));
        }
    }

    private void DrawLetters(ReadOnlySpan<Letter> letters, in Matrix3x2 toPixels, TextStyle style, Color color, FontLibrary fonts, float scale, int pass)
    {
        Use(fonts.Texture, Material.Text);
        var tint = Premultiplied(color);
        foreach (ref readonly var letter in letters)
        {
            if (letter.Glyph is not { Width: > 0 } glyph) continue;
            var size = letter.Look.Size;
            var own = letter.Look.Color is { } other ? Premultiplied(other with { A = other.A * color.A }) : tint;
            var isFlat = letter.Look.Color is not null || color with { A = 1 } != Color.White;
            AddQuad(
                toPixels,
                letter.Place + glyph.Area.Min * size,
                letter.Place + glyph.Area.Max * size,
                glyph.Low,
                glyph.High,
                own,
                new Vector2(0, glyph.Area.Min.Y / TextLayout.CapHeight),
                new Vector2(1, glyph.Area.Max.Y / TextLayout.CapHeight),
                new Vector4(style.Index, size * scale, pass, isFlat ? 1 : 0));
        }
    }
}
