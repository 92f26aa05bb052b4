/*
 * Tries the developers' tools on a live test stage: the debug console, the tester menu, the
 * picture and clip helpers, the magnet globe, sprite variants and presets, the profiler, the
 * heartbeat, the load test and the battle preview. xUnit builds a new instance for each test, so
 * the game field is never handed from one test to another, and Dispose ends it. Pointer input goes
 * through Stroke, which sets the pointer and steps the driver, because widgets see input only as
 * frames pass. Tests that depend on time move it on with Step, Wait or WaitUntil before they look
 * at the result.
 */
using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Net;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Tools;
using Ostrel.Tools.Debugging;
using Ostrel.Tools.Magnets;
using Ostrel.Tools.Preview;
using Ostrel.Tools.Recorder;
using SkiaSharp;

namespace Ostrel.Game.Tests.Tools;

[Collection(TestGame.Collection)]
public sealed class ToolTests : IDisposable
{
    private readonly TestUi game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_console_opens_one_page_at_a_time_and_keeps_the_log()
    {
        var console = ConsoleWindow.CreateInstance(game.Stage);
        Click(new Vector2(50, 700));
        var log = Assert.IsType<DebugConsoleSubWindow>(console.ActiveWindow);
        Click(new Vector2(220, 700));
        Assert.IsType<FpsSubWindow>(console.ActiveWindow);
        // A second press on the tab of the open page closes that page, whereas the press on
        // another tab above swapped the pages.
        Click(new Vector2(220, 700));
        Assert.Null(console.ActiveWindow);

        // The page is closed by now, yet its log goes on collecting. 1200 warnings and one error
        // make 1201 records, of which 1000 are kept; the error, written last, is still found
        // below, so the oldest are dropped.
        for (var i = 0; i < 1200; i++) Logging.Get("net").Warning($"Line\nof {i}");
        Logging.Get("net").Error("Something ELSE\n   at some place");
        Assert.Equal(1000, log.Filter("").Count);
        // The filter ignores case, as "else" finds "ELSE". The shown line ends at the first line
        // break of the message, and the rest, break included, becomes the stack trace.
        var (record, line) = Assert.Single(log.Filter("else"));
        // Other tests run beside this one, and may have their own errors.
        Assert.EndsWith(": error [net] Something ELSE", line, StringComparison.Ordinal);
        Assert.Equal("\n   at some place", record.StackTrace);
        Game.Services.Log.Info("A service has begun");
        Assert.EndsWith(": info [services] A service has begun", Assert.Single(log.Filter("has begun")).Line, StringComparison.Ordinal);
        console.Object.DestroyNow();
    }

    [Fact]
    public void A_stroke_through_the_corners_opens_the_menu_of_testers()
    {
        var menu = QuickUi.Create<TesterGUI>(game.Stage);
        menu.Sequence = "ul;DR;tr";
        // Only the last three corners, (10, 710), (1270, 10) and (1270, 710), are needed, as the
        // later stroke shows. An earlier corner and the stop in the middle of the screen do not
        // spoil them.
        Stroke((640, 10), (1270, 10), (10, 710), (640, 360), (1270, 10), (1270, 710));
        Assert.False(menu.Hidden);
        // The pointer is lifted halfway and (10, 10) comes in between, so the two strokes do not
        // add up to the sequence and the menu stays open.
        Stroke((10, 710), (1270, 10));
        Stroke((10, 10), (1270, 710));
        Assert.False(menu.Hidden);
        // The same corners in one unbroken stroke toggle the menu, which hides it this time.
        Stroke((10, 710), (1270, 10), (1270, 710));
        Assert.True(menu.Hidden);
        menu.Sequence = "VL;IY";
        // This stroke worked a moment ago; under another sequence it must leave the menu hidden.
        Stroke((10, 710), (1270, 10), (1270, 710));
        Assert.True(menu.Hidden);
        menu.Object.DestroyNow();
    }

    /// <summary>
    /// Samples begin at 0 and follow each other by the step in milliseconds, and one that would
    /// begin right at the end is left out. One second at 40 gives 0 to 960, which is 25; half a
    /// second at 40 gives 0 to 480, which is 13. A clip without length has none.
    /// </summary>
    [Theory]
    [InlineData(1, 25, 40)]
    [InlineData(1, 40, 25)]
    [InlineData(0.5f, 40, 13)]
    [InlineData(0, 40, 0)]
    public void Each_step_that_begins_within_a_clip_is_a_picture(float seconds, int step, int pictures) =>
        Assert.Equal(pictures, AnimationSampler.CountSamples(seconds, step));

    [Fact]
    public void Pictures_become_one_that_moves()
    {
        using var file = new MemoryStream();
        AnimatedPng.Write(file, [Draw(SKColors.Red), Draw(SKColors.Blue)], 40);
        var text = System.Text.Encoding.Latin1.GetString(file.ToArray());
        // Latin1 turns each byte into one character, so chunk names can be searched as text, and n
        // finds split it into n + 1 pieces. Two pictures need two fcTL chunks, but the pixels of
        // the first lie in IDAT and only those of the second in fdAT.
        Assert.Equal([1, 1, 2, 1, 1, 1], new[] { "IHDR", "acTL", "fcTL", "IDAT", "fdAT", "IEND" }.Select(chunk => text.Split(chunk).Length - 1));
        // A reader that wants a still picture gets the first one, which is red.
        using var first = SKBitmap.Decode(file.ToArray());
        Assert.Equal(SKColors.Red, first.GetPixel(3, 3));

        static byte[] Draw(SKColor color)
        {
            using var picture = new SKBitmap(new SKImageInfo(8, 8, SKColorType.Rgba8888, SKAlphaType.Premul));
            picture.Erase(color);
            return AnimatedPng.Encode(picture);
        }
    }

    [Fact]
    public void Magnets_stay_on_their_map_and_have_copies_on_the_globe()
    {
        var globe = MagnetToy.Fill(game.Stage);
        var magnets = globe.Plane!.Object.AllInChildren<SpriteMagnetMinus>();
        // This is beyond the edge of the map; the magnet is put back to MaxX once the driver
        // steps.
        magnets[0].Transform.LocalPosition = new Vector3(9, 0, 0);
        magnets[1].Object.Name = "renamed";
        magnets[2].Object.DestroyNow();
        game.Driver.Step(2);
        Assert.Equal(globe.Plane.MaxX, magnets[0].Transform.LocalPosition.X);
        // The copies follow their magnets: one has taken the new name, and that of the destroyed
        // magnet is gone. Sorting keeps the order of the children out of the comparison.
        Assert.Equal(["i-boot", "i-flag", "i-gem", "i-star-gold", "renamed"], globe.Object.Children.Select(static child => child.Name).Where(static name => name != "ground").Order());
        // With both coordinates at zero the point lies on the x axis, as far out as the radius.
        Assert.Equal(new Vector3(2, 0, 0), CircleMagnetPlus.ToSphere(0, 0, 2));
    }

    [Fact]
    public void A_template_changes_with_the_name_of_its_variant()
    {
        var thing = new SceneObject(game.Stage, "thing");
        var (star, crown) = (Load("i-star"), Load("i-crown"));
        var shown = thing.Add<SpriteRenderer>();
        var (there, sprites, other) = (thing.Add<TemplateObjectVariant>(), thing.Add<SpriteRendererVariant>(), thing.Add<SpriteRendererVariant>());
        there.SetForVariant("day");
        // Naming a variant twice keeps a single entry, hence the count of 1 below.
        there.SetForVariant("day");
        sprites.AddVariant("day", crown);
        // The second sprite for "day" replaces the crown, so the count stays at 1 and Apply shows
        // the star.
        sprites.AddVariant("day", star);
        // The sprite is the same but the variant's name is not, which is enough for IsEqual to be
        // false.
        other.AddVariant("night", star);
        Assert.Equal((1, 1, false), (there.GetVariantsNames().Count, sprites.GetVariantsCount, sprites.IsEqual(other)));
        sprites.Apply("day");
        // A name without a sprite leaves the last sprite in place, while the object variant below
        // switches its object off for a name it does not list.
        sprites.Apply("noon");
        there.Apply("noon");
        Assert.Equal((star, false), (shown.Sprite, thing.ActiveSelf));

        Sprite Load(string name) => game.Stage.Painter.Sprites.Load($"Sprites/Ui/{name}")!;
    }

    [Fact]
    public void Sprites_of_a_group_take_the_look_of_one_name()
    {
        var group = new SceneObject(game.Stage, "group");
        var star = game.Stage.Painter.Sprites.Load("Sprites/Ui/i-star")!;
        var (one, other) = (new SceneObject(game.Stage, "one", group), new SceneObject(game.Stage, "other", group));
        var shown = one.Add<SpriteRenderer>();
        one.Add(new VisualPreset { Versions = [new() { Preset = "night", Sprite = star, Color = new Color(0.2f, 0.3f, 0.5f) }] });
        other.Add(new VisualPreset { Versions = [new() { Preset = "night", Enabled = false }, new() { Preset = "day", Enabled = true }] });
        var looks = group.Add<VisualPresetController>();
        looks.SetPreset("night");
        // The three parts of the colour differ, so 0.3 proves that green went into _GMod and not
        // one of its neighbours.
        Assert.Equal((star, 0.3f, false), (shown.Sprite, shown.Material!["_GMod"], other.ActiveSelf));
        looks.SetPreset("day");
        // The first object has no version for "day": it keeps its star, but its colour goes back
        // to that of the controller's material.
        Assert.Equal((star, looks.Material["_GMod"], true), (shown.Sprite, shown.Material!["_GMod"], other.ActiveSelf));
    }

    [Fact]
    public void A_sprite_is_clicked_but_not_by_dragging_the_view_over_it()
    {
        new SceneObject(game.Stage, "camera").Add<Camera>();
        var thing = new SceneObject(game.Stage, "lantern");
        thing.Add<BoxCollider>();
        var button = thing.Add<SpriteButton>();
        var clicks = 0;
        button.ClickAction += () => clicks++;
        Press(0);
        Press(5);
        Press(60);
        // Moves of 0 and 5 still count as clicks; 60 is taken for a drag of the view.
        Assert.Equal(2, clicks);
        button.Enabled = false;
        Press(0);
        // A disabled button neither counts the press nor is left at another scale by it.
        Assert.Equal((2, Vector3.One), (clicks, thing.Transform.LocalScale));

        void Press(int by)
        {
            Stroke((640, 360), (640 + by, 360));
            game.Driver.Wait(0.3f);
        }
    }

    [Fact]
    public void The_profiler_keeps_the_latest_time_of_each_name()
    {
        using var folder = new TestFolder();
        var profiler = new KXProfiler();
        profiler.StartMeasure("boot");
        // A name that is being measured cannot be started again. Stopping it with remove: false
        // keeps the name taken, so the next start throws as well.
        Assert.Throws<ArgumentException>(() => profiler.StartMeasure("boot"));
        profiler.StopMeasure("boot", remove: false);
        Assert.Throws<ArgumentException>(() => profiler.StartMeasure("boot"));
        profiler.StopMeasure("boot", saveToLog: false);
        // Stopping an unknown name does not throw, and leaves no entry in the saved file.
        profiler.StopMeasure("nothing");
        profiler.SaveLog(folder);
        Assert.Equal(["boot"], IOUtils.Deserialize<Dictionary<string, long>>(Path.Combine(folder, KXProfiler.OutputFile))!.Keys);
    }

    [Fact]
    public void A_heart_that_stops_is_reported_once()
    {
        var (asked, reports) = (0, 0);
        // The answer is true for the first two calls and false from the third on.
        var heartbeat = new Heartbeat(() => Task.FromResult(++asked < 3));
        heartbeat.Run(() => reports++, game.Stage.FindAll<Component>()[0], 1);
        game.Driver.Wait(1.5f);
        // With a beat each second, 1.5 seconds hold two questions: one at the start and one a
        // second later.
        Assert.Equal((2, 0, true), (asked, reports, heartbeat.Running));
        game.Driver.Wait(4);
        // The third answer is false, so the loss is reported and the beating ends; the remaining
        // seconds bring no more questions.
        Assert.Equal((3, 1, false), (asked, reports, heartbeat.Running));
        heartbeat.Run(() => reports++, game.Stage.FindAll<Component>()[0], 1);
        // Any further answer would be false, so the count stays at 1 only because Stop comes
        // before a report.
        heartbeat.Stop();
        game.Driver.Wait(2);
        Assert.Equal(1, reports);
    }

    [Fact]
    public void Each_load_test_reads_the_next_figure()
    {
        string?[] read = [.. Enumerable.Range(0, 7).Select(static _ => LoadTest.LoadUnits(Root.Instance)?.Name)];
        // There are six figures and the seventh read is the first again. The order holds only if
        // the round stands at its beginning when the test starts.
        Assert.Equal(["Peasant1", "Warrior1", "PatchworkMiniBoss", "Assassin1", "Archer1", "Kid1", "Peasant1"], read);
    }

    [Fact]
    public void Figures_are_placed_on_their_side_of_a_battlefield_without_a_battle()
    {
        // This table names no Env, and opening it throws.
        Assert.Throws<KeyNotFoundException>(static () => BattlePreview.Open(DataLoader.Parse("Length;20")));
        BattlePreview.Open(DataLoader.Parse(";Env;Env_02_a_frost;;Length;20;"));
        var preview = game.Stage.Find<BattlePreviewSession>()!;
        // Figures are added only once the session says that it is ready.
        game.Driver.WaitUntil(() => preview.IsReady, 30);
        var (own, other, boss) = (preview.AddUnit("Knight1", 3, CombatSide.Player), preview.AddUnit("Orc1", 1, CombatSide.Enemy), preview.AddCharacter("DimwickBoss", CombatSide.Enemy));
        game.Driver.Wait(0.5f);
        Assert.Equal(("Env_02_a_frost", 20), (preview.BattleVisual.Context.BattleEnv.Name, preview.BattleConfig.Level.Distance));
        // The player's side lies at negative positions and the enemy's mirrors it at positive
        // ones. The boss is only held to the field as a whole.
        Assert.InRange(own.Position, -5.5f, -1.1f);
        Assert.InRange(other.Position, 1.1f, 5.5f);
        Assert.InRange(boss.Position, -5, 5);
    }

    [Fact]
    public void Figures_are_found_by_what_they_strike_with()
    {
        // Both searches are checked with the same pair from either side: Knight1 cuts and does not
        // shoot, Archer1 shoots and does not cut.
        var armed = PrototypeUtils.FindPrototypesByCustomData("weaponType", "Cutting").Select(static found => found.Id).ToList();
        Assert.Contains("Knight1", armed);
        Assert.DoesNotContain("Archer1", armed);

        var shooters = PrototypeUtils.FindProjectilePrototypes().Select(static found => found.Id).ToList();
        Assert.Contains("Archer1", shooters);
        Assert.DoesNotContain("Knight1", shooters);
    }

    private void Click(Vector2 place) => Stroke(((int)place.X, (int)place.Y));

    /// <summary>
    /// Holds the pointer down through all places, one frame for each, and lets go in a frame of its
    /// own at the last place. A single place is therefore a click and several are a drag; without
    /// the last step the release would go unseen.
    /// </summary>
    private void Stroke(params (int X, int Y)[] places)
    {
        foreach (var (x, y) in places)
        {
            game.Driver.Pointer = new Vector2(x, y);
            game.Driver.IsPointerDown = true;
            game.Driver.Step();
        }

        game.Driver.IsPointerDown = false;
        game.Driver.Step();
    }
}
