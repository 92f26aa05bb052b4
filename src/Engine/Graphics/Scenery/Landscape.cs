namespace Ostrel.Engine.Graphics.Scenery;

/// <summary>
/// Builds a battlefield from its file ("Sprites/Battle/Bg/forest/forest.layers") as objects below its own, named
/// like their pictures. The middle of the 1280×720 picture stands on the object's place.
/// </summary>
public sealed class Landscape : Component, IBlurable
{
    /// <summary>Layers and props behind the units count up from here, those in front of them from the other.</summary>
    public const int BackOrder = -30000;

    public const int FrontOrder = 25000;

    /// <summary>Between two pictures there is room for other things.</summary>
    public const int Step = 10;

    /// <summary>How far the lane goes on behind a camp, in pixels.</summary>
    private const float BehindCamp = 130;

    private readonly List<(LandscapeFile.Entry Entry, SceneObject Prop)> props = [];
    private DrawGroup behindUnits = null!;
    private LandscapeFile? shown;
    private float length;

    public string File { get; set; } = "";

    /// <summary>Units of the world between the two camps; 0 leaves them as drawn. Props near an end keep to it.</summary>
    public float Length
    {
        get => length;
        set
        {
            length = value;
            PlaceProps();
        }
    }

    /// <summary>Of all that lies behind the units.</summary>
    public float BlurSize
    {
        get => behindUnits.Blur;
        set => behindUnits.Blur = value;
    }

    protected override void OnCreated()
    {
        behindUnits = new SceneObject(Stage, "BehindUnits", Object) { Layer = Object.Layer }.Add<DrawGroup>();
        Build();
    }

    private void Build()
    {
        var content = Stage.Painter.Content;
        if (content.ReadText(File) is not { } text)
        {
            Stage.Log.Error($"there is no landscape \"{File}\"");
            return;
        }

        try
        {
            shown = LandscapeFile.Read(File, text);
        }
        catch (FormatException error)
        {
            Stage.Log.Error($"{File}, {error.Message}");
            return;
        }

        var (order, parent) = (BackOrder, behindUnits.Object);
        foreach (var entry in shown.Entries)
        {
            if (entry.Kind == LandscapeFile.Kind.Units) (order, parent) = (FrontOrder, Object);
            else Add(entry, order += Step, parent);
        }

        PlaceProps();
    }

    private void Add(LandscapeFile.Entry entry, int order, SceneObject parent)
    {
        var isLayer = entry.Kind == LandscapeFile.Kind.Layer;
        var sprite = Stage.Painter.Sprites.Load(entry.Picture, entry.Colours, repeats: isLayer);
        if (sprite is null) Stage.Log.Error($"{File} shows the missing picture {entry.Picture}");
        Renderer renderer = isLayer ? new LandscapeLayer(entry, shown!.Horizon) { Sprite = sprite } : new SpriteRenderer { Sprite = sprite };
        renderer.SortingOrder = order;
        var thing = new SceneObject(Stage, entry.Picture[(entry.Picture.LastIndexOf('/') + 1)..], parent) { Layer = Object.Layer };
        thing.Add(renderer);
        thing.Transform.LocalPosition = new Vector3(ToWorld(entry.Place), 0);
        if (isLayer) return;
        thing.Transform.LocalScale = new Vector3(entry.Factor, MathF.Abs(entry.Factor), 1);
        props.Add((entry, thing));
    }

    private void PlaceProps()
    {
        if (length <= 0 || shown is null) return;
        var (drawn, wanted) = (shown.Lane / 2 - BehindCamp, length * Sprite.PixelsPerUnit / 2);
        foreach (var (entry, prop) in props)
        {
            var (x, away) = (entry.Place.X, MathF.Abs(entry.Place.X));
            var belongsToCamp = away > drawn * 0.75f;
            if (belongsToCamp) x = MathF.CopySign(wanted + away - drawn, x);

            // What stood between the middle and a camp has no room on a short lane.
            prop.ActiveSelf = belongsToCamp || away < wanted * 0.75f;
            prop.Transform.LocalPosition = new Vector3(ToWorld(new Vector2(x, entry.Place.Y)), 0);
        }
    }

    private static Vector2 ToWorld(Vector2 place) => new Vector2(place.X, 360 - place.Y) / Sprite.PixelsPerUnit;
}
