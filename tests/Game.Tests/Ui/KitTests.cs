using Ostrel.Engine;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui;

/// <summary>The parts of the kit that take more than a click, as they stand in the game.</summary>
public class KitTests
{
    private readonly Stage stage;
    private readonly Driver player;
    private readonly TemplateLibrary templates;

    public KitTests()
    {
        stage = TestStage.Create();
        player = new Driver(stage);
        templates = new TemplateLibrary(stage, ContentFolder.BesideProgram.Open, typeof(Game.Gallery.Gallery).Assembly);
        templates.LoadScene("Scenes/Gallery");
    }

    [Fact]
    public void A_text_field_takes_letters_at_the_caret_up_to_its_limit()
    {
        var field = templates.Make("Prefabs/Ui/Kit/Field", stage.Find("Shown"))!.Get<TextInput>()!;
        var changes = new List<string>();
        var ends = new List<string>();
        field.Limit = 8;
        field.Changed += changes.Add;
        field.Ended += ends.Add;
        player.Step();
        Assert.True(stage.Find("hint")!.IsActive);

        player.Type("nobody");
        player.Tap("Field");
        player.Press(KeyboardKey.End);
        player.Type("Clan");
        player.Press(KeyboardKey.Left);
        player.Press(KeyboardKey.Backspace);
        player.Type("ever<b>");
        player.Press(KeyboardKey.Enter);
        player.Type("nobody");
        Assert.Null(stage.Find("hint"));
        Assert.Equal(["Clan", "Cln", "Clever<n"], changes);
        Assert.Equal(["Clever<n"], ends);
        field.Value = "Clever<n";
        Assert.Equal(3, changes.Count);
    }

    [Fact]
    public void A_dropdown_lies_over_everything_and_closes_when_something_else_is_pressed()
    {
        templates.Make("Prefabs/Ui/Kit/Dropdown", stage.Find("Shown"));
        templates.Make("Prefabs/Ui/Kit/Button", stage.Find("Shown"), "under")!.Rect.AnchoredPosition = new(0, -120);
        var dropdown = stage.Find<Dropdown>()!;
        var chosen = new List<int>();
        dropdown.Changed += chosen.Add;
        player.Tap("Dropdown");
        player.Step();
        Assert.Throws<InvalidOperationException>(() => player.Tap("under"));
        stage.Find("choices")!.Children[2].Name = "third";
        player.Tap("third");
        Assert.Equal([2], chosen);
        Assert.Equal("Nobody", dropdown.Caption.Text);
        Assert.False(dropdown.IsOpen);

        player.Tap("Dropdown");
        player.Pointer = new(5, 5);
        player.IsPointerDown = true;
        player.Step();
        Assert.False(dropdown.IsOpen);
    }
}
