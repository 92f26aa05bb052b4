using Ostrel.Engine.Ui;
using Ostrel.Tools.Gallery;

namespace Ostrel.Game.Tests.Tools;

[Collection(TestGame.Collection)]
public class WindowSizeTests
{
    /// <summary>Windows, and the pages behind the tabs.</summary>
    private static readonly string[] folders = ["Prefabs/Ui/Windows/", "Prefabs/Ui/Components/Menu/MainFrame/"];

    /// <summary>From the narrowest screens to the widest.</summary>
    private static readonly Vector2[] shapes = [new(1024, 768), new(1280, 800), new(1366, 768), new(1600, 675), new(2560, 1080), new(3440, 1440)];

    /// <summary>What is pulled along, such as a list, may go on beyond the edge.</summary>
    [Fact]
    public void Every_button_can_be_reached_in_any_window()
    {
        using var gallery = new Gallery(ContentFolder.OfProgram, new GameLog());
        List<string> outside = [];
        foreach (var entry in gallery.Entries.Where(static entry => folders.Any(folder => entry.StartsWith(folder, StringComparison.Ordinal))))
        {
            var stage = new Stage(new GameLog());
            var shown = gallery.Open(stage, entry);
            for (var time = 0f; time < 1.5f; time += 1 / 20f) stage.Step(1 / 20f);
            foreach (var shape in shapes)
            {
                stage.ScreenSize = shape;
                stage.Step();
                stage.Step();
                outside.AddRange(shown.AllInChildren<CButton>()
                    .Where(button => button.Object.InParents<IPointerDrag>() is null && IsCut(stage, button))
                    .Select(button => $"{Path.GetFileName(entry)}, {shape.X}x{shape.Y}: {button.Object.Name} at {stage.Pointers.PlaceOf(button.Object)}"));
            }
        }

        Assert.True(outside.Count == 0, string.Join("\n", outside));
    }

    /// <summary>A quarter of it may lie beyond the edge, as ears and shadows do.</summary>
    private static bool IsCut(Stage stage, CButton button)
    {
        var place = stage.Pointers.PlaceOf(button.Object)!.Value;
        var scale = MathF.Min(stage.ScreenSize.X / 1280, stage.ScreenSize.Y / 720);
        var spare = Vector2.Min(button.Rect.Size * button.Rect.WorldScale * scale, stage.ScreenSize) / 4;
        return place.X < spare.X || place.Y < spare.Y || place.X > stage.ScreenSize.X - spare.X || place.Y > stage.ScreenSize.Y - spare.Y;
    }
}
