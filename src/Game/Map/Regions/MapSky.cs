using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Map.Regions;

/// <summary>Clouds that draw over a region while it leaves, and off the next one.</summary>
public sealed class MapSky : Component
{
    public enum Direction
    {
        Left,
        Right,
    }

    public List<ParalllaxDef> Parallaxes = [];

    public Direction Dir { get; private set; }

    /// <summary>How far the clouds have come: half way they hide everything.</summary>
    public float Position01 { get; private set; }

    public void SetPosition(Direction direction, float amount01)
    {
        (Dir, Position01) = (direction, amount01);
        foreach (var layer in Parallaxes)
        {
            var (left, right) = Utils.UltraWide(Stage) ? (layer.LeftPosWide, layer.RightPosWide) : (layer.LeftPos, layer.RightPos);
            var (from, to) = direction == Direction.Left ? (right, left) : (left, right);
            layer.Layer.Transform.LocalPosition = new Vector3(from + (to - from) * amount01, 0);
        }
    }

    /// <summary>Sends the clouds on their way until they are gone.</summary>
    /// <param name="onFinished">Called at once when there are none.</param>
    /// <param name="speed">The part of the way for each sixtieth of a second.</param>
    public IEnumerator<Wait> ClearSky(Action onFinished, float speed)
    {
        if (Position01 > 0)
        {
            while (Position01 < 1)
            {
                SetPosition(Dir, Position01 + speed * Clock.Delta * 60);
                yield return Wait.NextFrame;
            }
        }

        onFinished();
    }

    protected override void OnCreated()
    {
        SetPosition(Direction.Left, 0);
        foreach (var clouds in Object.AllInChildren<SpriteRenderer>()) clouds.Sprite?.Prepare();
    }

    /// <summary>A layer of clouds with its places at both ends of the way; very wide screens have their own.</summary>
    public sealed class ParalllaxDef
    {
        public SceneObject Layer = null!;

        public Vector2 LeftPos;

        public Vector2 RightPos;

        public Vector2 LeftPosWide;

        public Vector2 RightPosWide;
    }
}
