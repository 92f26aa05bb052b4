using System.Text;
using SkiaSharp;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>The fonts of the system, for letters that ours lack. Workers ask them.</summary>
/// <param name="preferred">Families that are asked first.</param>
/// <param name="log">Is told once when letters are missing.</param>
internal sealed class SystemFonts(IReadOnlyList<string> preferred, IEngineLog log)
{
    private static readonly Lock Turn = new();

    private readonly Dictionary<(string Family, SKFontStyleWeight Weight), SKTypeface?> faces = [];
    private bool isIncomplete;

    public IReadOnlyList<string> Preferred => preferred;

    /// <summary>Sans serif ones first.</summary>
    private IReadOnlyList<string> Others => field ??= [.. SKFontManager.Default.FontFamilies.Except(preferred).OrderByDescending(Score)];

    /// <summary>The letter from the first font that has it; null when none does.</summary>
    /// <param name="letter">What is looked for.</param>
    /// <param name="isHeavy">For titles.</param>
    /// <param name="onlyPreferred">Another font serves better than just any.</param>
    public Glyph? Find(Rune letter, bool isHeavy, bool onlyPreferred)
    {
        lock (Turn)
        {
            var found = In(preferred) ?? (onlyPreferred ? null : In(Others));
            if (found is not null || onlyPreferred || isIncomplete) return found;
            isIncomplete = true;
            var isNoneInstalled = preferred.Count > 0 && !preferred.Intersect(SKFontManager.Default.FontFamilies).Any();
            log.Warning($"no font here has the letter \"{letter}\"; such letters stay empty{(isNoneInstalled ? $" until one of these is installed: {string.Join(", ", preferred)}" : "")}");
            return null;
        }

        Glyph? In(IReadOnlyList<string> families) => families
            .Select(family => Open(family, isHeavy ? SKFontStyleWeight.Black : SKFontStyleWeight.Bold))
            .Select(face => face is null ? null : Glyph.Of(face, letter))
            .FirstOrDefault(static glyph => glyph is not null);
    }

    private SKTypeface? Open(string family, SKFontStyleWeight weight)
    {
        if (faces.TryGetValue((family, weight), out var known)) return known;
        using var style = new SKFontStyle(weight, SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
        return faces[(family, weight)] = SKFontManager.Default.MatchFamily(family, style);
    }

    private static int Score(string family) => (family.Contains("Sans") ? 1 : 0) - (family.Contains("Mono") || family.Contains("Serif") ? 1 : 0);
}
