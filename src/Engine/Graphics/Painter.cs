using System.Numerics;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Engine.Graphics.Text;
using Ostrel.Engine.Scenes;
using Raylib_cs;
using SkiaSharp;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// Draws what is on the stage: for each camera by its depth everything that it shows, sorted by layer, order and place in
/// the document. Without a window it draws nothing, and all else works.
/// </summary>
public sealed class Painter
{
    private readonly Stage stage;
    private readonly PictureStore pictures;
    private readonly List<DrawScope> scopes = [];
    private readonly List<Renderer> found = [];
    private readonly List<Camera> cameras = [];
    private ulong[] keys = [];
    private Renderer[] renderers = [];
    private int knownOrder = -1;
    private string? pictureWanted;

    internal Painter(Stage stage)
    {
        this.stage = stage;
        pictures = new PictureStore(stage.Log);
        UseContent(ContentFolder.BesideProgram);
        stage.On(FramePhase.Draw, Draw);
    }

    public ContentFolder Content { get; private set; } = null!;

    public SpriteLibrary Sprites { get; private set; } = null!;

    public FontLibrary Fonts { get; private set; } = null!;

    public AnimationLibrary Animations { get; private set; } = null!;

    /// <summary>What the last frame was drawn with.</summary>
    public Batcher Batch { get; } = new();

    internal bool HasWindow { get; set; }

    /// <summary>Takes sprites, fonts and figures from another folder than the one beside the program.</summary>
    public void UseContent(ContentFolder content)
    {
        Content = content;
        Sprites = new SpriteLibrary(content, pictures, stage.Log);
        Fonts = new FontLibrary(content, Sprites, stage.Log);
        Animations = new AnimationLibrary(content, pictures, stage.Log);
    }

    /// <summary>Keeps finished pictures in a folder, so that the next start need not draw them again.</summary>
    public void CacheIn(string folder) => pictures.Cache = new PictureCache(folder, stage.Log);

    /// <summary>Whether a frame that was to be saved still waits for its pictures.</summary>
    public bool PictureIsWanted => pictureWanted is not null;

    /// <summary>Saves the next frame as a PNG file once everything in it is ready.</summary>
    public void SavePicture(string file) => pictureWanted = file;

    internal void Draw()
    {
        if (stage.Order != knownOrder) Collect();
        foreach (var scope in scopes) scope.Resolve();
        Sort();
        if (!HasWindow)
        {
            foreach (var renderer in renderers.AsSpan(0, found.Count)) renderer.IsVisible = renderer.IsRunning;
            return;
        }

        pictures.ScreenScale = stage.ScreenSize.Y / 720;
        pictures.Upload(all: pictureWanted is not null);
        Fonts.Upload();
        foreach (var renderer in found) renderer.IsVisible = false;
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        foreach (var camera in cameras)
        {
            if (camera.IsRunning) DrawWith(camera);
        }

        Batch.Flush();
        if (pictureWanted is not null && !Sprites.IsBusy && !Fonts.IsBusy) Save();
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
        cameras.Sort(static (one, other) => one.Depth.CompareTo(other.Depth));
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
    }

    private void DrawWith(Camera camera)
    {
        var size = stage.ScreenSize;
        Batch.Begin(camera, size);
        Batch.Alpha = 1;
        Batch.Cut = null;
        if (camera.Background.A > 0) Batch.DrawArea(new Box(Vector2.Zero, size), Matrix3x2.Identity, camera.Background);
        var seen = SeenBy(camera);
        foreach (var renderer in renderers.AsSpan(0, found.Count))
        {
            if (!renderer.IsRunning || !camera.Shows(renderer.Object)) continue;
            var state = renderer.Scope?.State ?? new DrawScope.Drawn { Alpha = 1 };
            if (state.IsHidden || state.Alpha <= 0) continue;
            var bounds = renderer.Bounds;
            if (!Overlap(bounds, seen) || (state.Cut is { } part && !Overlap(bounds, part))) continue;
            renderer.IsVisible = true;
            Batch.Alpha = state.Alpha;

            // What lies wholly inside needs no cut and stays in one piece with the rest.
            Batch.Cut = state.Cut is not { } cut || (cut.Contains(bounds.Min) && cut.Contains(bounds.Max)) ? null
                : Box.Between(Vector2.Transform(cut.Min, Batch.View), Vector2.Transform(cut.Max, Batch.View));
            try
            {
                renderer.Draw(Batch);
            }
            catch (Exception error)
            {
                stage.Failed(renderer, error);
            }
        }
    }

    private static Box SeenBy(Camera camera)
    {
        var world = camera.Transform.World;
        var half = camera.ViewSize / 2;
        var reach = new Vector2(
            MathF.Abs(half.X * world.M11) + MathF.Abs(half.Y * world.M21),
            MathF.Abs(half.X * world.M12) + MathF.Abs(half.Y * world.M22));
        return new Box(world.Translation - reach, reach * 2);
    }

    private static bool Overlap(Box one, Box other) =>
        one.Min.X <= other.Max.X && one.Min.Y <= other.Max.Y && one.Max.X >= other.Min.X && one.Max.Y >= other.Min.Y;

    private unsafe void Save()
    {
        var (width, height) = ((int)stage.ScreenSize.X, (int)stage.ScreenSize.Y);
        var pixels = Rlgl.ReadScreenPixels(width, height);
        using (var picture = SKImage.FromPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), (nint)pixels))
        using (var file = File.Create(pictureWanted!))
        {
            picture.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
        }

        Raylib.MemFree(pixels);
        pictureWanted = null;
    }
}
