/*
 * Checks how TemplateLibrary turns XML into scene objects. The library reads through a delegate
 * that looks into the files dictionary, so a test first puts its texts there under paths ending in
 * .xml and then calls Load, Make or LoadScene with the path without that ending. Mistakes in the
 * XML arrive as lines in the log, which a test either compares or expects to be empty. The
 * component classes at the end are what the elements in the XML name.
 */
using System.Numerics;
using System.Text;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;

namespace Ostrel.Engine.Tests.Templates;

public class TemplateTests
{
    private readonly ListLog log = new();
    private readonly Dictionary<string, string> files = [];
    private readonly Stage stage;
    private readonly TemplateLibrary library;

    public TemplateTests()
    {
        stage = new Stage(log);
        // A path that is not in the dictionary gives null, which stands for a file that does not
        // exist. The assembly lets the library find Holder, View and Finder by their names.
        library = new TemplateLibrary(
            stage,
            path => files.TryGetValue(path, out var text) ? new MemoryStream(Encoding.UTF8.GetBytes(text)) : null,
            typeof(TemplateTests).Assembly);
    }

    [Fact]
    public void Fields_of_every_kind_are_read_and_lists_belong_to_each_copy()
    {
        files["Prefabs/Hero.xml"] = """
            <Object x="3" y="-2" scale="2" tag="Hero">
              <Holder text="Hi" amount="12" speed="0.5" place="1 2" mood="calm" missing="" names="a, b" next="Prefabs/Hero" pressed="Count(5)">
                <prices><Price kind="Calm" amount="3"/><Price amount="4"/></prices>
                <best kind="Angry" amount="9"/>
              </Holder>
            </Object>
            """;
        var template = library.Load("Prefabs/Hero")!;
        var one = template.Make().Get<Holder>()!;
        var two = template.Make().Get<Holder>()!;
        Assert.Empty(log.Lines);
        // Missing starts at 1, so null shows that the empty attribute was read and not passed
        // over. Lower-case "calm" finds Mood.Calm.
        Assert.Equal(("Hi", 12, 0.5f, new Vector2(1, 2), Mood.Calm, null), (one.Text, one.Amount, one.Speed, one.Place, one.Mood, one.Missing));
        Assert.Equal(["a", "b"], one.names);
        // The second price names no kind and falls back on the default of the record, Angry.
        Assert.Equal([new Price(Mood.Calm, 3), new Price(Mood.Angry, 4)], one.Prices);
        Assert.Equal(9, one.Best.Amount);
        // The attribute next names the very file it stands in, and the answer is the instance
        // already loaded, not a second one.
        Assert.Same(template, one.Next);
        Assert.Same(template, library.Load("Prefabs/Hero"));
        Assert.NotSame(one.Prices, two.Prices);
        Assert.Equal(new Vector3(3, -2, 0), one.Transform.Position);
        Assert.Equal("Hi", template.Get<Holder>()!.Text);
        // The attribute pressed="Count(5)" ties the event to that method, so 12 becomes 17.
        one.Press();
        Assert.Equal(17, one.Amount);
        // The holder that the template itself answers with is not on the stage, so the two copies
        // are all there is.
        Assert.Equal(2, stage.FindAll<Holder>().Count);
    }

    [Fact]
    public void Nested_templates_take_parameters_parts_and_content_and_keep_their_own_names_apart()
    {
        // Names in braces are replaced by what the user of the panel passes, or by the value of
        // the Param. Content marks the place where the user's own children go.
        files["Prefabs/Ui/Kit/Panel.xml"] = """
            <Rect width="300" height="200">
              <Param name="title" value="none"/>
              <Param name="icon" value=""/>
              <View hint="{title}"/>
              <Rect name="label"><Holder text="{title}"/></Rect>
              <Rect name="inner" inset="10"><Content/><Rect name="last"/></Rect>
              <Rect name="icon" if="{icon}"/>
            </Rect>
            """;
        // View and Part change what the panel already has; the other two children are new and go
        // to its Content.
        files["Prefabs/Ui/Window.xml"] = """
            <Kit.Panel title="Hello" width="400" left="20">
              <View hint="changed"/>
              <Part name="label" y="7"><Holder amount="3"/></Part>
              <Rect name="row"/>
              <Kit.Panel name="small" icon="yes"/>
            </Kit.Panel>
            """;
        var parent = new SceneObject(stage, "parent", isRect: true);
        parent.Rect.SizeDelta = new(1000);
        var window = library.Make("Prefabs/Ui/Window", parent)!;
        Assert.Empty(log.Lines);
        Assert.Equal("Window", window.Name);
        Assert.Equal(new Vector2(400, 200), window.Rect.Size);
        // The parent is 1000 wide around 0, so its left edge lies at -500, and left="20" makes
        // that -480.
        Assert.Equal(-480, window.Rect.ToWorld(window.Rect.Rect.Min).X);
        // The new children take the place of Content and therefore come before "last".
        Assert.Equal(["row", "small", "last"], window.Child("inner")!.Children.Select(child => child.Name));
        // An inset of 10 on both sides takes 20 from 400 and from 200.
        Assert.Equal(new Vector2(380, 180), window.Child("inner")!.Rect.Size);
        // The outer panel leaves icon empty, so its if drops the element; the small one passes
        // "yes" and keeps it.
        Assert.Null(window.Child("icon"));
        Assert.NotNull(window.Child("inner/small/icon"));

        var view = window.Get<View>()!;
        Assert.Equal("changed", view.Hint);
        // The text comes from the parameter title, the amount from the Part, and both end up on
        // one Holder.
        Assert.Equal(("Hello", 3), (view.label.Text, view.label.Amount));
        // Both panels have a "label", and the view of the small one must find its own.
        Assert.Same(window.Child("inner/small/label"), window.Child("inner/small")!.Get<View>()!.label.Object);
    }

    [Fact]
    public void A_mistake_names_file_line_and_element_and_the_rest_still_stands()
    {
        files["Prefabs/Bad.xml"] = """
            <Rect>
              <Holder amount="many" colour="red"/>
              <View/>
              <Kit.Nothing name="gap"/>
              <Unknown/>
              <Use name="self" template="Prefabs/Bad"/>
              <Rect name="good"><Image sprite="none"/></Rect>
            </Rect>
            """;
        files["Prefabs/Torn.xml"] = "<Rect>\n<Rect></Rect>";
        var bad = library.Make("Prefabs/Bad")!;
        // The order counts: unknown names and templates of the whole file come first (2, 4, 5, 6),
        // values and links after them (2, 3, 7).
        string[] expected =
        [
            "Prefabs/Bad.xml(2): <Holder> has no field \"colour\"",
            "Prefabs/Bad.xml(4): <Kit.Nothing> there is no template \"Prefabs/Ui/Kit/Nothing\"",
            "Prefabs/Bad.xml(5): <Unknown> there is no component",
            "Prefabs/Bad.xml(6): <Use> \"Prefabs/Bad\" contains itself",
            "Prefabs/Bad.xml(2): <Holder> amount cannot be read: expected a number, not \"many\"",
            "Prefabs/Bad.xml(3): <View> needs an object \"label\" with a Holder",
            "Prefabs/Bad.xml(7): <Image> sprite cannot be read: expected a Sprite, \"none\" does not exist",
        ];
        Assert.Equal(expected.Length, log.Lines.Count);
        // Zip stops at the shorter list, so without the count above a missing message would go
        // unnoticed.
        Assert.All(expected.Zip(log.Lines), pair => Assert.StartsWith(pair.First, pair.Second));
        Assert.Same(stage.Painter.Sprites.Placeholder, bad.Child("good")!.Get<Image>()!.Sprite);
        Assert.NotNull(bad.Child("gap")!.Get<BrokenPart>());

        // The root is not closed in this file, yet Make gives an object, marked with a BrokenPart,
        // where a missing file gives null.
        Assert.NotNull(library.Make("Prefabs/Torn")!.Get<BrokenPart>());
        Assert.StartsWith("Prefabs/Torn.xml(2)", log.Lines[^1]);
        Assert.Null(library.Load("Prefabs/Missing"));

        files["Scenes/Empty.xml"] = "<Scene/>";
        Assert.NotNull(library.Make("Scenes/Empty")!.Get<BrokenPart>());
    }

    [Fact]
    public void A_scene_stands_whole_before_its_first_hook_and_replaces_the_one_before()
    {
        // Finder looks for "game" in its OnCreated although "game" stands after it, so it succeeds
        // only if all objects exist before the first hook runs.
        files["Scenes/Start.xml"] = """
            <Scene>
              <Object name="intro"><Finder wanted="game"/></Object>
              <Object name="game" keep="true"/>
            </Scene>
            """;
        var old = new SceneObject(stage, "old");
        Assert.True(library.LoadScene("Scenes/Start"));
        // A scene that cannot be loaded leaves the present one standing, as the name "Start" shows
        // below.
        Assert.False(library.LoadScene("Scenes/Missing"));
        Assert.Equal(("Start", false), (stage.SceneName, old.Alive()));
        Assert.Equal("game", stage.Find<Finder>()!.Found?.Name);
    }

    public enum Mood
    {
        Angry,
        Calm,
    }

    public sealed record Price(Mood Kind = Mood.Angry, int Amount = 0);

    public sealed class Holder : Component
    {
        public List<string> names = [];

        public event Action? Pressed;

        public string Text { get; set; } = "";

        public int Amount { get; set; }

        public float Speed { get; set; }

        public Vector2 Place { get; set; }

        public Mood Mood { get; set; }

        public int? Missing { get; set; } = 1;

        public List<Price> Prices { get; set; } = [];

        public Price Best { get; set; } = new();

        public Template? Next { get; set; }

        public void Count(int by) => Amount += by;

        public void Press() => Pressed?.Invoke();
    }

    public sealed class View : Component
    {
        /// <summary>
        /// Filled with the Holder on the child that bears the name of this field; if there is none,
        /// the library reports it.
        /// </summary>
        public Holder label = null!;

        public string Hint { get; set; } = "";

        /// <summary>
        /// No child has this name in these tests, and yet no message is expected, unlike for label.
        /// </summary>
        public SceneObject? Somewhere { get; set; }
    }

    public sealed class Finder : Component
    {
        public string Wanted { get; set; } = "";

        public SceneObject? Found { get; private set; }

        protected override void OnCreated() => Found = Stage.Find(Wanted);
    }
}
