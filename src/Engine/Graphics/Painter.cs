using Ostrel.Engine.Animation;
using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Engine.Graphics.Text;
using Raylib_cs;
using SkiaSharp;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// Draws what is on the stage: for each camera by its depth everything that it shows, sorted by layer, order and place in
/// the document. Without a window it draws nothing, and all else works.
/// </summary>
public sealed class Painter
{
    /// <summary>A window that was covered may have lost its picture, so now and then the same one is drawn again.</summary>
    private const double LongestRest = 1;

    private readonly Stage stage;
    private readonly PictureStore pictures;
    private readonly List<DrawScope> scopes = [];
    private readonly List<Renderer> found = [];
    private readonly List<Camera> cameras = [];
    private readonly HashSet<DrawGroup> groupsDrawn = [];
    private readonly StillScreen still = new();
    private readonly Calm calm = new();
    private ulong[] keys = [];
    private Renderer[] renderers = [];
    private int knownOrder = -1;
    private string? pictureWanted;
    private int pictureScale;
    private Camera? rearmost;
    private (Vector2 Screen, uint Background, int Writes) drawn;
    private double drawnAt;

    internal Painter(Stage stage)
    {
        this.stage = stage;
        pictures = new PictureStore(stage.Log);
        UseContent(ContentFolder.OfProgram);
        stage.On(FramePhase.Draw, Draw);
    }

    public ContentFolder Content { get; private set; } = null!;

    public SpriteLibrary Sprites { get; private set; } = null!;

    public FontLibrary Fonts { get; private set; } = null!;

    public AnimationLibrary Animations { get; private set; } = null!;

    /// <summary>What the last frame was drawn with.</summary>
    public Batcher Batch { get; } = new();

    /// <summary>From back to front.</summary>
    internal List<Camera> Cameras
    {
        get
        {
            if (stage.Order != knownOrder) Collect();
            return cameras;
        }
    }

    internal bool HasWindow { get; private set; }

    /// <summary>Whether the last frame differed from the one before it; if not, that one still stands on the screen.</summary>
    internal bool HasDrawn { get; private set; }

    /// <summary>Takes sprites and figures from another folder than the program's own.</summary>
    public void UseContent(ContentFolder content)
    {
        Content = content;
        Sprites = new SpriteLibrary(content, pictures, stage.Log);
        Fonts = new FontLibrary(Sprites, stage.Log);
        Animations = new AnimationLibrary(content, pictures, stage.Log);
    }

    /// <summary>Keeps finished pictures in a folder, so that the next start need not draw them again.</summary>
    public void CacheIn(string folder)
    {
        var cache = new PictureCache(folder, stage.Log);
        cache.Trim();
        pictures.Cache = cache;
    }

    /// <summary>One frame of so many is drawn, for whoever plays faster than anybody could look on.</summary>
    public int ShownEvery { get; set; } = 1;

    /// <summary>True while pictures or letters that were asked for are still being made.</summary>
    public bool IsBusy => Sprites.IsBusy || Fonts.IsBusy;

    /// <summary>Whether a frame that was to be saved still waits for its pictures.</summary>
    public bool PictureIsWanted => pictureWanted is not null;

    /// <summary>Saves the next frame as a PNG or JPG file once everything in it is ready, so many times as large.</summary>
    public void SavePicture(string file, int scale = 1) => (pictureWanted, pictureScale) = (file, scale);

    internal void OpenWindow()
    {
        HasWindow = pictures.HasWindow = true;
        pictures.WarmUp();
    }

    internal void CloseWindow() => HasWindow = pictures.HasWindow = false;

    internal void Draw()
    {
        HasDrawn = false;
        var isShown = stage.Clock.Frame % ShownEvery == 0;
        var isSpared = stage.Order == knownOrder && !IsBusy && !stage.Controls.AreUsed && calm.Spares(stage.Clock.Frame);
        if ((!isShown || isSpared) && pictureWanted is null) return;
        if (stage.Order != knownOrder) Collect();
        foreach (var scope in scopes) scope.Resolve();
        Sort();
        if (!HasWindow)
        {
            foreach (var renderer in renderers.AsSpan(0, found.Count)) renderer.IsVisible = renderer.IsRunning;
            return;
        }

        pictures.Follow(stage.ScreenSize.Y / 720);
        pictures.Upload(all: pictureWanted is not null);
        Fonts.Upload();
        if (!isShown && IsBusy) return;
        Batch.IsSettled = !IsBusy;
        foreach (var renderer in found) renderer.IsVisible = false;
        rearmost = cameras.Find(static camera => camera.IsRunning && camera.Target is null);
        Batch.Start();
        foreach (var camera in cameras)
        {
            if (camera.IsRunning) DrawWith(camera);
        }

        var isSame = Batch.Finish();
        var around = (stage.ScreenSize, (rearmost?.Background ?? default).WithAlpha(1).Premultiplied(), Texture.Writes);
        HasDrawn = !isSame || around != drawn || pictureWanted is not null || stage.Clock.UnscaledTime - drawnAt > LongestRest;
        calm.Saw(HasDrawn);
        if (!HasDrawn) return;
        var changes = around == drawn && pictureWanted is null ? Batch.FindChanges(stage.ScreenSize) : null;
        (drawn, drawnAt) = (around, stage.Clock.UnscaledTime);
        if (changes is not null)
        {
            still.Show(Batch, changes, stage.ScreenSize, drawn.Background);
            return;
        }

        still.Forget();
        Clear(drawn.Background);
        Batch.Flush();
        if (pictureWanted is not null && !IsBusy) Save();
    }

    internal void DrawNow(Camera camera)
    {
        if (!HasWindow || camera.Target is null) return;
        if (stage.Order != knownOrder) Collect();
        foreach (var scope in scopes) scope.Resolve();
        Sort();
        Batch.Start();
        DrawWith(camera);
        Batch.Finish();
        Batch.Flush();
    }

    private static ulong KeyOf(Renderer renderer, int place)
    {
        var state = renderer.Scope?.State ?? default;
        var (layer, order) = renderer.IsSortedByCanvas && state.IsInCanvas
            ? (state.Layer, state.Order)
            : (renderer.SortingLayer, renderer.SortingOrder);
        var whole = (uint)Math.Clamp((long)order + state.Offset, int.MinValue, int.MaxValue) ^ 0x80000000;
        return (ulong)layer << 56 | (ulong)whole << 24 | (uint)place & 0xFFFFFF;
    }

    /// <summary>Lists what can be drawn, in document order, with the scopes round it.</summary>
    private void Collect()
    {
        knownOrder = stage.Order;
        scopes.Clear();
        found.Clear();
        cameras.Clear();
        foreach (var top in stage.Top) Collect(top, null);
        if (renderers.Length < found.Count)
        {
            keys = new ulong[found.Count * 2];
            renderers = new Renderer[found.Count * 2];
        }

        renderers.AsSpan(found.Count).Clear();
    }

    private void Collect(SceneObject thing, DrawScope? scope)
    {
        if (!thing.IsActive) return;
        var components = thing.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not DrawScope inner) continue;
            inner.Outer = scope;
            scopes.Add(inner);
            scope = inner;
        }

        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Renderer renderer:
                    renderer.Scope = scope;
                    found.Add(renderer);
                    break;
                case Camera camera:
                    cameras.Add(camera);
                    break;
            }
        }

        var children = thing.Children;
        for (var i = 0; i < children.Count; i++) Collect(children[i], scope);
    }

    private void Sort()
    {
        for (var i = 0; i < found.Count; i++)
        {
            keys[i] = KeyOf(found[i], i);
            renderers[i] = found[i];
        }

        Array.Sort(keys, renderers, 0, found.Count);

        // Few, and mostly in order already; equal depths keep the order of the document.
        for (var i = 1; i < cameras.Count; i++)
        {
            for (var at = i; at > 0 && cameras[at - 1].Depth > cameras[at].Depth; at--) (cameras[at - 1], cameras[at]) = (cameras[at], cameras[at - 1]);
        }
    }

    /// <summary>Begins with the rearmost camera's background: cheaper than drawing it.</summary>
    private static void Clear(uint color)
    {
        Rlgl.ClearColor((byte)color, (byte)(color >> 8), (byte)(color >> 16), 255);
        Rlgl.ClearScreenBuffers();
    }

    private void DrawWith(Camera camera)
    {
        Batch.Begin(camera);
        if ((camera.Background.A > 0 && camera != rearmost) || camera.Target is not null) Batch.Clear(new Box(Vector2.Zero, camera.TargetSize), camera.Background);
        var seen = Box.Around(new Box(-camera.ViewSize / 2, camera.ViewSize), camera.Transform.World);
        for (var i = 0; i < found.Count; i++)
        {
            if (!IsSeen(renderers[i], camera, seen, out var state)) continue;
            if (state.Group is null) Draw(renderers[i], state);
            else if (groupsDrawn.Add(state.Group)) DrawGroup(state.Group, i, camera, seen);
        }

        groupsDrawn.Clear();
    }

    private static bool IsSeen(Renderer renderer, Camera camera, Box seen, out DrawScope.Drawn state)
    {
        state = renderer.Scope?.State ?? new DrawScope.Drawn { Alpha = 1 };
        if (!renderer.IsRunning || !camera.Shows(renderer.Object) || state.IsHidden || state.Alpha <= 0) return false;
        var bounds = renderer.Bounds;
        return bounds.Overlaps(seen) && (state.Cut is not { } part || bounds.Overlaps(part));
    }

    private void Draw(Renderer renderer, in DrawScope.Drawn state)
    {
        renderer.IsVisible = true;
        Batch.Alpha = state.Alpha;

        // What lies wholly inside needs no cut and stays in one piece with the rest.
        Batch.Cut = state.Cut is not { } cut || Holds(cut, renderer.Bounds) ? null
            : Box.Between(Vector2.Transform(cut.Min, Batch.View), Vector2.Transform(cut.Max, Batch.View));
        var flat = Batch.View;
        if (Batch.Camera is { FieldOfView: > 0 } eye) Batch.View = eye.ViewAt(renderer.Transform.Position.Z);
        try
        {
            renderer.Draw(Batch);
        }
        catch (Exception error)
        {
            stage.Failed(renderer, error);
        }

        Batch.View = flat;

        static bool Holds(Box cut, Box bounds) => cut.Contains(bounds.Min) && cut.Contains(bounds.Max);
    }

    /// <summary>Draws everything of a group as one picture, at the place of its rearmost part.</summary>
    private void DrawGroup(DrawGroup group, int first, Camera camera, Box seen)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = first; i < found.Count; i++)
        {
            if (!IsSeen(renderers[i], camera, seen, out var state) || state.Group != group) continue;
            var bounds = renderers[i].Bounds;
            (low, high) = (Vector2.Min(low, bounds.Min), Vector2.Max(high, bounds.Max));
        }

        var seenPixels = Box.Around(Box.Between(low, high), Batch.View).And(new Box(Vector2.Zero, camera.TargetSize));
        var toPixels = group.Transform.World * Batch.View;
        if (group.Mask is not null) seenPixels = seenPixels.And(Batcher.PixelsOf(group.Mask, group.MaskPlace, toPixels));

        // Whole pixels; a mask's own clear edge may be lost, but nothing may lie beyond it.
        var pixels = group.Mask is null
            ? Box.Between(Floor(seenPixels.Min), Floor(seenPixels.Max) + Vector2.One)
            : Box.Between(Floor(seenPixels.Min) + Vector2.One, Floor(seenPixels.Max));
        if (pixels.Size.X <= 0 || pixels.Size.Y <= 0) return;
        var blur = group.Blur * camera.TargetSize.Y / 720;
        var isApart = Batch.BeginGroup(pixels, blur, out var picture);
        for (var i = first; i < found.Count; i++)
        {
            if (!IsSeen(renderers[i], camera, seen, out var state) || state.Group != group) continue;
            if (!isApart) state.Alpha *= group.Alpha;
            Draw(renderers[i], state);
        }

        if (!isApart) return;
        (Batch.Alpha, Batch.Cut) = (1, null);
        if (group.Mask is { } mask) Batch.Mask(mask, group.MaskPlace, toPixels);
        Batch.EndGroup(picture, group.Color.WithAlpha(group.Color.A * group.Alpha), group.Material);

        static Vector2 Floor(Vector2 point) => new(MathF.Floor(point.X), MathF.Floor(point.Y));
    }

    private unsafe void Save()
    {
        var (width, height) = ((int)stage.ScreenSize.X, (int)stage.ScreenSize.Y);
        var pixels = Rlgl.ReadScreenPixels(width, height);
        using (var screen = SKImage.FromPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), (nint)pixels))
        using (var picture = new SKBitmap(screen.Info.WithSize(width * pictureScale, height * pictureScale)))
        using (var file = File.Create(pictureWanted!))
        {
            const int quality = 85;
            screen.ScalePixels(picture.PeekPixels(), new SKSamplingOptions(SKFilterMode.Linear));
            picture.Encode(file, Path.GetExtension(pictureWanted) == ".jpg" ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png, quality);
        }

        Raylib.MemFree(pixels);
        pictureWanted = null;
    }
}
