using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Explains its object in a few words when it is clicked or the mouse rests on it, until the mouse leaves.</summary>
public sealed class TooltipController : Controller, IPointerPress, IPointerHover
{
    /// <summary>A mouse that only passes by shows nothing.</summary>
    private const float RestBeforeShown = 0.5f;

    private double? dueTime;

    /// <summary>The object has come to where the mouse already was: it asks for nothing until it moves.</summary>
    private bool cameToMouse;

    public enum Placement
    {
        TOP,
        BOTTOM,
        LEFT,
        RIGHT,
    }

    public string TextId { get; set; } = "";

    /// <summary>Shown instead of the text of <see cref="TextId"/>.</summary>
    public string Text { get; set; } = "";

    /// <summary>The one that is open.</summary>
    public TooltipPopUpController? TooltipPopUp { get; private set; }

    public Placement TooltipPlacement { get; set; }

    /// <summary>Between the object and the pop-up.</summary>
    public Vector2 PositionOffset { get; set; } = new(8);

    /// <summary>How long the object is held before it shows.</summary>
    public float DisplayDelaySeconds { get; set; }

    /// <summary>It goes by itself after so long.</summary>
    public float CloseDelaySeconds { get; set; } = 10;

    public void SetText(string text) => Text = text;

    public void OnPress(PointerEvent pointer)
    {
        dueTime = Clock.Time + DisplayDelaySeconds;
        if (DisplayDelaySeconds <= 0) Show();
    }

    /// <summary>The click of a button has done something else.</summary>
    public void OnRelease(PointerEvent pointer)
    {
        if (pointer.Dragged is not null || Object.Get<Button>() is not null) Hide();
    }

    public void OnEnter(PointerEvent pointer)
    {
        cameToMouse = Stage.Controls.PointerMove == Vector2.Zero;
        if (!cameToMouse) WaitForRest();
    }

    public void OnExit(PointerEvent pointer) => Hide();

    protected override void OnDisabled() => Hide();

    protected override void OnUpdate()
    {
        if (cameToMouse && Stage.Controls.PointerMove != Vector2.Zero)
        {
            cameToMouse = false;
            WaitForRest();
        }

        if (dueTime is not { } due) return;
        if (Clock.Time > due + CloseDelaySeconds) Hide();
        else if (TooltipPopUp is null && Clock.Time > due) Show();
    }

    private void WaitForRest() => dueTime ??= Clock.Time + MathF.Max(DisplayDelaySeconds, RestBeforeShown);

    private void Show()
    {
        if (TooltipPopUp.Alive()) return;
        var text = Text.Length > 0 ? Text : TextId.Length > 0 ? Root.Instance.Text.GetText(TextId) : "";
        if (text.Length == 0) return;
        TooltipPopUp = TooltipPopUpController.Make();
        TooltipPopUp.Show(text, this);
    }

    private void Hide()
    {
        (dueTime, cameToMouse) = (null, false);
        if (TooltipPopUp.Alive()) TooltipPopUp.Object.Destroy();
        TooltipPopUp = null;
    }
}

/// <summary>The words beside an object.</summary>
public sealed class TooltipPopUpController : Controller
{
    /// <summary>Seconds for which an answer to a click stays.</summary>
    private const float ReadingTime = 2.5f;

    /// <summary>Units over the middle of something on the map.</summary>
    private const float Above = 60;

    public Label lblText = null!;

    public static TooltipPopUpController Make() => Root.Instance.Res.Instantiate<TooltipPopUpController>("Prefabs/Lib/Ui/Components/Tooltip");

    /// <summary>Answers a click on something that lies in the world, for as long as it takes to read.</summary>
    public static void Tell(string text, SceneObject about)
    {
        if (about.Stage.Pointers.PlaceOf(about) is not { } pixel) return;
        about.Stage.Find<TooltipPopUpController>()?.Object.Destroy();
        var answer = Make();
        answer.Write(text);
        answer.Place(answer.Stage.Pointers.CameraOf(answer.Object)!.ToWorld(pixel), Vector2.Zero, TooltipController.Placement.TOP, new Vector2(Above));
        answer.After(ReadingTime, answer.Object.Destroy);
    }

    public void Show(string text, TooltipController about)
    {
        Write(text);
        var below = about.Object.InParents<Canvas>();
        var canvas = UiManager.InsertCanvas(Object);
        (canvas.SortingLayer, canvas.SortingOrder, canvas.TakesPointers) = (below?.SortingLayer ?? DrawLayer.UI, (below?.SortingOrder ?? 0) + 1, false);
        Place(about.Rect.ToWorld(about.Rect.Rect.Center), about.Rect.Size * about.Rect.WorldScale, about.TooltipPlacement, about.PositionOffset);
    }

    private void Write(string text)
    {
        Object.SetParent(Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object, keepWorldPlace: false);
        lblText.Text = text;
        LayoutGroup.Rebuild(Object);
    }

    private void Place(Vector2 about, Vector2 size, TooltipController.Placement side, Vector2 gap)
    {
        var screen = Root.Instance.UiManager.Env.SceneCanvas.Rect.Size;
        var middle = Object.Parent!.Transform.ToLocal(about);
        var away = (size + Rect.Size) / 2 + gap;
        middle += side switch
        {
            TooltipController.Placement.TOP => new Vector2(0, away.Y),
            TooltipController.Placement.BOTTOM => new Vector2(0, -away.Y),
            TooltipController.Placement.LEFT => new Vector2(-away.X, 0),
            _ => new Vector2(away.X, 0),
        };

        // It stays on the screen.
        var room = Vector2.Max(Vector2.Zero, (screen - Rect.Size) / 2);
        middle = Vector2.Clamp(middle, -room, room);
        Rect.LocalPosition = new Vector3(middle + Rect.Size * (Rect.Pivot - new Vector2(0.5f)), 0);
    }
}
