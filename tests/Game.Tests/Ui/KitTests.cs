/*
 * Works the text field and the dropdown with keys and pointer, as a player would. Make hangs a
 * part of the kit into the bottom panel, and the driver types, presses and taps on it. The steps
 * of a test build on each other: text, caret, selection and focus carry over from one to the next.
 */
using Ostrel.Engine.Input;
using Ostrel.Engine.Ui;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui;

/// <summary>The parts of the kit that take more than a click, as they stand in the game.</summary>
[Collection(TestGame.Collection)]
public sealed class KitTests : IDisposable
{
    private readonly TestUi game = new();

    private Stage Stage => game.Stage;

    private Driver Player => game.Driver;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_text_field_takes_letters_at_the_caret_up_to_its_limit()
    {
        var field = Make("Field").Get<TextInput>()!;
        var changes = new List<string>();
        var ends = new List<string>();
        field.Limit = 8;
        field.Changed += changes.Add;
        field.Ended += ends.Add;
        Player.Step();
        Assert.True(Stage.Find("hint")!.IsActive);

        // The field has not been tapped yet, so these letters must go nowhere. The same holds
        // after Enter has ended the input.
        Player.Type("nobody");
        Player.Tap("Field");
        Player.Press(KeyboardKey.End);
        Player.Type("Clan");
        Player.Press(KeyboardKey.Left);
        Player.Press(KeyboardKey.Backspace);
        // The caret stands between "Cl" and "n". Three letters are there and the limit is 8, so
        // "ever<" fits and "b>" is cut off. Each call of Type counts as one change.
        Player.Type("ever<b>");
        Player.Press(KeyboardKey.Enter);
        Player.Type("nobody");
        Assert.Null(Stage.Find("hint"));
        Assert.Equal(["Clan", "Cln", "Clever<n"], changes);
        Assert.Equal(["Clever<n"], ends);
        field.Value = "Clever<n";
        // Setting the text it already has raises no further change.
        Assert.Equal(3, changes.Count);

        field.Value = "";
        Player.Tap("Field");
        Player.Type("a🐉b");
        Player.Press(KeyboardKey.Left);
        // The dragon takes two chars and must go as a whole, or half a pair would be left behind.
        Player.Press(KeyboardKey.Backspace);
        Assert.Equal("ab", field.Value);
        Player.Type("123🐉🐉");
        // The limit counts chars: "ab", "123" and one dragon make 7. A second dragon would make 9,
        // and it is left out rather than split.
        Assert.Equal("a123🐉b", field.Value);

        var sent = "";
        field.Entered += () => sent = field.Value;
        field.Value = "";
        // Letters and Enter come in one go, and the letters must be in the field before Entered is
        // raised.
        Player.Type("hurry", KeyboardKey.Enter);
        Assert.Equal("hurry", sent);
        Player.Press(KeyboardKey.A, KeyboardKey.LeftControl);
        Player.Press(KeyboardKey.C, KeyboardKey.LeftControl);
        Assert.Equal("hurry", Player.Copied);
        Player.Type("slowly");
        // Typing replaces what is selected, whereas End, below, drops the selection so that "!" is
        // added.
        Assert.Equal("slowly", field.Value);
        Player.Press(KeyboardKey.A, KeyboardKey.LeftControl);
        Player.Press(KeyboardKey.End);
        Player.Type("!");
        Assert.Equal("slowly!", field.Value);

        // As it is pasted from a table.
        field.Value = "";
        Player.Type("a\tb\r\nc");
        // A tab becomes a space, and so does a line break, with its two chars counting as one. In
        // a long field the break stays, as a single "\n".
        Assert.Equal("a b c", field.Value);
        field.IsLong = true;
        Player.Type("\r\nd");
        Assert.Equal("a b c\nd", field.Value);
        field.IsLong = false;

        // What is selected shines within the field, however long it is.
        field.Value = new string('m', 60);
        Player.Press(KeyboardKey.A, KeyboardKey.LeftControl);
        // The caret's rectangle is what widens to show the selection.
        Assert.InRange(field.Caret!.Rect.Size.X, 100, field.Rect.Size.X);
    }

    [Fact]
    public void A_dropdown_lies_over_everything_and_closes_when_something_else_is_pressed()
    {
        Make("Dropdown");
        var under = Make("Button");
        (under.Name, under.Rect.AnchoredPosition) = ("under", new(0, -120));
        var dropdown = Stage.Find<Dropdown>()!;
        var chosen = new List<int>();
        dropdown.Changed += chosen.Add;
        Player.Tap("Dropdown");
        Player.Step();
        // The driver refuses to tap what is covered, which proves that the list lies on top.
        Assert.Throws<InvalidOperationException>(() => Player.Tap("under"));
        // Named so that the driver can find it. The choice is reported by its index, counted from
        // 0, hence 2.
        Stage.Find("choices")!.Children[2].Name = "third";
        Player.Tap("third");
        Assert.Equal([2], chosen);
        Assert.Equal("Nobody", dropdown.Caption.Text);
        Assert.False(dropdown.IsOpen);

        Player.Tap("Dropdown");
        Player.Pointer = new(5, 5);
        // The pointer is pressed and not released: the press alone must close the list.
        Player.IsPointerDown = true;
        Player.Step();
        Assert.False(dropdown.IsOpen);
    }

    private SceneObject Make(string part) => game.Templates.Make($"Prefabs/Ui/Kit/{part}", game.Manager.Env.SceneCanvas.BottomPanel.Object)!;
}
