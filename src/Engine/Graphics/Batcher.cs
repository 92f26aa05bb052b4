using System.Runtime.InteropServices;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// Gathers everything a frame shows as triangles, in order, and hands it to the graphics card in as few pieces as texture
/// and shader allow. Renderers draw with it; places are screen pixels from the lower left corner.
/// </summary>
public sealed partial class Batcher
{
    /// <summary>The side of the pictures that hold what is drawn apart from the screen.</summary>
    private const int SheetSize = 2048;

    /// <summary>What is out of focus is drawn so small that it need not look farther round each pixel.</summary>
    private const float FarthestBlur = 2.5f;

    private readonly Pass groups = new();
    private readonly Pass screen = new();
    private readonly List<Pass> textures = [];
    private readonly TriangleBuffer buffer = new();
    private readonly Shelves groupRoom = new(SheetSize, SheetSize);
    private Pass pass;
    private Vertex[] vertices = new Vertex[1 << 14];
    private int count;
    private Vertex[] verticesBefore = new Vertex[1 << 14];
    private int countBefore;
    private List<Run> runs = [];
    private List<Run> runsBefore = [];
    private Run run;
    private Texture? used;
    private Material material = Material.Plain;
    private Blend blend;
    private Vector2 clipScale;

    /// <summary>Where pixel zero of the screen lies on what is drawn into.</summary>
    private Vector2 origin;

    internal Batcher() => pass = screen;

    /// <summary>The camera that is drawing.</summary>
    public Camera? Camera { get; private set; }

    /// <summary>From the world to pixels, for that camera.</summary>
    public Matrix3x2 View { get; internal set; }

    /// <summary>The size of what is drawn into, in pixels.</summary>
    public Vector2 TargetSize { get; private set; }

    /// <summary>Fades all that is drawn.</summary>
    public float Alpha { get; internal set; } = 1;

    /// <summary>The pixels that may be drawn on; null for all.</summary>
    public Box? Cut { get; internal set; }

    /// <summary>The last frame, three corners for each triangle, and the pieces of it that were drawn on the screen.</summary>
    internal ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, count);

    internal IReadOnlyList<Run> ScreenRuns => screen.Runs;

    /// <summary>How many pieces the last frame needed.</summary>
    public int Runs { get; private set; }

    private Texture White => field ??= new Texture(new PixelBlock(1, 1, [255, 255, 255, 255])) { White = new Vector2(0.5f) };

    /// <summary>Draws a whole sprite on a place given in the sprite's own pixels, its pivot at zero.</summary>
    public void Draw(Sprite sprite, in Matrix3x2 toPixels, Color color, Material? material = null)
    {
        var size = sprite.Size;
        DrawPart(sprite, new Box(Vector2.Zero, size), new Box(-sprite.Pivot * size, size), toPixels, color, material);
    }

    /// <summary>
    /// Draws a part of a sprite, in its own pixels from the lower left corner, stretched over a place.
    /// <paramref name="scale"/> is that of the drawing when this part alone is stretched.
    /// </summary>
    public void DrawPart(Sprite sprite, Box part, Box place, in Matrix3x2 toPixels, Color color, Material? material = null, float scale = 0)
    {
        if (color.A * Alpha <= 0 || part.Size.X <= 0 || part.Size.Y <= 0) return;
        if (sprite.Picture.At(ScaleOf(scale == 0 ? place.Size / part.Size : new Vector2(scale), toPixels)) is not { } region) return;
        DrawPart(region, part, place, toPixels, color, material, sprite.Size);
    }

    /// <summary>Screen pixels for one pixel of a picture.</summary>
    private static float ScaleOf(Vector2 stretch, in Matrix3x2 toPixels) => MathF.Sqrt(MathF.Abs(stretch.X * stretch.Y)) * MathF.Sqrt(MathF.Abs(toPixels.GetDeterminant()));

    /// <summary>A rectangle of one colour.</summary>
    public void DrawArea(Box place, in Matrix3x2 toPixels, Color color, Material? material = null)
    {
        var white = UseWhite(material);
        AddQuad(toPixels, place.Min, place.Max, white, white, Tint(color), Vector2.Zero, Vector2.One, this.material.Values);
    }

    /// <summary>Triangles of one colour each corner, three corners each, without a picture.</summary>
    public void DrawTriangles(ReadOnlySpan<(Vector2 Place, Color Color)> corners, in Matrix3x2 toPixels, Material? material = null)
    {
        var white = UseWhite(material);
        var clip = ToClip(toPixels);
        var added = Add(corners.Length);
        for (var i = 0; i < corners.Length; i++)
        {
            added[i] = new Vertex
            {
                Position = Vector2.Transform(corners[i].Place, clip),
                Uv = white,
                Color = Tint(corners[i].Color),
                Values = this.material.Values,
            };
        }
    }

    /// <summary>Triangles that show parts of a sprite; texture places go from 0 to 1 of the sprite, y up.</summary>
    public void DrawTriangles(Sprite sprite, ReadOnlySpan<(Vector2 Place, Vector2 OfSprite, Color Color)> corners, in Matrix3x2 toPixels, Material? material = null)
    {
        if (sprite.Picture.At(MathF.Sqrt(MathF.Abs(toPixels.GetDeterminant()))) is not { } region) return;
        Use(region.Texture, material);
        var clip = ToClip(toPixels);
        var added = Add(corners.Length);
        for (var i = 0; i < corners.Length; i++)
        {
            added[i] = new Vertex
            {
                Position = Vector2.Transform(corners[i].Place, clip),
                Uv = region.At(corners[i].OfSprite * sprite.Size),
                Color = Tint(corners[i].Color),
                Place = corners[i].OfSprite,
                Values = this.material.Values,
            };
        }
    }

    /// <summary>Forgets the frame before.</summary>
    internal void Start()
    {
        textures.Clear();
        groups.Runs.Clear();
        screen.Runs.Clear();
        groupRoom.Clear();
        StartTexts();
        (vertices, verticesBefore, countBefore) = (verticesBefore, vertices, count);
        (runs, runsBefore) = (runsBefore, runs);
        (pass, run, count) = (screen, default, 0);
    }

    internal void Begin(Camera camera)
    {
        EndRun();
        pass = camera.Target is null ? screen : PassInto(camera.Target);
        (Camera, TargetSize, View, Alpha, Cut) = (camera, camera.TargetSize, camera.ViewOnTarget, 1, null);
        (origin, clipScale) = (Vector2.Zero, new Vector2(2) / TargetSize);
        used = null;
    }

    /// <summary>What follows is drawn on a clear picture of its own, which shows these pixels. False when there is no room left.</summary>
    /// <param name="pixels">Whole ones.</param>
    /// <param name="blur">How many of them each is spread over when the picture is shown.</param>
    /// <param name="group">For <see cref="EndGroup"/>.</param>
    internal bool BeginGroup(Box pixels, float blur, out Group group)
    {
        group = default;
        var scale = MathF.Min(1, FarthestBlur / blur);
        var size = new Vector2(MathF.Ceiling(pixels.Size.X * scale), MathF.Ceiling(pixels.Size.Y * scale));
        if (!groupRoom.TryPlace((int)size.X, (int)size.Y, out var x, out var y)) return false;
        var place = new Box(new Vector2(x, y), size);
        group = new Group(pixels, place, blur * scale, TurnTo(groups, pixels, place.Min, size / pixels.Size));
        return true;
    }

    /// <summary>Puts one colour in place of what is there.</summary>
    internal void Clear(Box pixels, Color color)
    {
        blend = Blend.Replace;
        Use(White, null);
        AddQuad(Matrix3x2.Identity, pixels.Min, pixels.Max, new Vector2(0.5f), new Vector2(0.5f), color.Premultiplied(), Vector2.Zero, Vector2.One, default);
        blend = Blend.Over;
    }

    /// <summary>The upright box of pixels that a sprite has anything in; empty while it is being made.</summary>
    internal static Box PixelsOf(Sprite sprite, Box place, in Matrix3x2 toPixels)
    {
        var scale = MathF.Sqrt(MathF.Abs(toPixels.GetDeterminant())) * place.Size.Y / sprite.Size.Y;
        if (sprite.Picture.At(scale) is not { } region) return default;
        var stretch = place.Size / sprite.Size;
        return Box.Around(new Box(place.Min + region.Area.Min * stretch, region.Area.Size * stretch), toPixels);
    }

    /// <summary>Keeps of the group only what the sprite covers.</summary>
    internal void Mask(Sprite sprite, Box place, in Matrix3x2 toPixels)
    {
        blend = Blend.Mask;
        DrawPart(sprite, new Box(Vector2.Zero, sprite.Size), place, toPixels, Color.White);
        blend = Blend.Over;
    }

    /// <summary>Draws the finished picture where it belongs.</summary>
    internal void EndGroup(in Group group, Color color, Material? material)
    {
        Return(group.Before);
        Use(groups.Target!.Texture, group.Blur > 0 ? Material.Blur : material);
        var size = group.Place.Size / SheetSize;
        var values = group.Blur > 0 ? new Vector4(size, group.Blur, 0) : this.material.Values;
        AddQuad(Matrix3x2.Identity, group.Pixels.Min, group.Pixels.Max, group.Place.Min / SheetSize, group.Place.Max / SheetSize, Tint(color), Vector2.Zero, Vector2.One, values);
    }

    /// <summary>A sprite that repeats sideways, from one x of its row of copies to another, over a place with y down.</summary>
    internal void DrawStrip(Sprite sprite, float left, float right, Box place, in Matrix3x2 toPixels, Color color, Material? material)
    {
        var scale = place.Size.Y / sprite.Size.Y * MathF.Sqrt(MathF.Abs(toPixels.GetDeterminant()));
        if (sprite.Picture.At(scale) is not { } region) return;
        Use(region.Texture, material);
        var (first, last) = (left / sprite.Size.X, right / sprite.Size.X);
        var toPlace = place.Size / new Vector2(last - first, 1);
        for (var round = MathF.Floor(first); round < last; round++)
        {
            foreach (var part in region.Parts)
            {
                var (from, to) = (MathF.Max(part.Left + round, first), MathF.Min(part.Right + round, last));
                if (from >= to) continue;
                var low = place.Min + new Vector2(from - first, part.Top) * toPlace;
                var high = place.Min + new Vector2(to - first, part.Bottom) * toPlace;
                AddQuad(toPixels, low, high, new Vector2(from, part.Top), new Vector2(to, part.Bottom), Tint(color), Vector2.Zero, Vector2.One, this.material.Values);
            }
        }
    }

    internal void DrawPart(Region region, Box part, Box place, in Matrix3x2 toPixels, Color color, Material? material, Vector2 whole)
    {
        // Where the margins were cut, there is nothing to draw.
        var low = Vector2.Max(part.Min, region.Area.Min);
        var high = Vector2.Min(part.Max, region.Area.Max);
        if (part.Min == Vector2.Zero && part.Size == whole) (low, high) = (region.Area.Min, region.Area.Max);
        if (low.X >= high.X || low.Y >= high.Y) return;
        var stretch = place.Size / part.Size;
        Use(region.Texture, material);
        AddQuad(
            toPixels,
            place.Min + (low - part.Min) * stretch,
            place.Min + (high - part.Min) * stretch,
            region.At(low),
            region.At(high),
            Tint(color),
            low / whole,
            high / whole,
            this.material.Values);
    }

    /// <summary>What follows is drawn on a cleared part of a sheet, which shows these pixels.</summary>
    private Before TurnTo(Pass sheet, Box pixels, Vector2 place, Vector2 scale)
    {
        EndRun();
        var before = new Before(pass, origin, clipScale, Cut, Alpha);
        sheet.Target ??= new RenderTexture(SheetSize, SheetSize);
        (pass, origin, clipScale, Cut, Alpha) = (sheet, place / scale - pixels.Min, scale * 2 / SheetSize, null, 1);
        Clear(pixels, Color.Clear);
        return before;
    }

    private void Return(in Before before)
    {
        EndRun();
        (pass, origin, clipScale, Cut, Alpha) = before;
    }

    private uint Premultiplied(Color color) => (color with { A = color.A * Alpha }).Premultiplied();

    private uint Tint(Color color) => material.Adds ? Premultiplied(color) & 0xFFFFFF : Premultiplied(color);

    /// <summary>What follows is drawn with this texture and material.</summary>
    internal void Use(Texture texture, Material? wanted)
    {
        material = wanted ?? Material.Plain;
        used = texture;
        if (run.Texture == texture.Id && run.Shader == material.Shader && run.Cut == Cut && run.Blend == blend) return;
        EndRun();
        (run.Texture, run.Shader, run.Cut, run.Blend) = (texture.Id, material.Shader, Cut, blend);
    }

    /// <summary>Any texture with a white spot will do: plain areas do not part what is drawn round them.</summary>
    private Vector2 UseWhite(Material? wanted)
    {
        var texture = used is { White: not null } ? used : White;
        Use(texture, wanted);
        return texture.White!.Value;
    }

    /// <summary>Two triangles between opposite corners.</summary>
    internal void AddQuad(in Matrix3x2 toPixels, Vector2 low, Vector2 high, Vector2 uvLow, Vector2 uvHigh, uint color, Vector2 placeLow, Vector2 placeHigh, in Vector4 values)
    {
        var clip = ToClip(toPixels);
        var added = Add(6);
        ref var first = ref added[0];
        first.Position = Vector2.Transform(low, clip);
        first.Uv = uvLow;
        first.Color = color;
        first.Place = placeLow;
        first.Values = values;
        ref var second = ref added[1];
        second = first;
        second.Position = Vector2.Transform(new Vector2(high.X, low.Y), clip);
        second.Uv.X = uvHigh.X;
        second.Place.X = placeHigh.X;
        ref var third = ref added[2];
        third = first;
        third.Position = Vector2.Transform(high, clip);
        third.Uv = uvHigh;
        third.Place = placeHigh;
        ref var last = ref added[5];
        last = first;
        last.Position = Vector2.Transform(new Vector2(low.X, high.Y), clip);
        last.Uv.Y = uvHigh.Y;
        last.Place.Y = placeHigh.Y;
        added[3] = first;
        added[4] = third;
    }

    /// <summary>Ends the gathering. True when nothing differs from the frame before.</summary>
    internal bool Finish()
    {
        EndRun();
        runs.Clear();
        runs.AddRange(texts.Runs);
        runs.AddRange(groups.Runs);
        foreach (var texture in textures) runs.AddRange(texture.Runs);
        runs.AddRange(screen.Runs);
        return count == countBefore
            && CollectionsMarshal.AsSpan(runs).SequenceEqual(CollectionsMarshal.AsSpan(runsBefore))
            && MemoryMarshal.AsBytes(vertices.AsSpan(0, count)).SequenceEqual(MemoryMarshal.AsBytes(verticesBefore.AsSpan(0, count)));
    }

    /// <summary>Draws all that was gathered: first what is drawn into textures, then the screen.</summary>
    internal void Flush()
    {
        Runs = runs.Count;
        if (count == 0) return;
        buffer.Begin(vertices, count);
        buffer.Draw(texts);
        buffer.Draw(groups);
        foreach (var texture in textures) buffer.Draw(texture);
        buffer.Draw(screen);
        TriangleBuffer.End();
    }

    private Span<Vertex> Add(int number)
    {
        if (count + number > vertices.Length) Array.Resize(ref vertices, Math.Max(vertices.Length * 2, count + number));
        var added = vertices.AsSpan(count, number);
        count += number;
        return added;
    }

    private Pass PassInto(RenderTexture target)
    {
        foreach (var known in textures)
        {
            if (known.Target == target) return known;
        }

        textures.Add(new Pass { Target = target });
        return textures[^1];
    }

    private void EndRun()
    {
        if (count > run.First) pass.Runs.Add(run with { Count = count - run.First });
        run = run with { First = count };
    }

    private Matrix3x2 ToClip(in Matrix3x2 m) => new(
        m.M11 * clipScale.X,
        m.M12 * clipScale.Y,
        m.M21 * clipScale.X,
        m.M22 * clipScale.Y,
        (m.M31 + origin.X) * clipScale.X - 1,
        (m.M32 + origin.Y) * clipScale.Y - 1);

    /// <summary>How new pixels meet those that are there.</summary>
    internal enum Blend
    {
        Over,
        Replace,

        /// <summary>Keeps what is there as far as the new ones cover it.</summary>
        Mask,
    }

    /// <summary>A part of the screen that is drawn on a picture of its own first.</summary>
    internal readonly record struct Group(Box Pixels, Box Place, float Blur, Before Before);

    /// <summary>Where drawing goes on after a part that was drawn elsewhere.</summary>
    internal readonly record struct Before(Pass Pass, Vector2 Origin, Vector2 ClipScale, Box? Cut, float Alpha);

    /// <summary>All that is drawn into one texture, or on the screen.</summary>
    internal sealed class Pass
    {
        public RenderTexture? Target { get; set; }

        public List<Run> Runs { get; } = [];
    }

    internal record struct Run
    {
        public Blend Blend;
        public uint Texture;
        public Shader? Shader;
        public Box? Cut;
        public int First;
        public int Count;
    }

    [StructLayout(LayoutKind.Sequential)]
    internal struct Vertex
    {
        public Vector2 Position;
        public Vector2 Uv;
        public uint Color;
        public Vector2 Place;
        public Vector4 Values;
    }
}
