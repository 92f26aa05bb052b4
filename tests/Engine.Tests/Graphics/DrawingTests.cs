/*
 * Draws each SVG under Sprites and Rigs and checks that it can be read and leaves something on the
 * picture. Pieces in a Kit folder are left out, since other drawings use them as parts.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Tests.Graphics;

public class DrawingTests
{
    private static readonly ContentFolder Content = ContentFolder.OfProgram;

    [Fact]
    public void Every_drawing_can_be_read_and_shows_something()
    {
        var (sketches, store) = (new Sketches(Content), new PictureStore(new ListLog()));
        // Faults are gathered instead of thrown, so one run names every bad drawing. Errors of
        // other kinds still end the test.
        List<string> faults = [];
        foreach (var path in Content.List("Sprites", ".svg").Concat(Content.List("Rigs", ".svg")).Where(static path => !path.Contains("/Kit/", StringComparison.Ordinal)))
        {
            try
            {
                var text = sketches.Read(path)!;
                var pixels = new SvgPicture(store, path, SizeOf(text), () => text).Draw(text, 0.25f).Pixels;
                // Only zero bytes mean that nothing was painted.
                if (pixels.Bytes.AsSpan().IndexOfAnyExcept((byte)0) < 0) faults.Add($"{path} is empty");
            }
            catch (Exception error) when (error is FormatException or XmlException)
            {
                faults.Add($"{path}: {error.Message}");
            }
        }

        Assert.Empty(faults);
    }

    private static Vector2 SizeOf(string drawing)
    {
        // The third and fourth numbers are width and height, and they must be separated by single
        // spaces.
        var numbers = XElement.Parse(drawing).Attribute("viewBox")!.Value.Split(' ');
        return new Vector2(float.Parse(numbers[2], CultureInfo.InvariantCulture), float.Parse(numbers[3], CultureInfo.InvariantCulture));
    }
}
