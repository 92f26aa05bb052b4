/*
 * Feeds finger events to a TouchManager without a stage and compares the gestures it reports. The
 * callbacks set in the constructor write a line to the log, so a test checks kind, number and
 * order of the calls at once.
 */
using Ostrel.Engine.Input;
using Ostrel.Game.Battle.Cameras;

namespace Ostrel.Game.Tests.Battle;

public class TouchManagerTests
{
    private readonly List<string> log = [];
    private readonly TouchManager touches;

    public TouchManagerTests() => touches = new TouchManager(new Controls())
    {
        TouchDownAction = (_, id) => log.Add($"down {id}"),
        TouchUpAction = (_, id) => log.Add($"up {id}"),
        MoveGestureAction = (_, dir, _) => log.Add($"drag {dir.X}"),
        ZoomGestureAction = (delta, _) => log.Add($"zoom {delta}"),
    };

    [Fact]
    public void One_finger_moves_and_two_pinch()
    {
        touches.TouchDown(new Vector2(0, 0), 0);
        touches.TouchMove(new Vector2(10, 0), new Vector2(10, 0), 0, canMove: true);
        touches.TouchDown(new Vector2(110, 0), 1);
        touches.TouchDown(new Vector2(500, 0), 2);
        // The fingers were 100 apart, at 10 and 110, and are now 80 apart, so closing them reports
        // a zoom of 20. It does so although canMove is false.
        touches.TouchMove(new Vector2(90, 0), new Vector2(-20, 0), 1, canMove: false);
        // A third finger reports its touch, but its movement neither drags nor zooms.
        touches.TouchMove(new Vector2(400, 0), new Vector2(-100, 0), 2, canMove: false);
        Assert.Equal(["down 0", "drag 10", "down 1", "down 2", "zoom 20"], log);
    }

    [Fact]
    public void Fingers_that_lift_while_it_is_off_are_forgotten()
    {
        var lost = 0;
        touches.FingersLostAction = () => lost++;
        touches.TouchDown(Vector2.Zero, 0);
        // Switching off with a finger down loses that finger once. Its number must be free again
        // afterwards, or the next touch with id 0 would not count as new.
        touches.Enabled = false;
        touches.Enabled = true;
        log.Clear();
        touches.TouchDown(Vector2.Zero, 0);
        touches.TouchMove(new Vector2(5, 0), new Vector2(5, 0), 0, canMove: true);
        touches.TouchUp(new Vector2(5, 0), 0);
        Assert.Equal(["down 0", "drag 5", "up 0"], log);
        Assert.Equal(1, lost);
        Assert.Empty(touches.Gestures);
    }
}
