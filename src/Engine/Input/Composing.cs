using System.Text;
using Raylib_cs;

namespace Ostrel.Engine.Input;

/// <summary>
/// Chinese, Japanese and Korean letters, and accents on Latin ones, take several keys. The system composes them and hands over
/// the ready text; on Linux and Macs the window hears every key of it all the same. What corrects a letter that is not ready
/// must not delete one that is, and what accepts it must not send the line.
/// </summary>
public sealed class Composing
{
    /// <summary>Vowels and endings of a Korean syllable that take two keys.</summary>
    private static readonly HashSet<int> DoubleVowels = [9, 10, 11, 14, 15, 16, 19];
    private static readonly HashSet<int> DoubleEndings = [3, 5, 6, 9, 10, 11, 12, 13, 14, 15, 18];

    private static readonly HashSet<KeyboardKey> Choosing =
        [KeyboardKey.Up, KeyboardKey.Down, KeyboardKey.Left, KeyboardKey.Right, KeyboardKey.Home, KeyboardKey.End, KeyboardKey.PageUp, KeyboardKey.PageDown, KeyboardKey.Delete, KeyboardKey.Tab];

    /// <summary>Keys whose letters have not come yet.</summary>
    private int waiting;

    /// <summary>Enter went down, and it is not known yet what for.</summary>
    private bool isEntered;

    public bool IsOn => waiting > 0;

    /// <summary>Leaves of the keys of a frame those that are meant for the game.</summary>
    /// <param name="pressed">Those that went down, also to repeat.</param>
    /// <param name="typed">What has become of them and of earlier ones.</param>
    /// <param name="isShortcut">A key is held with which letters are none.</param>
    public void Filter(HashSet<KeyboardKey> pressed, string typed, bool isShortcut)
    {
        var wasOn = IsOn;
        if (pressed.Count > 0) isEntered = wasOn && pressed.Remove(KeyboardKey.Enter);
        if (!isShortcut) waiting += pressed.Count(key => (int)key is > 0 and < 256 && (wasOn || key != KeyboardKey.Space));
        if (wasOn) LeaveOut(pressed);
        foreach (var letter in typed.EnumerateRunes()) waiting = Math.Max(0, waiting - KeysOf(letter));
        if (!isEntered || typed.Length == 0) return;

        // In Korean, Enter ends the last syllable and the line; in Chinese and Japanese it only accepts the letters.
        if (IsKorean(typed[^1])) pressed.Add(KeyboardKey.Enter);
        isEntered = false;
    }

    public void Stop() => (waiting, isEntered) = (0, false);

    private void LeaveOut(HashSet<KeyboardKey> pressed)
    {
        if (pressed.Remove(KeyboardKey.Backspace)) waiting--;
        if (pressed.Remove(KeyboardKey.Escape) || isEntered) waiting = 0;
        pressed.ExceptWith(Choosing);
    }

    /// <summary>A Korean syllable comes when the next one has begun, anything else when all is ready.</summary>
    private static int KeysOf(Rune letter)
    {
        if (letter.Value > char.MaxValue || !IsKorean((char)letter.Value)) return int.MaxValue;
        var (vowel, ending) = ((letter.Value - '가') / 28 % 21, (letter.Value - '가') % 28);
        return 2 + (DoubleVowels.Contains(vowel) ? 1 : 0) + (ending == 0 ? 0 : DoubleEndings.Contains(ending) ? 2 : 1);
    }

    private static bool IsKorean(char letter) => letter is >= '가' and <= '힣';
}
