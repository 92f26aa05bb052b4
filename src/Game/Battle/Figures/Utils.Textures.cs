using Ostrel.Engine.Ui;
using SkiaSharp;

namespace Ostrel.Game.Battle.Figures;

/// <summary>What part of an object is captured, and how large the picture becomes.</summary>
public sealed record RenderToTextureParams(BoxCollider ViewPort, int TexWidth, int TexHeight)
{
    /// <summary>The height follows from the frame's shape.</summary>
    public bool KeepAspect { get; init; }
}

/// <summary>Captures of cameras and objects, and small changes to pictures.</summary>
public static partial class Utils
{
    private static RenderTexture? targetTex;

    public static List<RenderTexture> RenderTextures { get; } = [];

    public static SKBitmap MakeTexture2D(int width, int height, Color colour)
    {
        var texture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        texture.Erase((SKColor)new SKColorF(colour.R, colour.G, colour.B, colour.A));
        return texture;
    }

    /// <summary>What the camera shows now.</summary>
    public static RenderTexture MakeRenderTexture(Camera camera)
    {
        var size = camera.Stage.ScreenSize;
        var texture = new RenderTexture((int)size.X, (int)size.Y);
        Render(camera, texture);
        return texture;
    }

    public static void MakeRenderTextureList(Camera camera) => RenderTextures.Add(MakeRenderTexture(camera));

    /// <summary>Reads captured pictures one after the other and lets go of them; a picture is good only during its call.</summary>
    public static void NewTextures(List<RenderTexture> renderTextures, Action<SKBitmap, int> onRead)
    {
        for (var i = 0; i < renderTextures.Count; i++)
        {
            using var picture = renderTextures[i].Read();
            renderTextures[i].Dispose();
            if (picture is not null) onRead(picture, i);
        }

        renderTextures.Clear();
    }

    public static List<SKBitmap> NewTextures(List<RenderTexture>? renderTextures = null)
    {
        var read = new List<SKBitmap>();
        NewTextures(renderTextures ?? RenderTextures, (picture, _) => read.Add(picture.Copy()));
        return read;
    }

    /// <summary>The pixels that the camera shows now; null without a window.</summary>
    public static SKBitmap? RenderToTexture(Camera camera)
    {
        if (targetTex is null || targetTex.Size != camera.Stage.ScreenSize)
        {
            targetTex?.Dispose();
            targetTex = new RenderTexture((int)camera.Stage.ScreenSize.X, (int)camera.Stage.ScreenSize.Y);
        }

        Render(camera, targetTex);
        return targetTex.Read();
    }

    /// <summary>A picture of the object alone, as the camera (or one at its place) or the frame of the parameters shows it.</summary>
    public static RenderTexture RenderToTexture(SceneObject thing, Camera? camera = null, RenderToTextureParams? parameters = null)
    {
        var stage = thing.Stage;
        var capture = new SceneObject(stage, "Ren2TextCamera").Add<Camera>();
        capture.Layers = ObjectLayers.Mask("Ren2Tex");
        capture.HalfHeight = camera?.HalfHeight ?? capture.HalfHeight;
        capture.Transform.Position = camera?.Transform.Position ?? thing.Transform.Position;
        var (width, height) = ((int)stage.ScreenSize.X, (int)stage.ScreenSize.Y);
        if (parameters is not null)
        {
            var frame = parameters.ViewPort.Bounds;
            capture.Transform.Position = new(frame.Center, 0);
            capture.HalfHeight = frame.Size.Y / 2;
            width = parameters.TexWidth;
            height = parameters.KeepAspect ? (int)(width * frame.Size.Y / frame.Size.X) : parameters.TexHeight;
        }

        var texture = new RenderTexture(width, height);
        var layers = new List<(SceneObject Part, int Layer)>();
        Remember(thing);
        Layers.SetLayer(thing, ObjectLayers.Find("Ren2Tex"));
        Render(capture, texture);
        foreach (var (part, layer) in layers) part.Layer = layer;
        capture.Object.DestroyNow();
        return texture;

        void Remember(SceneObject part)
        {
            layers.Add((part, part.Layer));
            foreach (var child in part.Children) Remember(child);
        }
    }

    /// <summary>Each pixel of the new picture lies between the four nearest of the old one.</summary>
    public static SKBitmap ScaleTexture(SKBitmap source, int targetWidth, int targetHeight) =>
        source.Resize(source.Info.WithSize(targetWidth, targetHeight), new SKSamplingOptions(SKFilterMode.Linear));

    /// <summary>Replaces each pixel by the mean of those up to so many away on its row or column; the first one only counts forwards.</summary>
    public static SKBitmap BlurImage(SKBitmap image, int blurSize, bool horizontal)
    {
        var blurred = new SKBitmap(image.Info);
        var length = horizontal ? image.Width : image.Height;
        for (var y = 0; y < image.Height; y++)
        {
            for (var x = 0; x < image.Width; x++)
            {
                var at = horizontal ? x : y;
                var (red, green, blue, count) = (0, 0, 0, 0);
                for (var i = at; i < Math.Min(at + blurSize, length); i++) Count(i);
                for (var i = at; at > 0 && i >= Math.Max(at - blurSize + 1, 1); i--) Count(i);
                if (count > 0) blurred.SetPixel(x, y, new SKColor((byte)(red / count), (byte)(green / count), (byte)(blue / count)));

                void Count(int i)
                {
                    var pixel = horizontal ? image.GetPixel(i, y) : image.GetPixel(x, i);
                    (red, green, blue, count) = (red + pixel.Red, green + pixel.Green, blue + pixel.Blue, count + 1);
                }
            }
        }

        return blurred;
    }

    public static SKBitmap FastBlur(SKBitmap image, int radius, int iterations, int targetWidth, int targetHeight)
    {
        var result = image.Width == targetWidth && image.Height == targetHeight ? image.Copy() : ScaleTexture(image, targetWidth, targetHeight);
        for (var i = 0; i < iterations * 2; i++)
        {
            var next = BlurImage(result, radius, horizontal: i % 2 == 0);
            result.Dispose();
            result = next;
        }

        return result;
    }

    /// <summary>Saves the next frame as a PNG file in place of an older one.</summary>
    public static void CaptureScreenShot(Stage stage, string fileName)
    {
        File.Delete(fileName);
        stage.Painter.SavePicture(fileName);
    }

    /// <summary>The picture of a PNG or JPEG file; null when there is none that can be read.</summary>
    public static Sprite? LoadPNG(Stage stage, string filePath) =>
        File.Exists(filePath) ? stage.Painter.Sprites.FromFile(Path.GetFileNameWithoutExtension(filePath), File.ReadAllBytes(filePath)) : null;

    private static void Render(Camera camera, RenderTexture texture)
    {
        var before = camera.Target;
        camera.Target = texture;
        camera.Render();
        camera.Target = before;
    }
}
