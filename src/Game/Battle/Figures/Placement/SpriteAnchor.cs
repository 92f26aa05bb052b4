/*
 * Places the sprite once, at creation; a later change of the anchor or the camera shows only after
 * another call of Init.
 */
namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Puts its sprite into a corner of what a camera shows when it is made.</summary>
public sealed class SpriteAnchor : Component
{
    public enum Corner
    {
        LeftTop = 0,
        RightTop = 1,
        LeftBottom = 2,
        RightBottom = 3,
        Center = 4,
    }

    public Corner Anchor { get; set; } = Corner.Center;

    protected override void OnCreated() => Init();

    public void Init()
    {
        var camera = Stage.FindWithTag("MainCamera")?.Get<Camera>();
        if (camera is null || Get<SpriteRenderer>() is not { Sprite: not null } picture) return;
        var side = Anchor switch
        {
            Corner.LeftTop => new Vector2(-1, 1),
            Corner.RightTop => new Vector2(1, 1),
            Corner.LeftBottom => new Vector2(-1, -1),
            Corner.RightBottom => new Vector2(1, -1),
            _ => Vector2.Zero,
        };
        // Half the view leads out to the corner, half the picture back inward: with a view 10 wide
        // and a picture 2 wide, a right corner gives 5 - 1 = 4 from the camera's middle.
        var place = camera.Transform.ToWorld(side * camera.ViewSize / 2) - side * picture.Bounds.Size / 2;
        Transform.Position = new Vector3(place, Transform.Position.Z);
    }
}
