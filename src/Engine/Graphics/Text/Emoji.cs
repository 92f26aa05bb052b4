using System.Buffers;
using System.Globalization;
using System.Text;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>Our letters have one colour each, so text sprites stand for the little pictures that players write.</summary>
internal static class Emoji
{
    /// <summary>Asks for the picture of a sign that is also a letter.</summary>
    private const char PictureSelector = '\uFE0F';

    /// <summary>Draws a key around the figure before it.</summary>
    private const char Key = '\u20E3';

    private const char Joiner = '\u200D';

    private static readonly Dictionary<Rune, string> Sprites = new (string Sprite, string Signs)[]
    {
        ("emo_smile", "🙂😊☺😇😉😋😌😎😏😛😜😝🙃🤗🤩🥳🤓🤠🤪😺😸"),
        ("emo_laugh", "😀😃😄😁😆😅😂🤣😹"),
        ("emo_sad", "😢😭😞😔😕🙁☹😟😥😓😖😣😩😫😿🥺💔😪😐😑😒🙄"),
        ("emo_wow", "😮😯😲😳😱😨😰😧😦🤯😵🤔🤨🙀"),
        ("emo_angry", "😠😡😤🤬👿😾"),
        ("emo_heart", "❤♥💓💕💖💗💘💙💚💛💜💝💞💟🖤🤍🤎🧡😍😘🥰😻"),
        ("emo_thumb", "👍👌👏🙌💪🤝"),
        ("emo_spark", "⭐✨⚡✅❌❗❓"),
    }.SelectMany(static row => row.Signs.EnumerateRunes(), static (row, sign) => (sign, row.Sprite)).ToDictionary();

    /// <summary>It only changes the look of its neighbours, and our letters have none but their own.</summary>
    public static bool IsSelector(Rune letter) => letter.Value is PictureSelector or Key or Joiner;

    /// <summary>The text sprite for what a text begins with; null when that is a letter.</summary>
    /// <param name="text">From the sign on.</param>
    /// <param name="length">Of all that belongs to the sign: colours of skin, and others that are joined to it.</param>
    public static string? Read(ReadOnlySpan<char> text, out int length)
    {
        length = 0;
        if (text[0] < '\u2300' || Rune.DecodeFromUtf16(text, out var sign, out _) != OperationStatus.Done) return null;
        var known = Sprites.GetValueOrDefault(sign);
        if (known is null && sign.Value is not (>= 0x1F000 and <= 0x1FBFF) && (text.Length < 2 || text[1] != PictureSelector)) return null;
        length = StringInfo.GetNextTextElementLength(text);
        return known ?? "emo_spark";
    }
}
