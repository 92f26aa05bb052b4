/*
 * Plays pointer and keyboard against small scenes and compares which listeners were called, in
 * which order. Load puts a piece of XML under a scaled canvas with a camera, Listen lets buttons
 * write their names into calls, and the Driver moves pointer, wheel and keys and steps the stage.
 * Load must come first, since Listen and the Driver look objects up by name. Sideways and Slot,
 * the two ends of a drag, write into the same list as the buttons.
 */
using System.Numerics;
using System.Text;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Raylib_cs;

namespace Ostrel.Engine.Tests.Ui;

public class PointerTests
{
    private readonly ListLog log = new();
    private readonly List<string> calls = [];
    private readonly Stage stage;
    private readonly Driver player;

    public PointerTests()
    {
        stage = new Stage(log);
        player = new Driver(stage);
    }

    [Fact]
    public void Clicks_reach_what_lies_on_top_by_canvas_order_and_priority()
    {
        // Of two equal things the later one in the file would lie on top; here the sorting order 5
        // against 1 turns that round.
        Load("""
            <Rect name="high" width="200" height="100"><Canvas overrideSorting="true" sortingOrder="5"/><TouchArea/><Button/></Rect>
            <Rect name="low" width="300" height="100"><Canvas overrideSorting="true" sortingOrder="1"/><TouchArea/><Button/></Rect>
            """);
        Listen("high", "low");
        player.Tap("high");
        Assert.Equal(["high"], calls);
        // Tap refuses to click what is covered and names what lies there instead.
        Assert.Contains("high is there", Assert.Throws<InvalidOperationException>(() => player.Tap("low")).Message);

        // A second look at the same things, into a texture, changes nothing.
        var mirror = new SceneObject(stage, "mirror").Add<Camera>();
        (mirror.Depth, mirror.Target) = (50, new RenderTexture(64, 64));
        player.Tap("high");
        Assert.Equal(["high", "high"], calls);
        // Takes out one of the two equal entries, so that the last check counts the taps before
        // this as one.
        calls.RemoveAt(0);

        // PointerPriority goes before the sorting order, so "low" now wins with 1 against 5.
        stage.Find("low")!.Get<Canvas>()!.PointerPriority = 1;
        // A tap on something else too soon after the last one would be taken for the second click
        // of two and not arrive.
        player.Wait(0.3f);
        player.Tap("low");
        // With its canvas switched off "low" can no longer be hit, whatever its priority.
        stage.Find("low")!.Get<Canvas>()!.Enabled = false;
        player.Wait(0.3f);
        player.Tap("high");
        Assert.Equal(["high", "low", "high"], calls);
    }

    [Fact]
    public void The_second_click_of_two_does_not_reach_what_came_to_light_with_the_first()
    {
        Load("""
            <Rect name="below" width="200" height="100"><TouchArea/><Button/></Rect>
            <Rect name="above" width="200" height="100"><TouchArea/><Button/></Rect>
            """);
        Listen("below", "above");
        player.Tap("above");
        // Two quick clicks on the same button both count; what is held back is a quick click on
        // something new.
        player.Tap("above");
        stage.Find("above")!.ActiveSelf = false;
        // This tap comes at once after the others and is swallowed; the same tap after 0.3 seconds
        // arrives.
        player.Tap("below");
        Assert.Equal(["above", "above"], calls);
        player.Wait(0.3f);
        player.Tap("below");
        Assert.Equal(["above", "above", "below"], calls);
    }

    [Fact]
    public void A_click_runs_the_listeners_it_began_with_once_and_only_while_interactable()
    {
        Load("""<Rect name="button" width="200" height="100"><TouchArea/><Button/></Rect>""");
        var button = stage.Find("button")!.Get<Button>()!;
        // The listener empties the list, adds another and throws, all during one click. "beside"
        // must still run, because the click keeps to the listeners it began with, and the
        // exception must end in the log.
        button.Clicked += () =>
        {
            calls.Add("first");
            button.RemoveAllListeners();
            button.Clicked += () => calls.Add("second");
            throw new InvalidOperationException("broken");
        };
        button.Clicked += () => calls.Add("beside");
        player.Tap("button");
        Assert.Equal(["first", "beside"], calls);
        Assert.Single(log.Lines);
        // Only "second" is left by now. The tap after it finds the button not interactable and
        // adds nothing.
        player.Tap("button");
        button.Interactable = false;
        player.Tap("button");
        Assert.Equal(["first", "beside", "second"], calls);
    }

    [Fact]
    public void A_button_that_gives_way_under_the_pointer_still_takes_the_click_on_its_rim()
    {
        Load("""<Rect name="button" width="200" height="100"><TouchArea/><Button/></Rect>""");
        Listen("button");
        // The button reaches 100 to each side and 50 up and down from the middle of the screen, so
        // these points lie one unit inside its edge.
        foreach (var rim in (ReadOnlySpan<Vector2>)[new(0, 49), new(0, -49), new(-99, 49), new(99, -49)])
        {
            player.Pointer = stage.ScreenSize / 2 + rim;
            player.IsPointerDown = true;
            // Held this long, the button has time to give way before the pointer lets go.
            player.Wait(0.3f);
            player.IsPointerDown = false;
            player.Step();
        }

        Assert.Equal(["button", "button", "button", "button"], calls);
    }

    [Fact]
    public void A_drag_is_no_click_and_a_refused_one_scrolls_the_list_around()
    {
        Load("""
            <Rect name="list" width="400" height="300">
              <ScrollComponent/>
              <Rect name="content" left="0" right="0" top="0" height="0">
                <ColumnLayout spacing="10" stretch="true"/><FitContent horizontal="false"/>
                <Rect name="card" height="200"><TouchArea/><Button/><Sideways/></Rect>
                <Rect name="next" height="200"/>
                <Rect name="last" height="200"/>
              </Rect>
            </Rect>
            <Rect name="slot" left="10" width="100" height="100"><TouchArea/><Slot/></Rect>
            """);
        Listen("card");
        var list = stage.Find("list")!.Get<ScrollComponent>()!;
        var card = stage.Find("card")!.Get<Sideways>()!;
        stage.Find("slot")!.Get<Slot>()!.Calls = card.Calls = calls;
        player.Step();
        // Three cards of 200 and two gaps of 10 make 620, although the file says height 0.
        Assert.Equal(620, stage.Find("content")!.Rect.Size.Y);
        Assert.Equal(1, list.VerticalPosition);

        player.Drag("card", new Vector2(0, 100));
        // The content is 620 - 300 = 320 longer than the list, so 100 of drag is about 0.31, and 1
        // becomes about 0.69.
        Assert.InRange(list.VerticalPosition, 0.55f, 0.8f);
        Assert.Empty(calls);
        // The list may glide on after the drag, so it gets time to come to rest before it is set
        // back to the top.
        player.Wait(3);
        list.VerticalPosition = 1;
        player.Drag("card", "slot");
        // The drop is told to the target before the dragged thing hears of the end, and the button
        // under the press gets no click.
        Assert.Equal(["start", "drop card", "end"], calls);
        player.Tap("card");
        Assert.Equal("card", calls[^1]);

        player.Turn(-20, "list");
        player.Wait(2);
        Assert.Equal(0, list.VerticalPosition);
        list.ScrollTo(stage.Find("next")!);
        // "next" reaches from 210 to 410, and its middle, 310, is the middle of the content, hence
        // 0.5.
        Assert.Equal(0.5f, list.VerticalPosition, 0.01f);
        player.IsPointerDown = true;
        player.Pointer = new Vector2(640, 360);
        player.Step();
        player.Pointer = new Vector2(900, 360);
        player.Step();
        // The pointer is still down, so it is the lost focus and not a release that must leave
        // nothing dragged.
        player.HasFocus = false;
        player.Step();
        Assert.False(stage.Pointers.IsDragging);
    }

    [Fact]
    public void The_keyboard_goes_round_what_can_be_reached()
    {
        // The window has a TouchArea of its own and covers "under", which is why Tab passes that
        // button by.
        Load("""
            <Rect name="under" width="200" height="100"><TouchArea/><Button/></Rect>
            <Rect name="window" width="600" height="400">
              <TouchArea/>
              <Rect name="one" width="100" height="50" x="-100"><TouchArea/><Button/></Rect>
              <Rect name="sound" width="100" height="50"><TouchArea/><Slider/></Rect>
              <Rect name="two" width="100" height="50" x="100"><TouchArea/><Toggle/></Rect>
            </Rect>
            """);
        // "two" holds a Toggle, which also answers to Get<Button>.
        Listen("under", "one", "two");
        player.Press(KeyboardKey.Tab);
        player.Press(KeyboardKey.Enter);
        player.Press(KeyboardKey.Tab);
        player.Press(KeyboardKey.Right);
        player.Press(KeyboardKey.Tab);
        player.Press(KeyboardKey.Space);
        // After the last one Tab returns to "one", so Enter clicks it a second time.
        player.Press(KeyboardKey.Tab);
        player.Press(KeyboardKey.Enter);
        Assert.Equal(["one", "two", "one"], calls);
        Assert.True(stage.Find("two")!.Get<Toggle>()!.IsOn);
        Assert.Equal(0.05f, stage.Find("sound")!.Get<Slider>()!.Value, 0.001f);
    }

    private void Listen(params string[] names)
    {
        foreach (var name in names) stage.Find(name)!.Get<Button>()!.Clicked += () => calls.Add(name);
    }

    private void Load(string content)
    {
        var file = $"""
            <Scene>
              <Object name="camera"><Camera/></Object>
              <Rect name="canvas"><CanvasScaler camera="camera"/>{content}</Rect>
            </Scene>
            """;
        // Whatever path is asked for, the answer is this one text, so the name "test" means
        // nothing.
        var library = new TemplateLibrary(stage, _ => new MemoryStream(Encoding.UTF8.GetBytes(file)), typeof(PointerTests).Assembly);
        Assert.True(library.LoadScene("test"));
        Assert.Empty(log.Lines);
        player.Step();
    }

    public sealed class Sideways : Component, IPointerDrag
    {
        public List<string>? Calls { get; set; }

        /// <summary>
        /// Takes the drag only if it goes further sideways than up or down: for (0, 100) 0 &gt; 100
        /// is false, so the list around gets it. Equal distances are refused too.
        /// </summary>
        public bool TakesDrag(PointerEvent pointer) => MathF.Abs(pointer.Position.X - pointer.PressPosition.X) > MathF.Abs(pointer.Position.Y - pointer.PressPosition.Y);

        public void OnDragStart(PointerEvent pointer) => Calls?.Add("start");

        public void OnDrag(PointerEvent pointer)
        {
        }

        public void OnDragEnd(PointerEvent pointer) => Calls?.Add("end");
    }

    public sealed class Slot : Component, IPointerDrop
    {
        public List<string>? Calls { get; set; }

        public void OnDrop(PointerEvent pointer) => Calls?.Add($"drop {pointer.Dragged?.Name}");
    }
}
