using Ostrel.Engine.Input;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Engine.Tests.Input;

public sealed class ComposingTests
{
    [Theory]
    [InlineData("a:a < !", "< !")] // Latin letters come at once.
    [InlineData("a b:ab < !", "< !")] // On a busy machine they come a frame later.
    [InlineData("n i < h < < <", "<")] // Pinyin that is taken back altogether.
    [InlineData("n i > > ! -:你 < !", "< !")] // One of the offered letters is chosen and accepted.
    [InlineData("n i x -:你 !", "!")]
    [InlineData("g k s r m f ! -:한글", "!")] // The last syllable belongs to the line that Enter ends.
    [InlineData("r k s k:가 < < <", "<")] // Of 나 both keys are still open.
    [InlineData("e a ^ <", "<")]
    [InlineData("@v < _ <", "< <")] // Neither a shortcut nor Shift+Space, which changes the way of writing, begins a letter.
    public void Keys_that_compose_a_letter_are_not_meant_for_the_game(string frames, string heard)
    {
        var composing = new Composing();
        List<char> left = [];
        foreach (var frame in frames.Split(' '))
        {
            var (keys, typed) = frame.Split(':') is [var first, var second] ? (first, second) : (frame, "");
            var isShortcut = keys.StartsWith('@');
            var pressed = keys.Where(static key => key is not ('-' or '@')).Select(KeyOf).ToHashSet();
            composing.Filter(pressed, typed, isShortcut);
            left.AddRange("<>!^".Where(key => pressed.Contains(KeyOf(key))));
        }

        Assert.Equal(heard.Replace(" ", ""), string.Concat(left));
    }

    private static KeyboardKey KeyOf(char letter) => letter switch
    {
        '<' => KeyboardKey.Backspace,
        '>' => KeyboardKey.Right,
        '!' => KeyboardKey.Enter,
        '^' => KeyboardKey.Escape,
        '_' => KeyboardKey.Space,
        _ => (KeyboardKey)char.ToUpperInvariant(letter),
    };
}
