using System.Globalization;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Tools.Recorder;

/// <summary>Poses a figure at fixed steps of a clip and keeps a picture of each.</summary>
/// <param name="camera">Draws into a texture.</param>
/// <param name="framerate">Milliseconds from one picture to the next.</param>
/// <param name="imageFormat">Of the single pictures.</param>
/// <param name="deleteImages">Only the one that moves stays.</param>
/// <param name="convert">Gets the folder of each clip while its pictures are there.</param>
public sealed class AnimationSampler(Camera camera, int framerate, ImageFormat imageFormat = ImageFormat.PNG, bool deleteImages = false, Action<string>? convert = null)
{
    private const string ImageName = "Image";

    /// <summary>How many steps begin before the clip is over.</summary>
    public static int CountSamples(float seconds, int framerate) => (int)MathF.Ceiling(seconds * 1000 / framerate - 0.001f);

    /// <summary>Writes the pictures of a clip into a folder, and one that moves beside it. Returns how many there are.</summary>
    public int Sample(Animator figure, AnimationClip clip, string outputFolder)
    {
        Directory.CreateDirectory(outputFolder);
        var pictures = new List<byte[]>();
        for (var i = 0; i < CountSamples(clip.Length, framerate); i++)
        {
            figure.Pose(clip.Name, i * framerate / 1000f);
            camera.Render();
            using var picture = camera.Target!.Read()!;
            var png = AnimatedPng.Encode(picture);
            pictures.Add(png);
            File.WriteAllBytes(GetImagePath(outputFolder, i), imageFormat == ImageFormat.PNG ? png : ImageEncoder.Encode(picture, imageFormat));
        }

        if (pictures.Count == 0) return 0;
        using (var file = File.Create($"{outputFolder}.png")) AnimatedPng.Write(file, pictures, framerate);
        convert?.Invoke(outputFolder);
        if (!deleteImages) return pictures.Count;
        for (var i = 0; i < pictures.Count; i++) File.Delete(GetImagePath(outputFolder, i));
        if (!Directory.EnumerateFileSystemEntries(outputFolder).Any()) Directory.Delete(outputFolder);
        return pictures.Count;
    }

    private string GetImagePath(string folder, int index) =>
        Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"{ImageName}_{index:000}.{$"{imageFormat}".ToLowerInvariant()}"));
}
