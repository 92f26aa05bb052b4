using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Map.Regions;
using Ostrel.Game.Ui;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Map.Swiping;

/// <summary>
/// Lets the player pull the region aside. Let go near the middle it springs back; beyond, it leaves the screen and its
/// neighbour may come. The wheel and the arrow keys do the same.
/// </summary>
public sealed class MapRegionSwiper : Component
{
    private const int NoTouch = -1;
    private const float LeavingTime = 0.1f;

    private MapRegionController? region;
    private Vector2 startTouchScrPos;
    private Vector2 startTouchWPos;
    private int touchId = NoTouch;
    private int swipeDirection;
    private SceneTask? swipeRoutine;

    /// <summary>Again and again while the region is being pulled.</summary>
    public event Action? OnStartSwipingAction;

    /// <summary>The region has come to rest.</summary>
    public event Action? OnFinishSwipingAction;

    /// <summary>The region has left the screen: -1 to the left, 1 to the right.</summary>
    public event Action<IMapRegionController, int>? MapRegionSwipedAway;

    /// <summary>How far the region gives way where there is nothing beside it, in units of the world.</summary>
    public float EdgeSpringLength { get; set; } = 0.8f;

    /// <summary>Let go beyond this the region leaves.</summary>
    public float SwipeAwayDistance { get; set; } = 2;

    /// <summary>From so many pixels on, missions take no taps.</summary>
    public int SwipePixTreshold { get; set; } = 20;

    /// <summary>Switched off in the middle of a pull, the region springs back.</summary>
    public override bool Enabled
    {
        get => base.Enabled;
        set
        {
            base.Enabled = value;
            if (!value && touchId != NoTouch) LetGo(mayLeave: false);
        }
    }

    public MapCam Cam = null!;

    public WorldMap WorldMap = null!;

    private bool IsMoving => swipeRoutine is { HasEnded: false };

    public void OnRegionChanged(MapRegionController shown) => region = shown;

    public void OnTouchDown(int id, Vector2 position)
    {
        if (!Enabled || !WorldMap.Active) return;
        if (Utils.IsPointerOverUIObject(Stage))
        {
            touchId = NoTouch;
            return;
        }

        if (touchId != NoTouch || IsMoving || !region.Alive()) return;
        (startTouchScrPos, startTouchWPos, touchId) = (position, Cam.Camera.ToWorld(position), id);
    }

    public void OnTouchMove(int id, Vector2 position)
    {
        if (id != touchId || IsMoving || !region.Alive() || Utils.IsPointerOverUIObject(Stage)) return;
        swipeDirection = position.X > startTouchScrPos.X ? 1 : -1;
        region.Position = region.Position with { X = Limit(Cam.Camera.ToWorld(position).X - startTouchWPos.X) };
        if (Vector2.Distance(position, startTouchScrPos) > SwipePixTreshold) OnStartSwipingAction?.Invoke();
    }

    public void OnTouchUp(int id, Vector2 position)
    {
        if (id == touchId) LetGo(mayLeave: true);
    }

    /// <summary>Sends the region away: -1 to the left, 1 to the right.</summary>
    public void Swipe(int direction, bool instant)
    {
        if (!region.Alive()) return;
        touchId = NoTouch;
        swipeRoutine?.Stop();
        swipeRoutine = StartTask(SwipeRegionToPosition(RestBeside(region, direction), direction, instant));
    }

    protected override void OnUpdate()
    {
        if (touchId != NoTouch && !region.Alive()) LetGo(mayLeave: false);
        var controls = Stage.Controls;
        var wheel = controls.WheelSteps == 0 || Utils.IsPointerOverUIObject(Stage) ? 0 : controls.WheelSteps;
        var (back, forth) = (wheel > 0 || controls.WasPressed(KeyboardKey.Left), wheel < 0 || controls.WasPressed(KeyboardKey.Right));
        if (!(back || forth) || touchId != NoTouch || IsMoving || !region.Alive() || !WorldMap.Handler.IsFree) return;
        if (back) WorldMap.AnimateToPreviousRegion(instant: false);
        else WorldMap.AnimateToNextRegion(instant: false);
    }

    private void LetGo(bool mayLeave)
    {
        touchId = NoTouch;
        if (!region.Alive())
        {
            OnFinishSwipingAction?.Invoke();
            return;
        }

        var direction = mayLeave && MathF.Abs(region.Position.X) >= SwipeAwayDistance ? swipeDirection : 0;
        swipeRoutine = StartTask(SwipeRegionToPosition(direction == 0 ? Vector3.Zero : RestBeside(region, direction), direction, instant: false));
    }

    /// <summary>Where a region waits outside the screen.</summary>
    private Vector3 RestBeside(MapRegionController moved, int direction)
    {
        var edge = Cam.Transform.Position.X + direction * Cam.Camera.ViewSize.X / 2;
        return moved.Position with { X = edge + direction * moved.Size.X / 2 };
    }

    private float Limit(float x)
    {
        x = Math.Clamp(x, -region!.Size.X, region.Size.X);
        if (swipeDirection > 0 && !WorldMap.CanShowPreviousRegion()) return MathF.Min(x, EdgeSpringLength);
        if (swipeDirection < 0 && !WorldMap.CanShowNextRegion()) return MathF.Max(x, -EdgeSpringLength);
        return x;
    }

    private IEnumerator<Wait> SwipeRegionToPosition(Vector3 destination, int direction, bool instant)
    {
        var moved = region!;
        var start = moved.Position;
        for (var began = Clock.Time; ;)
        {
            var way = instant ? 1 : MathF.Min(1, (float)(Clock.Time - began) / LeavingTime);
            if (!moved.Alive()) break;
            moved.Position = start + (destination - start) * way;
            if (way >= 1) break;
            yield return Wait.NextFrame;
        }

        swipeRoutine = null;
        swipeDirection = 0;
        if (direction != 0 && moved.Alive()) MapRegionSwipedAway?.Invoke(moved, direction);
        OnFinishSwipingAction?.Invoke();
    }
}
