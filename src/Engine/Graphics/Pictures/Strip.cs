using System.Globalization;
using System.Xml.Linq;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>Makes a drawing continue at its sides, so that anything may cross the edge.</summary>
internal static class Strip
{
    /// <summary>Draws each element three times, one width apart; their order stays.</summary>
    public static string Continue(string svg, float width)
    {
        var root = XElement.Parse(svg);
        foreach (var element in root.Elements().ToArray())
        {
            if (element.Name.LocalName is "defs" or "style") continue;
            foreach (var shift in (ReadOnlySpan<float>)[-width, width])
            {
                var move = new XAttribute("transform", $"translate({shift.ToString(CultureInfo.InvariantCulture)})");
                element.AddAfterSelf(new XElement(root.Name.Namespace + "g", move, element));
            }
        }

        return root.ToString(SaveOptions.DisableFormatting);
    }
}
