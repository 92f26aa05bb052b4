using System.Xml.Linq;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>What a drawing from elsewhere may consist of: shapes, colours and pieces that the game has. Nothing in it runs or reads anything.</summary>
public static class ForeignSketch
{
    private static readonly HashSet<string> Elements =
    [
        "svg", "g", "defs", "path", "rect", "circle", "ellipse", "line", "linearGradient", "radialGradient", "stop",
        "form", "mark", "limb", "eyes", "hand", "leg", "arm", "weapon", "shoulder", "shadow", "piece",
    ];

    /// <exception cref="FormatException">There is more in it.</exception>
    public static void Check(string drawing)
    {
        if (drawing.Contains("<!DOCTYPE", StringComparison.OrdinalIgnoreCase)) throw new FormatException("declarations are not allowed");
        foreach (var element in XDocument.Parse(drawing).Descendants())
        {
            if (element.Name.NamespaceName.Length > 0 || !Elements.Contains(element.Name.LocalName)) throw new FormatException($"<{element.Name.LocalName}> is not allowed");
            foreach (var attribute in element.Attributes())
            {
                var refersElsewhere = attribute.Value.Replace("url(#", "", StringComparison.OrdinalIgnoreCase).Contains("url(", StringComparison.OrdinalIgnoreCase);
                if (refersElsewhere || attribute.Name.LocalName is "href" or "style" || attribute.Name.LocalName.StartsWith("on", StringComparison.OrdinalIgnoreCase))
                    throw new FormatException($"{attribute} is not allowed");
            }
        }
    }
}
