/*
 * Collects an object's position attributes and turns them into the numbers of its transform. Take
 * stores one attribute at a time, Override lays a second set over the first, and Apply writes the
 * result to a transform without changing what is stored. For a rectangle both directions go
 * through Axis.Resolve, where near means left or bottom and far means right or top. The struct
 * changes in place, so Take and Override must be called on the stored value, not on a copy.
 */
namespace Ostrel.Engine.Templates;

/// <summary>
/// Where an object stands, as its attributes tell it. A rectangle's axes are told apart: two of near edge, far edge and
/// size decide the place, what is missing follows from the parent.
/// </summary>
internal struct Placement
{
    private Axis horizontal;
    private Axis vertical;
    private Vector2? pivot;
    private Vector2? scale;
    private float rotation;
    private float depth;

    /// <summary>Takes one attribute; false when it is none of these.</summary>
    public bool Take(string name, string text)
    {
        switch (name)
        {
            case "left": horizontal.Near = Number(text); break;
            case "right": horizontal.Far = Number(text); break;
            case "width": horizontal.Size = Number(text); break;
            case "x": horizontal.Place = Number(text); break;
            case "bottom": vertical.Near = Number(text); break;
            case "top": vertical.Far = Number(text); break;
            case "height": vertical.Size = Number(text); break;
            case "y": vertical.Place = Number(text); break;
            case "z": depth = Number(text); break;
            case "rotation": rotation = Number(text); break;
            case "pivot": pivot = ValueText.Vector2(text); break;
            case "scale": scale = text.Contains(' ') ? ValueText.Vector2(text) : new Vector2(Number(text)); break;
            case "inset":
                var sides = ValueText.Numbers(text);
                // A lone number goes to all four sides; "1 2 3 4" gives left 1, top 2, right 3 and
                // bottom 4.
                if (sides.Length is not (1 or 4)) throw new FormatException("one number or left top right bottom");
                (horizontal.Near, vertical.Far, horizontal.Far, vertical.Near) =
                    sides.Length == 1 ? (sides[0], sides[0], sides[0], sides[0]) : (sides[0], sides[1], sides[2], sides[3]);
                break;
            case "anchors":
                var anchors = ValueText.Numbers(text);
                if (anchors.Length != 4) throw new FormatException("left bottom right top, each from 0 to 1");
                // X anchors the low edge and Y the high one: "0 0 1 0.5" gives 0 to 1 across and 0
                // to 0.5 upwards.
                horizontal.Anchors = new Vector2(anchors[0], anchors[2]);
                vertical.Anchors = new Vector2(anchors[1], anchors[3]);
                break;
            default: return false;
        }

        return true;

        static float Number(string text) => float.Parse(text);
    }

    /// <summary>Lays the attributes of a user of a template over the template's own.</summary>
    public void Override(in Placement by)
    {
        horizontal.Override(by.horizontal);
        vertical.Override(by.vertical);
        pivot = by.pivot ?? pivot;
        scale = by.scale ?? scale;
        // Zero counts as not written, so the template's own value stays.
        if (by.rotation != 0) rotation = by.rotation;
        if (by.depth != 0) depth = by.depth;
    }

    public readonly void Apply(Transform transform)
    {
        if (transform is RectTransform rect)
        {
            var middle = pivot ?? new Vector2(0.5f);
            var (left, right, from, width) = horizontal.Resolve(middle.X);
            var (bottom, top, up, height) = vertical.Resolve(middle.Y);
            rect.AnchorMin = new Vector2(left, bottom);
            rect.AnchorMax = new Vector2(right, top);
            rect.Pivot = middle;
            rect.SizeDelta = new Vector2(width, height);
            rect.AnchoredPosition = new Vector2(from, up);
            if (depth != 0) rect.Depth = depth;
        }
        else
        {
            // Without a rectangle only x, y and z give the position; edges, sizes, anchors and
            // pivot have no effect.
            transform.LocalPosition = new Vector3(horizontal.Place ?? 0, vertical.Place ?? 0, depth);
        }

        if (scale is { } factor) transform.LocalScale = new Vector3(factor, 1);
        if (rotation != 0) transform.LocalRotation = rotation;
    }

    private struct Axis
    {
        public float? Near;
        public float? Far;
        public float? Size;
        public float? Place;
        public Vector2? Anchors;

        private readonly bool IsPlaced => Near is not null || Far is not null || Place is not null;

        /// <summary>
        /// A size written alone over a template's two edges drops both: left 10 and right 10 under
        /// width 200 become a width of 200 about the middle. Over left alone, the edge stays and
        /// only the width changes.
        /// </summary>
        public void Override(in Axis by)
        {
            if (by.IsPlaced)
            {
                // Two new edges settle the size by themselves, so the template's size must go, or
                // Resolve would follow it and ignore the far edge.
                if (by is { Near: not null, Far: not null }) Size = null;
                (Near, Far, Place) = (by.Near, by.Far, by.Place);
            }
            else if (by.Size is not null && Near is not null && Far is not null)
            {
                (Near, Far) = (null, null);
            }

            Size = by.Size ?? Size;
            Anchors = by.Anchors ?? Anchors;
        }

        /// <summary>
        /// Edges are offsets from their anchors, the far one counted inwards. With pivot 0.5, left
        /// 10 and right 20 run from 10 to -20, so the size is -30 and the position -5. Right 20
        /// with width 100 runs from -120 to -20: size 100, position -70.
        /// </summary>
        public readonly (float Low, float High, float Position, float Size) Resolve(float pivot)
        {
            var natural = Size is null ? new Vector2(0, 1)
                : Near is not null ? Vector2.Zero
                : Far is not null ? Vector2.One
                : new Vector2(0.5f);
            var anchors = Anchors ?? natural;
            float low, high;
            if (Size is not { } size)
            {
                low = (Near ?? 0) + (Place ?? 0);
                high = (Place ?? 0) - (Far ?? 0);
            }
            else
            {
                // The near edge wins over the far one, and either over Place, which otherwise says
                // where the pivot lies.
                low = Near ?? (Far is { } far ? -far - size : (Place ?? 0) - size * pivot);
                high = low + size;
            }

            return (anchors.X, anchors.Y, low + (high - low) * pivot, high - low);
        }
    }
}
