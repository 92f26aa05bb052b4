using Ostrel.Engine.Ui;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>
/// Darkens the screen except for one thing, at which a hand points. It follows that thing, and tells when the player cannot
/// press it.
/// </summary>
public sealed class Highlight : BehaviourBase
{
    /// <summary>Above all windows, below messages and the cover of the screen.</summary>
    private const int Order = 32001;
    private const float NightTime = 0.3f;
    private const float Darkness = 0.59f;

    /// <summary>Seconds that the thing may be missing, as while its screen is being made.</summary>
    private const float LongestSearch = 5;

    /// <summary>From its middle to the finger tip, as shares of its size, so that the hand leaves its face free.</summary>
    private static readonly Vector2 TipPlace = new(0.24f, -0.16f);

    private const float FingerWidth = 20;

    private Func<SceneObject?> find = static () => null;
    private Action lost = static () => { };
    private SceneObject? target;
    private Raised? raised;
    private float missing;
    private float age;

    public Image dark = null!;
    public RectTransform glow = null!;
    public Pointer pointer = null!;

    /// <summary>What the player is to press; none while it is not there.</summary>
    public SceneObject? Target => target.Alive() ? target : null;

    private Button? Button => Target?.Get<Button>() ?? Target?.InChildren<Button>();

    /// <summary>Closed sections are kept, and hide all that they hold.</summary>
    public static bool IsSeen(SceneObject thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
        {
            if (at.Get<Canvas>() is { Enabled: false }) return false;
        }

        return thing.IsActive;
    }

    /// <param name="search">Finds the thing.</param>
    /// <param name="onLost">Called when it has been out of reach for too long.</param>
    public void Init(Func<SceneObject?> search, Action onLost)
    {
        (find, lost) = (search, onLost);
        Rect.Stretch();
        Follow();
        pointer.Init(PlaceOfTip);
    }

    /// <summary>A part of what the player is to press, and of no other button that lies on it. One that is switched off is only a picture.</summary>
    public bool Answers(SceneObject thing)
    {
        if (!thing.IsWithin(Target)) return false;
        var at = thing;
        while (at != Target && at.Get<Button>() is not { Enabled: true }) at = at.Parent!;
        return at == Target || Target!.Get<Button>() is null;
    }

    /// <summary>A pixel lies within what the player is to press.</summary>
    public bool Covers(Vector2 pixel) => Target is not null && Sight.Of(Target)?.Contains(pixel) == true;

    /// <summary>In the next frame, when whoever waits for it hears it.</summary>
    public void Press() => After(0, () => Button?.OnClick(new PointerEvent()));

    protected override void OnUpdate()
    {
        age += Clock.UnscaledDelta;
        dark.Color = dark.Color.WithAlpha(Darkness * MathF.Min(1, age / NightTime));
        Follow();
        if (target is not null && !IsOnScreen(target)) target.InParents<ScrollComponent>()?.ScrollTo(target);
        missing = target is not null && IsOnScreen(target) && target.Get<Button>() is null or { Interactable: true, IsRunning: true } ? 0 : missing + Clock.UnscaledDelta;
        if (missing > LongestSearch) lost();

        // Enter and Space press it, too.
        if (Button is { CanFocus: true } button && (Stage.Focus.Current is not { } other || !Stage.Pointers.Allows(other.Object))) Stage.Focus.Set(button);
    }

    protected override void OnLayout()
    {
        if (Target is null || Stage.Pointers.CameraOf(Object) is not { } own || Sight.Of(Target) is not { } place) return;
        glow.Position = new Vector3(own.ToWorld(place.Center), 0);
        glow.Size = place.Size * own.ViewSize.Y / Stage.ScreenSize.Y;
    }

    protected override void OnDestroyed() => raised?.PutBack();

    /// <summary>The finger rests beside what is written there. What the player drags needs none.</summary>
    private Vector2? PlaceOfTip()
    {
        if (Target is null || Target.InParents<DragComponent>() is { DraggedObject: not null } || Sight.Of(Target) is not { } place) return null;
        var tip = place.Center + place.Size * TipPlace;
        var finger = new Vector2(FingerWidth) * Stage.ScreenSize.Y / 720;
        foreach (var text in Target.AllInChildren<Label>().Select(Sight.Of).OfType<Box>())
        {
            if (text.Overlaps(new Box(tip - finger / 2, finger))) tip.X = text.Max.X + finger.X / 2;
        }

        return Vector2.Min(tip, place.Max - finger / 2);
    }

    /// <summary>The player may have scrolled it away before the screen went dark.</summary>
    private bool IsOnScreen(SceneObject thing) => Stage.Pointers.PlaceOf(thing) is { } place && place == Vector2.Clamp(place, Vector2.Zero, Stage.ScreenSize);

    private void Follow()
    {
        if (target.Alive() && IsSeen(target)) return;
        raised?.PutBack();
        raised = null;
        target = find();
        glow.Object.ActiveSelf = target is not null;

        // The dark would cover what stands in the world, not in the user interface.
        dark.Object.ActiveSelf = target is null || target.Transform is RectTransform;
        if (target?.Transform is not RectTransform) return;
        target.InParents<ScrollRectSnap>()?.CenterToItem(target);
        target.InParents<ScrollComponent>()?.ScrollTo(target);
        raised = new Raised(target);
    }

    /// <summary>Lifts an object of the user interface out of its screen, and puts it back. Meanwhile nobody scrolls it away.</summary>
    private sealed class Raised
    {
        private readonly ScrollRectSnap? strip;
        private readonly ScrollComponent? list;
        private readonly List<Canvas> inner;
        private readonly Canvas canvas;
        private readonly (bool Overrides, DrawLayer Layer, int Order, int Priority)? before;

        public Raised(SceneObject thing)
        {
            inner = thing.AllInChildren<Canvas>(includeInactive: true).FindAll(canvas => canvas.Object != thing && canvas.OverrideSorting);
            foreach (var part in inner) part.OverrideSorting = false;
            if (thing.Get<Canvas>() is { } own) before = (own.OverrideSorting, own.SortingLayer, own.SortingOrder, own.PointerPriority);
            strip = thing.InParents<ScrollRectSnap>();
            strip?.IsHeld = true;
            list = thing.InParents<ScrollComponent>();
            list?.IsHeld = true;
            canvas = thing.GetOrAdd<Canvas>();
            (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder, canvas.PointerPriority) = (true, DrawLayer.UI, Order, Order);
        }

        public void PutBack()
        {
            strip?.IsHeld = false;
            list?.IsHeld = false;
            foreach (var part in inner) part.OverrideSorting = true;
            if (before is { } old) (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder, canvas.PointerPriority) = old;
            else if (canvas.Alive()) canvas.DestroyNow();
        }
    }
}
