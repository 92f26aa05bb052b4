using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Animation.Rigs;

/// <summary>
/// Shows a figure standing on its object's place, 100 pixels of the drawing to a unit, facing right. An
/// <see cref="Animator"/> on the same object moves it.
/// </summary>
public sealed class RigRenderer : Renderer, IPosed
{
    private const int Channels = 9;

    private static readonly string[] ChannelNames = ["rot", "x", "y", "sx", "sy", "a", "r", "g", "b"];

    private readonly List<(RigPoint Point, Transform Follower)> followers = [];
    private Rig? rig;
    private float[] rest = [];
    private Matrix3x2[] places = [];
    private Color[] colors = [];

    public Rig? Rig
    {
        get => rig;
        set
        {
            if (rig == value) return;
            rig = value;
            Prepare();
            Object?.Get<Animator>()?.BindAnew();
        }
    }

    /// <summary>All its pictures have been made for it: nobody appears piece by piece.</summary>
    public bool IsWhole { get; private set; }

    /// <summary>The size of the drawing, from the feet up; what hangs on its points keeps its own.</summary>
    public Vector2 Scale { get; set; } = Vector2.One;

    /// <summary>Moves the drawing away from its object's place.</summary>
    public Vector2 Offset { get; set; }

    public override Box Area
    {
        get
        {
            if (rig is null) return default;
            var whole = new Box(Vector2.Zero, rig.Size);
            var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            for (var i = 0; i < places.Length; i++)
            {
                // Whoever falls over lies beside the place where he stood.
                if (rig.Parts[i].Parent >= 0) continue;
                var part = Box.Around(whole, places[i] * ToObject);
                (low, high) = (Vector2.Min(low, part.Min), Vector2.Max(high, part.Max));
            }

            return Box.Between(low, high);
        }
    }

    /// <summary>The marked points of the drawing.</summary>
    public IEnumerable<string> Points => rig?.Points ?? [];

    /// <summary>In the world, from where a part turns to where each turns that hangs on it.</summary>
    public IEnumerable<(Vector2 From, Vector2 To)> Bones
    {
        get
        {
            for (var i = 0; i < places.Length; i++)
            {
                if (rig!.Parts[i].Parent is >= 0 and var parent) yield return (JointOf(parent), JointOf(i));
            }
        }
    }

    ReadOnlySpan<float> IPosed.Rest => rest;

    bool IPosed.Blends => true;

    Dictionary<AnimationClip, int[]> IPosed.Slots => rig?.Slots ?? [];

    /// <summary>From the drawing, y down, to the object's space.</summary>
    private Matrix3x2 ToObject => Matrix3x2.CreateTranslation(-rig!.Feet)
        * Matrix3x2.CreateScale(new Vector2(1, -1) * Scale / Sprite.PixelsPerUnit)
        * Matrix3x2.CreateTranslation(Offset);

    /// <summary>Shows or hides a part for good, whatever clips do.</summary>
    public void SetOpacity(string part, float alpha)
    {
        if (rig?.FindPart(part) is >= 0 and var at) rest[at * Channels + 5] = alpha;
    }

    /// <summary>Whether the drawing has such a point or part.</summary>
    public bool HasPoint(string name) => rig?.FindPoint(name) is not null;

    /// <summary>
    /// Where a point of the figure is in the world now: "pivot", "center", "bar", "speech", "attack", any other point or
    /// part of the drawing. Unknown ones are in the middle.
    /// </summary>
    public Vector2 PointAt(string name)
    {
        if (rig is null) return Transform.World.Translation;
        var point = Find(name);
        return Vector2.Transform(point.Place, places[point.Part] * ToObject * Transform.World);
    }

    /// <summary>An object that moves with a point, to hang things on.</summary>
    public SceneObject Attach(string name)
    {
        if (Object.Child(name) is { } known) return known;
        var thing = new SceneObject(Stage, name, Object);
        if (rig is null) return thing;
        followers.Add((Find(name), thing.Transform));
        Follow();
        return thing;
    }

    string IPosed.ClipFor(string name) => rig?.ClipFor(name) ?? name;

    int IPosed.Find(string part, string channel)
    {
        var kind = Array.IndexOf(ChannelNames, channel);
        return rig?.FindPart(part) is >= 0 and var at && kind >= 0 ? at * Channels + kind : -1;
    }

    void IPosed.Pose(ReadOnlySpan<float> values)
    {
        var parts = rig!.Parts;
        for (var i = 0; i < places.Length; i++)
        {
            var part = parts[i];
            var value = values.Slice(i * Channels, Channels);
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(value[0]));
            var place = new Matrix3x2(value[3] * cos, value[3] * sin, -value[4] * sin, value[4] * cos, 0, 0);
            place.Translation = part.Pivot + new Vector2(value[1], value[2]) - Vector2.Transform(part.Pivot, place);
            places[i] = part.Parent < 0 ? place : place * places[part.Parent];
            var color = new Color(value[6], value[7], value[8], value[5]);
            colors[i] = part.Parent < 0 ? color : color * colors[part.Parent];
        }

        Follow();
    }

    protected internal override void Draw(Batcher batch)
    {
        if (rig is null) return;
        var toPixels = ToObject * Transform.World * batch.View;
        var scale = MathF.Sqrt(MathF.Abs(toPixels.GetDeterminant()));

        if (!IsWhole && !(IsWhole = HasPictures(scale))) return;

        // Pictures count y up from their lower edge.
        var flip = new Matrix3x2(1, 0, 0, -1, 0, rig.Size.Y);
        foreach (ref readonly var picture in rig.Pictures)
        {
            var color = colors[picture.Part];
            if (color.A <= 0.01f || picture.Picture.At(scale) is not { } region) continue;
            var whole = new Box(Vector2.Zero, rig.Size);
            batch.DrawPart(region, whole, whole, flip * places[picture.Part] * toPixels, Color * color, Material, rig.Size);
        }
    }

    /// <summary>Asks for all that are missing at once.</summary>
    private bool HasPictures(float scale)
    {
        var missing = 0;
        foreach (ref readonly var picture in rig!.Pictures)
        {
            if (colors[picture.Part].A > 0.01f && picture.Picture.At(scale) is null) missing++;
        }

        return missing == 0;
    }

    private Vector2 JointOf(int part) => Vector2.Transform(rig!.Parts[part].Pivot, places[part] * ToObject * Transform.World);

    private RigPoint Find(string name) => rig!.FindPoint(name) ?? rig.FindPoint("center") ?? new RigPoint(0, rig.Feet);

    private void Prepare()
    {
        var parts = rig is null ? default : rig.Parts;
        (places, colors, rest) = (new Matrix3x2[parts.Length], new Color[parts.Length], new float[parts.Length * Channels]);
        for (var i = 0; i < parts.Length; i++)
        {
            rest.AsSpan(i * Channels + 3, Channels - 3).Fill(1);
            rest[i * Channels + 5] = parts[i].Alpha;
        }

        if (rig is not null) ((IPosed)this).Pose(rest);
    }

    private void Follow()
    {
        for (var i = 0; i < followers.Count; i++)
        {
            var (point, follower) = followers[i];
            var place = Vector2.Transform(point.Place, places[point.Part] * ToObject);
            follower.LocalPosition = new Vector3(place, follower.LocalPosition.Z);
        }
    }
}
