using System.Text.RegularExpressions;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Input;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Engine.Ui;

/// <summary>A text that the player writes: one line, or a long one that breaks where its label does.</summary>
public class TextInput : Component, IPointerPress, IFocusable
{
    private const float CaretRoom = 6;
    private const float CaretWidth = 3;
    private const char Dot = '•';
    private const string CaretLetter = "|";

    private static readonly KeyboardKey[] CaretKeys = [KeyboardKey.Left, KeyboardKey.Right, KeyboardKey.Home, KeyboardKey.End];

    private int at;

    /// <summary>The next letter takes the place of all that is written.</summary>
    private bool isAllSelected;

    /// <summary>What is written, where something else is shown: dots, or the caret among the letters.</summary>
    private string? written;

    /// <summary>So much of the text lies left of its frame.</summary>
    private float hidden;

    /// <summary>After every real change, also those by code.</summary>
    public event Action<string>? Changed;

    /// <summary>Enter, or the focus went elsewhere.</summary>
    public event Action<string>? Ended;

    /// <summary>Enter sends what is written, and the player goes on writing. Nobody listens: Enter just ends it.</summary>
    public event Action? Entered;

    /// <summary>The most letters it takes: players paste whole books by mistake.</summary>
    public int Limit { get; set; } = 1000;

    public bool Interactable { get; set; } = true;

    /// <summary>Nobody reads along: a dot stands for each letter.</summary>
    public bool IsSecret
    {
        get;
        set
        {
            var text = Value;
            field = value;
            Write(text);
        }
    }

    /// <summary>Enter begins a new line, and the caret stands among the letters.</summary>
    public bool IsLong { get; set; }

    /// <summary>Shows what is written.</summary>
    public Label Text { get; set; } = null!;

    /// <summary>Seen while nothing is written.</summary>
    public SceneObject? Hint { get; set; }

    public SceneObject? Caret { get; set; }

    public string Value
    {
        get => written ?? Text.Text;
        set
        {
            var wanted = Cut(value, Limit);
            if (Value == wanted) return;

            // What stands behind the caret stays there.
            at = Math.Max(0, at + wanted.Length - Value.Length);
            Write(wanted);
            Notify(Changed, wanted, static (listener, text) => listener(text));
        }
    }

    public bool CanFocus => Interactable && IsRunning;

    private bool HasFocus => Stage.Focus.Current == this;

    public void OnPress(PointerEvent pointer)
    {
        isAllSelected = false;
        var x = Text.Rect.ToLocal(pointer.World).X - Text.Rect.Rect.Min.X;
        at = IsLong ? Value.Length : 0;
        while (at < Value.Length && Text.Measure(Text.Text[..Next(1)]).X < x) at = Next(1);
    }

    public void OnRelease(PointerEvent pointer)
    {
    }

    public void OnFocus(bool has)
    {
        isAllSelected = false;
        if (has) at = Value.Length;
        else Notify(Ended, Value, static (listener, text) => listener(text));
    }

    public bool OnKeys(Controls controls)
    {
        // A message may lie over it.
        if (!Stage.Focus.IsReachable(this)) return false;
        var isControlHeld = controls.IsDown(KeyboardKey.LeftControl) || controls.IsDown(KeyboardKey.RightControl);
        if (isControlHeld && controls.WasPressed(KeyboardKey.A))
        {
            isAllSelected = Value.Length > 0;
            return true;
        }

        if (isControlHeld && isAllSelected && !IsSecret && controls.WasPressed(KeyboardKey.C))
        {
            controls.Copy(Value);
            return true;
        }

        if (isAllSelected && (controls.Typed.Length > 0 || controls.WasPressed(KeyboardKey.Backspace) || controls.WasPressed(KeyboardKey.Delete)))
        {
            isAllSelected = false;
            Replace(0, Value.Length, controls.Typed);
            return true;
        }

        // They leave the letters alone, also where the caret has no way to go.
        if (CaretKeys.Any(controls.WasPressed)) isAllSelected = false;
        if (controls.WasPressed(KeyboardKey.Left)) at = Next(-1);
        if (controls.WasPressed(KeyboardKey.Right)) at = Next(1);
        if (controls.WasPressed(KeyboardKey.Home)) at = 0;
        if (controls.WasPressed(KeyboardKey.End)) at = Value.Length;
        if (controls.WasPressed(KeyboardKey.Backspace)) Replace(Next(-1), at, "");
        if (controls.WasPressed(KeyboardKey.Delete)) Replace(at, Next(1), "");
        if (controls.Typed.Length > 0) Replace(at, at, controls.Typed);

        if (IsLong && controls.WasPressed(KeyboardKey.Enter))
        {
            Replace(at, at, "\n");
            return true;
        }

        // Whoever writes fast has typed the last letters in the frame of Enter: they belong to the text.
        if (controls.WasPressed(KeyboardKey.Enter) && Entered is not null)
        {
            // Whoever sends one text after the other goes on writing.
            Notify(Entered, Value, static (listener, _) => listener());
            return true;
        }

        if (!controls.WasPressed(KeyboardKey.Enter) && !controls.WasPressed(KeyboardKey.Escape)) return !controls.WasPressed(KeyboardKey.Tab);
        Stage.Focus.Set(null);
        return true;
    }

    protected override void OnLayout()
    {
        if (Hint.Alive()) Hint.ActiveSelf = Value.Length == 0;
        if (IsLong)
        {
            written = Value;
            Text.IsWritten = true;
            Text.Text = HasFocus ? written.Insert(at, CaretLetter) : written;
            return;
        }

        KeepCaretInView();
        if (!Caret.Alive()) return;
        Caret.ActiveSelf = HasFocus && (isAllSelected || Clock.RealTime % 1 < 0.6);
        if (!Caret.ActiveSelf) return;

        // It grows over all that is selected and seen.
        var line = Text.Rect.Rect;
        var length = isAllSelected ? MathF.Min(Text.Measure(Text.Text).X - hidden, Text.Object.Parent!.Rect.Size.X) : CaretWidth;
        var middle = isAllSelected ? hidden + length / 2 : Text.Measure(Text.Text[..at]).X + 1;
        Caret.Rect.Size = Caret.Rect.Size with { X = length };
        Caret.Rect.Position = new Vector3(Text.Rect.ToWorld(new Vector2(line.Min.X + middle, line.Center.Y)), 0);
        if (Caret.Get<Image>() is { } look) look.Color = look.Color.WithAlpha(isAllSelected ? 0.3f : 1);
    }

    /// <summary>A text longer than its frame moves along under it.</summary>
    private void KeepCaretInView()
    {
        if (Text.Object.Parent is not { Transform: RectTransform frame }) return;
        var (room, caret) = (frame.Size.X, HasFocus ? Text.Measure(Text.Text[..at]).X : 0);
        var length = Text.Measure(Text.Text).X;
        hidden = Math.Clamp(hidden, caret - room + CaretRoom, caret);
        hidden = Math.Clamp(hidden, 0, MathF.Max(0, length - room + CaretRoom));
        Text.Rect.AnchoredPosition = Text.Rect.AnchoredPosition with { X = -hidden };
    }

    /// <summary>The place a letter further; some letters take two places of the text.</summary>
    private int Next(int by)
    {
        var next = Math.Clamp(at + by, 0, Value.Length);
        return next > 0 && next < Value.Length && char.IsLowSurrogate(Value[next]) ? next + by : next;
    }

    private static string Cut(string text, int most)
    {
        if (text.Length <= most) return text;
        return most > 0 && char.IsHighSurrogate(text[most - 1]) ? text[..(most - 1)] : text[..most];
    }

    private void Write(string text)
    {
        written = IsSecret || IsLong ? text : null;
        Text.Text = IsSecret ? new string(Dot, text.Length) : text;
    }

    private void Replace(int from, int to, string by)
    {
        // Pasted text may have tabs, and more lines than there is room for.
        by = Regex.Replace(by.ReplaceLineEndings("\n"), IsLong ? @"[\p{Cc}-[\n]]+" : @"\p{Cc}+", " ");
        by = Cut(by, Math.Max(0, Limit - (Value.Length - (to - from))));
        var text = Value[..from] + by + Value[to..];
        at = to;
        Value = text;
    }
}
