using System.Text;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>
/// Chinese, Japanese and Korean texts: their letters fill squares, and those of the first two stand without gaps, so that a
/// line may end after nearly each of them.
/// </summary>
internal static class EastAsia
{
    /// <summary>Beside Latin letters of the same size they look larger: they are as high as a whole em.</summary>
    public const float Size = 0.94f;

    /// <summary>From the baseline to their upper edge, less what hangs below it.</summary>
    public const float Height = 0.76f;

    /// <summary>Of a line that ends where no reader expects it.</summary>
    public const float HarmOfCut = 3;

    private const string NeverFirst =
        "、。，．・：；？！,.:;?!）)］]｝}〕〉》」』】〗’”…‥—～〜％%°々ゝゞヽヾーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";

    private const string NeverLast = "（(［[｛{〔〈《「『【〖‘“￥$＃#";

    /// <summary>Often the last syllable of a Japanese phrase, and nearly always behind a word in other letters.</summary>
    private const string Particles = "のはがに";

    public static bool Has(Rune letter) =>
        letter.Value is >= 0x2E80 and <= 0xD7FF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFFEF or >= 0x20000 and <= 0x3FFFF;

    public static bool IsIn(string text)
    {
        foreach (var letter in text.EnumerateRunes())
        {
            if (Has(letter)) return true;
        }

        return false;
    }

    /// <summary>
    /// How much it hurts when a line ends between the last two: nothing after a comma, little after a word, much within one.
    /// Null where none may end. Korean words stay whole.
    /// </summary>
    public static float? HarmOfEnd(Rune last, Rune before, Rune after)
    {
        if ((!StandsAlone(before) && !StandsAlone(after)) || Rune.IsWhiteSpace(after) || Is(before, NeverLast) || Is(after, NeverFirst)) return null;
        if (EndsPhrase(before)) return 0;
        if (EndsWord(last, before, after)) return 0.1f;
        if (Rune.IsDigit(before) || (IsKatakana(before) && IsKatakana(after))) return HarmOfCut;
        return Is(before, Particles) ? 0.7f : 1;
    }

    public static bool EndsPhrase(Rune letter) => Rune.IsPunctuation(letter) && Is(letter, NeverFirst);

    /// <summary>Japanese words mostly end with a syllable of one kind, and the next begins with another kind.</summary>
    private static bool EndsWord(Rune last, Rune before, Rune after)
    {
        if (!IsHiragana(before) || before.Value is 'お' or 'ご') return false;
        return !IsHiragana(after) || before.Value == 'を' || (StandsAlone(last) && !IsHiragana(last) && Is(before, Particles));
    }

    private static bool IsHiragana(Rune letter) => letter.Value is >= 0x3041 and <= 0x309F;

    private static bool IsKatakana(Rune letter) => letter.Value is >= 0x30A1 and <= 0x30FE;

    private static bool StandsAlone(Rune letter) => Has(letter) && letter.Value is not (>= 0xAC00 and <= 0xD7A3);

    private static bool Is(Rune letter, string set) => letter.IsBmp && set.Contains((char)letter.Value);
}
