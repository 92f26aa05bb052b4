/*
 * Turns the stage's touches of each frame into down, move and up events. The last told place of
 * each finger is kept under its id from touch to lift, and a move is measured against it.
 */
using Ostrel.Engine.Input;

namespace Ostrel.Game.Map.Swiping;

public interface ISimpleTouchManager
{
    /// <summary>Each gets the finger and its place on the screen.</summary>
    event Action<int, Vector2>? OnTouchDown;

    event Action<int, Vector2>? OnTouchUp;

    event Action<int, Vector2>? OnTouchMove;
}

/// <summary>Tells which fingers touch the screen, lift and move; the mouse is a finger. The least tremors are left out.</summary>
public sealed class MapSimpleTouchManager : Component, ISimpleTouchManager
{
    private const float Tremor = 1;

    private readonly Dictionary<int, Vector2> lastPositions = [];

    public event Action<int, Vector2>? OnTouchDown;

    public event Action<int, Vector2>? OnTouchUp;

    public event Action<int, Vector2>? OnTouchMove;

    protected override void OnUpdate()
    {
        foreach (var touch in Stage.Controls.Touches)
        {
            switch (touch.Phase)
            {
                case TouchPhase.Began:
                    lastPositions[touch.Id] = touch.Position;
                    OnTouchDown?.Invoke(touch.Id, touch.Position);
                    break;
                // The distance counts from the last told place, not from the last frame, so a slow
                // pull is not lost: with steps of 0.5, 1.0 is still held back and 1.5 is told.
                case TouchPhase.Moved when lastPositions.TryGetValue(touch.Id, out var last) && Vector2.Distance(last, touch.Position) > Tremor:
                    lastPositions[touch.Id] = touch.Position;
                    OnTouchMove?.Invoke(touch.Id, touch.Position);
                    break;
                case TouchPhase.Ended or TouchPhase.Cancelled:
                    // A cancelled touch counts as a lift, so listeners can let go of what they
                    // hold.
                    lastPositions.Remove(touch.Id);
                    OnTouchUp?.Invoke(touch.Id, touch.Position);
                    break;
            }
        }
    }
}
